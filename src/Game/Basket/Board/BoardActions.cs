using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Maths;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Actions.Script;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale;

/// <summary>The items of a cell spring into the face of a die.</summary>
public sealed class ActionReorderTray(BkTray tray) : ActionScripted
{
    public readonly BkTray m_Tray = tray;

    protected override ActionBase Write()
    {
        m_Tray.places.LayInOrder();
        return Together(m_Tray.itemManager.items.Select(item => new ActionMoveItem(item, m_Tray.PlaceOf(item), 0.5f, Equations.ElasticEaseOut)));
    }
}

/// <summary>Moves an item over the board, until the hand takes it or it is gone.</summary>
public sealed class ActionMoveItem(ItemBase item, Vector3 to, float seconds, Equations easing) : ActionScripted
{
    protected override ActionBase Write() => Glide(item.Owner, to, seconds, easing);

    public override bool Update_LL() => item.isAlive() && !item.m_IsInHand && base.Update_LL();
}

/// <summary>Moves an object within its parent, with an easing for each axis.</summary>
public sealed class ActionGoTo(SceneObject transform, Vector3 from, Vector3 to, float duration, Equations xInterpolateFct, Equations yInterpolateFct) : ActionBase
{
    float elapsed;

    public float GetProgression() => MathUtil.AsPercent(elapsed / duration);

    public override void StartAction()
    {
        base.StartAction();
        elapsed = 0;
    }

    public override bool Update_LL()
    {
        elapsed += Clock.Delta;
        if (elapsed >= duration)
            return false;
        transform.LocalPosition = transform.LocalPosition with
        {
            X = Interpol(xInterpolateFct, elapsed, from.X, to.X - from.X, duration),
            Y = Interpol(yInterpolateFct, elapsed, from.Y, to.Y - from.Y, duration),
        };
        return true;
    }
}

/// <summary>Pushes an object behind everything at once, and brings it back some seconds after the action has started.</summary>
public sealed class DesactivateThenActivate : ActionBase
{
    const float FarBack = 100;

    readonly SceneObject m_GO;
    readonly float m_TimeLength, m_z;
    double m_StartTime;

    public DesactivateThenActivate(SceneObject thing, float seconds)
    {
        (m_GO, m_TimeLength, m_z) = (thing, seconds, thing.LocalPosition.Z);
        SetDepth(FarBack);
    }

    public override void StartAction()
    {
        base.StartAction();
        m_StartTime = Clock.Time;
    }

    public override bool Update_LL()
    {
        if (!m_GO.IsAlive)
        {
            BugFix.ReportOnce("DesactivateThenActivate_null_mGO", $"m_GO {m_GO.Name} is null");
            return false;
        }
        var isOver = Clock.Time - m_StartTime > m_TimeLength;
        SetDepth(isOver ? m_z : FarBack);
        return !isOver;
    }

    void SetDepth(float z) => m_GO.LocalPosition = m_GO.LocalPosition with { Z = z };
}
