using Quillfen.Tallyvale.Sound;

namespace Quillfen.Tallyvale;

/// <summary>The sound of digging, once a second for as long as a tree is being planted.</summary>
public sealed class ApAnimationSound : Component
{
    public double m_PlantTreeSound;

    protected override void OnFrame()
    {
        if (Clock.Time - m_PlantTreeSound < 1 || BkBasket.Inst is { m_IsOpen: true })
            return;
        SoundMgr.PlaySoundOnCam(Sounds.ApplePlantTree, 0.4f);
        m_PlantTreeSound = Clock.Time;
    }
}
