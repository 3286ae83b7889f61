using static Quillfen.Engine.Layouts;

namespace Quillfen.Tallyvale;

/// <summary>Green says yes and go on, teal is neutral, gold is new and special, red deletes and stops. Only round buttons come in plum.</summary>
public enum ButtonColour { Green, Teal, Gold, Red, Plum }

public enum ButtonSize { Small, Medium, Large }

// What is pressed.
public static partial class Widgets
{
    const float RowHeight = 0.92f;

    static readonly Dictionary<ButtonColour, Colour> rims = new()
    {
        [ButtonColour.Green] = Colour.FromHex("2B5634"),
        [ButtonColour.Teal] = Colour.FromHex("27415C"),
        [ButtonColour.Gold] = Colour.FromHex("7A3518"),
        [ButtonColour.Red] = Colour.FromHex("5E1A38"),
        [ButtonColour.Plum] = Colour.FromHex("3A2340"),
    };

    /// <param name="Air">What the picture is larger than the button.</param>
    sealed record ButtonShape(Vector2 Size, float Air, Borders Borders, float Sink, float TextSize);

    static readonly Dictionary<ButtonSize, ButtonShape> shapes = new()
    {
        [ButtonSize.Small] = new(new(1.5f, 0.66f), 0.08f, new(36, 30, 36, 36), 0.06f, 0.28f),
        [ButtonSize.Medium] = new(new(2.2f, 0.92f), 0.1f, new(45, 39, 45, 47), 0.08f, 0.36f),
        [ButtonSize.Large] = new(new(3.2f, 1.28f), 0.12f, new(58, 52, 58, 63), 0.11f, 0.48f),
    };

    public static SceneObject Button(Caption caption, Action click, ButtonColour colour = ButtonColour.Teal, ButtonSize size = ButtonSize.Medium, string? icon = null) =>
        Button(new Button(click), caption, colour, size, icon);

    /// <summary>As wide as its words need.</summary>
    public static SceneObject Button(Button button, Caption caption, ButtonColour colour = ButtonColour.Teal, ButtonSize size = ButtonSize.Medium, string? icon = null)
    {
        var shape = shapes[size];
        var words = Title(caption, shape.TextSize, colour);
        var content = icon == null ? Row(words) : Row(Icon(icon, 1.25f * shape.TextSize), words).Gap(0.14f);
        return Raised(button, content.Margin(new(0.4f * shape.Size.Y, 0)), colour, size).AtLeast(shape.Size.X);
    }

    /// <summary>A small square one, as they stand at the end of a row. Its object is named after the icon.</summary>
    public static SceneObject IconButton(Button button, string icon, ButtonColour colour = ButtonColour.Teal) =>
        Raised(button, Stack(Icon(icon, 0.42f)), colour, ButtonSize.Small).Named(icon).Sized(0.82f, 0.76f);

    public static SceneObject RoundButton(Button button, string icon, ButtonColour colour = ButtonColour.Teal, float size = 1.24f) =>
        Sinking(button, Disc(icon, colour, size)).Named(icon).As(button, null).Align(0.5f, 0.5f);

    /// <summary>Any picture as a button, at the size of its file times the scale.</summary>
    public static SceneObject PictureButton(Button button, string picture, float scale = 1) =>
        Sinking(button, Stack(Picture(picture, scale))).Named(picture[(picture.LastIndexOf('/') + 1)..]).As(button, null).Align(0.5f, 0.5f);

    /// <summary>On the upper right corner of the dialog that holds it.</summary>
    public static SceneObject CloseButton(Button button) => PictureButton(button, "ui/ui-close").Named("Close").Pin(1, 1, new(-0.3f, -0.3f));

    /// <summary>On its upper left corner.</summary>
    public static SceneObject BackButton(Button button) => RoundButton(button, "back", ButtonColour.Gold, 1.36f).Named("Back").Pin(0, 1, new(0.05f, -0.4f));

