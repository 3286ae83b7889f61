using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Maths;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale;

/// <summary>An item that was let go rolls on a little, away from the finger, and comes to rest upright in its tray.</summary>
public sealed class ActionHandMoveAfterRelease : ActionBase
{
    const float Duration = 0.75f;

    readonly ItemBase m_Item;
    readonly BkTray tray;
    readonly Vector3 m_PosStart;
    readonly float m_AngleStart;
    Vector3 m_PosEnd;
    double m_StartTime;

    /// <summary>Puts the item into the tray at once; only its picture is still on the way.</summary>
    public ActionHandMoveAfterRelease(ItemBase item, Vector3 releasePoint, BkTray tray)
    {
        (m_Item, this.tray, m_PosStart) = (item, tray, item.GetLocalPos());
        m_AngleStart = MathF.IEEERemainder(item.Owner.LocalAngles.Z, 360);
        tray.Receive([item], _ => m_PosStart.AsVector2() + Scatter((item.GetPos() - releasePoint).AsVector2()));
    }

    public override void StartAction()
    {
        base.StartAction();
        (m_StartTime, m_PosEnd) = (Clock.Time, tray.PlaceOf(m_Item));
    }

    public override bool Update_LL()
    {
        var time = (float)(Clock.Time - m_StartTime);
        if (!m_Item.isAlive() || time > Duration || m_Item.m_IsInHand)
            return false;
        m_Item.Owner.LocalAngles = new(0, 0, ElasticEaseOut(time, m_AngleStart, -m_AngleStart, Duration));
        m_Item.SetLocalPos(Vector3.Lerp(m_PosStart, m_PosEnd, ElasticEaseOut(time / Duration, 0, 1, Duration)) with { Z = m_PosEnd.Z });
        return true;
    }

    public override void EndAction()
    {
        if (!m_Item.isAlive())
            return;
        m_Item.Owner.LocalAngles = default;
        if (!m_Item.m_IsInHand)
            m_Item.SetLocalPos(m_PosEnd);
    }

    static Vector2 Scatter(Vector2 fromFinger)
    {
        if (fromFinger.Length() < 0.001f)
            return new(Chance.Between(-0.1f, 0.1f), Chance.Between(-0.1f, 0.1f));
        var away = Vector2.Normalize(fromFinger);
        return away * Chance.Between(-0.1f, 0.2f) + MathUtil.ComputePerpendicular(away) * Chance.Between(-0.1f, 0.1f);
    }
}
