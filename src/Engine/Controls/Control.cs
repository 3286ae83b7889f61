namespace Quillfen.Engine;

/// <summary>The pictures of a control's states. Where one is missing, the normal one is shown, faded for a control that is switched off.</summary>
public sealed record ControlPictures(string? Normal, string? Pressed = null, string? Focused = null, string? Disabled = null);

/// <summary>
/// A part of a form, worked with mouse, finger or keyboard. It needs a collider on its object or below it;
/// how it looks is up to whoever builds it. All its points are in the space of its object.
/// </summary>
public abstract class Control : Component
{
    const float Faded = 0.5f;

    readonly Notice<Vector2> pointerDown = new("pointer down"), pointerUp = new("pointer up"), dragBegan = new("drag began");

    public IObservable<Vector2> PointerDown => pointerDown;

    /// <summary>The press is over, be it let go, taken away or passed to the list around.</summary>
    public IObservable<Vector2> PointerUp => pointerUp;

    /// <summary>The pointer has moved away from where it went down, whoever takes the drag.</summary>
    public IObservable<Vector2> DragBegan => dragBegan;

    /// <summary>Shows the <see cref="Pictures"/>.</summary>
    public Sprite? Face { get; set; }
    public ControlPictures? Pictures { get; set; }

    /// <summary>Its text and icons, which fade while it is switched off.</summary>
    public ControlGroup? Fading { get; set; }

    /// <summary>Shown while the control has the focus and got it by a key.</summary>
    public SceneObject? FocusMark { get; set; }

    /// <summary>This control's own switch. Switched off, it still covers what lies behind it.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Whether it runs, and neither it nor a group above it is switched off.</summary>
    public bool CanBeUsed => IsRunning && Interactable && Owner.Inherited.Interactable;

    /// <summary>Whether the tab key stops here.</summary>
    public virtual bool TakesFocus { get; init; } = true;

    /// <summary>Whether it gets what is typed.</summary>
    public bool IsFocused => IsRunning && World.Controls.Focused == this;

    /// <summary>Whether a pointer went down on it, and is still there.</summary>
    public bool IsPressed { get; internal set; }

    /// <summary>The first text on it, or else its object's name.</summary>
    public string Caption => Owner.GetBelow<TextMesh>() is { Text: not "" } text ? text.PlainText : Owner.Name;

    /// <summary>It can be used, has not faded away, and lies below no modal layer.</summary>
    internal bool IsOffered => CanBeUsed && Owner.Inherited.Alpha > 0 && World.Input.Reaches(Owner);

    /// <summary>The control that this one lies in, such as a list.</summary>
    internal Control? Around => Owner.Parent?.GetAbove<Control>();

    public void Focus()
    {
        if (CanBeUsed)
            World.Controls.Focus(this);
    }

    /// <summary>Does what a click on it does.</summary>
    public void Click()
    {
        if (CanBeUsed)
            Try(this, "Click", Vector2.Zero, static (control, at) => control.OnClick(at));
    }

    /// <summary>Tells of a pointer that goes down and up on its middle, without a click.</summary>
    public void Tap()
    {
        pointerDown.Tell(default);
        pointerUp.Tell(default);
    }

    protected virtual void OnPress(Vector2 point) { }

    /// <summary>In every frame in which it is held.</summary>
    protected virtual void OnDrag(Vector2 point) { }

    protected virtual void OnRelease() { }

    /// <summary>Pressed and let go on this control.</summary>
    protected virtual void OnClick(Vector2 point) { }

    /// <summary>Whether a drag that begins this way is for this control. If not, it passes to the next around it that wants it.</summary>
    protected internal virtual bool TakesDrag(Axis way) => false;

    /// <summary>Enter and the space bar work like a click, and other keys go to the control around, unless this one knows better.</summary>
    protected virtual void OnKey(Keystroke stroke)
    {
        if (stroke.Key is not (Key.Enter or Key.Space))
            Around?.OnKey(stroke);
        // A button keeps the focus behind a plain backdrop that it has opened.
        else if (!stroke.IsRepeat && World.Controls.IsInReach(this))
        {
            World.Input.Swallow(stroke.Key);
            OnClick(default);
        }
    }

    protected virtual void OnFocusChanged(bool focused) { }

    /// <summary>Brings the look in line with the state, once a frame.</summary>
    protected virtual void Show()
    {
        FocusMark?.Active = IsFocused && World.Controls.FocusCameByKey;
        var usable = CanBeUsed;
        Fading?.Alpha = usable ? 1 : Faded;
        if (Face == null || Pictures is not { } pictures)
            return;
        Face.Picture = (usable, IsPressed, IsFocused) switch
        {
            (false, _, _) => pictures.Disabled,
            (_, true, _) when pictures.Pressed != null => pictures.Pressed,
            (_, _, true) => pictures.Focused,
            _ => null,
        } ?? pictures.Normal;
        Face.Alpha = usable || pictures.Disabled != null ? 1 : Faded;
    }

    // The dispatcher's calls, with places on the screen.
    internal void CallPress(Vector2 screen)
    {
        Try(this, "Press", screen, static (control, at) => control.OnPress(control.ToLocal(at)));
        pointerDown.Tell(ToLocal(screen));
    }

    internal void CallRelease(Vector2 screen)
    {
        Try(this, "Release", screen, static (control, _) => control.OnRelease());
        pointerUp.Tell(ToLocal(screen));
    }

    internal void TellDrag(Vector2 screen) => dragBegan.Tell(ToLocal(screen));
    internal void CallDrag(Vector2 screen) => Try(this, "Drag", screen, static (control, at) => control.OnDrag(control.ToLocal(at)));
    internal void CallClick(Vector2 screen) => Try(this, "Click", screen, static (control, at) => control.OnClick(control.ToLocal(at)));
    internal void CallKey(Keystroke stroke) => Try(this, "Key", stroke, static (control, stroke) => control.OnKey(stroke));
    internal void CallFocusChanged(bool focused) => Try(this, "Focus", focused, static (control, focused) => control.OnFocusChanged(focused));

    protected sealed override void OnLateFrame() => Show();

    private protected override void OnEntered() => Show();

    private protected override void OnLeft() => World.Controls.Remove(this);

    // A press may outlast the camera, when its scene goes.
    Vector2 ToLocal(Vector2 screen) => World.Visuals.MainCamera is { } camera ? Owner.ToLocal(camera.ScreenToWorld(screen)).AsVector2() : default;
}
