using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.HouseControllerState;

namespace Quillfen.Tallyvale.Tests;

/// <summary>From the sketch to the last gift.</summary>
public sealed class HouseLifeTests : HouseGame
{
    [Theory]
    [InlineData(HouseName.House1, 1, 7, 16, 16)]
    [InlineData(HouseName.House2, 2, 6, 25, 30)]
    [InlineData(HouseName.House5, 3, 6, 50, 65)]
    [InlineData(HouseName.House3, 4, 12, 168, 258)]
    public void A_house_is_built_and_furnished_gift_by_gift_and_its_candies_are_caught(HouseName name, int level, int gifts, int leastCandies, int mostCandies)
    {
        Child.Progress.level = level - 1;
        Game.Step(2);
        var (home, prices) = (HouseSteps.Home(name), HouseSteps.Prices(name));
        home.State = Teasing;
        var house = child.Visit(name).House;
        Assert.Equal("Teasing", Site());
        HouseSteps.GiveAllFor(name, more: 1);

        Child.Progress.level = level;
        Game.Step(3);
        Assert.Equal((WaitForBuyingHouse, "WaitingForBuilding"), (home.State, Site()));
        child.BuyAtHouse(name);
        Assert.Equal((BuildingHouse, 2), (home.State, house.Owner.GetAllBelow<Sprite>().Count(static one => one.Picture!.EndsWith("happy", StringComparison.Ordinal))));
        Game.Run(2);
        Assert.Equal("Building", Site());
        child.TendHouse(name);
        Assert.Equal((WaitForOpeningHouse, "WaitingForOpening"), (home.State, Site()));
        child.UnwrapHouse(name);
        Assert.Equal((Chill, HouseState.Closed, "", true), (home.State, house.HouseState, Site(), house.Explosion.IsPlaying));
        Assert.DoesNotContain(house.elements, static thing => thing.State == HouseElementState.Closed && thing.element.IsActiveInScene);

        Assert.Equal(gifts, prices.elementDeals.Count);
        foreach (var gift in prices.elementDeals)
        {
            var thing = house.GetElement(gift.m_HouseElementName)!;
            while (home.State != WaitForOpeningGift)
                child.TendHouse(name);
            Game.Run(0.6);
            child.Tap(house.Mole.Owner);
            Game.RunUntil(() => house.house.Find("Present(Clone)")?.GetBelow<ParticleSystem>() is { IsPlaying: true });
            Assert.InRange(Vector2.Distance(thing.Owner.Position.AsVector2(), house.house.Child("Present(Clone)").Position.AsVector2()), 0, 0.05f);
            Assert.False(thing.element.Active);

            Game.Run(1.5);
            Assert.Equal((OpeningGift, true, house.HappyElement.Owner.Name), (home.State, thing.element.IsActiveInScene, NubosAt(house)));
            Game.Run(2.2);
            Assert.Equal((thing.HasNubo() ? thing : house.HappyElement).Owner.Name, NubosAt(house));
            Assert.InRange(home.LyingCandies.Count(), gift.m_MinCandies, Math.Max(gift.m_MinCandies, gift.m_MaxCandies - 1));
            Assert.Null(house.house.Find("Present(Clone)"));
        }
        for (var turns = 0; turns < 4; turns++)
            child.TendHouse(name);

        Assert.True(HouseSteps.IsComplete(name));
        Assert.InRange(Gathered, leastCandies, mostCandies);
        Assert.Empty(house.Owner.GetAllBelow<MarketBubble>(includeInactive: true));
        Assert.All(prices.elementDeals, static gift => Assert.Equal(1, Child.Owns(gift.m_ModelNameCost)));
        Assert.All(house.elements.Where(static thing => thing.HasNubo()), CallNubos);
        child.AssertNoComplaint();

        string Site() => string.Concat(house.Generator.Owner.Child("States").Children.Where(static look => look.Active).Select(static look => look.Name));

        void CallNubos(HouseElement thing)
        {
            var box = thing.element.Get<Collider>()!.Bounds;
            var points = from x in Enumerable.Range(1, 5) from y in Enumerable.Range(1, 5) select new Vector3(box.Min + box.Size * new Vector2(x, y) / 6, 0);
            if (thing.State == HouseElementState.Open)
                Game.Tap(points.First(point => TouchableManager.Instance!.GetTouchableAtPosition(Camera.Main.WorldToScreen(point))?.Owner == thing.Owner));
            Game.Step(2);
            Assert.Equal((thing.Owner.Name, !thing.nuboHidesElement), (NubosAt(house), thing.element.Active));
        }
    }

    [Fact]
    public void A_tap_that_slips_still_unwraps_the_house_and_takes_its_gifts()
    {
        Begin(WaitForOpeningHouse);
        Slip(House.Generator.Gift.Owner);
        Assert.Equal(Chill, Home.State);

        Home.State = WaitForOpeningGift;
        Game.Run(1);
        Slip(House.Mole.Owner);
        Assert.Equal(HouseMoleState.Closed, House.Mole.State);

        void Slip(SceneObject thing) => Game.Drag(Child.Middle(thing), Child.Middle(thing) + 0.7f * Vector3.UnitY);
    }

    [Fact]
    public void A_house_is_finished_at_its_price_however_often_the_window_is_closed()
    {
        HouseSteps.GiveAllFor(HouseName.House1, more: 0);
        var random = new Random(17);

        child.PlayInSittings(static () => HouseSteps.IsComplete(HouseName.House1), () => child.TendHouse(HouseName.House1), sitting: () => 4 + 40 * random.NextDouble());

        Assert.InRange(child.Restarts, 10, 99);
        Assert.Equal((0, 0, 16), (Child.Owns(Model.Stone), Child.Owns(Model.Apple), Gathered));
    }

