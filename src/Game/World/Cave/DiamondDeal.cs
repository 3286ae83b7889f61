using static Quillfen.Tallyvale.MarketBubbleManager;

namespace Quillfen.Tallyvale;

/// <summary>The price of one diamond.</summary>
public sealed class DiamondDeal : MarketDeal
{
    public DiamondDeal(int cost, Model costModel, IconEnum diamond) =>
        (m_Dealer, m_Cost, m_ModelNameCost, m_IconCost, m_IconGain) = (Dealer.Diam, cost, costModel, (int)IconOf(costModel), (int)diamond);

    static IconEnum IconOf(Model model) => model switch
    {
        Model.Coin => IconEnum.Coin,
        Model.Fish => IconEnum.Fish,
        Model.Stone => IconEnum.Stone,
        Model.Gold => IconEnum.Gold,
        Model.Bees => IconEnum.Bee,
        Model.FoodA => IconEnum.FoodA,
        Model.FoodB => IconEnum.FoodB,
        Model.FoodC => IconEnum.FoodC,
        _ => IconEnum.Apple,
    };
}

/// <summary>The guide as a dealer: he hands the diamond over once the basket has gone, and the progression names the next price.</summary>
public sealed class DiamondDealManager() : MarketDealManager(static () => { })
{
    public override void DealHasBeenValidated(MarketDeal _Deal) { }
    public override void DealHasBeenValidatedAndClosed(MarketDeal _Deal) => DiamondProgressionManager.Inst?.DealAgreed();
}
