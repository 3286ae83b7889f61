namespace Quillfen.Engine;

/// <summary>
/// Hands the mouse, or the first finger, to the control under it, and the keyboard to the control that has the focus.
/// The nearest collider counts, whatever it belongs to: a dialog's backdrop shields the form behind it.
/// </summary>
public sealed class ControlDispatcher(World world)
{
    /// <summary>Seconds in which a second press at the same place belongs to the first.</summary>
    const float DoubleClick = 0.5f;

    static readonly object gone = new();

    Control? held;
    bool isDrag;
    Vector2 pressedAt, pointerAt;

    /// <summary>The control that the last press met; null if there was none.</summary>
    object? met;
    double metAt = double.MinValue;

    /// <summary>Pixels that a pointer may slip before its press is a drag.</summary>
    float Slip => Pointers.Slip * world.Screen.Height;

    public Control? Focused { get; private set; }

    /// <summary>Whether the focus is shown.</summary>
    public bool FocusCameByKey { get; private set; }

    /// <summary>Sees every key before the controls do, and keeps it from them by answering true: a screen reader.</summary>
    public Func<Keystroke, bool>? FirstOnKey { get; set; }

    /// <summary>Gives the keyboard to a control, or to none. By key, the focus is shown and scrolled into view.</summary>
    public void Focus(Control? control, bool byKey = false)
    {
        FocusCameByKey = byKey;
        if (control == Focused)
            return;
        var before = Focused;
        Focused = control;
        before?.CallFocusChanged(false);
        // Whoever heard of the end may have moved the focus on.
        if (Focused != control)
            return;
        if (byKey && control != null)
            ScrollArea.Reveal(control.Owner);
        control?.CallFocusChanged(true);
    }

    /// <summary>To the next control of the tree or the one before, among those that a click could reach too.</summary>
    public void MoveFocus(int step)
    {
        var row = world.Scenes.InOrder.SelectMany(static scene => scene.Roots).SelectMany(static root => root.GetAllBelow<Control>())
            .Where(control => control == Focused || control.TakesFocus && IsInReach(control))
            .ToList();
        if (row.Count == 0)
            return;
        var place = Focused != null ? row.IndexOf(Focused) : step > 0 ? -1 : 0;
        Focus(row[(place + step + row.Count) % row.Count], byKey: true);
    }

    /// <summary>Whether it can be used and nothing covers it. What is scrolled out of sight counts if its list does.</summary>
    public bool IsInReach(Control control)
    {
        if (!control.IsOffered)
            return false;
        var middle = control.Owner.Position;
        if (control.Owner.Inherited.Window is { } window && !window.Contains(middle.AsVector2()))
            return control.Around is not { } list || IsInReach(list);
        for (var hit = At(Camera.Main.WorldToScreen(middle)); hit != null; hit = hit.Around)
            if (hit == control)
                return true;
        return false;
    }

    /// <summary>Whether an object is shown, has not faded away, and lies below no modal layer.</summary>
    public bool IsOpen(SceneObject thing) => thing.IsActiveInScene && thing.Inherited.Alpha > 0 && world.Input.Reaches(thing);

    internal void Remove(Control control)
    {
        if (met == control)
            met = gone;
        if (held == control)
            LetGo();
        if (Focused == control)
            Focus(null, FocusCameByKey);
    }

    /// <summary>Ends a press without a click.</summary>
    internal void LetGo()
    {
        var control = held;
        (held, isDrag) = (null, false);
        control?.IsPressed = false;
        control?.CallRelease(pointerAt);
    }

    internal void Step()
    {
        world.SettleForms();
        if (world.Visuals.MainCamera != null)
            FollowPointer(world.Input.Unblocked);
        var strokes = world.Input.Keystrokes;
        for (var i = 0; i < strokes.Count; i++)
        {
            world.SettleForms(); // the key before may have opened a dialog
            Strike(strokes[i]);
        }
    }

    internal Control? At(Vector2 position) =>
        world.Physics.HitOnScreen(position, Layers.IgnoreRaycast)?.Owner.GetAbove<Control>() is { } control && world.Input.Reaches(control.Owner) ? control : null;

    void Strike(Keystroke stroke)
    {
        var (top, composes) = (world.Modals.Top, Focused is TextField { IsComposing: true });
        if (!composes && FirstOnKey?.Invoke(stroke) == true)
            return;
        if (stroke.Key == Key.Tab && !composes)
            MoveFocus(stroke.WithShift ? -1 : 1);
        else if (Focused is { IsOffered: true } focused)
            focused.CallKey(stroke);
        if (stroke is { Key: Key.Escape, IsRepeat: false } && !composes)
            top?.Escape();
    }

    void FollowPointer(PointerState pointer)
    {
        pointerAt = pointer.Position;
        if (held is { IsOffered: false })
            LetGo();
        if (Focused is { CanBeUsed: false })
            Focus(null, FocusCameByKey);
        if (world.Input.UnblockedWheel != 0)
            At(pointerAt)?.Owner.GetAbove<ScrollArea>()?.TurnWheel(world.Input.UnblockedWheel);
        if (pointer.Pressed)
            Press();
        if (held != null && !isDrag && Vector2.Distance(pointerAt, pressedAt) > Slip)
            BeginDrag(held);
        if (held is not { } control)
            return;
        var isOver = control.IsPressed = At(pointerAt) == control;
        control.CallDrag(pointerAt);
        if (pointer.Held || held != control)
            return;
        LetGo();
        if (isOver)
            control.CallClick(pointerAt);
    }

    void Press()
    {
        LetGo();
        var control = At(pointerAt);
        if (IsSecondClick(control))
        {
            world.Input.DropPress();
            return;
        }
        (pressedAt, met, metAt) = (pointerAt, control, Clock.Time);
        world.Input.EndComposing();
        // A finger that stops a rolling list means no button, and one on a button that is switched off may still pull the list.
        if (control?.Owner.GetAbove<ScrollArea>() is { } list && world.Input.Reaches(list.Owner) && (list.IsRolling || !control.CanBeUsed))
            control = list;
        Focus(control is { CanBeUsed: true, TakesFocus: true } ? control : null);
        if (control is { CanBeUsed: true })
            Hold(control);
    }

    /// <summary>Many people click everything twice. What the first click has opened or uncovered, they have not seen when the second one comes.</summary>
    bool IsSecondClick(Control? control) =>
        Clock.Time - metAt < DoubleClick && Vector2.Distance(pointerAt, pressedAt) <= Slip && control != met && At(pressedAt) != met;

    void Hold(Control control)
    {
        (held, control.IsPressed) = (control, true);
        control.CallPress(pressedAt);
    }

    void BeginDrag(Control first)
    {
        var moved = Vector2.Abs(pointerAt - pressedAt);
        var way = moved.X > moved.Y ? Axis.Horizontal : Axis.Vertical;
        var taker = first;
        while (taker != null && !(taker.IsOffered && taker.TakesDrag(way)))
            taker = taker.Around;
        (isDrag, metAt) = (true, double.MinValue); // a list is pulled again and again at the same place
        first.TellDrag(pressedAt);
        if (taker == null || taker == first || held != first)
            return;
        first.IsPressed = false;
        Hold(taker);
        first.CallRelease(pointerAt);
        taker.TellDrag(pressedAt);
    }
}
