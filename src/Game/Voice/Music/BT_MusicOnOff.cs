using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Sound;

/// <summary>The knob on the rail of the music's volume. At its left end there is silence.</summary>
public sealed class BT_MusicOnOff(AppPrefManager appPrefManager) : Touchable
{
    /// <summary>Where the knob can be on its rail.</summary>
    public float XMin = -0.8f, XMax = 2.1f;

    // In every frame: the menu has two windows with a knob.
    public override void ManualUpdate() => Owner.LocalPosition = Owner.LocalPosition with { X = XFromMusicVol(appPrefManager.musicVolume) };

    public override void OnDrag()
    {
        base.OnDrag();
        MoveTo(GetMyTouchPosition().AsVector2());
    }

    public override void OnTouchCanceled()
    {
        base.OnTouchCanceled();
        appPrefManager.Save();
    }

    public override void OnTouchUp()
    {
        base.OnTouchUp();
        appPrefManager.Save();
    }

    /// <summary>For the rail itself: the knob comes to the finger that touches it.</summary>
    public Touchable CreateRail()
    {
        var rail = new Touchable();
        rail.m_TouchDown = () => MoveTo(rail.PressedAt);
        rail.m_Dragged = () => MoveTo(rail.GetMyTouchPosition().AsVector2());
        rail.m_TouchUp = rail.m_TouchCanceled = appPrefManager.Save;
        return rail;
    }

    void MoveTo(Vector2 touch)
    {
        var x = Owner.Parent!.ToLocal(Camera.Main.ScreenToWorld(touch)).X;
        appPrefManager.musicVolume = MusicVolFromX(Math.Clamp(x, XMin, XMax));
        SoundMgr.MusicVolumeHasChanged();
    }

    public float XFromMusicVol(float volume) =>
        XMin + Math.Clamp(volume / AppPrefManager.MusicDefaultVolume, 0, 1) * (XMax - XMin);

    public float MusicVolFromX(float x) => (x - XMin) / (XMax - XMin) * AppPrefManager.MusicDefaultVolume;
}
