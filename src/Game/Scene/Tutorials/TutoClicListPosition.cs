using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Tuto.Action;
using static Quillfen.Tallyvale.Actions.Script;

/// <summary>Shows a drag: the hand presses the first target, moves over the others and lets go.</summary>
public abstract class TutoClicListPosition : TutoBase
{
    public readonly List<SceneObject> m_TargetToClic = [];

    /// <summary>Widths of the screen in a second.</summary>
    protected virtual float Speed => 1;

    public void SetTarget(SceneObject target)
    {
        if (!m_TargetToClic.Contains(target))
            m_TargetToClic.Add(target);
    }

    public void CleanTarget() => m_TargetToClic.Clear();

    /// <summary>One target alone is no way to show.</summary>
    public override bool IsLaunchable()
    {
        m_TargetToClic.RemoveAll(static target => !target.IsAlive);
        return base.IsLaunchable() && m_TargetToClic.Count > 1 && m_TargetToClic.TrueForAll(static target => target.IsActiveInScene);
    }

    protected override ActionBase ComputeAction()
    {
        var hand = m_Hand!;
        var way = m_TargetToClic.ConvertAll(PlaceOnScreen);
        return InTurn(
        [
            .. ComeTo(m_TargetToClic[0]),
            new ActionTutoClicDownUp(hand, down: true),
            .. way.Zip(way[1..], (from, to) => new ActionTutoMoveAnchor(hand, from, to, Vector3.Distance(from, to) / Speed)),
            Pause(0.5f),
            new ActionTutoClicDownUp(hand, down: false),
            Pause(0.5f),
            new ActionTutoAD(hand, appear: false),
            Rearm(),
        ]);
    }
}

/// <summary>Items are drawn over the tray into its chest.</summary>
public sealed class TutoClicListPosition_Counting : TutoClicListPosition;

/// <summary>The next step of a sum: items are drawn into the machine that exchanges them, or onto the price. Nothing marks this as understood: each sum may ask for it in a new way.</summary>
public sealed class TutoClicListPosition_Exchange : TutoClicListPosition
{
    /// <summary>The way is often short, and an eye must be able to follow.</summary>
    protected override float Speed => 0.3f;
}
