using System.Reactive;

namespace Quillfen.Engine;

/// <summary>Does something when it is pressed and let go. A pointer that slides off before takes it back.</summary>
public class Button : Control
{
    readonly Notice<Unit> clicked = new("button clicked");

    public Button() { }

    public Button(Action click) => Clicked.Subscribe(_ => click());

    public IObservable<Unit> Clicked => clicked;

    /// <summary>Holds text and icon, and goes down with the pressed picture.</summary>
    public Rect? Content { get; set; }
    public float Sink { get; set; }

    protected override void OnClick(Vector2 point) => clicked.Tell(default);

    protected override void Show()
    {
        base.Show();
        Content?.Offset = new(0, IsPressed ? -Sink : 0);
    }
}
