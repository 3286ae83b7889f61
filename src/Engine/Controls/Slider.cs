namespace Quillfen.Engine;

/// <summary>A number between two ends, which lie at the left and right edge of its rectangle's padding.</summary>
public class Slider : Control
{
    const int KeySteps = 20;

    readonly Notice<float> changed = new("slider moved");

    /// <summary>Tells every change, also one made by code.</summary>
    public IObservable<float> Changed => changed;

    public float Min { get; init; }
    public float Max { get; init; } = 1;

    /// <summary>Values lie so far apart; 0: any will do.</summary>
    public float Step { get; init; }

    public float Value
    {
        get => Math.Clamp(field, Min, Max);
        set
        {
            var before = Value;
            field = Step > 0 ? Min + MathF.Round((value - Min) / Step) * Step : value;
            if (Value != before)
                changed.Tell(Value);
        }
    }

    /// <summary>Children of its rectangle: the one is anchored at the value, the other reaches from the left end to there.</summary>
    public Rect? Knob { get; set; }
    public Rect? Filling { get; set; }

    protected internal override bool TakesDrag(Axis way) => way == Axis.Horizontal;

    protected override void OnDrag(Vector2 point)
    {
        var rect = Get<Rect>()!;
        var track = rect.Padding.Inside(Box.Around(default, rect.Size));
        if (track.Width > 0)
            Value = float.Lerp(Min, Max, (point.X - track.Min.X) / track.Width);
    }

    protected override void OnKey(Keystroke stroke)
    {
        if (stroke.Key is Key.Left or Key.Right)
            Value += (stroke.Key == Key.Left ? -1 : 1) * Math.Max(Step, (Max - Min) / KeySteps);
        else
            base.OnKey(stroke);
    }

    protected override void Show()
    {
        base.Show();
        var share = Max > Min ? (Value - Min) / (Max - Min) : 0;
        Knob?.AnchorMin = Knob.AnchorMax = new(share, 0.5f);
        Filling?.AnchorMax = Filling.AnchorMax with { X = share };
    }
}
