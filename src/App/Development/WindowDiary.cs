namespace Quillfen.Tallyvale;

/// <summary>Marks where the mouse is pressed, and keeps a diary of what else happens to the window.</summary>
sealed class WindowDiary : Component
{
    static readonly Colour mark = Colour.FromHex("FF0000");
    Vector2? pressed;

    public static SceneDefinition Definition { get; } = new("Window", static _ =>
    [
        new("Camera", z: -20) { new Camera { Background = Colour.FromHex("00FF00") }, new WindowDiary() },
        Workbench.Explained("Click, type, turn the wheel, resize or leave the window: a press is marked, the rest goes into the preference \"diary\"."),
    ]);

    protected override void OnStarted()
    {
        World.Application.Ending.Subscribe(this, lastWork => lastWork.Add(FinishUnseen()));
        Write("started");
    }

    protected override void OnFrame()
    {
        if (World.Input.MousePressed)
            pressed = World.Input.MousePosition;
        if (pressed is { } place)
            World.Screen.Overlay.Rectangle(place, new(20), mark);
        foreach (var letter in World.Input.TypedText.EnumerateRunes())
            Write(letter.ToString());
        if (World.Input.Wheel != 0)
            Write(World.Input.Wheel > 0 ? "up" : "down");
    }

    protected override void OnPaused(bool paused) => Write(paused ? "paused" : "resumed");
    protected override void OnQuit() => Write("quit");
    protected override void OnDestroyed() => Write("gone");

    // As a game does that is still being sent when the window has gone. Who has typed an 8 waits for a server that never answers.
    async Task FinishUnseen()
    {
        var (steps, neverEnds) = (0, World.Preferences.Get("diary")!.Contains('8'));
        await After.Until(() => ++steps > 20 && !neverEnds);
        Write("done");
    }

    void Write(string what) => World.Preferences.Set("diary", $"{World.Preferences.Get("diary")} {what}".Trim());
}
