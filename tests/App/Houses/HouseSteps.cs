using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.HouseControllerState;

namespace Quillfen.Tallyvale.Tests;

/// <summary>What a child does at the houses, with real taps and drags. Each step first walks to its house, from wherever the child is.</summary>
static class HouseSteps
{
    public static HouseController Home(HouseName name) => HouseProgressionManager.Inst!.GetHouseController(name)!;

    public static HouseProgression Prices(HouseName name) => HouseProgressionManager.Inst!.GetHouseProgression(name)!;

    /// <summary>What the house asks for now, if anything.</summary>
    public static MarketDeal? PriceAt(HouseName name) => Home(name).State switch
    {
        WaitForBuyingHouse => Prices(name).houseDeal,
        WaitForBuyingGift => Prices(name).GetElementDeal(Home(name).ElementDealIndex),
        _ => null,
    };

    /// <summary>The child owns what the house and all its gifts cost, and so much more of each.</summary>
    public static void GiveAllFor(HouseName name, int more)
    {
        foreach (var model in Prices(name).elementDeals.Append<MarketDeal>(Prices(name).houseDeal).GroupBy(static deal => deal.m_ModelNameCost, static deal => deal.m_Cost))
            BkCounterMgr.Of(model.Key).SetNb(model.Sum() + more);
    }

    /// <summary>All gifts are in it, and all their candies caught.</summary>
    public static bool IsComplete(HouseName name) => Home(name) is { State: Chill, HasGiftsLeft: false } home && !home.LyingCandies.Any();

    /// <summary>Does the one thing that the house asks for next. It saves up for prices, and lets building times pass on the wall clock.</summary>
    public static void TendHouse(this Child child, HouseName name)
    {
        var home = Home(name);
        Assert.NotEqual(Teasing, home.State);
        if (home.LyingCandies.Any())
            child.CatchCandies(name);
        else if (PriceAt(name) != null)
            child.BuyAtHouse(name);
        else if (home.State == WaitForOpeningHouse)
            child.UnwrapHouse(name);
        else if (home.State == WaitForOpeningGift)
            child.OpenGift(name);
        else
        {
            child.Game.Step(2);
            child.Game.WallClock.Advance(TimeSpan.FromSeconds(home.State is BuildingHouse or BuildingGift ? 500 : 20));
            child.Game.Step(2);
        }
    }

    /// <summary>Pays for the house, or for the gift that its mole offers.</summary>
    public static void BuyAtHouse(this Child child, HouseName name)
    {
        var price = PriceAt(name)!;
        child.SaveUp(price.m_ModelNameCost, price.m_Cost);
        var home = child.Visit(name);
        child.TapUntil((home.houseDealBubble ?? home.houseElementDealBubble)!.Owner, static () => Pupil.Basket.m_IsOpen);
        child.WorkAtBasket();
    }

    public static void UnwrapHouse(this Child child, HouseName name)
    {
        var home = child.Visit(name);
        child.TapUntil(home.House.Generator.Gift.Owner, () => home.State != WaitForOpeningHouse);
    }

    /// <summary>Takes the present from the mole, and watches until the candies have landed.</summary>
    public static void OpenGift(this Child child, HouseName name)
    {
        var home = child.Visit(name);
        child.TapUntil(home.House.Mole.Owner, () => home.House.Mole.State == HouseMoleState.Closed);
        child.Game.RunUntil(() => home.LyingCandies.Any() && home.State == OpeningGift && home.StateTimeSpan.TotalSeconds > 3.5);
    }

    /// <summary>They are then gathered, and not yet counted.</summary>
    public static void CatchCandies(this Child child, HouseName name)
    {
        var home = child.Visit(name);
        child.Game.RunUntil(() => !child.Game.TapOneOf(home.LyingCandies.Select(static candy => candy.Owner).ToList()) && !home.LyingCandies.Any());
    }

    public static void Knock(this Child child, HouseName name, int times = 5)
    {
        var door = child.Visit(name).House.Owner.Position + Vector3.UnitY;
        for (var i = 0; i < times; i++)
        {
            child.Game.Tap(door);
            child.Game.Run(0.2);
        }
    }

    public static HouseController Visit(this Child child, HouseName name)
    {
        child.GoTo(StageChoice.Apple);
        child.WalkTo(Home(name).House.Owner, aside: -0.6f);
        return Home(name);
    }

    /// <summary>Pulls the forest along by its sky until something stands so far beside the middle of the view.</summary>
    public static void WalkTo(this Child child, SceneObject inForest, float aside = 0)
    {
        var game = child.Game;
        for (var pulls = 0; inForest.Position.X - Camera.Main.Owner.Position.X - aside is var way && Math.Abs(way) > 0.5f; pulls++)
        {
            Assert.True(pulls < 60, $"{inForest} cannot be brought into view.");
            var reach = Math.Clamp(way, -4, 4); // the ground follows half as far
            game.Press(Sky(reach));
            game.MoveTo(Sky(reach - 0.1f * Math.Sign(way)));
            game.Step();
            game.MoveTo(Sky(-reach));
            game.Step(18); // it rests before it lets go
            game.Release();
        }

        static Vector3 Sky(float x) => Camera.Main.Owner.Position + new Vector3(x, 4.7f, 0);
    }
}
