using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Sound;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale;

/// <summary>
/// An item flies into the packer, shrinking, and shows for a moment at its place before it is counted.
/// It flies in the packer's own space, so it keeps its course while the child scrolls.
/// </summary>
public sealed class ActionGoToApplePacker(ApplePacker packer, ItemBase item) : ActionBase
{
    const float m_Duration = 1, FlightSeconds = m_Duration / 2;

    static readonly SoundThrottle m_LastSoundPackerDone = new(0.2f);

    double m_StartTime;
    float startScale;
    Vector3 start;
    bool m_PackerSoundDone;

    public override void StartAction()
    {
        base.StartAction();
        (m_StartTime, start, startScale) = (Clock.Time, item.GetLocalPos(), item.Owner.LocalScale.X);
    }

    public override bool Update_LL()
    {
        if (!item.isAlive())
            return false;
        var time = (float)(Clock.Time - m_StartTime);
        if (time < FlightSeconds)
            Fly(time);
        else
            Land();
        return time < m_Duration;
    }

    public override void EndAction() => packer.AddOneItem(item);

    public override void Abort()
    {
        Resize(ApplePacker.ItemScale);
        EndAction();
        base.Abort();
    }

    void Fly(float time)
    {
        var share = new Vector3(Share(Equations.BackEaseOut), Share(Equations.QuadEaseIn), Share(Equations.QuadEaseOut));
        item.SetLocalPos(start + (packer.Entrance - start) * share);
        Resize(float.Lerp(startScale, ApplePacker.ItemScale, share.Y));

        float Share(Equations easing) => Interpol(easing, time, 0, 1, FlightSeconds);
    }

    void Land()
    {
        item.SetLocalPos(packer.PlaceFor(item));
        Resize(ApplePacker.ItemScale);
        if (!m_PackerSoundDone && BkBasket.Inst is not { m_IsOpen: true })
            m_LastSoundPackerDone.Play(Sounds.PackerReceive, 0.3f);
        m_PackerSoundDone = true;
    }

    void Resize(float scale) => item.Owner.LocalScale = new(scale, scale, 1);
}
