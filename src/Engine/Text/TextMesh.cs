namespace Quillfen.Engine;

public enum TextAlignment { Left, Centre, Right }

/// <summary>Text in the world. Line feeds break lines.</summary>
public class TextMesh(string text = "") : Visual
{
    TextStyle laidOutFor;
    TextLayout? layout;
    TextColours drawnIn;
    TextPicture? picture;

    public string Text { get; set => Restyle(ref field, value); } = text;

    /// <summary>Whether the tags of <see cref="Markup"/> count. Off, a name that looks like one is shown as it was typed.</summary>
    public bool IsMarkup { get; set => Restyle(ref field, value); }

    /// <summary>The text without its tags.</summary>
    public string PlainText => IsMarkup ? Markup.Strip(Text) : Text;

    /// <summary>Height of a line's characters, in world units: the font size of a design in hundredths.</summary>
    public float CharacterSize { get; set => Restyle(ref field, value); } = 0.5f;

    /// <summary>Resource path of a font; null: the game's usual one.</summary>
    public string? Font { get; set => Restyle(ref field, value); }

    public Colour OutlineColour { get; set; } = Colour.Clear;

    /// <summary>In world units.</summary>
    public float OutlineWidth { get; set; }

    public TextAlignment Alignment { get; set => Restyle(ref field, value); } = TextAlignment.Centre;

    /// <summary>Point of the text that lies on the object, from (0, 0) lower left to (1, 1).</summary>
    public Vector2 Anchor { get; set; } = new(0.5f, 0.5f);

    /// <summary>Lines wider than this, in world units, are broken; 0: never.</summary>
    public float WrapWidth { get; set => Restyle(ref field, value); }

    public float LineSpacing { get; set => Restyle(ref field, value); } = 1;

    public int LineCount => Layout.LineCount;

    public override Box LocalBounds
    {
        get
        {
            var size = Layout.Size;
            var corner = -Anchor * size;
            return new(corner, corner + size);
        }
    }

    private protected virtual TextStyle Style => new(Text, Font, CharacterSize, Alignment, WrapWidth, LineSpacing, IsMarkup);

    private protected virtual void Restyled() { }

    private protected void Restyle<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Restyled();
    }

    TextLayout Layout
    {
        get
        {
            var style = Style;
            if (layout != null && style == laidOutFor)
                return layout;
            (laidOutFor, picture) = (style, null);
            return layout = new(style, World.Fonts);
        }
    }

    internal override void Draw(Painter painter)
    {
        var bounds = LocalBounds;
        // Without a rim the tint does it all, and a change of colour costs nothing.
        var hasRim = OutlineWidth > 0 && OutlineColour.A > 0;
        var colours = hasRim ? new(Colour.WithAlpha(1), OutlineColour, OutlineWidth) : new TextColours(Colour.White, default, 0);
        if (picture == null || colours != drawnIn)
            (picture, drawnIn) = (new(Layout, colours), colours);
        painter.Draw(picture, Matrix3x2.CreateTranslation(bounds.Min.X, bounds.Max.Y) * Place, hasRim ? Colour.White.WithAlpha(Colour.A) : Colour);
    }
}
