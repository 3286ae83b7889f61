using Autofac;
using Vexo.Glocalization;

namespace Quillfen.Accessibility;

/// <summary>
/// Stands in for something that the screen reader cannot reach. Without a reader its object is switched off.
/// Nothing in the game uses this file. The <see cref="ScreenReader"/> finds labels and controls by itself.
/// </summary>
public abstract class AccessibleBypassComponent : Component
{
    protected override void OnStarted()
    {
        if (Owner.Scene.Scope.ResolveOptional<AccessibilityManager>() is not { UseStub: false })
            Owner.Active = false;
    }
}

public abstract class AccessibleBypassComponent<T>(T component) : AccessibleBypassComponent where T : Component
{
    public T Component => component;
}

/// <summary>A button that hands its click on to the controls of another object.</summary>
public abstract class AccessibleBypassButton(Button button, Component target) : AccessibleBypassComponent<Button>(button)
{
    protected override void OnStarted()
    {
        if (target.Owner == Owner)
            throw new InvalidOperationException("The target must be different from the button's own object.");
        base.OnStarted();
        Component.Clicked.Subscribe(this, _ => target.Owner.Components.OfType<Control>().ToList().ForEach(PointerClickHandlerTrigger));
    }

    protected abstract void PointerClickHandlerTrigger(Control control);
}

public sealed class AccessibleBypassPointerClickHandlerButton(Button button, Component target) : AccessibleBypassButton(button, target)
{
    protected override void PointerClickHandlerTrigger(Control control) => control.Click();
}

public sealed class AccessibleByPassPointerDownUpHandlerButton(Button button, Component target) : AccessibleBypassButton(button, target)
{
    protected override void PointerClickHandlerTrigger(Control control) => control.Tap();
}

/// <summary>A text that is there to be read aloud.</summary>
public sealed class AccessibleBypassLocalizedText(TextMesh text, Localizer localizer) : AccessibleBypassComponent<TextMesh>(text)
{
    public Localizer Localizer => localizer;
}

/// <summary>Joins all such texts below an object into one. It notices texts that come and go, not new words.</summary>
public sealed class AccessibleBypassLocalizedTextContainerLabel(TextMesh text, SceneObject parent) : AccessibleBypassComponent<TextMesh>(text)
{
    int localizedTextsCount;

    protected override void OnFrame()
    {
        var count = parent.IsActiveInScene ? Count(parent) : 0;
        if (count == localizedTextsCount)
            return;
        localizedTextsCount = count;
        Component.Text = string.Join(' ', parent.GetAllBelow<AccessibleBypassLocalizedText>().Select(static one => one.Component.Text));
    }

    // PERF: counted in every frame, so without a list.
    static int Count(SceneObject thing)
    {
        var count = thing.Get<AccessibleBypassLocalizedText>() == null ? 0 : 1;
        for (var i = 0; i < thing.Children.Count; i++)
            if (thing.Children[i].Active)
                count += Count(thing.Children[i]);
        return count;
    }
}
