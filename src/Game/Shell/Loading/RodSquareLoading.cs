using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>Makes a rod of the curtain vanish when it is tapped, and lets its character speak.</summary>
public sealed class RodSquareLoading : Touchable
{
    public required RodSprite m_RdSprt;

    public override void OnTouchDown()
    {
        base.OnTouchDown();
        m_RdSprt.Alpha = 0;
        SoundMgr.PlaySoundOnCam(BT_AgeGateNum.RandomFileName(m_RdSprt.Value, true), 0.4f);
    }
}
