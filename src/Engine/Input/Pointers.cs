namespace Quillfen.Engine;

/// <summary>Mouse and fingers as one reader sees them.</summary>
sealed class Pointers(Screen screen)
{
    /// <summary>Share of the screen's height that a pointer may slip before it has moved. Children's clicks wander, and resting hands tremble.</summary>
    public const float Slip = 0.04f;

    /// <summary>Seconds without moving after which a finger rests: soon if it has just come down, late if it has moved and may hold something.</summary>
    const float Landing = 1 / 6f, Pause = 1.5f;

    public readonly List<Touch> Touches = [];
    public Vector2 MousePosition;
    public bool MouseHeld, MousePressed, MouseReleased;

    /// <summary>What came up in this frame was taken from the hand, not let go.</summary>
    public bool WereTakenAway;

    /// <summary>Where each finger last stopped, and from when on it rests there.</summary>
    readonly Dictionary<int, (Vector2 Place, double From)> rests = [];

    /// <summary>A hand comes down as a whole, the palm before or after the finger: the first of these to move points.</summary>
    readonly HashSet<int> candidates = [];

    /// <summary>Where each finger was when the last one came down.</summary>
    Dictionary<int, Vector2> starts = [];

    int? pointingFinger;

    /// <summary>Where the pointing finger came down, in the frame in which it takes over from another candidate.</summary>
    Vector2? beganAt;

    public PointerState Primary
    {
        get
        {
            foreach (var touch in Touches)
                if (touch.Id == pointingFinger)
                    return new(beganAt ?? touch.Position, Pressed: touch.Phase == TouchPhase.Began || beganAt != null, Held: !touch.HasEnded, Released: touch.HasEnded);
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
            if (pointingFinger is not { } other || Rests(other))
                pointingFinger = id;
            if (pointingFinger == id || candidates.Contains(pointingFinger.Value))
                candidates.Add(id);
            Touches.Add(new(id, phase, position));
            rests[id] = (position, Clock.TimeIn(Landing));
            starts = Touches.ToDictionary(static touch => touch.Id, static touch => touch.Position);
            return;
        }
        var before = Touches[place];
        if (before.HasEnded)
            return;
        // A finger that only presses harder is reported as moved too.
        if (phase == TouchPhase.Moved && (before.Phase == TouchPhase.Began || before.Position == position))
            phase = before.Phase;
        Touches[place] = new(id, phase, position);
        if (Vector2.Distance(position, rests[id].Place) <= Slip * screen.Height)
            return;
        if (!Touches[place].HasEnded && candidates.Contains(id))
        {
            var finger = FindFingerOfHand(Touches[place]);
            if (pointingFinger != finger.Id)
                (pointingFinger, beganAt) = (finger.Id, rests[finger.Id].Place);
            rests[finger.Id] = (finger.Position, Clock.TimeIn(Pause));
            candidates.Clear();
        }
        rests[id] = (position, Clock.TimeIn(Pause));
    }

    /// <summary>
    /// A hand may slide on as a whole, and the palm be the first to have moved: the finger is above it.
    /// So may be a thumb that holds the screen, but that has drifted before and does not slide along.
    /// </summary>
    Touch FindFingerOfHand(Touch mover)
    {
        foreach (var touch in Touches)
            if (candidates.Contains(touch.Id) && !touch.HasEnded && touch.Position.Y > mover.Position.Y
                && Vector2.Distance(touch.Position, starts[touch.Id]) > Slip / 2 * screen.Height)
                mover = touch;
        return mover;
    }

    public bool Rests(int finger) => !rests.TryGetValue(finger, out var rest) || Clock.Time >= rest.From;

    /// <summary>A finger that is on its way goes on.</summary>
    public void LetRest(int finger)
    {
        if (rests.TryGetValue(finger, out var rest) && rest.From <= Clock.TimeIn(Landing))
            rests[finger] = rest with { From = Clock.Time };
    }

    /// <summary>Ends every press, as if the hands had left.</summary>
    public void TakeAway()
    {
        ReleaseMouse();
        MousePressed = false;
        beganAt = null;
        for (var i = 0; i < Touches.Count; i++)
            Touches[i] = Touches[i] with { Phase = TouchPhase.Canceled };
        WereTakenAway |= MouseReleased || Touches.Count > 0;
    }

    /// <summary>Forgets the press that has just begun.</summary>
    public void DropPress()
    {
        if (!Primary.Pressed)
            return;
        if (Touches.FindIndex(touch => touch.Id == pointingFinger) is >= 0 and var place)
            Forget(place);
        else
            MousePressed = MouseHeld = false;
        pointingFinger = null;
    }

    public void EndFrame()
    {
        if (Primary.Released)
            pointingFinger = null;
        for (var i = Touches.Count - 1; i >= 0; i--)
            if (Touches[i].HasEnded)
                Forget(i);
            else
                Touches[i] = Touches[i] with { Phase = TouchPhase.Stationary };
        MousePressed = MouseReleased = WereTakenAway = false;
        beganAt = null;
    }

    void Forget(int place)
    {
        var gone = Touches[place];
        rests.Remove(gone.Id);
        candidates.Remove(gone.Id);
        candidates.RemoveWhere(other => rests[other].Place.Y < gone.Position.Y); // the palm below a finger that has tapped
        Touches.RemoveAt(place);
    }
}
