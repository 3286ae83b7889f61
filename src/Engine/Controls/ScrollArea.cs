namespace Quillfen.Engine;

/// <summary>Moves long content behind its window: by wheel, keys or a pulling finger, after which it rolls on. <see cref="Layouts.Scroll"/> builds one.</summary>
public sealed class ScrollArea(Axis axis = Axis.Vertical) : Control
{
    /// <summary>World units for a notch of the wheel or an arrow key.</summary>
    const float Notch = 1.1f;

    /// <summary>What stays free between the edge of the window and an object that is shown.</summary>
    const float Air = Notch / 4;

    /// <summary>Seconds in which rolling, and the way to a goal, fall to about a third.</summary>
    const float RollTime = 0.35f, GlideTime = 0.07f;

    /// <summary>Units a second: below the one it stands, above the other a press only stops it.</summary>
    const float Standing = 0.05f, Rolling = 1.5f;

    float speed;
    float? goal, grabbed;

    public Axis Axis => axis;

    /// <summary>Comes to rest only with a child of the content in its middle, the first and the last too: a carousel.</summary>
    public bool Snaps { get; init; }

    /// <summary>How far the content has moved from its beginning, in world units.</summary>
    public float Position { get; private set; }

    /// <summary>The same from 0 to 1. Setting it jumps there.</summary>
    public float Share
    {
        get => Range > 0 ? Position / Range : 0;
        set => JumpTo(value * Range);
    }

    /// <summary>How much of the content is seen, up to 1.</summary>
    public float ShareSeen => Length <= 0 ? 1 : Length / (Length + Range);

    /// <summary>How fast the content moves, in world units a second.</summary>
    public Vector2 Velocity => speed * Forward;

    public Rect Content => Owner.Children[0].Get<Rect>()!;

    /// <summary>The child of the content that is nearest to the middle.</summary>
    public SceneObject? Closest => ClosestTo(Position)?.Owner;

    /// <summary>A text alone is scrolled by keys; where there are controls, the list follows their focus.</summary>
    public override bool TakesFocus => ShareSeen < 1 && Content.Owner.GetBelow<Control>() == null;

    internal bool IsRolling => goal == null && Math.Abs(speed) > Rolling;

    /// <summary>The way in which the content goes as the position grows.</summary>
    Vector2 Forward => axis == Axis.Vertical ? Vector2.UnitY : -Vector2.UnitX;

    float Length => Along(Get<Rect>()!.Size);

    /// <summary>The last position.</summary>
    float Range => Snaps && Content.InFlow is [.., var last]
        ? Centring(last.Owner)
        : Math.Max(0, Along(Content.Size + new Vector2(Content.Margin.Width, Content.Margin.Height)) - Length);

    /// <summary>How far the content is moved at position 0.</summary>
    float Origin => Snaps && Content.InFlow is [var first, ..] ? ShiftToMiddle(first.Owner) : 0;

    /// <summary>Scrolls every area around an object at once, no farther than it takes to show it whole. Of what is longer than its window it shows the beginning.</summary>
    public static void Reveal(SceneObject thing)
    {
        thing.World.Layouts.Update();
        for (var area = thing.Parent?.GetAbove<ScrollArea>(); area != null; area = area.Owner.Parent?.GetAbove<ScrollArea>())
        {
            var (centring, spare) = (area.Centring(thing), area.SpareBeside(thing));
            var play = Math.Max(0, spare - Air);
            if (area.Snaps)
                area.JumpTo(centring);
            else if (spare < 0)
                area.JumpTo(centring + spare - Air);
            else
                area.JumpTo(Math.Clamp(area.Position, centring - play, centring + play));
        }
    }

    /// <summary>Lets a key scroll through an object that is longer than its window. False once nothing more of it would come into view.</summary>
    public static bool ScrollThrough(SceneObject thing, Keystroke stroke)
    {
        if (thing.Parent?.GetAbove<ScrollArea>() is not { Snaps: false, CanBeUsed: true } area || area.SpareBeside(thing) is not (< 0 and var spare))
            return false;
        var (notches, at, centring) = (area.NotchesOf(stroke), area.goal ?? area.Position, area.Centring(thing));
        var (beginning, end) = (Math.Max(centring + spare - Air, 0), Math.Min(centring - spare + Air, area.Range));
        var hidden = notches < 0 ? end - at : at - beginning;
        if (notches == 0 || hidden < Standing)
            return false;
        area.TurnWheel(notches);
        return true;
    }

    public void JumpTo(float position)
    {
        (goal, speed) = (null, 0);
        MoveTo(position);
    }

    public void GlideTo(float position) => goal = Math.Clamp(position, 0, Range);

