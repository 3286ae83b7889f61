using System.Diagnostics;
using System.Runtime.InteropServices;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Quillfen.Engine;

/// <summary>
/// The window that a world is played in: updates it sixty times a second, draws it, and brings it
/// to a proper end, whether the window is closed, the system ends the program or something breaks.
/// </summary>
public class GameWindow : Game
{
    const int UpdatesPerSecond = 60, MostUpdatesPerPicture = 4, PausedUpdatesPerPicture = 15;

    /// <summary>Never given back: a system that shuts down sends several, and the world ends after its window.</summary>
    static PosixSignalRegistration[] signals = [];

    readonly World world;
    readonly GraphicsDeviceManager graphics;
    readonly InputDevices devices = new();
    readonly SessionEnd? sessionEnd;
    readonly XServer? xServer;
    readonly Rectangle place;
    readonly SystemWindow systemWindow;
    readonly WindowKeeper keeper;
    Renderer? renderer;
    Bars? bars;
    Rectangle picture;
    int updates;
    volatile bool mustClose;

    public GameWindow(World world, string title)
    {
        this.world = world;
        world.Input.Clipboard = new SystemClipboard();
        SpareMemory.NeverKeepLargeBlocks();
        // PERF: these go on while the window opens, and the first picture comes sooner.
        Task.Run(SvgFile.WarmUp);
        Task.Run(world.Fonts.WarmUp);
        systemWindow = new(Window);
        keeper = new(systemWindow);
        place = WindowPlace.For(systemWindow);
        graphics = new(this)
        {
            PreferredBackBufferWidth = place.Width,
            PreferredBackBufferHeight = place.Height,
            GraphicsProfile = GraphicsProfile.HiDef,
            PreferredDepthStencilFormat = DepthFormat.None,
            HardwareModeSwitch = false, // the whole screen is filled as it is, without changing its resolution
        };
        Window.Title = title;
        Window.AllowUserResizing = true;
        IsMouseVisible = true;
        IsFixedTimeStep = true;
        TargetElapsedTime = TimeSpan.FromSeconds(1.0 / UpdatesPerSecond);
        MaxElapsedTime = TargetElapsedTime * MostUpdatesPerPicture;
        InactiveSleepTime = TimeSpan.Zero;
        signals = [Guard(PosixSignal.SIGTERM), Guard(PosixSignal.SIGINT), Guard(PosixSignal.SIGHUP)];
        if (OperatingSystem.IsWindows())
            sessionEnd = new(OnSessionEnd);
        if (Sdl.Desktop == "x11")
            xServer = new(OnScreenGone);
    }

    /// <summary>Plays until the game ends. False when a fault ended it.</summary>
    public bool Play()
    {
        try
        {
            Run();
            return true;
        }
        catch (NoSuitableGraphicsDeviceException)
        {
            const string trouble = "The game cannot open its window: there is no screen that draws with OpenGL.";
            Log.Error(trouble);
            MessageBox.Show(Window.Title, trouble);
            return false;
        }
        catch (Exception e)
        {
            Log.Fault(e, string.Join(", ", world.Application.CrashMetadata.Select(static fact => $"{fact.Key}: {fact.Value}").Prepend("the main loop")));
            return false;
        }
        finally
        {
            world.Close();
            if (world.Application.HasLastWork)
                systemWindow.Hide();
            FinishLastWork();
        }
    }

    void FinishLastWork()
    {
        for (var waited = Stopwatch.StartNew(); waited.Elapsed < Application.LongestEnd && world.Application.HasLastWork;)
        {
            world.MainLoop.Step();
            Thread.Sleep(10);
        }
    }

    protected override void LoadContent()
    {
        Window.Position = place.Location;
        xServer?.Window = systemWindow.Number;
        renderer = new(GraphicsDevice, world);
        bars = new(GraphicsDevice);
        Device.ReadGraphics();
    }

    protected override void OnDeactivated(object sender, EventArgs args) => world.SetPaused(true);
    protected override void OnActivated(object sender, EventArgs args) => world.SetPaused(false);

    protected override void Update(GameTime gameTime)
    {
        if (mustClose || world.Application.IsQuitting)
            Exit();
        if (graphics.IsFullScreen != world.Screen.IsFull)
            graphics.ToggleFullScreen();
        if (++updates % UpdatesPerSecond == 0)
            keeper.Look(); // also in a pause: who plugs in a beamer has left the game for the system's settings
        var window = GraphicsDevice.PresentationParameters.Bounds;
        picture = PictureArea.In(window);
        world.Screen.Resize(picture.Width, picture.Height); // a game that waits is painted too
        if (world.Application.IsPaused)
        {
            devices.Skip();
            world.StepPaused();
            // Enough to paint the window again when it was covered, and little work for a game that nobody plays.
            if (updates % PausedUpdatesPerPicture != 0 || systemWindow.IsOutOfSight)
                SuppressDraw();
            return;
        }
        devices.ReportTo(world.Input, window, picture);
        world.Step(1.0 / UpdatesPerSecond);
    }

    protected override void Draw(GameTime gameTime)
    {
        GraphicsDevice.Viewport = new(picture);
        renderer!.Draw();
        bars!.Draw(GraphicsDevice.PresentationParameters.Bounds, picture);
    }

    protected override void Dispose(bool disposing)
    {
        if (disposing)
        {
            sessionEnd?.Dispose();
            xServer?.Window = null;
            devices.Dispose();
            renderer?.Dispose();
            bars?.Dispose();
            graphics.Dispose();
        }
        base.Dispose(disposing);
        if (disposing)
            xServer?.Dispose(); // not before the last request
    }

    void OnSessionEnd()
    {
        world.Close();
        mustClose = true;
    }

    // The program does not come back from here. A graphics driver may hear it first, on a thread of its own:
    // by the end of this pause ours has ended the program, or waits for that thread at its next request to the screen.
    void OnScreenGone()
    {
        if (!world.MainLoop.IsOwnThread)
            Thread.Sleep(Application.LongestEnd);
        world.Close();
        FinishLastWork();
        world.Dispose(); // a student's game leaves a shared computer even so
    }

    // Without this the system would end the program on the spot, and nothing would be saved.
    PosixSignalRegistration Guard(PosixSignal signal) => PosixSignalRegistration.Create(signal, context =>
    {
        context.Cancel = true;
        mustClose = true;
    });
}
