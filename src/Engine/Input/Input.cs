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
public readonly record struct Keystroke(Key Key, string Text = "", bool WithShift = false, bool WithControl = false, bool IsRepeat = false);

/// <summary>What fingers, mouse and keyboard did since the last frame.</summary>
public sealed class Input
{
    readonly List<Touch> touches = [];
    readonly HashSet<Key> held = [], pressed = [], released = [];
    readonly List<Keystroke> keystrokes = [];
    int? pointingFinger;

    /// <summary>Every finger that is down or was just lifted, in the order in which they came.</summary>
    public IReadOnlyList<Touch> Touches => touches;

    /// <summary>In pixels from the lower left corner.</summary>
    public Vector2 MousePosition { get; private set; }

    /// <summary>Whether the left button is down, went down or came up in this frame.</summary>
    public bool MouseHeld { get; private set; }
    public bool MousePressed { get; private set; }
    public bool MouseReleased { get; private set; }

    /// <summary>For what is done with one hand: the finger that came first, as long as it stays, or else the mouse.</summary>
    public PointerState Primary
    {
        get
        {
            foreach (var touch in touches)
                if (touch.Id == pointingFinger)
                    return new(touch.Position, Pressed: touch.Phase == TouchPhase.Began, Held: !touch.HasEnded, Released: touch.HasEnded);
            return new(MousePosition, MousePressed, MouseHeld, MouseReleased);
        }
    }

    /// <summary>Notches that the wheel turned in this frame; upwards is positive.</summary>
    public float Wheel { get; private set; }

    /// <summary>Characters typed in this frame.</summary>
    public string TypedText { get; private set; } = "";

    /// <summary>Keys and text of this frame in their order, for whoever edits.</summary>
    public IReadOnlyList<Keystroke> Keystrokes => keystrokes;

    public Clipboard Clipboard { get; internal set; } = new();

    public bool IsHeld(Key key) => held.Contains(key);
    public bool WasPressed(Key key) => pressed.Contains(key);
    public bool WasReleased(Key key) => released.Contains(key);

    // The devices report here, before the frame steps; tests do it in their place.
    public void MoveMouse(Vector2 position) => MousePosition = position;

    public void PressMouse()
    {
        MousePressed |= !MouseHeld;
        MouseHeld = true;
    }

    public void ReleaseMouse()
    {
        MouseReleased |= MouseHeld;
        MouseHeld = false;
    }

    public void TurnWheel(float notches) => Wheel += notches;

    public void Type(string text)
    {
        TypedText += text;
        keystrokes.Add(new(Key.None, text));
    }

    public void Press(Key key)
    {
        var isRepeat = !held.Add(key);
        if (!isRepeat)
            pressed.Add(key);
        // Some systems report the key that types "@" as Control with Alt.
        var withControl = (IsHeld(Key.LeftControl) || IsHeld(Key.RightControl)) && !IsHeld(Key.RightAlt);
        keystrokes.Add(new(key, "", IsHeld(Key.LeftShift) || IsHeld(Key.RightShift), withControl, isRepeat));
    }

    public void Release(Key key)
    {
        if (held.Remove(key))
            released.Add(key);
    }

    /// <summary>A finger did something. Several reports in one frame become one; its beginning and its end are never lost.</summary>
    public void ReportTouch(int id, TouchPhase phase, Vector2 position)
    {
        var place = touches.FindIndex(touch => touch.Id == id);
        if (place < 0)
        {
            if (phase != TouchPhase.Began)
                return;
            touches.Add(new(id, phase, position));
            pointingFinger ??= id;
            return;
        }
        var before = touches[place];
        if (before.HasEnded)
            return;
        // A finger that only presses harder is reported as moved too.
        if (phase == TouchPhase.Moved && (before.Phase == TouchPhase.Began || before.Position == position))
            phase = before.Phase;
        touches[place] = new(id, phase, position);
    }

    /// <summary>Everything that is held is let go, as if the hands had left; what happens then is not for the game.</summary>
    internal void LetGo()
    {
        ReleaseMouse();
        for (var i = 0; i < touches.Count; i++)
            ReportTouch(touches[i].Id, TouchPhase.Canceled, touches[i].Position);
        released.UnionWith(held);
        held.Clear();
    }

    internal void EndFrame()
    {
        if (Primary.Released)
            pointingFinger = null;
        touches.RemoveAll(static touch => touch.HasEnded);
        for (var i = 0; i < touches.Count; i++)
            touches[i] = touches[i] with { Phase = TouchPhase.Stationary };
        MousePressed = MouseReleased = false;
        Wheel = 0;
        TypedText = "";
        keystrokes.Clear();
        pressed.Clear();
        released.Clear();
    }
}