    /// <summary>Brings a child of the content to the middle.</summary>
    public void SnapTo(SceneObject child) => GlideTo(Centring(child));

    internal void TurnWheel(float notches)
    {
        if (!CanBeUsed)
            return;
        if (!Snaps)
            GlideTo((goal ?? Position) - notches * Notch);
        else if (ClosestTo(goal ?? Position) is { } from)
            SnapTo(Content.InFlow[Math.Clamp(Content.InFlow.IndexOf(from) - Math.Sign(notches), 0, Content.InFlow.Count - 1)].Owner);
    }

    protected internal override bool TakesDrag(Axis way) => way == axis && Range > 0;

    protected override void OnPress(Vector2 point) => (grabbed, goal, speed) = (Position - Vector2.Dot(point, Forward), null, 0);

    protected override void OnDrag(Vector2 point)
    {
        var before = Position;
        MoveTo(grabbed!.Value + Vector2.Dot(point, Forward));
        // Over some frames: a mouse does not report in each of them.
        if (Clock.Delta > 0)
            speed = float.Lerp(speed, (Position - before) / Clock.Delta, 0.3f);
    }

    protected override void OnRelease() => grabbed = null;

    protected override void OnKey(Keystroke stroke)
    {
        if (NotchesOf(stroke) is not 0 and var notches)
            TurnWheel(notches);
    }

    float NotchesOf(Keystroke stroke)
    {
        var (isUpright, page) = (axis == Axis.Vertical, 0.9f * Length / Notch);
        return stroke.Key switch
        {
            Key.Up when isUpright => 1,
            Key.Down when isUpright => -1,
            Key.Left when !isUpright => 1,
            Key.Right when !isUpright => -1,
            Key.PageUp => page,
            Key.PageDown => -page,
            _ => 0,
        };
    }

    protected override void OnFrame()
    {
        if (grabbed != null || Clock.Delta <= 0)
            return;
        if (Snaps && goal == null && ClosestTo(Position + speed * RollTime) is { } resting)
            SnapTo(resting.Owner);
        var before = Position;
        if (goal is { } place)
        {
            var left = (Math.Clamp(place, 0, Range) - Position) * MathF.Exp(-Clock.Delta / GlideTime);
            var arrives = Math.Abs(left) < Standing * GlideTime;
            MoveTo(Math.Clamp(place, 0, Range) - (arrives ? 0 : left));
            (goal, speed) = arrives ? (null, 0) : (goal, (Position - before) / Clock.Delta);
            return;
        }
        // Also without speed: the content may have become shorter.
        MoveTo(Position + speed * Clock.Delta);
        speed = Position == before || Math.Abs(speed) < Standing ? 0 : speed * MathF.Exp(-Clock.Delta / RollTime);
    }

    void MoveTo(float position)
    {
        Position = Math.Clamp(position, 0, Range);
        Content.Offset = (Origin + Position) * Forward;
    }

    /// <summary>Room on either side of an object that lies in the middle; below zero, as much of it is hidden there.</summary>
    float SpareBeside(SceneObject thing) => (Length - Along(thing.Get<Rect>()?.Size ?? default)) / 2;

    float Along(Vector2 size) => axis == Axis.Vertical ? size.Y : size.X;

    /// <summary>The position at which an object inside lies in the middle.</summary>
    float Centring(SceneObject thing) => ShiftToMiddle(thing) - Origin;

    float ShiftToMiddle(SceneObject thing)
    {
        var place = -Content.Offset;
        for (var at = thing; at != Owner && at != null; at = at.Parent)
            place += at.LocalPosition.AsVector2();
        return -Vector2.Dot(place, Forward);
    }

    Rect? ClosestTo(float position)
    {
        Rect? closest = null;
        foreach (var child in Content.InFlow)
            if (closest == null || Math.Abs(Centring(child.Owner) - position) < Math.Abs(Centring(closest.Owner) - position))
                closest = child;
        return closest;
    }
}

/// <summary>Gives its content all the length that it asks for, beginning at the top or the left.</summary>
sealed class Viewport(Axis axis) : Rect
{
    protected override float ChildrenWidth() => axis == Axis.Horizontal ? 0 : base.ChildrenWidth();

    protected override float ChildrenHeight(float width) => axis == Axis.Vertical ? 0 : base.ChildrenHeight(InFlow is [var content, ..] ? content.WantedWidth() : 0);

    protected override void PlaceChildren(Box room)
    {
        foreach (var content in InFlow)
            content.Place(axis == Axis.Vertical
                ? room with { Min = room.Min with { Y = room.Max.Y - content.WantedHeight(room.Width) } }
                : room with { Max = room.Max with { X = room.Min.X + content.WantedWidth() } });
    }
}