    [Fact]
    public void The_builders_work_on_while_the_game_is_closed()
    {
        Begin(WaitForBuyingHouse);
        Game.WallClock.Advance(TimeSpan.FromHours(1));
        Game.Step();
        Home.BuildingHouseDealConcluded(); // and the window is closed in this very frame

        child.StartAgain(away: TimeSpan.FromSeconds(125));
        Assert.Equal((BuildingHouse, "375"), (Home.State, SecondsOn(House.Generator.AutoGauge)));

        child.StartAgain(away: TimeSpan.FromDays(3));
        Assert.Equal(WaitForOpeningHouse, Home.State);
    }

    [Fact]
    public void A_gift_goes_on_where_it_was_and_the_candies_lie_there_again()
    {
        Begin(BuildingGift, giftsOpened: 3);
        Home.StateTimeSpan = TimeSpan.FromSeconds(30);
        Home.GenerateCandies(5);
        Game.Run(2);
        Assert.True(Game.TapOneOf(Home.LyingCandies.Select(static candy => candy.Owner))); // still on its way to the counter

        child.StartAgain(away: TimeSpan.FromSeconds(20));

        Assert.Equal((BuildingGift, "48", 4, 1), (Home.State, SecondsOn(House.Mole.AutoGauge), Home.LyingCandies.Count(), Gathered));
        Assert.Equal(["Banjo", "Bed", "Drums"], House.elements.Where(static thing => thing.State == HouseElementState.Closed).Select(static thing => thing.Owner.Name).Order());
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(1.9, 3600)]
    [InlineData(2.1, 0)]
    [InlineData(2.1, 3600)]
    public void The_candies_of_a_gift_fly_once_whenever_the_window_is_closed(double seconds, int away)
    {
        Begin(WaitForOpeningGift, giftsOpened: 5);
        child.Tap(House.Mole.Owner);
        Game.RunUntil(static () => Home.State == OpeningGift);
        Game.Run(seconds);

        child.StartAgain(TimeSpan.FromSeconds(away));
        Game.Run(3);

        Assert.Equal((6, 10), (Home.ElementDealIndex, Home.LyingCandies.Count()));
    }

    [Fact]
    public void A_present_arrives_once_although_the_child_taps_on_and_walks_away()
    {
        Begin(WaitForOpeningGift);
        child.Tap(House.Mole.Owner);
        child.Tap(House.Mole.Owner);
        Inst!.SetCurrentStage(StageChoice.Map); // before the mole has pushed
        Game.Run(6);
        Assert.Equal((OpeningGift, 1), (Home.State, Home.ElementDealIndex));

        child.Visit(Music);
        Game.Run(2);
        Assert.Equal(HouseState.Closed, House.HouseState);
        Assert.All(Home.LyingCandies, static candy => Assert.Equal(-4.4f, candy.Owner.Position.Y, 0.05f));
        child.CatchCandies(Music);
        Assert.InRange(Gathered, 3, 4);
    }

    [Fact]
    public void A_price_that_is_too_high_opens_no_basket_and_a_paid_one_counts_when_the_basket_has_closed()
    {
        var price = HouseSteps.Prices(Music).GetElementDeal(0).m_Cost;
        BkCounterMgr.Of(Model.Stone).SetNb(price - 1);
        Begin(WaitForBuyingGift);
        var bubble = Home.houseElementDealBubble!;
        child.Tap(bubble.Owner);
        Assert.Equal((false, true), (BkBasket.Inst!.m_IsOpen, BkCounterMgr.Inst!.IsCounterVisible(Model.Stone)));

        BkCounterMgr.Of(Model.Stone).SetNb(price);
        Game.Step();
        child.Tap(bubble.Owner);
        new Pupil(Game).Solve();
        Assert.Equal(WaitForBuyingGift, Home.State);
        Game.RunUntil(static () => Home.State == BuildingGift);
    }

    [Theory]
    [InlineData(true, OpeningGift, 1)]
    [InlineData(false, Teasing, 0)]
    public void Only_a_tester_taps_through_all_waiting(bool isTester, HouseControllerState reached, int gifts)
    {
        Begin(Teasing);
        Inst!.m_SpecialModeVexo = isTester;
        Game.World.Input.Press(Key.LeftControl);
        var price = HouseSteps.Prices(Music).houseDeal.m_Cost;
        BkCounterMgr.Of(Model.Stone).SetNb(price);

        for (var taps = 0; taps < 8; taps++)
        {
            var part = Home.houseDealBubble?.Owner ?? Home.houseElementDealBubble?.Owner ?? (Home.State >= Chill ? House.Mole.Owner : House.Generator.Owner);
            child.Tap(part);
            Game.Run(2.1);
        }

        Assert.Equal((reached, gifts, price), (Home.State, Home.ElementDealIndex, Child.Owns(Model.Stone)));
    }

    [Fact]
    public void A_saved_house_that_asks_for_a_gift_beyond_its_last_is_complete()
    {
        child.StartAgain(change: static status =>
        {
            var saved = status.SelectToken("m_DataHouseManager.houseSaves[?(@.name == 'House2')]")!;
            (saved["state"], saved["elementIndex"]) = ((int)WaitForBuyingGift, 6);
        });

        Assert.True(HouseSteps.IsComplete(Music));
    }
}
