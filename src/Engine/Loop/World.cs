using System.Globalization;
using System.Net.Sockets;
using Autofac;

namespace Quillfen.Engine;

/// <summary>What a world is made from. The defaults serve a game without a window.</summary>
public sealed record WorldSettings
{
    /// <summary>Folder of everything that a player sees or hears.</summary>
    public string? ContentFolder { get; init; }

    /// <summary>Folder for what the program stores.</summary>
    public required string DataFolder { get; init; }

    public TimeProvider WallClock { get; init; } = TimeProvider.System;
    public ISoundOutput SoundOutput { get; init; } = new SilentOutput();

    /// <summary>What the system speaks with its user.</summary>
    public CultureInfo Language { get; init; } = CultureInfo.GetCultureInfo("en");

    /// <summary>The application's own services, alive as long as the world.</summary>
    public Action<ContainerBuilder>? Install { get; init; }
}

/// <summary>The running game: its scenes, its services and the order of one frame. There is one at a time.</summary>
public sealed class World : IDisposable
{
    static World? current;
    readonly SynchronizationContext? outerContext = SynchronizationContext.Current;
    readonly CultureInfo outerCulture = CultureInfo.CurrentCulture;

    public World(WorldSettings settings)
    {
        if (current != null)
            throw new InvalidOperationException("Another game is still running. Dispose of it first.");
        current = this;
        try
        {
            Clock.Reset(settings.WallClock);
            SynchronizationContext.SetSynchronizationContext(MainLoop);
            CultureInfo.CurrentCulture = WithInvariantForms(outerCulture);
            TaskScheduler.UnobservedTaskException += LogForgotten;
            Application = new(settings.DataFolder, settings.Language);
            Preferences = new(Path.Combine(settings.DataFolder, "preferences.json"));
            Resources = new(settings.ContentFolder);
            Pictures = new(Resources);
            Fonts = new(settings.ContentFolder);
            Input = new(Screen);
            Visuals = new(this);
            Controls = new(this);
            Layouts = new(this);
            Modals = new(this);
            Sound = new(settings.SoundOutput);
            Services = new(builder =>
            {
                builder.RegisterInstance(this).ExternallyOwned();
                builder.RegisterInstance(Resources).ExternallyOwned();
                settings.Install?.Invoke(builder);
            });
            Scenes = new(this);
            Scenes.Unloaded.Subscribe(_ => Sound.UnloadUnused());
            Hooks = new(Scenes);
            Services.Initialize();
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>The game that runs, for code that is given no component or service to ask.</summary>
    public static World Current => current ?? throw new InvalidOperationException("No game is running. Create a World, or a HeadlessGame in a test.");

    public static bool IsRunning => current != null;

    public MainLoop MainLoop { get; } = new();

    /// <summary>Hand this to every observable that waits, such as a delay or a timer: others answer on threads of their own.</summary>
    public GameScheduler Scheduler => field ??= new(MainLoop);

    public SceneManager Scenes { get; }
    public Resources Resources { get; }
    public Input Input { get; }
    public Screen Screen { get; } = new();
    public Physics Physics { get; } = new();
    public ControlDispatcher Controls { get; }
    public LayoutPass Layouts { get; }
    public ModalStack Modals { get; }
    public Sound Sound { get; }
    public Application Application { get; }
    public Preferences Preferences { get; }

    /// <summary>All pictures by name.</summary>
    public Pictures Pictures { get; }

    /// <summary>Everything that can be drawn now.</summary>
    public VisualRegister Visuals { get; }

    /// <summary>Finds the shape of each character.</summary>
    public Fonts Fonts { get; }

    /// <summary>The application's container: scenes have scopes of their own below it.</summary>
    public ILifetimeScope Scope => Services.Scope;

    internal ServiceScope Services { get; }
    internal HookSchedule Hooks { get; }
    internal RoutineRunner Routines { get; } = new();
    internal TweenRunner Tweens { get; } = new();
    internal Removals Removals { get; } = new();

    /// <summary>One frame, always in this order. Input was read before, drawing comes after.</summary>
    public void Step(double seconds)
    {
        Clock.Advance(seconds);
        Input.BeginFrame();
        Screen.Overlay.Clear();
        Scenes.RunRequests();
        Hooks.StartNew();
        // Once a frame, not in the fixed steps: these skip every sixth frame, and what falls would stutter.
        Physics.Step(Clock.Delta);
        while (Clock.AdvanceFixed())
            Hooks.Call(Hook.FixedStep);
        Controls.Step();
        Services.Tick();
        MainLoop.Step();
        Hooks.StartNew();
        Hooks.Call(Hook.Frame);
        Routines.StepFrame();
        Hooks.StartNew(); // what has appeared in this frame is drawn in its first pose
        Hooks.Call(Hook.Motion);
        Tweens.Step();
        Hooks.Call(Hook.LateFrame);
        Routines.StepEndOfFrame();
        Removals.Run();
        SettleForms();
        Visuals.UpdateVisibility();
        Sound.Step();
        Input.EndFrame();
    }

    /// <summary>
    /// While paused nothing steps but awaited work: a sign-in in the browser ends without the focus. What it shows is laid out.
    /// </summary>
    public void StepPaused()
    {
        MainLoop.Step();
        SettleForms();
    }

    /// <summary>Gives every form its depth, its sizes and its places.</summary>
    internal void SettleForms()
    {
        Modals.Update();
        Layouts.Update();
    }

    /// <summary>Gives back the sounds that are not heard and the pixels that are not seen. They come again when they are needed.</summary>
    public Task UnloadUnusedAssets()
    {
        Sound.UnloadUnused();
        Pictures.FreeUnseenSoon();
        return After.NextFrame();
    }

    /// <summary>Losing the focus pauses the scene's components first, then the application; coming back undoes it.</summary>
    public void SetPaused(bool paused)
    {
        if (Application.IsPaused == paused)
            return;
        if (paused)
        {
            Input.LetGo();
            Controls.LetGo();
        }
        Hooks.ForEach(component => component.CallPaused(paused));
        Hooks.ForEach(component => component.CallFocused(!paused));
        Application.SetPaused(paused);
        Sound.SetPaused(paused);
    }

    /// <summary>Pauses, so that everything is saved, and tells that the program ends. Only the first call does it.</summary>
    public void Close()
    {
        if (Application.HasQuit)
            return;
        SetPaused(true);
        Hooks.ForEach(static component => component.Call(Hook.Quit));
        Application.SetQuit();
    }

    public void Dispose()
    {
        if (current != this)
            return;
        try
        {
            // A world that failed to begin lacks some of these.
            Scenes?.RemoveAll();
            Services?.Dispose();
            Sound?.Dispose();
        }
        finally
        {
            SynchronizationContext.SetSynchronizationContext(outerContext);
            CultureInfo.CurrentCulture = outerCulture;
            TaskScheduler.UnobservedTaskException -= LogForgotten;
            current = null;
        }
    }

    // Names sort as the user is used to. But a date may lie outside the user's calendar, and a number may have another minus.
    static CultureInfo WithInvariantForms(CultureInfo users)
    {
        var culture = (CultureInfo)users.Clone();
        (culture.NumberFormat, culture.DateTimeFormat) = (NumberFormatInfo.InvariantInfo, DateTimeFormatInfo.InvariantInfo);
        return culture;
    }

    // Told when the task's memory is freed, on another thread and at no certain time: Forget tells at once.
    void LogForgotten(object? sender, UnobservedTaskExceptionEventArgs e)
    {
        // The runtime's FTP client leaves a read behind when a transfer is given up.
        if (e.Exception.InnerException is not SocketException { SocketErrorCode: SocketError.OperationAborted })
            MainLoop.Post(static failure => Log.Error($"A task failed that nobody waited for: {failure}"), e.Exception.InnerException);
    }
}
