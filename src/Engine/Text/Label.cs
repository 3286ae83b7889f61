namespace Quillfen.Engine;

/// <summary>
/// Text in a rectangle. It asks for the room that it needs at its character size, and gets smaller where it is given less:
/// nothing is ever cut off. Its anchor says where in the rectangle it stands.
/// </summary>
public class Label(string text = "") : TextMesh(text), IRectContent
{
    /// <summary>Rather than get smaller than this for the sake of one long word, it breaks the word.</summary>
    const float SmallestForWords = 0.75f;

    const float ShrinkStep = 0.95f, Smallest = 0.1f;

    /// <summary>Sums of the same widths differ in their last digits.</summary>
    const float Slack = 0.001f;

    Vector2? room;
    TextStyle? fitted;

    /// <summary>Whether it takes more lines before it gets smaller.</summary>
    public bool Wraps { get; set => Restyle(ref field, value); }

    /// <summary>Whether it ends in "…" rather than get smaller.</summary>
    public bool Shortens { get; set => Restyle(ref field, value); }

    /// <summary>The character size that it has in its room.</summary>
    public float FittedSize => CharacterSize * Style.Shrink;

    /// <summary>The room that the text takes as it is shown.</summary>
    public Vector2 TextSize => LocalBounds.Size;

    public virtual float PreferredWidth => Measure(base.Style with { WrapWidth = 0 }).X;

    public virtual float PreferredHeight(float width) => Measure(Wraps ? Fitting(new(width, float.MaxValue)) : base.Style).Y;

    public override Box LocalBounds
    {
        get
        {
            var (bounds, shift) = (base.LocalBounds, (Anchor - new Vector2(0.5f)) * Room);
            return new(bounds.Min + shift, bounds.Max + shift);
        }
    }

    private protected Vector2 Room => room ?? default;

    private protected override TextStyle Style => fitted ??= room is { } size ? Fitting(size) : base.Style;

    void IRectContent.Fit(Vector2 size)
    {
        if (room != size)
            (room, fitted) = (size, null);
    }

    private protected override void Restyled()
    {
        fitted = null;
        Beside<Rect>()?.Invalidate();
    }

    Vector2 Measure(TextStyle style) => new TextLayout(style, World.Fonts).Size;

    TextStyle Fitting(Vector2 size)
    {
        size += new Vector2(Slack);
        var style = base.Style with { WrapWidth = Wraps ? size.X : 0 };
        for (var length = Text.Length - 1; Shortens && length > 0 && Measure(style).X > size.X; length--)
            if (!char.IsLowSurrogate(Text[length]))
                style = style with { Text = Text[..length].TrimEnd() + "…" };
        for (var needed = Measure(style); style.Shrink > Smallest && (needed.X > size.X || needed.Y > size.Y); needed = Measure(style))
        {
            var shrink = style.Shrink * (Wraps ? ShrinkStep : Math.Min(size.X / needed.X, size.Y / needed.Y) * (1 - Slack));
            style = style with { Shrink = Math.Max(Smallest, shrink), BreaksWords = shrink < SmallestForWords };
        }
        return style;
    }
}
