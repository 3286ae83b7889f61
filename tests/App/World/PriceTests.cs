using static Quillfen.Tallyvale.Core.ScTreasure;

namespace Quillfen.Tallyvale.Tests;

/// <summary>The prices of the forest, among which a child finds what it can afford.</summary>
public sealed class PriceTests
{
    const int Height = 720, Narrow = 960, Usual = 1280, Wide = 1680;

    /// <summary>As far as the camera goes, in steps smaller than a price.</summary>
    static readonly float[] standpoints = [.. Enumerable.Range(0, 63).Select(static step => 10 + step / 2f)];

    static IEnumerable<Model> Wallet => Enum.GetValues<Model>().Where(static model => model < Model.Diamond);

    public static MatrixTheoryData<int, int> Wealth => new([0, 1, 2, 3, 4, 5], [10, 150, 900]);

    [Theory, MemberData(nameof(Wealth))]
    public void Each_price_can_be_read(int level, int wealth)
    {
        using var child = Child.At(level, wallet: [.. Wallet.Select(model => (model, wealth))]);
        child.GoTo(StageChoice.Apple);
        LookAround();
        PutUpForSale();
        LookAround();

        void LookAround()
        {
            foreach (var width in (int[])[Narrow, Usual, Wide])
            {
                child.Game.World.Screen.Resize(width, Height);
                foreach (var x in standpoints)
                {
                    Camera.Main.Owner.Position = new(x, 0, -20);
                    child.Game.Step(3);
                    AssertReadable($"At {x} in a window of {width}");
                }
            }
        }
    }

    [Fact]
    public void No_price_covers_the_present_that_a_mole_holds_out()
    {
        using var child = Child.At(level: 5, wallet: [.. Wallet.Select(static model => (model, 900))]);
        child.GoTo(StageChoice.Apple);
        var homes = HouseProgressionManager.Inst!.controllers;
        foreach (var (i, home) in homes.OrderBy(static home => home.House.Owner.Position.X).Index())
            home.Resume(i % 2 == 0 ? HouseControllerState.WaitForBuyingGift : HouseControllerState.WaitForOpeningGift, 0, default);
        child.Game.World.Screen.Resize(Narrow, Height);
        foreach (var x in standpoints)
        {
            Camera.Main.Owner.Position = new(x, 0, -20);
            child.Game.Step(3);
            var presents = homes.FindAll(static home => home.State == HouseControllerState.WaitForOpeningGift).ConvertAll(static home => home.House.Mole.Present.Get<Sprite>()!.Bounds);
            var prices = AppleStage.Inst!.Owner.GetAllBelow<MarketBubble>().FindAll(static price => !price.m_TextBull!.Active);
            Assert.All(prices, price => Assert.DoesNotContain(presents, present => present.Touches(PlaceOf(price))));
        }
    }

    [Fact]
    public void A_tap_on_a_price_that_waits_at_the_edge_buys_nothing_and_leads_nowhere()
    {
        using var child = Child.At(level: 5, wallet: [.. Wallet.Select(static model => (model, 900))]);
        child.GoTo(StageChoice.Apple);
        Camera.Main.Owner.Position = new(23, 0, -20);
        child.Game.Run(1);
        var price = AppleStage.Inst!.Owner.GetBelow<ApplePacker>()!.m_CostBubble!;
        var view = Camera.Main.Owner.Position.X;

        child.Tap(price.Owner);
        child.Game.Run(2);

        Assert.Equal((true, view, 900), (price.m_BubbleIsOutOfScreen, Camera.Main.Owner.Position.X, Child.Owns(price.ModelName1)));
    }

    /// <summary>The moles offer their first gifts, and all trees are for sale that ever are at the same time.</summary>
    static void PutUpForSale()
    {
        foreach (var home in HouseProgressionManager.Inst!.controllers.Where(static home => home.State == HouseControllerState.WaitForBuyingHouse))
            home.Resume(HouseControllerState.WaitForBuyingGift, 0, default);
        foreach (var tree in AppleStage.Inst!.generatorManager!.m_LGenerator.Where(static tree => tree.m_Logic.m_State == GeneratorBase.State.Closed))
            tree.Offer();
    }

    static void AssertReadable(string where)
    {
        var (view, prices) = (Camera.Main.View, AppleStage.Inst!.Owner.GetAllBelow<MarketBubble>());
        var seen = prices.ConvertAll(static price => (price, Place: PlaceOf(price))).FindAll(price => price.Place.Touches(view));
        foreach (var (price, place) in seen)
        {
            Assert.True(seen.TrueForAll(other => other.price == price || !other.Place.Touches(place)), $"{where} something covers {Name(price)}.");
            var home = price.Owner.Parent!.ToWorld(price.m_LocalPos);
            if (price.m_TextBull!.Active)
            {
                var isAlone = seen.TrueForAll(other => other.price == price || !other.price.m_TextBull!.Active);
                Assert.True(!isAlone || Math.Abs(price.Owner.Position.Y - home.Y) < 0.01f, $"{where} {Name(price)} makes way for one that only waits.");
                continue;
            }
            Assert.Equal(place, place.Meet(view));
            Assert.False(BkCounterMgr.Inst!.RightEdgeBetween(place.Min.Y, place.Max.Y) > place.Min.X, $"{where} {Name(price)} covers a counter.");
        }
    }

    static Box PlaceOf(MarketBubble price) => (price.m_TextBull!.Active ? price.m_TextBull : price.m_TextNullWithoutLink!).Get<Sprite>()!.Bounds;

    static string Name(MarketBubble price) => $"{price.m_TextNum1?.Text} {price.ModelName1} of {price.Owner.Parent!.Path}";
}
