namespace Quillfen.Engine;

/// <summary>Mouse and fingers as one reader sees them.</summary>
sealed class Pointers
{
    public readonly List<Touch> Touches = [];
    public Vector2 MousePosition;
    public bool MouseHeld, MousePressed, MouseReleased;

    /// <summary>What came up in this frame was taken from the hand, not let go.</summary>
    public bool WereTakenAway;

    int? pointingFinger;

    public PointerState Primary
    {
        get
        {
            foreach (var touch in Touches)
                if (touch.Id == pointingFinger)
                    return new(touch.Position, Pressed: touch.Phase == TouchPhase.Began, Held: !touch.HasEnded, Released: touch.HasEnded);
            return new(MousePosition, MousePressed, MouseHeld, MouseReleased);
        }
    }

    public void PressMouse(Vector2 position)
    {
        MousePosition = position;
        MousePressed |= !MouseHeld;
        MouseHeld = true;
    }

    public void ReleaseMouse()
    {
        MouseReleased |= MouseHeld;
        MouseHeld = false;
    }

    public void ReportTouch(int id, TouchPhase phase, Vector2 position)
    {
        var place = Touches.FindIndex(touch => touch.Id == id);
        if (place < 0)
        {
            if (phase != TouchPhase.Began)
                return;
            Touches.Add(new(id, phase, position));
            pointingFinger ??= id;
            return;
        }
        var before = Touches[place];
        if (before.HasEnded)
            return;
        // A finger that only presses harder is reported as moved too.
        if (phase == TouchPhase.Moved && (before.Phase == TouchPhase.Began || before.Position == position))
            phase = before.Phase;
        Touches[place] = new(id, phase, position);
    }

    /// <summary>Ends every press, as if the hands had left.</summary>
    public void TakeAway()
    {
        ReleaseMouse();
        MousePressed = false;
        for (var i = 0; i < Touches.Count; i++)
            Touches[i] = Touches[i] with { Phase = TouchPhase.Canceled };
        WereTakenAway |= MouseReleased || Touches.Count > 0;
    }

    /// <summary>Forgets the press that has just begun.</summary>
    public void DropPress()
    {
        if (!Primary.Pressed)
            return;
        if (Touches.RemoveAll(touch => touch.Id == pointingFinger) == 0)
            MousePressed = MouseHeld = false;
        pointingFinger = null;
    }

    public void EndFrame()
    {
        if (Primary.Released)
            pointingFinger = null;
        Touches.RemoveAll(static touch => touch.HasEnded);
        for (var i = 0; i < Touches.Count; i++)
            Touches[i] = Touches[i] with { Phase = TouchPhase.Stationary };
        MousePressed = MouseReleased = WereTakenAway = false;
    }
}
