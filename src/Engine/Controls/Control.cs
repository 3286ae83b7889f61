namespace Quillfen.Engine;

/// <summary>The pictures of a control's states. Where one is missing, the normal one is shown, faded for a control that is switched off.</summary>
public sealed record ControlPictures(string Normal, string? Pressed = null, string? Focused = null, string? Disabled = null);

/// <summary>
/// A part of a form, worked with mouse, finger or keyboard. It needs a collider on its object or below it;
/// how it looks is up to whoever builds it.
/// </summary>
public abstract class Control : Component
{
    const float Faded = 0.5f;

    /// <summary>Shows the <see cref="Pictures"/>.</summary>
    public Sprite? Face { get; set; }
    public ControlPictures? Pictures { get; set; }

    /// <summary>Shown while the control has the focus and got it by the tab key.</summary>
    public SceneObject? FocusMark { get; set; }

    /// <summary>This control's own switch. Switched off, it still covers what lies behind it.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Whether it runs, and neither it nor a group above it is switched off.</summary>
    public bool CanBeUsed => IsRunning && Interactable && ControlGroup.Allows(Owner);

    /// <summary>Whether it gets what is typed.</summary>
    public bool IsFocused => IsRunning && World.Controls.Focused == this;

    /// <summary>Whether a pointer went down on it, and is still there.</summary>
    public bool IsPressed { get; internal set; }

    public void Focus()
    {
        if (CanBeUsed)
            World.Controls.Focus(this);
    }

    // Points are in the space of the control's object.
    protected internal virtual void OnPress(Vector2 point) { }
    protected internal virtual void OnDrag(Vector2 point) { }

    /// <summary>Pressed and let go on this control.</summary>
    protected internal virtual void OnClick(Vector2 point) { }

    /// <summary>Enter and the space bar work like a click, unless the control knows better.</summary>
    protected internal virtual void OnKey(Keystroke stroke)
    {
        // A button keeps the focus behind the dialog that it has opened.
        if (stroke is { Key: Key.Enter or Key.Space, IsRepeat: false } && World.Controls.IsInReach(this))
            OnClick(default);
    }

    protected internal virtual void OnFocusChanged(bool focused) { }

    internal void CallPress(Vector2 screen) => Try(this, "Press", screen, static (control, at) => control.OnPress(control.ToLocal(at)));
    internal void CallDrag(Vector2 screen) => Try(this, "Drag", screen, static (control, at) => control.OnDrag(control.ToLocal(at)));
    internal void CallClick(Vector2 screen) => Try(this, "Click", screen, static (control, at) => control.OnClick(control.ToLocal(at)));
    internal void CallKey(Keystroke stroke) => Try(this, "Key", stroke, static (control, stroke) => control.OnKey(stroke));
    internal void CallFocusChanged(bool focused) => Try(this, "Focus", focused, static (control, focused) => control.OnFocusChanged(focused));

    /// <summary>Brings the look in line with the state, once a frame.</summary>
    protected virtual void Show()
    {
        FocusMark?.Active = IsFocused && World.Controls.FocusCameByKey;
        if (Face == null || Pictures is not { } pictures)
            return;
        var usable = CanBeUsed;
        Face.Picture = (usable, IsPressed, IsFocused) switch
        {
            (false, _, _) => pictures.Disabled,
            (_, true, _) when pictures.Pressed != null => pictures.Pressed,
            (_, _, true) => pictures.Focused,
            _ => null,
        } ?? pictures.Normal;
        Face.Alpha = usable || pictures.Disabled != null ? 1 : Faded;
    }

    /// <summary>Where a place on the screen lies in the space of the control's object.</summary>
    internal Vector2 ToLocal(Vector2 screen) => Owner.ToLocal(Camera.Main.ScreenToWorld(screen)).AsVector2();

    protected sealed override void OnLateFrame() => Show();

    private protected override void OnEntered()
    {
        World.Controls.Add(this);
        Show();
    }

    private protected override void OnLeft() => World.Controls.Remove(this);
}

/// <summary>Switches all controls on and below its object off together, while a form waits for an answer or fades.</summary>
public sealed class ControlGroup : Component
{
    public bool Interactable { get; set; } = true;

    internal static bool Allows(SceneObject? thing) =>
        thing == null || thing.Get<ControlGroup>() is not { Interactable: false } && Allows(thing.Parent);
}
