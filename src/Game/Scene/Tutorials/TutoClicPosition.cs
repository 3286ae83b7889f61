using Quillfen.Tallyvale;
using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Core.UI;
using Quillfen.Tallyvale.Tuto.Action;
using static Quillfen.Tallyvale.Actions.Script;

/// <summary>Shows a tap: the hand comes, taps its target twice and leaves.</summary>
public abstract class TutoClicPosition : TutoBase
{
    public SceneObject? m_TargetToClic;

    /// <summary>The first target stays for as long as it lives.</summary>
    public void SetTarget(SceneObject target)
    {
        if (m_TargetToClic is not { IsAlive: true })
            m_TargetToClic = target;
    }

    /// <summary>Not while the basket covers the stage.</summary>
    public override bool IsLaunchable() =>
        base.IsLaunchable() && m_TargetToClic is { IsAlive: true, IsActiveInScene: true } && BkBasket.Inst is not { m_IsOpen: true };

    protected override ActionBase ComputeAction()
    {
        var (hand, target) = (m_Hand!, m_TargetToClic!);
        return InTurn(
        [
            .. ComeTo(target),
            Do(() => hand.Add(new GUIAnchorForceFollowTransform { m_ToFollow = target })),
            new ActionTutoClicDownUp(hand, down: true),
            Pause(0.5f),
            new ActionTutoClicDownUp(hand, down: false),
            Pause(0.5f),
            new ActionTutoClicDownUp(hand, down: true),
            Pause(0.5f),
            new ActionTutoClicDownUp(hand, down: false),
            new ActionTutoAD(hand, appear: false),
            Rearm(),
        ]);
    }
}
