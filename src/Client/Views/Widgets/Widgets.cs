using static Quillfen.Engine.Layouts;

namespace Quillfen.Tallyvale;

/// <summary>The words on a widget: a fixed text, a label that the caller keeps, or one with the components that fill it.</summary>
public readonly record struct Caption(Label Label, params Component[] Beside)
{
    public static implicit operator Caption(string text) => new(new Label(text));
    public static implicit operator Caption(Label label) => new(label);
}

/// <summary>The engine's controls in the look of the game, as parts of a tree of <see cref="Layouts"/>. Here: words and icons.</summary>
public static partial class Widgets
{
    public const string Art = "screens/controls/";
    public const float TextSize = 0.36f;

    public static readonly Colour Ink = Colour.FromHex("3A2340"), QuietInk = Colour.FromHex("8A6470"), Teal = Colour.FromHex("1F7480"), Paper = Colour.FromHex("FFF3D4");

    /// <summary>One line, from the left.</summary>
    public static SceneObject Text(Caption caption, float size = TextSize, Colour? colour = null) => Words(caption, size, colour ?? Ink, TextAlignment.Left);

    /// <summary>As many lines as it needs, centred unless it is told otherwise.</summary>
    public static SceneObject Paragraph(Caption caption, float size = TextSize, Colour? colour = null, TextAlignment alignment = TextAlignment.Centre)
    {
        caption.Label.Wraps = true;
        return Words(caption, size, colour ?? Ink, alignment);
    }

    public static SceneObject Heading(Caption caption, float size = 0.5f) => Paragraph(caption, size);

    /// <summary>The quiet line below a heading.</summary>
    public static SceneObject Note(Caption caption) => Paragraph(caption, 0.3f, QuietInk);

    /// <summary>White with a dark rim: on buttons and bands, and over a landscape.</summary>
    public static SceneObject Title(Caption caption, float size = 0.46f, ButtonColour rim = ButtonColour.Teal)
    {
        (caption.Label.OutlineColour, caption.Label.OutlineWidth) = (rims[rim], 0.11f * size);
        return Words(caption, size, Colour.White, TextAlignment.Centre);
    }

    /// <summary>By its short name, such as "bin" or "ticket", or by a path.</summary>
    public static SceneObject Icon(string name, float size = 0.44f, Colour? colour = null)
    {
        var folder = name is "access" or "bring" or "card" or "corner" or "join" or "power" or "skip" or "slate" or "swap" or "ticket" or "web" ? "family/icons/" : Art;
        return Picture(new Image(name.Contains('/') ? name : $"{folder}icon-{name}") { Colour = colour ?? Colour.White }).Named("Icon").Sized(size, size);
    }

    static SceneObject Words(Caption caption, float size, Colour colour, TextAlignment alignment)
    {
        var label = caption.Label;
        (label.CharacterSize, label.Colour, label.Alignment, label.Anchor) = (size, colour, alignment, new((int)alignment / 2f, 0.5f));
        return Stack().Named("Text").With(label).With(caption.Beside);
    }

    /// <summary>Makes an object a control with a face. Whatever it holds is drawn over that.</summary>
    /// <param name="inFocus">How far the frame of the focus lies inside the object's edges.</param>
    public static SceneObject As(this SceneObject thing, Control control, Sprite? face = null, Insets inFocus = default)
    {
        control.Face = face;
        control.FocusMark = Stack().Named("Focus").With(new Panel(Art + "focus", 42, air: 0.3f)).Pin(0.5f, 0.5f).Fill().Margin(inFocus).Hidden();
        return thing.With(face == null ? [] : [face]).With(new Hitbox(), control).Holding(control.FocusMark);
    }

    /// <summary>What fades while the control is switched off.</summary>
    static SceneObject ContentOf(this SceneObject content, Control control) => content.Named("Content").With(control.Fading = new());
}
