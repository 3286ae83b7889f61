using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.HouseControllerState;

namespace Quillfen.Tallyvale.Tests;

/// <summary>A house that stands: its door, its Nubos, its candies.</summary>
public sealed class HouseVisitTests : HouseGame
{
    static List<TextMesh> Numbers => House.Wall.GetAllBelow<TextMesh>(includeInactive: true);
    static float WallAlpha => House.Wall.Child("Outside").Get<Sprite>()!.Alpha;

    [Fact]
    public void Five_knocks_in_four_seconds_open_the_door_and_the_Nubos_say_hello()
    {
        Begin(Chill, giftsOpened: 6);
        child.Knock(Music, times: 4);
        Assert.Equal(Enumerable.Range(1, 4).Select(static n => ($"{n}", NuboMgr.GetNuboColor(n))), Numbers.Select(static number => (number.Text, number.Colour)));
        var places = Numbers.ConvertAll(static number => number.Owner.Position.X);
        Assert.InRange(places[1] - places[0], 0.79f, 1.01f);
        Assert.InRange(places[2] - places[0], -1.51f, -1.19f);
        Assert.True(places[3] - places[1] > 0.59f); // each can be read beside the one before on its side
        Game.Run(3.2);
        Assert.Empty(Numbers);

        child.Knock(Music, times: 4);
        Assert.Equal((HouseState.Closed, "1"), (House.HouseState, Numbers[0].Text));
        child.Knock(Music, times: 1);
        Game.Run(0.55);
        Assert.Equal("Idle", NubosAt(House));
        Assert.Equal(0.5f, WallAlpha, 0.05f);
        Game.Run(1);
        Assert.Equal(("Happy", 0, 0), (NubosAt(House), WallAlpha, Numbers.Count));

        child.Knock(Music, times: 1);
        Assert.Empty(Numbers);
        Game.Run(3.5);
        Assert.Equal((HouseState.Open, HouseNuboState.Loop), (House.HouseState, House.NuboState));
    }

    [Theory]
    [InlineData(1280)]
    [InlineData(960)]
    public void The_counters_cover_no_number_of_a_house_at_the_edge(int width)
    {
        Game.World.Screen.Resize(width, 720);
        Begin(Chill, giftsOpened: 6);
        child.WalkTo(House.Owner, aside: 3 - Camera.Main.HalfWidth);
        var counters = BkCounterMgr.Inst!.RightEdgeBetween(1, 5)!.Value;

        for (var knocks = 0; knocks < 5; knocks++)
            Game.Tap(new Vector3(counters + 0.1f, 2, 0));

        Assert.Equal(5, Numbers.Count);
        Assert.All(Numbers, number => Assert.True(number.Owner.Position.X > counters));
    }

    [Theory]
    [InlineData(null)]
    [InlineData(1)]
    public void A_knock_is_seen_where_mouse_or_finger_has_touched_the_wall(int? finger)
    {
        Begin(Chill);
        var place = House.Owner.Position + Vector3.UnitY;
        Game.Finger = finger;

        Game.Tap(place);

        Assert.Equal(place.AsVector2(), House.Get<HouseKnocker>()!.ring.Owner.Position.AsVector2(), static (a, b) => Vector2.Distance(a, b) < 0.05f);
    }

