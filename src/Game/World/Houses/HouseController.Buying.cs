namespace Quillfen.Tallyvale;

// The prices of a house and of its gifts, and their way through the basket.
public sealed partial class HouseController
{
    public MarketBubble? houseDealBubble, houseElementDealBubble;

    /// <summary>A tester who holds the left control key pays nothing and watches no show.</summary>
    bool IsSkipping => IsTester && House.World.Input.IsHeld(Key.LeftControl);

    public bool IsHouseDealPossible() => CanPay(progression.houseDeal);
    public bool IsHouseElementDealPossible() => CanPay(NextGift);

    public void OnClicked_StartBuildingHouse() =>
        Buy(progression.houseDeal, House.Generator.DealCostPosition, new HouseDealManager(BuildingHouseDealConcluded, this));

    public void OnClicked_StartBuildingGift() =>
        Buy(NextGift, House.Mole.DealCostPosition, new HouseElementDealManager(BuildingHouseElementDealConcluded, this));

    public void BuildingHouseDealConcluded() => State = HouseControllerState.BuildingHouse;
    public void BuildingHouseElementDealConcluded() => State = HouseControllerState.BuildingGift;

    static bool CanPay(MarketDeal deal) => BkCounterMgr.Inst?.GetNbItem(deal.m_ModelNameCost) >= deal.m_Cost;

    void Buy(MarketDeal deal, SceneObject till, MarketDealManager dealer)
    {
        if (IsSkipping)
        {
            dealer.DealHasBeenValidatedAndClosed(deal);
            return;
        }
        var basket = BkBasket.Inst!;
        // The basket cannot be left, and a price above what is held could never be finished.
        if (basket.IsOpenOrAskedToOpen() || !CanPay(deal))
            return;
        (deal.m_DealerCostPosition, deal.dealManager) = (till, dealer);
        basket.OpenToPay(deal);
        DestroyBubbles();
    }

    static MarketBubble CreateBubble(MarketDeal deal, SceneObject container, Action buy)
    {
        var bubble = MarketBubbleManager.Inst!.CreateBubbleIntIcon(deal.m_Cost, deal.m_ModelNameCost, buy, container);
        bubble.m_BubbleAlwaysOnScreen = false;
        return bubble;
    }

    void DestroyBubbles()
    {
        houseDealBubble?.Owner.Destroy();
        houseElementDealBubble?.Owner.Destroy();
        houseDealBubble = houseElementDealBubble = null;
    }

    /// <summary>The moles begin to build when the basket has closed, not when the sum is done.</summary>
    public sealed class HouseDealManager(Action dealValidated, HouseController controller) : MarketDealManager(dealValidated)
    {
        public override void DealHasBeenValidated(MarketDeal _Deal) { }
        public override void DealHasBeenValidatedAndClosed(MarketDeal _Deal) => controller.BuildingHouseDealConcluded();
    }

    /// <summary>The same for a gift.</summary>
    public sealed class HouseElementDealManager(Action dealValidated, HouseController controller) : MarketDealManager(dealValidated)
    {
        public override void DealHasBeenValidated(MarketDeal _Deal) { }
        public override void DealHasBeenValidatedAndClosed(MarketDeal _Deal) => controller.BuildingHouseElementDealConcluded();
    }
}
