namespace Quillfen.Tallyvale;

/// <summary>Hides the view on its object at a click on a button, such as the shade around a dialog.</summary>
public sealed class ViewOverlay(Button overlay) : Component
{
    protected override void OnStarted()
    {
        var view = Get<IView>() ?? throw new InvalidOperationException("There is no view on this object.");
        overlay.Clicked.Subscribe(this, _ => view.SetVisible(false));
    }
}

/// <summary>Keeps a toggle on while a view is visible, and the other way round. Nothing in the game uses this class.</summary>
public sealed class ViewToggler(View target, Toggle toggle) : Component
{
    bool selfChange;

    protected override void OnStarted()
    {
        target.onVisibilityChange += Mirror;
        toggle.Changed.Subscribe(this, Switch);
    }

    protected override void OnDestroyed() => target.onVisibilityChange -= Mirror;

    void Mirror(IView view)
    {
        if (!selfChange)
            toggle.IsOn = view.Visible;
    }

    void Switch(bool value)
    {
        selfChange = true;
        target.SetVisible(value);
        selfChange = false;
    }
}
