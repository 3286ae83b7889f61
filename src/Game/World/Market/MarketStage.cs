namespace Quillfen.Tallyvale;

/// <summary>A market with one stall, or with two below each other. The map decides at which of them the child looks.</summary>
public partial class MarketStage : Stage
{
    public MarketGeneratorManager? generatorManager;
    public new readonly Logic m_Logic = new();

    /// <summary>The camera has yet to be placed for the first time.</summary>
    public bool m_SetCamera = true;

    protected override void OnStarted()
    {
        base.OnStarted();
        generatorManager = Owner.GetBelow<MarketGeneratorManager>();
    }

    public override void LogicStart()
    {
        generatorManager?.m_LGenerator.ForEach(static shop => shop.ShowStateVisual());
        // No save tells at which stall the child left. Were it the dealer who still dreams, the other's stall would seem lost.
        if (generatorManager?.m_LGenerator.Find(static shop => shop.m_Logic.m_State > GeneratorBase.State.Buyable) is MarketShop bought
            && ScTreasure.Inst!.GetStage<MapStage>()?.GetShop(bought.m_Dealer) is { } onMap)
            m_CameraPosition = onMap.FocusInStage;
    }

    public override void LogicUpdate(TimeSpan elapsed) => generatorManager?.LogicUpdate(elapsed);

    public override void ManualUpdate()
    {
        if (m_SetCamera)
            Focus(Owner.Position + m_CameraPosition);
        m_SetCamera = false;
    }

    public override void EnterStage()
    {
        base.EnterStage();
        generatorManager?.EnterStage();
    }
}

public sealed class Market2Stage : MarketStage;
public sealed class Market3Stage : MarketStage;
public sealed class Market4Stage : MarketStage;
public sealed class Market5Stage : MarketStage;

/// <summary>Owns the stalls of a market, which are paid with stones.</summary>
public sealed class MarketGeneratorManager : GeneratorManager
{
    public override void EnterStage()
    {
        base.EnterStage();
        if (ThereIsAGeneratorToBuy())
            BkCounterMgr.Inst?.SetCounterVisible(Model.Stone, true);
    }
}