    [Fact]
    public void A_pan_over_the_wall_is_no_knock()
    {
        Begin(Chill);
        var (wall, view) = (House.Owner.Position + 3 * Vector3.UnitY, Camera.Main.Owner.Position.X);
        Game.Drag(wall, wall - Vector3.UnitX);
        Assert.Equal((0, true), (Numbers.Count, Camera.Main.Owner.Position.X > view));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_door_falls_shut_behind_a_child_who_leaves_during_the_greeting(bool byTheMap)
    {
        Begin(Chill, giftsOpened: 6);
        child.Knock(Music);
        if (byTheMap)
            child.GoTo(StageChoice.Map);
        else
            child.Visit(HouseName.House3);

        child.Visit(Music);
        Game.Run(3);

        Assert.Equal((HouseState.Closed, 1, HouseNuboState.Loop, 0), (House.HouseState, WallAlpha, House.NuboState, Numbers.Count));
    }

    [Fact]
    public void The_Nubos_go_from_thing_to_thing_but_not_to_the_happy_place_nor_to_a_gift_that_is_to_come()
    {
        Begin(WaitForBuyingGift, giftsOpened: 2);
        List<string> visited = [];
        for (var moves = 0; moves < 8; moves++)
        {
            var (before, since) = (House.currentNuboElement, Clock.Time);
            Game.RunUntil(() => House.currentNuboElement != before, atMost: 25.1);
            Assert.True(moves == 0 || Clock.Time - since > 14.9);
            visited.Add(NubosAt(House));
        }
        Assert.Equal(["Flute", "Idle", "Ladder"], visited.Distinct().Order());
    }

    [Fact]
    public void Nubos_who_have_just_said_hello_cheer_for_a_gift_as_long_as_ever()
    {
        Begin(WaitForOpeningGift, giftsOpened: 1);
        child.Knock(Music);

        child.Tap(House.Mole.Owner);
        Game.RunUntil(static () => Home.State == OpeningGift);
        Game.Run(9);

        Assert.Equal("Happy", NubosAt(House));
    }

    [Theory]
    [InlineData(10, 0.74f)]
    [InlineData(49, 0.2f)]
    public void No_candy_hides_behind_another(int candies, float distance)
    {
        var home = child.Visit(Music);
        home.GenerateCandies(candies);
        Game.Run(5);

        home.LyingCandies.AssertApart(distance);
    }

    [Fact]
    public void All_candies_of_the_last_house_come_to_rest_within_a_narrow_window()
    {
        var home = child.Visit(HouseName.House3);
        home.GenerateCandies(49);
        Game.Run(3);

        Assert.True(BkCounterMgr.Inst!.IsCounterVisible(Model.Candy));
        Assert.All(home.LyingCandies, static candy =>
        {
            Assert.InRange(candy.Owner.Position.X - Camera.Main.Owner.Position.X, -6.3f, 6.3f);
            Assert.Equal((-4.4f, true), (MathF.Round(candy.Owner.Position.Y, 2), candy.m_Rigidbody!.IsKinematic));
        });
    }

    [Fact]
    public void A_price_that_can_be_paid_waits_at_the_edge_but_not_before_another_house()
    {
        BkCounterMgr.Of(Model.Stone).SetNb(HouseSteps.PriceAt(HouseName.House1)!.m_Cost);
        var price = HouseSteps.Home(HouseName.House1).houseDealBubble!;
        child.GoTo(StageChoice.Apple);
        Assert.True(price.m_TextNum1!.IsInView);

        Begin(WaitForBuyingGift);
        Assert.Equal((false, true), (price.m_TextNum1.IsInView, Home.houseElementDealBubble!.m_TextNum1!.IsInView));
    }

    [Fact]
    public void The_price_of_a_tree_does_not_pass_for_that_of_a_house()
    {
        var tree = AppleStage.Inst!.generatorManager!.m_LGenerator[1];
        tree.Offer();
        BkCounterMgr.Of(tree.m_Logic.m_CostModelName).SetNb(tree.m_Logic.m_Cost);
        Begin(Chill);
        Assert.False(tree.m_CostBubble!.m_TextNum1!.IsInView);

        child.WalkTo(House.Owner, aside: 8);
        Assert.True(tree.m_CostBubble.m_TextNum1.IsInView);
    }

    [Fact]
    public void The_payment_is_large_enough_to_be_followed_all_the_way_to_the_mole()
    {
        BkCounterMgr.Of(Model.Stone).SetNb(120);
        Begin(WaitForBuyingGift);
        Game.Run(3);
        child.Tap(Home.houseElementDealBubble!.Owner);
        if (Pupil.Basket.m_VisuMode == BkBasket.VisuMode.ShowCard)
            Pupil.Basket.ToggleVisuMode();
        new Pupil(Game).Solve();
        Game.RunUntil(static () => House.Mole.Owner.GetBelow<ItemBase>() != null);
        var stones = House.Mole.Owner.GetBelow<ItemBase>()!;
        var fullSize = ModelBank.GetModel(Model.Stone).GetItemSize(stones.m_Column).X;

        Game.RunUntil(() => stones.Owner.Position.X > House.Mole.DealCostPosition.Position.X - 1);

        Assert.InRange(stones.Owner.BoundsRender().Size.X, 0.8f * fullSize, 2);
        Game.RunUntil(static () => Home.State == BuildingGift);
        Assert.False(stones.IsAlive);
    }

    [Fact]
    public void A_house_has_the_pictures_of_its_state_and_the_next_and_no_others()
    {
        Assert.Equal(["site", "teaser"], Large());
        Begin(BuildingHouse);
        Assert.Equal(["building", "wrapped"], Large());
        Begin(Chill);
        Assert.Equal(["back", "inside", "wall"], Large());

        static IEnumerable<string> Large() => House.Owner.GetAllBelow<Sprite>(includeInactive: true).Select(static sprite => sprite.Picture?.Split('-')[^1])
            .OfType<string>().Intersect(["teaser", "site", "building", "wrapped", "back", "inside", "wall"]).Order();
    }

    [Fact]
    public void Every_name_of_a_thing_stands_in_its_house_and_a_stranger_is_dropped()
    {
        var houses = HouseProgressionManager.Inst!.houses;
        Assert.Equal(Enum.GetValues<HouseElementName>()[1..], houses.SelectMany(static house => house.elements.Select(house.GetElementNameEnum)).Order());

        var things = new List<HouseElement> { House.IdleElement, HouseSteps.Home(HouseName.House5).House.GetElement(HouseElementName.House5_Tea)! };
        Assert.False(House.ValidateElements(things));
        House.CleanElements(things);
        Assert.Equal([House.IdleElement], things);
        Assert.Equal("The house element 'Tea' in house 'House2' has an invalid name", Game.Lines[^1].Text);
    }
}
