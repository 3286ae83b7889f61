/*
 * Builds buttons, switches, text fields, drop-down lists, dialogs and labels as scene objects,
 * with sizes and offsets set by hand around each object's origin. A method that dresses a control
 * sets its pictures and moving parts first, then passes it to Assemble, which puts the control,
 * its face and a collider on one object. The picture is usually larger than the collider, to leave
 * room for soft edges and glow. Depth follows z, where a smaller value lies in front, so sheets,
 * marks and words are kept apart by small steps.
 */
namespace Quillfen.Tallyvale;

/// <summary>Green says yes and go on, teal is neutral, gold is new and special, red deletes and stops.</summary>
public enum ButtonColour { Green, Teal, Gold, Red }

/// <summary>
/// The names of size and colour, in lower case, become part of a picture's path. A new member also
/// needs an entry in shapes (or in rims, for a colour), or the lookup throws.
/// </summary>
public enum ButtonSize { Small, Medium, Large }

/// <summary>The engine's controls in the look of the game. Each is built around its origin; widths are in world units.</summary>
public static class Widgets
{
    const string Art = "screens/controls/";
    /// <summary>
    /// Before is one small step towards the viewer: 2 * Before lies in front of it, and -Before
    /// lies behind the face.
    /// </summary>
    const float TextSize = 0.36f, LineHeight = 0.84f, Before = -0.01f;

    static readonly Colour ink = Colour.FromHex("3A2340"), teal = Colour.FromHex("1F7480");

    static readonly Dictionary<ButtonColour, Colour> rims = new()
    {
        [ButtonColour.Green] = Colour.FromHex("2B5634"),
        [ButtonColour.Teal] = Colour.FromHex("27415C"),
        [ButtonColour.Gold] = Colour.FromHex("7A3518"),
        [ButtonColour.Red] = Colour.FromHex("5E1A38"),
    };

    /// <param name="Air">What the picture is larger than the button.</param>
    sealed record ButtonShape(Vector2 Size, float Air, Borders Borders, float Sink, float TextSize);

    /// <summary>
    /// Only the picture grows by Air. A medium button is hit within 2.2 by 0.92, while its picture
    /// measures 2.3 by 1.02.
    /// </summary>
    static readonly Dictionary<ButtonSize, ButtonShape> shapes = new()
    {
        [ButtonSize.Small] = new(new(1.5f, 0.66f), 0.08f, new(36, 30, 36, 36), 0.06f, 0.28f),
        [ButtonSize.Medium] = new(new(2.2f, 0.92f), 0.1f, new(45, 39, 45, 47), 0.08f, 0.36f),
        [ButtonSize.Large] = new(new(3.2f, 1.28f), 0.12f, new(58, 52, 58, 63), 0.11f, 0.48f),
    };

    public static SceneObject At(this SceneObject thing, float x, float y)
    {
        // Keeps z, so the depth given when the object was built survives the move.
        thing.LocalPosition = thing.LocalPosition with { X = x, Y = y };
        return thing;
    }

    /// <summary>Begins at its origin.</summary>
    public static SceneObject Label(string text) => new("Label", z: Before) { Words(text) };

    /// <summary>A window with a title, behind whatever is put beside it. No tap goes through it.</summary>
    public static SceneObject Dialog(string title, Vector2 size) => new("Dialog", z: 0.1f)
    {
        new StretchedSprite(Art + "dialog", size, new(66, 130, 66, 66)),
        new BoxCollider(size.X, size.Y),
        new SceneObject("Title", y: size.Y / 2 - 0.47f, z: Before) { Rimmed(title, 0.46f, ButtonColour.Teal) },
    };

    public static SceneObject Button(string text, Action click, ButtonColour colour = ButtonColour.Teal, ButtonSize size = ButtonSize.Medium, float? width = null)
    {
        var button = new Button();
        button.Clicked.Subscribe(_ => click());
        return Button(button, text, colour, size, width);
    }

    /// <summary>
    /// The text is not measured: without a width the button is as wide as its size says, so long
    /// words need one. The height stays that of the size in either case.
    /// </summary>
    public static SceneObject Button(Button button, string text, ButtonColour colour = ButtonColour.Teal, ButtonSize size = ButtonSize.Medium, float? width = null)
    {
        var shape = shapes[size];
        var extent = shape.Size with { X = width ?? shape.Size.X };
        // Medium and Green give "screens/controls/button-medium-green". The invariant culture
        // keeps the path the same in every language.
        var picture = $"{Art}button-{size}-{colour}".ToLowerInvariant();
        button.Pictures = new(picture, Pressed: picture + "-pressed", Disabled: picture + "-disabled");
        button.Sink = shape.Sink;
        // The words stand 0.7 * Sink above the middle, 0.056 on a medium button. That offset is on
        // the inner object, so Content itself rests at zero.
        button.Content = new("Content", z: Before) { new SceneObject("Text", y: 0.7f * shape.Sink) { Rimmed(text, shape.TextSize, colour) } };
        return Assemble(text, button, new StretchedSprite(picture, extent + new Vector2(shape.Air), shape.Borders), extent, button.Content, FocusMark(button, extent));
    }

