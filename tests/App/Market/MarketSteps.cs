using static Quillfen.Tallyvale.GeneratorBase;
using static Quillfen.Tallyvale.MarketDeal;

namespace Quillfen.Tallyvale.Tests;

/// <summary>What a child does in the markets, by taps alone. Each step begins with a look, so it can be asked for again after a restart.</summary>
static class MarketSteps
{
    public static MarketCasino Wheel => (MarketCasino)Shop(Dealer.Casino);

    public static MarketShop Shop(Dealer dealer) => MarketShopManager.Instance.GetShop(dealer)!;

    /// <summary>What stands in a dealer's bubble, counted from the top.</summary>
    public static MarketDeal Offer(Dealer dealer, int slot) => Shop(dealer).dealManager!.GetCurrentDeal(slot);

    /// <summary>What was bought or won there, and is not picked up yet. A stake on its way to the wheel is neither.</summary>
    public static List<ItemBase> Goods(Dealer dealer) =>
        Shop(dealer).m_DealerGainPosition!.Parent!.GetAllBelow<ItemBase>(includeInactive: true).FindAll(static item => item.m_IsInBasket && !item.m_AlreadyClicked);

    /// <summary>Goes there unless it stands before that stall.</summary>
    public static MarketShop Visit(this Child child, Dealer dealer)
    {
        child.Watch();
        var shop = Shop(dealer);
        if (Child.Shown != shop.m_StageChoice || !Camera.Main.View.Contains(shop.m_DealerPosition!.Position.AsVector2()))
            child.GoTo(dealer);
        return shop;
    }

    /// <summary>Saves up the stones, pays them, is not there to watch the moles, and unwraps the stall. An open one is left alone.</summary>
    public static void Build(this Child child, Dealer dealer)
    {
        var stall = Shop(dealer).m_Logic;
        if (stall.m_State == State.Opened)
            return;
        if (stall.m_State == State.Buyable)
            child.Order(dealer);
        var shop = child.Visit(dealer);
        if (stall.m_State == State.Constructing)
            child.Game.WallClock.Advance(TimeSpan.FromSeconds(stall.m_DelayConstructing));
        child.Game.Step(3);
        child.Tap(shop.m_GOInBox!);
        Assert.Equal(State.Opened, stall.m_State);
        child.Game.Run(1);
    }

    /// <summary>Saves up for a stall that is for sale, and pays: the building begins.</summary>
    public static void Order(this Child child, Dealer dealer)
    {
        child.SaveUp(Model.Stone, Shop(dealer).m_Logic.m_Cost);
        var shop = child.Visit(dealer);
        child.Tap(shop.m_GOBuyable!);
        child.Game.RunUntil(() => shop.m_Logic.m_State == State.Constructing);
    }

    /// <summary>One trade, from building the stall and saving up to picking up the goods. They are gathered then, and still to be counted.</summary>
    public static MarketDeal Trade(this Child child, Dealer dealer, int slot)
    {
        child.Build(dealer);
        var deal = Offer(dealer, slot);
        child.SaveUp(deal.m_ModelNameCost, deal.m_Cost);
        var had = Belongings.Of(deal.m_ModelNameGain);
        child.PayOffer(dealer, slot);
        child.PickUpGoods(dealer);
        Assert.Equal(had + deal.m_Gain, Belongings.Of(deal.m_ModelNameGain));
        return deal;
    }

    /// <summary>Pays an offer in the basket, and leaves the goods where they fall.</summary>
    public static void PayOffer(this Child child, Dealer dealer, int slot)
    {
        var shop = child.Visit(dealer);
        child.Game.RunUntil(() => shop.m_ABubble[slot] != null);
        child.Pay(shop.m_ABubble[slot]!);
    }

    /// <summary>One turn, from building the stall and saving up the stake to picking up the prize. It waits for a wheel that sleeps.</summary>
    public static MarketCasinoRouletteItem.Gain TurnWheel(this Child child)
    {
        child.Build(Dealer.Casino);
        child.SaveUp(Model.Gold, Offer(Dealer.Casino, 0).m_Cost);
        child.Stake();
        child.Game.RunUntil(static () => !Wheel.HoldsStake);
        child.PickUpGoods(Dealer.Casino);
        return Wheel.rouletteChosenItem!.Gains[0];
    }

    /// <summary>Taps the wheel's bubble as soon as it is there.</summary>
    public static void Stake(this Child child)
    {
        child.Visit(Dealer.Casino);
        child.Game.RunUntil(static () => !Wheel.HoldsStake && Wheel.m_ABubble[0] is { Owner.Active: true, m_DealIsPossible: true } bubble
            && Clock.Time > bubble.m_LastTimeClic + bubble.m_WaitAfterClic, atMost: 45);
        child.Game.Step(2);
        child.Tap(Wheel.m_ABubble[0]!.Owner);
        Assert.True(Wheel.HoldsStake, "The wheel has not taken the stake.");
    }

    public static void PickUpGoods(this Child child, Dealer dealer)
    {
        child.Visit(dealer);
        var ground = Shop(dealer).m_DealerGainPosition!.Position.Y;
        child.Game.RunUntil(() => Goods(dealer).TrueForAll(item => Math.Abs(item.Owner.Position.Y - ground) < 0.3f));
        child.Game.RunUntil(() => !child.Game.TapOneOf(Goods(dealer).Select(static item => item.Owner)) && Goods(dealer).Count == 0);
        child.Game.Run(1);
    }
}
