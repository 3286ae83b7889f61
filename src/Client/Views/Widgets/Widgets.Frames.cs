using static Quillfen.Engine.Layouts;

namespace Quillfen.Tallyvale;

// What holds other widgets.
public static partial class Widgets
{
    /// <summary>Between a dialog and the edge of the screen, with room for a button on its corner.</summary>
    static readonly Insets screenMargin = new(0.7f, 0.38f, 0.7f, 0.32f);

    /// <summary>A modal layer that shades the screen. It has a <see cref="ControlGroup"/> to fade.</summary>
    public static SceneObject Overlay(params IEnumerable<SceneObject> content) => Overlay(new Modal(), content);

    /// <inheritdoc cref="Overlay(IEnumerable{SceneObject})"/>
    public static SceneObject Overlay(Modal modal, params IEnumerable<SceneObject> content) =>
        FullScreen(content.Prepend(Shade())).Named("Overlay").With(modal, new ControlGroup());

    /// <summary>Darkens the whole screen and takes the pointer; with a button, a click beside the dialog is that button's.</summary>
    public static SceneObject Shade(Button? beside = null) =>
        Stack().Named("Shade").With(new Sprite("screens/gate/gate-backdrop"), new Hitbox()).With(beside == null ? [] : [beside]);

    /// <summary>A window with a title, as high as its parts need but no higher than the screen. They stand in a column.</summary>
    public static SceneObject Dialog(Caption title, float width, params IEnumerable<SceneObject> parts) =>
        Window(new(Art + "dialog", new(66, 130, 66, 66), air: 0.16f), width, parts.Prepend(Band(Title(title)))).Pad(new(0.6f, 1.25f, 0.6f, 0.6f));

    /// <summary>The same without the band of the title.</summary>
    public static SceneObject PlainDialog(float width, params IEnumerable<SceneObject> parts) =>
        Window(new(Art + "dialog-plain", 66, air: 0.16f), width, parts).Pad(0.6f);

    /// <summary>Lies on the band of the dialog that holds it.</summary>
    public static SceneObject Band(SceneObject content) =>
        content.Named("Title").Pin(0.5f, 1, new(0, -0.4f)).Anchor(new(0, 1), new(1, 1)).Margin(new(1, 0)).High(0.7f);

    /// <summary>A quiet field around a column.</summary>
    public static SceneObject Card(params IEnumerable<SceneObject> parts) => Column(parts).Named("Card").With(new Panel(Art + "card", 42, air: 0.08f)).Pad(0.26f);

    /// <summary>A row of a list that is no control itself.</summary>
    public static SceneObject ListRow(params IEnumerable<SceneObject> parts) => Parts(parts).With(RowGround()).AtLeast(0, RowHeight);

    /// <summary>A hollow in which a column or grid of rows scrolls, with its scroll bar. It takes the height that is left in its column.</summary>
    public static SceneObject List(ScrollArea area, SceneObject rows) =>
        Row(
            Stack(Scroll(area, rows.Pad(0.14f))).Named("Hollow").With(new Panel(Art + "list", 39, air: 0.1f)).Pad(0.05f).Grow(),
            Scrollbar(area)
        ).Named("List").Gap(0.08f).AtLeast(0, 3).Grow();

    /// <summary>Tabs on the upper edge of a page. Tabs that come later go into the row.</summary>
    public static SceneObject Tabbed(SceneObject rowOfTabs, SceneObject page) =>
        Stack(
            // First for the tab key, yet drawn over the page.
            rowOfTabs.Gather(0).Gap(0.08f).Align(null, 1).Margin(new(0.3f, 0)).AtDepth(-0.01f),
            Stack(page).Named("Page").With(new Panel(Art + "dropdown-list", 46, air: 0.08f)).Pad(0.26f).Margin(new(0, 0.72f, 0, 0))
        ).Named("Tabbed");

    public static SceneObject Scrollbar(ScrollArea area)
    {
        var thumb = Stack().Named("Thumb").With(new Panel(Art + "scroll-thumb", new(0, 26, 0, 26))).Wide(0.34f);
        return Stack(Stack().Named("Track").With(new Panel(Art + "scroll-track", new(0, 24, 0, 24))).Wide(0.28f), thumb.Pin(0.5f, 0.5f)).Named("Scrollbar")
            .With(new ControlGroup(), new Hitbox(), new Scrollbar(area, thumb.Get<Rect>()!)).Wide(0.4f);
    }

    static SceneObject Window(Panel ground, float width, IEnumerable<SceneObject> parts) =>
        Column(parts).Named("Dialog").With(ground, new Hitbox()).Gap(0.3f).Wide(width).Align(0.5f, 0.5f).Margin(screenMargin);
}