    public static SceneObject Pager(Button button, bool forward)
    {
        var picture = Art + (forward ? "pager-right" : "pager-left");
        button.Pictures = new(picture, Pressed: picture + "-pressed", Disabled: picture + "-disabled");
        return Stack().Named(forward ? "Next" : "Previous").As(button, new Image(picture)).Align(0.5f, 0.5f);
    }

    /// <summary>Words alone, which lead to a web page.</summary>
    public static SceneObject Link(Button button, Caption caption, float size = 0.3f) =>
        Sinking(button, Row(Icon("web", 1.4f * size, Teal), Text(caption, size, Teal)).Gap(0.12f).Pad(0.14f)).Named("Link").As(button, null).Align(0.5f, 0.5f);

    /// <summary>Ten digits as on a telephone, and the key that deletes.</summary>
    public static SceneObject Keypad(Func<int, SceneObject> makeKey, SceneObject delete) =>
        Grid(3, [.. Enumerable.Range(1, 9).Select(makeKey), Stack(), makeKey(0), delete]).Gap(0.2f, 0.07f).Named("Keypad").Align(0.5f, 0.5f);

    /// <summary>A key of a keypad; the one without words deletes.</summary>
    public static SceneObject KeypadKey(Button button, Caption? caption)
    {
        var picture = Art + (caption == null ? "key-delete" : "key");
        button.Pictures = new(picture, Pressed: picture + "-pressed");
        var content = caption is { } words ? Stack(Heading(words, 0.56f)).Margin(new(0.1f, 0, 0.1f, 0.08f)) : Stack();
        return Sinking(button, content).Named(caption == null ? "Delete" : "Key").As(button, new Image(picture)).Align(0.5f, 0.5f);
    }

    /// <summary>A line of a menu, with a round icon before its words.</summary>
    public static SceneObject Entry(Button button, Caption caption, string icon, ButtonColour colour = ButtonColour.Teal) =>
        RowButton(button, Disc(icon, colour, 0.92f), Paragraph(caption, 0.34f, alignment: TextAlignment.Left).Grow()).High(1.2f);

    /// <summary>A row of a list that is pressed as a whole.</summary>
    public static SceneObject RowButton(Button button, params IEnumerable<SceneObject> parts)
    {
        button.Pictures = new(Art + "row", Pressed: Art + "row-pressed");
        return RowOf(button, parts);
    }

    /// <summary>An icon on a round ground; no button by itself.</summary>
    public static SceneObject Disc(string icon, ButtonColour colour, float size) =>
        Stack(Icon(icon, 0.44f * size, colour == ButtonColour.Gold ? rims[colour] : null)).Named("Disc")
            .With(new Image($"family/menu/round-{colour}".ToLowerInvariant())).Sized(size, size);

    static SceneObject RowOf(Control control, IEnumerable<SceneObject> parts) =>
        Stack(Parts(parts).ContentOf(control)).Named("Row").As(control, RowGround()).AtLeast(0, RowHeight);

    static SceneObject Parts(IEnumerable<SceneObject> parts) => Row(parts).Gather(0).Gap(0.16f).Pad(new(0.22f, 0.08f, 0.22f, 0.12f));

    static Panel RowGround() => new(Art + "row", 42, air: 0.08f);

    static SceneObject Raised(Button button, SceneObject content, ButtonColour colour, ButtonSize size)
    {
        var shape = shapes[size];
        var picture = $"{Art}button-{size}-{colour}".ToLowerInvariant();
        button.Pictures = new(picture, Pressed: picture + "-pressed", Disabled: picture + "-disabled");
        return Sinking(button, content, shape.Sink).Pad(new(0, 0, 0, 1.4f * shape.Sink))
            .As(button, new Panel(picture, shape.Borders, shape.Air)).High(shape.Size.Y).Align(0.5f, 0.5f);
    }

    static SceneObject Sinking(Button button, SceneObject content, float sink = 0.06f)
    {
        (button.Content, button.Sink) = (content.Get<Rect>(), sink);
        return Stack(content.ContentOf(button)).Named("Button");
    }
}
