using System.Collections;
using System.Diagnostics;
using System.Globalization;
using System.Reflection;
using System.Runtime.CompilerServices;
using GraphicsDevice = Microsoft.Xna.Framework.Graphics.GraphicsDevice;

namespace Quillfen.Tallyvale.Tests;

/// <summary>
/// One start of an edition in a real window of the tests' own process. A script moves the real mouse and strikes real keys,
/// but may look into the game to see where things are, and waits until the game has noticed each move: a busy machine only makes it slower.
/// </summary>
sealed class WatchedWindow(VirtualScreen screen, HeadlessGame game)
{
    static readonly TimeSpan patience = TimeSpan.FromSeconds(90);

    public HeadlessGame Game => game;

    PointerState Pointer => game.World.Input.Unblocked;

    /// <summary>Opens the window, plays the script and closes the window by its cross. Nothing may have been complained of.</summary>
    public static Task Play(Easel easel, Edition edition, string dataFolder, Func<WatchedWindow, Task> script) => easel.OnItsThread(() =>
    {
        var launch = new Launch(edition);
        using var game = new HeadlessGame(launch.Install, ContentFolder.Find(), dataFolder);
        launch.DefineScenes(game.World);
        game.World.Scenes.Load(launch.FirstScene).Forget("the first scene");
        game.Add(new("Wall clock") { new Hands(game.WallClock) }).OutliveScenes();
        ForgetEarlierWindows();
        using var window = new GameWindow(game.World, "Tallyvale");
        var played = new WatchedWindow(easel.Screen, game).Sit(script);

        Assert.True(window.Play());

        played.GetAwaiter().GetResult();
        Assert.DoesNotContain(game.Lines, static line => line.Level != LogLevel.Info);
    });

    public async Task Until(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string what = "")
    {
        var waited = Stopwatch.StartNew();
        await After.Until(() => condition() || waited.Elapsed > patience);
        if (!condition())
            Assert.Fail($"In vain: {what}\nThere is: {string.Join(" | ", game.Texts())}\n{string.Join('\n', game.Lines.TakeLast(15))}");
    }

    /// <summary>Waits for the control with these words or this name, and until whatever brings it has come to rest.</summary>
    public async Task Click(string textOrName)
    {
        await Until(() => InReach(textOrName) != null, textOrName);
        await After.Seconds(1);
        await Stroke([InReach(textOrName)!.Owner.Position]);
        await After.Seconds(0.5f);
    }

    public async Task Type(string text)
    {
        screen.Do("type", text);
        await After.Seconds(0.5f);
    }

    /// <summary>Presses at the first place of the world, moves over the others and lets go.</summary>
    public async Task Stroke(IEnumerable<Vector3> way)
    {
        foreach (var place in way)
        {
            var pixel = Vector2.Round(Camera.Main.WorldToScreen(place));
            screen.Do("mousemove", Text(pixel.X), Text(game.World.Screen.Height - pixel.Y));
            await Until(() => Vector2.Distance(Pointer.Position, pixel) < 2);
            if (!Pointer.Held)
                screen.Do("mousedown", "1");
            await Until(() => Pointer.Held);
            await After.NextFrame();
        }
        screen.Do("mouseup", "1");
        await Until(() => !Pointer.Held);
    }

    public Control? InReach(string textOrName) =>
        game.World.Scenes.FindAll<Control>().Find(control => (control.Caption == textOrName || control.Owner.Name == textOrName) && game.World.Controls.IsInReach(control));

    async Task Sit(Func<WatchedWindow, Task> script)
    {
        var window = "";
        try
        {
            await Until(() => (window = screen.Do("search", "--onlyvisible", "--name", "^Tallyvale$")) != "");
            screen.Do("windowmove", window, "0", "0", "windowfocus", window);
            await script(this);
            screen.Close(window);
        }
        catch
        {
            game.World.Application.Quit();
            throw;
        }
    }

    // MonoGame keeps the context of a closed window for the next main loop to delete, and by then the driver has let it go.
    public static void ForgetEarlierWindows() =>
        ((IList)typeof(GraphicsDevice).GetField("_disposeContexts", BindingFlags.NonPublic | BindingFlags.Static)!.GetValue(null)!).Clear();

    static string Text(float number) => number.ToString("0", CultureInfo.InvariantCulture);

    /// <summary>Apples ripen by the wall clock, which here keeps step with the frames.</summary>
    sealed class Hands(ManualClock clock) : Component
    {
        protected override void OnFrame() => clock.Advance(TimeSpan.FromSeconds(Clock.Delta));
    }
}