    public static SceneObject Switch(Toggle toggle)
    {
        var extent = new Vector2(1.4f, 0.8f);
        (toggle.OnPictures, toggle.OffPictures) = (new(Art + "toggle-on"), new(Art + "toggle-off"));
        // The face begins without a picture, as the two states bring their own.
        return Assemble("Toggle", toggle, new Sprite(), extent, FocusMark(toggle, extent));
    }

    /// <summary>
    /// The width is that of the whole field. The text gets 0.56 less, 3.44 of 4, so the width must
    /// be larger than that.
    /// </summary>
    public static SceneObject Field(TextField field, float width, string placeholder = "")
    {
        const float margin = 0.28f;
        var hint = Words(placeholder);
        hint.Alpha = 0.4f;
        field.Pictures = new(Art + "field", Focused: Art + "field-active");
        (field.Label, field.Width) = (Words(""), width - 2 * margin);
        field.Placeholder = new("Placeholder") { hint };
        // The caret lies half a step in front of the words and the selection half a step behind
        // them. With the words at -0.01 the selection comes to -0.005, which is still in front of
        // the field's picture at 0.
        field.Caret = Bar("Caret", 0.03f, teal, Before / 2);
        field.Selection = Bar("Selection", 1, Colour.FromHex("8FE3D2"), -Before / 2);
        // There is no focus mark here, because the field has a picture of its own for when it is
        // focused.
        return Assemble("Field", field, FieldPicture("field", new(width, LineHeight)), new(width, LineHeight),
            new SceneObject("Text", margin - width / 2, -0.02f, Before) { field.Label, field.Placeholder, field.Caret, field.Selection });
    }

    public static SceneObject Dropdown(out Dropdown dropdown, float width)
    {
        const float margin = 0.28f, rowHeight = 0.8f;
        var sheet = new StretchedSprite(Art + "dropdown-list", new(width + 0.08f, 2), 46);
        var mark = new SceneObject("Mark", z: Before) { new StretchedSprite(Art + "row-chosen", new(width - 0.2f, rowHeight + 0.06f), 42) };
        var thumb = new SceneObject("Thumb", width / 2 - 0.32f, z: 2 * Before, scale: 0.5f) { new Sprite(Art + "scroll-thumb") };
        // Each call makes a new row. Rows and thumb lie two steps forward and the mark one, so the
        // mark covers the sheet but not the words.
        var list = new DropdownList(sheet, mark, () => new("Row", margin + 0.08f - width / 2, z: 2 * Before) { Words("") })
        {
            RowHeight = rowHeight,
            Margin = 0.17f,
            Drop = LineHeight / 2,
            Thumb = thumb,
        };
        var caption = Words("");
        var extent = new Vector2(width, LineHeight);
        dropdown = new(caption, list) { Pictures = new(Art + "dropdown") };
        // The list starts inactive. Its z of -0.5 brings it in front of neighbours near depth 0
        // that it hangs over.
        return Assemble("Dropdown", dropdown, new StretchedSprite(Art + "dropdown", extent + new Vector2(0.08f), new(44, 40, 90, 40)), extent,
            new SceneObject("Caption", margin - width / 2, 0.03f, Before) { caption },
            new SceneObject("List", z: -0.5f, active: false) { list, sheet, mark, thumb },
            FocusMark(dropdown, extent));
    }

    /// <summary>
    /// Naming a part on the control does not add it to the object, so whatever the control moves or
    /// shows must also be among the parts.
    /// </summary>
    static SceneObject Assemble(string name, Control control, Sprite face, Vector2 extent, params SceneObject[] parts)
    {
        control.Face = face;
        return new(name) { control, face, new BoxCollider(extent.X, extent.Y), parts };
    }

    /// <summary>
    /// Lies behind the face and shows only where it sticks out: with the 0.24 from FieldPicture it
    /// is 0.36 larger than the control, 0.18 on each side. Its z of 0.01 still leaves it in front
    /// of a dialog at 0.1.
    /// </summary>
    static SceneObject FocusMark(Control control, Vector2 extent) =>
        control.FocusMark = new("Focus", z: -Before, active: false) { FieldPicture("field-active", extent + new Vector2(0.12f)) };

    // The picture leaves room for the glow around a field that is typed into.
    static StretchedSprite FieldPicture(string picture, Vector2 extent) => new(Art + picture, extent + new Vector2(0.24f), 42);

    static SceneObject Bar(string name, float width, Colour colour, float z) =>
        new(name, z: z, active: false) { new StretchedSprite("ui/white", new(width, 0.46f), 0) { Colour = colour } };

    /// <summary>
    /// The anchor is the middle of the left edge, so callers place the text by where its first
    /// letter begins.
    /// </summary>
    static TextMesh Words(string text) => new(text) { CharacterSize = TextSize, Colour = ink, Anchor = new(0, 0.5f) };

    /// <summary>
    /// The rim grows with the letters: about 0.04 at size 0.36.
    /// </summary>
    static TextMesh Rimmed(string text, float size, ButtonColour colour) => new(text) { CharacterSize = size, OutlineColour = rims[colour], OutlineWidth = 0.11f * size };
}
