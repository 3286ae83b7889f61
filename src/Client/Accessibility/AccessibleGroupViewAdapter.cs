/*
 * Keeps the active state of a reader group in step with a view. The adapter gives the root a
 * predicate and marks it stale when the visibility changes; the root asks the predicate in its
 * next frame and keeps the answer until it is marked again. Without an AccessibilityManager, or
 * with a stub, the adapter hooks up nothing.
 */
using Autofac;
using Quillfen.Tallyvale;

namespace Quillfen.Accessibility;

/// <summary>The screen reader passes over all that lies below a group which is not active.</summary>
public sealed class AccessibleGroupRoot : Component
{
    bool isStale = true;

    /// <summary>Without one the group is active.</summary>
    public Func<bool>? ActivationPredicate { get; set; }

    public bool IsActive { get; private set; } = true;

    protected override void OnFrame()
    {
        if (isStale)
            (IsActive, isStale) = (ActivationPredicate?.Invoke() ?? true, false);
    }

    public void RefreshNextUpdate() => isStale = true;
    public void Deactivate() => IsActive = false;
}

/// <summary>Lets a group of the screen reader follow a view.</summary>
public sealed class AccessibleGroupViewAdapter(View view, AccessibleGroupRoot groupRoot) : Component
{
    bool hasReader, enableGroup;

    protected override void OnCreated()
    {
        hasReader = Owner.Scene.Scope.ResolveOptional<AccessibilityManager>() is { UseStub: false };
        if (!hasReader)
            return;
        view.onVisibilityChange += OnVisibleChange;
        groupRoot.ActivationPredicate = ShouldActivateContainer;
    }

    protected override void OnStarted()
    {
        // enableGroup begins as false, so for a view that already shows the predicate would answer
        // no without this call.
        if (hasReader && view is { Visible: true, InvisibleOnStart: false })
            EnableGroup(true);
    }

    protected override void OnDestroyed()
    {
        // Harmless without a reader: removing a handler that was not added does nothing.
        view.onVisibilityChange -= OnVisibleChange;
        groupRoot.ActivationPredicate -= ShouldActivateContainer;
    }

    public void EnableGroup(bool enable)
    {
        enableGroup = enable;
        groupRoot.RefreshNextUpdate();
        // Closing takes effect at once, while opening waits for the root's next frame.
        if (!enable)
            groupRoot.Deactivate();
    }

    void OnVisibleChange(IView changed) => EnableGroup(changed.Visible);
    bool ShouldActivateContainer() => view.Visible && enableGroup;
}
