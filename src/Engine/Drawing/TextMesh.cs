namespace Quillfen.Engine;

public enum TextAlignment { Left, Centre, Right }

/// <summary>Text in the world. Line feeds break lines.</summary>
public sealed class TextMesh(string text = "") : Visual
{
    public string Text { get; set; } = text;

    /// <summary>Height of a capital letter's line, in world units.</summary>
    public float CharacterSize { get; set; } = 0.5f;

    /// <summary>Resource path of a font; null: the game's usual one.</summary>
    public string? Font { get; set; }

    public Colour OutlineColour { get; set; } = Colour.Clear;

    /// <summary>In world units.</summary>
    public float OutlineWidth { get; set; }

    public TextAlignment Alignment { get; set; } = TextAlignment.Centre;

    /// <summary>Point of the text that lies on the object, from (0, 0) lower left to (1, 1).</summary>
    public Vector2 Anchor { get; set; } = new(0.5f, 0.5f);

    /// <summary>Lines wider than this, in world units, are broken; 0: never.</summary>
    public float WrapWidth { get; set; }

    public float LineSpacing { get; set; } = 1;

    public override Box LocalBounds => default;
}
