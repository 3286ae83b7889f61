namespace Quillfen.Engine;

/// <summary>Shows which part of a scroll area is seen, and moves it. It fades away while all of the content is seen.</summary>
/// <param name="thumb">A child of the bar's rectangle, in its middle.</param>
public sealed class Scrollbar(ScrollArea area, Rect thumb) : Control
{
    const float ShortestThumb = 0.9f;

    /// <summary>From the thumb's middle to where it is held.</summary>
    float grip;

    /// <summary>At how many places the thumb can be put down; below 2: anywhere.</summary>
    public int Steps { get; set; }

    public override bool TakesFocus => false;

    Vector2 Forward => area.Axis == Axis.Vertical ? -Vector2.UnitY : Vector2.UnitX;
    float Length => Math.Abs(Vector2.Dot(Get<Rect>()!.Size, Forward));
    float ThumbLength => Math.Min(Length, Math.Max(ShortestThumb, Length * area.ShareSeen));

    protected internal override bool TakesDrag(Axis way) => true;

    protected override void OnPress(Vector2 point)
    {
        grip = Vector2.Dot(point - thumb.Offset, Forward);
        if (Math.Abs(grip) > ThumbLength / 2)
            grip = 0; // beside the thumb: it comes there
    }

    protected override void OnDrag(Vector2 point)
    {
        if (Length <= ThumbLength)
            return;
        var share = 0.5f + (Vector2.Dot(point, Forward) - grip) / (Length - ThumbLength);
        area.Share = Steps < 2 ? share : MathF.Round(share * (Steps - 1)) / (Steps - 1);
    }

    protected override void Show()
    {
        base.Show();
        Get<ControlGroup>()?.Alpha = area.ShareSeen < 1 ? 1 : 0;
        if (area.Axis == Axis.Vertical)
            thumb.Height = ThumbLength;
        else
            thumb.Width = ThumbLength;
        thumb.Offset = (area.Share - 0.5f) * (Length - ThumbLength) * Forward;
    }
}
