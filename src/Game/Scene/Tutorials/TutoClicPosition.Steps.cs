using Quillfen.Tallyvale;
using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.UI;

/// <summary>The button in the corner leads back to the map.</summary>
public sealed class TutoClicPosition_Back : TutoClicPosition
{
    public override bool IsLaunchable() =>
        base.IsLaunchable() && m_TargetToClic!.GetBelow<ButGoToMap>() is { } button && button.Owner.LocalScale != default;
}

/// <summary>Apples can be picked.</summary>
public sealed class TutoClicPosition_AppleOnTree : TutoClicPosition;

/// <summary>Apples on the ground can be gathered.</summary>
public sealed class TutoClicPosition_AppleOnFloor : TutoClicPosition
{
    public override bool IsLaunchable() =>
        base.IsLaunchable() && TutoManager.Instance is { m_TutoClicPosition_AppleOnTree: { } onTree } && onTree.GetUnderstood();
}

/// <summary>A counter opens the basket, in which gathered items are counted.</summary>
public sealed class TutoClicPosition_OpenCountingPanel : TutoClicPosition
{
    public override bool IsLaunchable() =>
        base.IsLaunchable() && m_TargetToClic!.Get<BkCounter>() is { m_IsVisible: true } counter && counter.GetTotalUnknown() > 2;
}

/// <summary>On the map: there is enough for the first diamond, so into the cave.</summary>
public sealed class TutoClickCavern : TutoClicPosition
{
    public override bool IsLaunchable() =>
        base.IsLaunchable()
        && ScTreasure.Inst is { m_GameIsStarted: true } root
        && FirstDiamonds.CanPay(root, 1)
        && root.GetStage<MapStage>() is { Owner.IsActiveInScene: true };
}

/// <summary>In the forest: there is more than enough for a diamond, so on to the map.</summary>
public sealed class TutoClick_InForestAndEnoughForDiamond : TutoClicPosition
{
    public override bool IsLaunchable() =>
        base.IsLaunchable()
        && ScTreasure.Inst is { m_GameIsStarted: true } root
        && FirstDiamonds.CanPay(root, 2)
        && root.GetStage<AppleStage>() is { Owner.IsActiveInScene: true }
        && DiamondProgressionManager.Inst is { achieved: < 2 };
}

/// <summary>The hints on the way to the first diamonds ask the same.</summary>
static class FirstDiamonds
{
    /// <summary>Whether the child is at the first level and owns so many times the price of the next diamond.</summary>
    public static bool CanPay(ScTreasure root, int times) =>
        DiamondProgressionManager.Inst is { level: <= 0 }
        && root.GetStage<DiamondStage>()?.deal is { } deal
        && BkCounterMgr.Inst?.GetNbItem(deal.m_ModelNameCost) >= times * deal.m_Cost;
}
