using static Quillfen.Tallyvale.MarketDeal;
using static Quillfen.Tallyvale.Model;

namespace Quillfen.Tallyvale;

/// <summary>A dealer who shows several offers side by side, and makes all of them anew after each trade.</summary>
/// <param name="counters">What the child needs to see at this stall.</param>
public abstract class StallDealManager(Action dealValidated, params Model[] counters) : MarketDealManager(dealValidated)
{
    new MarketDeal[] deals = [];

    public override int GetNbDealSimultaneous() => deals.Length;
    public override void CreateDeals() => deals = MakeOffers();
    public override MarketDeal GetCurrentDeal(int _which) => deals[_which];
    public override void NextDeal() => CreateDeals();

    public override void ShowCounters()
    {
        foreach (var model in counters)
            BkCounterMgr.Inst?.SetCounterVisible(model, true);
    }

    /// <summary>Each with the place of its bubble, from the top down.</summary>
    protected abstract MarketDeal[] MakeOffers();

    /// <summary>Both ends may come.</summary>
    protected static int Draw(int least, int most) => Chance.Whole(least, most + 1);
}

/// <summary>The dealer of the oasis, who gives the child its first coins.</summary>
public sealed class AppleDealManager(Action dealValidated) : StallDealManager(dealValidated, Apple, Stone)
{
    protected override MarketDeal[] MakeOffers() =>
    [
        CreateDeal(Dealer.Apple, 50, Apple, 1, Coin).At(4.3f, 3.5f, -3),
        CreateDeal(Dealer.Apple, 100, Apple, 2, Coin).At(4.39f, 2.29f, -3),
        CreateDeal(Dealer.Apple, 50, Stone, 1, Coin).At(3.94f, 1.04f, -3),
    ];
}

/// <summary>The fishmonger, who pays better for more at once.</summary>
public sealed class FishDealManager(Action dealValidated) : StallDealManager(dealValidated, Coin, Fish, Bees)
{
    protected override MarketDeal[] MakeOffers() =>
    [
        CreateDeal(Dealer.Fish, 5, Fish, 1, Coin).At(0.9f, 3.22f, -1),
        CreateDeal(Dealer.Fish, 10, Fish, 3, Coin).At(1.31f, 1.94f, -1),
        CreateDeal(Dealer.Fish, 30, Bees, 1, Coin).At(0.6f, 0.63f, -1),
    ];
}

/// <summary>The baker, the only one who has bread and carrots.</summary>
public sealed class FoodDealManager(Action dealValidated) : StallDealManager(dealValidated, FoodA, FoodB, FoodC)
{
    protected override MarketDeal[] MakeOffers() =>
    [
        CreateDeal(Dealer.Food, 100, Apple, 1, FoodA).At(3, 4.2f, -1),
        CreateDeal(Dealer.Food, 30, Bees, 1, FoodC).At(3.88f, 3.09f, -1),
        CreateDeal(Dealer.Food, 5, Fish, 1, FoodB).At(3.37f, 1.75f, -1),
    ];
}

/// <summary>The beekeeper, who names two prices for the same candies: the child may take the better one.</summary>
public sealed class BeeDealManager(Action dealValidated) : StallDealManager(dealValidated, FoodC, Candy, Gold)
{
    protected override MarketDeal[] MakeOffers()
    {
        var candies = Draw(3, 7);
        return
        [
            CreateDeal(Dealer.Bees, 2, FoodC, 1, Gold).At(3.16f, 5.41f, -1),
            CreateDeal(Dealer.Bees, candies, Candy, 5 * candies, Gold).At(3.48f, 4, -1),
            CreateDeal(Dealer.Bees, candies, Candy, Draw(3, 6) * candies, Gold).At(3.4f, 2.6f, -1),
        ];
    }
}

/// <summary>The jeweller, who buys gold at a fixed price and at one that changes.</summary>
public sealed class GoldDealManager(Action dealValidated) : StallDealManager(dealValidated, Gold)
{
    /// <summary>Coins for one gold.</summary>
    public const int standardPrice = 30, worstPrice = standardPrice - 5;

    protected override MarketDeal[] MakeOffers() =>
    [
        Buy(10, standardPrice).At(3.16f, 7.5f, -1),
        Buy(10, worstPrice + Draw(0, 10)).At(3.48f, 6, -1),
        Buy(50, standardPrice).At(3.24f, 3.8f, -1),
        Buy(50, worstPrice + Draw(0, 10)).At(3, 2.3f, -1),
    ];

    MarketDeal Buy(int gold, int price) => CreateDeal(Dealer.Alea, gold, Gold, gold * price, Coin);
}

/// <summary>The conjurer, who wants another food each time, and pays what comes to mind.</summary>
public sealed class RandomDealManager(Action dealValidated) : StallDealManager(dealValidated, Apple, Fish, Bees)
{
    protected override MarketDeal[] MakeOffers()
    {
        var food = FoodA + Draw(0, 2);
        return [Buy(food).At(3.24f, 3.5f, -1), Buy(food).At(3.26f, 2, -1)];
    }

    MarketDeal Buy(Model food) => CreateDeal(Dealer.Alea, Draw(1, 2), food, 3 * Draw(1, 8), Coin);
}

/// <summary>The showmaster, whose one deal is the stake for his wheel.</summary>
public sealed class CasinoDealManager(Action dealValidated) : MarketDealManager(dealValidated)
{
    public override void CreateDeals() => deals.Add(CreateDeal(Dealer.Casino, 1, Gold, 4, Gold).At(2.55f, 3.7f, -1));
    public override void ShowCounters() => BkCounterMgr.Inst?.SetCounterVisible(Gold, true);
}
