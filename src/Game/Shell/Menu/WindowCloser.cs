using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>Closes a window of the menu, as the escape key does.</summary>
public sealed class WindowCloser(SceneObject window) : Touchable
{
    public override void ManualUpdate()
    {
        if (World.Input.WasPressed(Key.Escape) && World.Modals.Top == null)
            Close();
    }

    public override void OnTouchUp()
    {
        base.OnTouchUp();
        Close();
    }

    void Close()
    {
        if (!window.Active)
            return;
        window.Active = false;
        SoundMgr.PlaySoundOnCam(Sounds.ClickOpen);
    }
}
