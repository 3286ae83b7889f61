/*
 * Dresses text fields, toggles, sliders and drop-down lists that the caller has made, and returns
 * each as an object for the layout tree. The value stays on the control, so the caller keeps that
 * to read it or to listen for changes. Switch and TickBox differ only in the picture name they
 * give to OnOff, and TickRow is a ChoiceRow with a box in front. Where a look depends on a toggle
 * beyond its own pictures, it is set once from IsOn and then follows Changed.
 */
using static Quillfen.Engine.Layouts;

namespace Quillfen.Tallyvale;

// What holds a value.
public static partial class Widgets
{
    /// <summary>
    /// Shared by Field and Dropdown, so that both stand equally high in a form and their words
    /// begin at the same distance from the edge.
    /// </summary>
    const float LineHeight = 0.84f, FieldMargin = 0.28f;

    /// <param name="lines">With more than one, a long text wraps.</param>
    public static SceneObject Field(TextField field, Caption? placeholder = null, int lines = 1)
    {
        field.Pictures = new(Art + "field", Focused: Art + "field-active");
        field.Label = new() { CharacterSize = TextSize, Colour = Ink, CaretColour = Teal, SelectionColour = Colour.FromHex("8FE3D2"), Wraps = lines > 1 };
        // Held to the upper edge, so that in a field of several lines the hint stands on the
        // first.
        field.Placeholder = Text(placeholder ?? "", colour: Ink.WithAlpha(0.7f)).Named("Placeholder").Align(null, 1);
        field.Face = new Panel(Art + "field", 42, air: 0.24f);
        // One line is 0.84 high and each further one adds 1.2 * 0.36, so three lines make 1.704.
        // The count must be at least 1.
        return Stack(field.Placeholder, Stack().Named("Text").With(field.Label)).Named("Field").With(field.Face, new Hitbox(), field)
            .Pad(new(FieldMargin, 0.2f)).AtLeast(3).High(LineHeight + (lines - 1) * 1.2f * TextSize);
    }

    public static SceneObject Switch(Toggle toggle) => OnOff(toggle, "toggle").Named("Switch");

    public static SceneObject TickBox(Toggle toggle) => OnOff(toggle, "check").Named("TickBox");

    /// <summary>A row of a list that is ticked as a whole, and turns green.</summary>
    public static SceneObject TickRow(Toggle toggle, params IEnumerable<SceneObject> parts)
    {
        // The toggle does not know this box, as its own pictures are those of the row. Hence the
        // state is read here once and followed by the subscription below.
        var box = new Image(Art + (toggle.IsOn ? "check-on" : "check-off"));
        toggle.Changed.Subscribe(isOn => box.Picture = Art + (isOn ? "check-on" : "check-off"));
        return ChoiceRow(toggle, parts.Prepend(Picture(box).Sized(0.7f, 0.7f)));
    }

    /// <summary>The same without a box: one of several, if the toggles share a group.</summary>
    public static SceneObject ChoiceRow(Toggle toggle, params IEnumerable<SceneObject> parts)
    {
        (toggle.OnPictures, toggle.OffPictures) = (new(Art + "row-chosen"), new(Art + "row", Pressed: Art + "row-pressed"));
        return RowOf(toggle, parts);
    }

    /// <summary>One of the tabs of <see cref="Tabbed"/>.</summary>
    public static SceneObject Tab(Toggle toggle, Caption caption)
    {
        (toggle.OnPictures, toggle.OffPictures) = (new(Art + "tab-on"), new(Art + "tab-off"));
        // The words keep a height of 0.7 at the upper edge, so they stay in place when the tab
        // grows downwards.
        var tab = Stack(Words(caption, 0.34f, Ink, TextAlignment.Centre).High(0.7f).Align(null, 1).ContentOf(toggle)).Named("Tab");
        toggle.Changed.Subscribe(isOn => tab.High(Height(isOn)));
        // The page of Tabbed begins 0.72 below the top: an open tab of 0.82 overlaps it by 0.1,
        // and a closed one of 0.7 stops just short.
        return tab.As(toggle, new Panel(null, new(46, 0, 46, 0), air: 0.08f)).Pad(new(0.3f, 0)).AtLeast(1.75f).High(Height(toggle.IsOn)).Align(null, 1);

        // The open one reaches over the edge of its page; the others end there.
        static float Height(bool isOn) => isOn ? 0.82f : 0.7f;
    }

    public static SceneObject Slider(Slider slider)
    {
        var borders = new Borders(24, 0, 24, 0);
        var filling = Stack().Named("Filling").With(new Panel(Art + "slider-fill", borders)).High(0.34f);
        var knob = Picture(Art + "slider-knob").Named("Knob").Sized(0.78f, 0.78f);
        (slider.Filling, slider.Knob) = (filling.Get<Rect>(), knob.Get<Rect>());
        // Placed by its middle, so that half of the knob lies on either side of the value's
        // position.
        slider.Knob!.Pivot = new(0.5f);
        // The padding of 0.4 holds half a knob, 0.39, at either end. The negative margin lets the
        // track run 0.16 into that padding, and the knob comes after the track to be drawn over
        // it.
        return Stack(Stack(filling).Named("Track").With(new Panel(Art + "slider-track", borders)).High(0.34f).Margin(new(-0.16f, 0)), knob).Named("Slider")
            .As(slider, null).Pad(new(0.4f, 0)).AtLeast(3).High(0.8f);
    }

    public static SceneObject Dropdown(Dropdown dropdown)
    {
        var chosen = new Label();
        (dropdown.Label, dropdown.Pictures, dropdown.List) = (chosen, new(Art + "dropdown"), new(Sheet, Option));
        // The list must be set before this line, which puts the list's own object into the tree.
        return Stack(Text(chosen).ContentOf(dropdown), dropdown.List.Owner).Named("Dropdown").As(dropdown, new Panel(null, new(44, 40, 90, 40), air: 0.08f))
            .Pad(new(FieldMargin, 0, 0.9f, 0.06f)).AtLeast(3).High(LineHeight);

        static SceneObject Sheet(ScrollArea area, SceneObject window) =>
            Stack(window, Scrollbar(area).Align(1, null).Margin(0.06f)).Named("Sheet").With(new Panel(Art + "dropdown-list", 46, air: 0.08f)).Pad(0.14f);

        // The right padding of 0.4 is as wide as the scroll bar, which lies over the window's
        // right side, and keeps the words clear of it.
        static SceneObject Option(Button button, string text)
        {
            (button.Pictures, button.Face) = (new(null, Focused: Art + "row-chosen"), RowGround());
            return Stack(Text(text)).Named("Option").With(button.Face, new Hitbox(), button).Pad(new(0.18f, 0, 0.4f, 0)).High(0.8f).Margin(0.04f);
        }
    }

    /// <summary>A line of a form: its name, and the control in the other half.</summary>
    public static SceneObject Labelled(Caption caption, SceneObject control, float controlShare = 1) =>
        Row(Text(caption).Grow(), Stack(control).Grow(controlShare));

    static SceneObject OnOff(Toggle toggle, string picture)
    {
        (toggle.OnPictures, toggle.OffPictures) = (new($"{Art}{picture}-on"), new($"{Art}{picture}-off"));
        // Reads the off picture, so the pictures must be set first.
        return Stack().As(toggle, new Image(toggle.OffPictures.Normal)).Align(0, 0.5f);
    }
}
