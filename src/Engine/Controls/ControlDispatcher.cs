namespace Quillfen.Engine;

/// <summary>
/// Hands the mouse, or the first finger, to the control under it, and the keyboard to the control that has the focus.
/// The nearest collider counts, whatever it belongs to: a dialog's backdrop shields the form behind it.
/// </summary>
public sealed class ControlDispatcher(World world)
{
    readonly List<Control> controls = [];
    Control? held;

    public Control? Focused { get; private set; }

    internal bool FocusCameByKey { get; private set; }

    /// <summary>Gives the keyboard to a control, or to none.</summary>
    public void Focus(Control? control)
    {
        FocusCameByKey = false;
        if (control == Focused)
            return;
        var before = Focused;
        Focused = control;
        before?.CallFocusChanged(false);
        // Whoever heard of the end may have moved the focus on.
        if (Focused == control)
            control?.CallFocusChanged(true);
    }

    internal void Add(Control control) => controls.Add(control);

    internal void Remove(Control control)
    {
        controls.Remove(control);
        if (held == control)
            LetGo();
        if (Focused == control)
            Focus(null);
    }

    /// <summary>Ends a press without a click.</summary>
    internal void LetGo()
    {
        held?.IsPressed = false;
        held = null;
    }

    internal void Step()
    {
        if (controls.Count == 0 || world.Visuals.MainCamera == null)
            return;
        if (held is { CanBeUsed: false })
            LetGo();
        if (Focused is { CanBeUsed: false })
            Focus(null);
        FollowPointer(world.Input.Unblocked);
        var strokes = world.Input.Keystrokes;
        for (var i = 0; i < strokes.Count; i++)
            if (strokes[i].Key == Key.Tab)
                MoveFocus(strokes[i].WithShift ? -1 : 1);
            else if (Focused is { CanBeUsed: true } focused)
                focused.CallKey(strokes[i]);
    }

    void FollowPointer(PointerState pointer)
    {
        if (pointer.Pressed)
            Press(pointer.Position);
        Hold(pointer.Position, lifts: !pointer.Held);
    }

    void Press(Vector2 position)
    {
        LetGo();
        var control = At(position) is { CanBeUsed: true } usable ? usable : null;
        Focus(control);
        if (control is not { CanBeUsed: true })
            return;
        (held, control.IsPressed) = (control, true);
        control.CallPress(position);
    }

    void Hold(Vector2 position, bool lifts)
    {
        if (held is not { } control)
            return;
        var isOver = control.IsPressed = At(position) == control;
        control.CallDrag(position);
        if (!lifts)
            return;
        LetGo();
        if (isOver)
            control.CallClick(position);
    }

    /// <summary>From top to bottom and from left to right, among the controls that a click could reach too.</summary>
    void MoveFocus(int step)
    {
        var row = controls
            .Where(control => control == Focused || control.CanBeUsed && IsInReach(control))
            .OrderByDescending(static control => MathF.Round(control.Owner.Position.Y, 1))
            .ThenBy(static control => control.Owner.Position.X)
            .ToList();
        if (row.Count == 0)
            return;
        var place = Focused != null ? row.IndexOf(Focused) : step > 0 ? -1 : 0;
        Focus(row[(place + step + row.Count) % row.Count]);
        FocusCameByKey = true;
    }

    internal bool IsInReach(Control control) => At(Camera.Main.WorldToScreen(control.Owner.Position)) == control;

    Control? At(Vector2 position) =>
        world.Physics.HitOnScreen(position, Layers.IgnoreRaycast)?.Owner.GetAbove<Control>() is { } control && world.Input.Reaches(control.Owner) ? control : null;
}
