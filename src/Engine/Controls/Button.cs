using System.Reactive;

namespace Quillfen.Engine;

/// <summary>Does something when it is pressed and let go. A pointer that slides off before takes it back.</summary>
public class Button : Control
{
    readonly Notice<Unit> clicked = new("button clicked");

    public IObservable<Unit> Clicked => clicked;

    /// <summary>Holds text and icon, and goes down from the button's origin with the pressed picture.</summary>
    public SceneObject? Content { get; set; }
    public float Sink { get; set; }

    protected internal override void OnClick(Vector2 point) => clicked.Tell(default);

    protected override void Show()
    {
        base.Show();
        Content?.LocalPosition = Content.LocalPosition with { Y = IsPressed ? -Sink : 0 };
    }
}
