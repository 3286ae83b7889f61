namespace Quillfen.AccountServices;

/// <summary>Plays one sound when the view on its object is shown, and another when it is hidden. Nothing in the game uses this file.</summary>
public sealed class ViewAudioHandler(string visibleAudio, string invisibleAudio) : ViewHandler
{
    public override IEnumerator<Wait?> SetVisibleAnimation(bool visible)
    {
        AccountSounds.Play(visible ? visibleAudio : invisibleAudio);
        yield break;
    }
}

/// <summary>Has the button on its object show and hide a view in turn.</summary>
public sealed class ViewLauncher(View view) : Component
{
    protected override void OnStarted() => Get<Button>()!.Clicked.Subscribe(this, _ => view.SetVisible(!view.Visible));
}

/// <summary>Has a button show and hide the view on this object in turn, unless the press was a drag.</summary>
public sealed class ViewSwitcher(Button button) : Component
{
    public bool cancelOnDrag = true;

    bool cancel;

    protected override void OnStarted()
    {
        // Cleared by the next press, for a drag may end before its click is told.
        button.PointerDown.Subscribe(this, _ => cancel = false);
        button.DragBegan.Subscribe(this, _ => cancel = cancelOnDrag);
        button.Clicked.Subscribe(this, _ => Switch(Get<View>()!));
    }

    void Switch(View view)
    {
        if (!cancel)
            view.SetVisible(!view.Visible);
        cancel = false;
    }
}
