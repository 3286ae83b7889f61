namespace Quillfen.Engine;

public enum TouchPhase { Began, Moved, Stationary, Ended, Canceled }

/// <summary>A finger on the screen, in pixels from the lower left corner.</summary>
public readonly record struct Touch(int Id, TouchPhase Phase, Vector2 Position)
{
    public bool HasEnded => Phase is TouchPhase.Ended or TouchPhase.Canceled;
}

/// <summary>The one thing that points: where it is on the screen, and whether it went down, is down or came up in this frame.</summary>
public readonly record struct PointerState(Vector2 Position, bool Pressed, bool Held, bool Released);

/// <summary>A key that went down or repeats while it is held, or else some text that the keyboard made.</summary>
/// <param name="IsComposing">The text is not final: an input method for Japanese or Chinese will replace it.</param>
public readonly record struct Keystroke(Key Key, string Text = "", bool WithShift = false, bool WithControl = false, bool IsRepeat = false, bool IsComposing = false);

/// <summary>What fingers, mouse and keyboard did since the last frame.</summary>
public sealed class Input(Screen screen)
{
    // The game reads the one, which a block empties; the controls of whoever blocks read the other.
    readonly Pointers seen = new(screen), all = new(screen);
    readonly List<PointerBlock> blocks = [];
    readonly HashSet<Key> held = [], pressed = [], released = [], swallowed = [];
    readonly List<Keystroke> keystrokes = [];
    string composed = "", dropped = "";

    /// <summary>Every finger that is down or was just lifted, in the order in which they came.</summary>
    public IReadOnlyList<Touch> Touches => seen.Touches;

    /// <summary>In pixels from the lower left corner.</summary>
    public Vector2 MousePosition => seen.MousePosition;

    /// <summary>Whether the left button is down, went down or came up in this frame.</summary>
    public bool MouseHeld => seen.MouseHeld;
    public bool MousePressed => seen.MousePressed;
    public bool MouseReleased => seen.MouseReleased;

    /// <summary>For what is done with one hand: the finger that came first, as long as it is there and does not rest when another comes, or else the mouse.</summary>
    public PointerState Primary => seen.Primary;

    /// <summary>Whether a finger does nothing, as a palm on the screen does, or is not there: it gives way to one that comes later.</summary>
    public bool Rests(int finger) => seen.Rests(finger);

    /// <summary>From now on it does nothing, until it moves.</summary>
    public void LetRest(int finger) => seen.LetRest(finger);

    /// <summary>Whether the presses that end in this frame were ended by a block or a lost focus. They are no clicks.</summary>
    public bool PointerWasTakenAway => seen.WereTakenAway;

    public bool IsPointerBlocked => blocks.Count > 0;

    // After a lost focus the old press ends first, where it was: the click that brings the window back must not take its place.
    bool HidesMouse => IsPointerBlocked || seen.WereTakenAway;

    /// <summary>The pointer whatever blocks it, for the controls that <see cref="Reaches"/> lets through.</summary>
    internal PointerState Unblocked => all.Primary;

    /// <summary>Notches that the wheel turned in this frame; upwards is positive.</summary>
    public float Wheel => IsPointerBlocked ? 0 : UnblockedWheel;

    internal float UnblockedWheel { get; private set; }

    /// <summary>Characters typed in this frame.</summary>
    public string TypedText { get; private set; } = "";

    /// <summary>Keys and text of this frame in their order, for whoever edits.</summary>
    public IReadOnlyList<Keystroke> Keystrokes => keystrokes;

    /// <summary>Where on the screen the caret of the focused field stands: an input method opens its choices there.</summary>
    internal Vector2 CaretPlace { get; set; }

    /// <summary>Whether the input method has yet to be told that what it composes is no longer its own.</summary>
    internal bool MustEndComposing { get; set; }

    public Clipboard Clipboard { get; internal set; } = new();

    public bool IsHeld(Key key) => held.Contains(key);
    public bool WasPressed(Key key) => pressed.Contains(key);
    public bool WasReleased(Key key) => released.Contains(key);

    /// <summary>
    /// Until the result is disposed of, nobody sees mouse, wheel or fingers, and what they hold is taken away.
    /// Only the controls on and below <paramref name="except"/> go on working, while this block is the latest.
    /// </summary>
    public IDisposable BlockPointer(SceneObject? except = null)
    {
        blocks.Add(new(this, except));
        return blocks[^1];
    }

