using Quillfen.Accessibility;
using Vexo.Glocalization;
using static Quillfen.Engine.Layouts;

namespace Quillfen.Tallyvale;

// What comes and goes.
public static partial class Widgets
{
    /// <summary>Makes an object a view that fades in and out. The screen reader enters it only while it is visible.</summary>
    public static SceneObject Fading(this SceneObject thing, View view, bool visible = false, float duration = 0.2f)
    {
        var (fade, group) = (new CanvasGroupViewAnimator { duration = duration }, new AccessibleGroupRoot());
        thing.With(thing.Get<ControlGroup>() == null ? [new ControlGroup()] : []).With(view, fade, group, new AccessibleGroupViewAdapter(view, group));
        // Not by InvisibleOnStart, which would undo a request that comes before the first frame.
        view.SetVisible(visible);
        fade.Initialize(visible);
        return thing;
    }

    /// <summary>What the screen reader says for a control without words.</summary>
    public static SceneObject Spoken(this SceneObject control, string key)
    {
        var label = new AccessibleLabel();
        return control.With(label, new Localizer(new LocalizedComponentField(label, nameof(label.Text), key)));
    }

    /// <summary>A flower that turns: something is at work here.</summary>
    public static SceneObject Busy(float size = 1.5f) => Picture(Art + "spinner").Named("Busy").Sized(size, size).With(new Turning());

    /// <summary>Shades the screen and keeps all hands off it while somebody waits: fruits dance round the flower.</summary>
    public static SceneObject Waiting(SpinnerView view)
    {
        SceneObject[] fruits = [Fruit("cherry", 0.5f, 1), Fruit("lemon", 0.976f, 0.655f), Fruit("plum", 0.794f, 0.095f), Fruit("pear", 0.206f, 0.095f), Fruit("strawberry", 0.024f, 0.655f)];
        var dance = new Spinner([.. fruits.Select(static fruit => fruit.Get<Rect>()!)]);
        var ring = Stack([Busy(), .. fruits]).Named("Ring").With(dance, new OnlyWhileSeen(dance)).Sized(2.7f, 2.7f).Margin(0.4f);
        return Overlay(new Modal { Level = ModalLevel.Waiting }, PlainDialog(4.7f, ring)).Named("Waiting").Fading(view, duration: 0.4f);

        static SceneObject Fruit(string name, float x, float y) => Picture($"{Art}avatar-{name}").Sized(0.9f, 0.9f).Pin(x, y);
    }

    sealed class Turning : Component
    {
        const int Petals = 8;
        const float Seconds = 0.1f;

        protected override void OnFrame() => Owner.LocalAngles = new(0, 0, -360f / Petals * (int)(Clock.Time / Seconds % Petals));
    }

    // PERF: a spinner lies faded away in most scenes, and each of its moves asks for a new layout.
    sealed class OnlyWhileSeen(Component work) : Component
    {
        protected override void OnFrame() => work.Enabled = Owner.GetAbove<ControlGroup>() is not { Alpha: 0 };
    }
}