    internal bool Reaches(SceneObject thing)
    {
        for (var above = thing; above != null && IsPointerBlocked; above = above.Parent)
            if (above == blocks[^1].Except)
                return true;
        return !IsPointerBlocked;
    }

    // The devices report here, before the frame steps; tests do it in their place.
    public void MoveMouse(Vector2 position)
    {
        all.MousePosition = position;
        if (!HidesMouse)
            seen.MousePosition = position;
    }

    public void PressMouse()
    {
        all.PressMouse(all.MousePosition);
        if (!HidesMouse)
            seen.PressMouse(all.MousePosition);
    }

    public void ReleaseMouse()
    {
        all.ReleaseMouse();
        seen.ReleaseMouse();
    }

    public void TurnWheel(float notches) => UnblockedWheel += notches;

    public void Type(string text)
    {
        // Some input methods, such as one for Korean, type what they were to forget.
        if (text == dropped)
        {
            dropped = "";
            return;
        }
        // Under Linux a space or a digit overtakes the Korean letter or syllable that it ends.
        if (composed is [.., >= 'ㄱ' and <= 'ㅣ' or >= '가' and <= '힣'] && text is [<= '~'])
            (text, dropped) = (composed + text, composed);
        composed = "";
        TypedText += text;
        keystrokes.Add(new(Key.None, text));
    }

    public void Compose(string text)
    {
        composed = text;
        if (text != "")
            dropped = "";
        keystrokes.Add(new(Key.None, text, IsComposing: true));
    }

    /// <summary>Whoever taps or leaves has done with what is being composed, be it for a field or for nobody: it must not turn up in the next one.</summary>
    internal void EndComposing()
    {
        if (composed == "")
            return;
        (dropped, composed) = (composed, "");
        MustEndComposing = true;
    }

    /// <summary>A control has used this key up: nobody sees that it went down, repeats or comes up, least of all a view that it opened.</summary>
    internal void Swallow(Key key)
    {
        pressed.Remove(key);
        released.Remove(key);
        if (held.Remove(key))
            swallowed.Add(key);
    }

    public void Press(Key key)
    {
        if (dropped is [<= '~'])
            dropped = ""; // the input method was silent, and what comes now is typed anew
        if (swallowed.Contains(key))
            return;
        var isRepeat = !held.Add(key);
        if (!isRepeat)
            pressed.Add(key);
        // Some systems report the key that types "@" as Control with Alt.
        var withControl = (IsHeld(Key.LeftControl) || IsHeld(Key.RightControl)) && !IsHeld(Key.RightAlt);
        keystrokes.Add(new(key, "", IsHeld(Key.LeftShift) || IsHeld(Key.RightShift), withControl, isRepeat));
    }

    public void Release(Key key)
    {
        swallowed.Remove(key);
        if (held.Remove(key))
            released.Add(key);
    }

    /// <summary>A finger did something. Several reports in one frame become one; its beginning and its end are never lost.</summary>
    public void ReportTouch(int id, TouchPhase phase, Vector2 position)
    {
        all.ReportTouch(id, phase, position);
        if (phase != TouchPhase.Began || !IsPointerBlocked)
            seen.ReportTouch(id, phase, position);
    }

    /// <summary>Everything that is held is let go, as if the hands had left; what happens then is not for the game.</summary>
    internal void LetGo()
    {
        all.TakeAway();
        seen.TakeAway();
        released.UnionWith(held);
        held.Clear();
        swallowed.Clear();
    }

    /// <summary>Nobody else sees the press that the controls have refused.</summary>
    internal void DropPress() => seen.DropPress();

    // A block takes hold between frames, so that every reader sees the press end, wherever in the frame it reads.
    internal void BeginFrame()
    {
        if (IsPointerBlocked)
            seen.TakeAway();
    }

    internal void EndFrame()
    {
        all.EndFrame();
        seen.EndFrame();
        UnblockedWheel = 0;
        TypedText = "";
        keystrokes.Clear();
        pressed.Clear();
        released.Clear();
    }

    sealed class PointerBlock(Input input, SceneObject? except) : IDisposable
    {
        public SceneObject? Except => except;

        public void Dispose() => input.blocks.Remove(this);
    }
}
