using Newtonsoft.Json.Linq;
using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.UI;
using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.GeneratorBase;
using static Quillfen.Tallyvale.MarketDeal;
using static Quillfen.Tallyvale.Tests.Child;
using static Quillfen.Tallyvale.Tests.MarketSteps;

namespace Quillfen.Tallyvale.Tests;

public sealed class MarketTests : IDisposable
{
    readonly Child child = At(level: 5);

    HeadlessGame Game => child.Game;

    public void Dispose()
    {
        child.AssertNoComplaint();
        child.Dispose();
    }

    static int Gathered(Model model) => BkCounterMgr.Of(model).GetTotalUnknown();

    static void Give(Model model, int count) => BkCounterMgr.Of(model).SetNb(count);

    MarketShop Open(Dealer dealer)
    {
        Shop(dealer).StartStateOpened();
        return child.Visit(dealer);
    }

    [Theory]
    [InlineData(Dealer.Apple, StageChoice.Market, 0, 30, 3)]
    [InlineData(Dealer.Fish, StageChoice.Market2, 0, 45, 3)]
    [InlineData(Dealer.Food, StageChoice.Market3, 0, 60, 3)]
    [InlineData(Dealer.Alea, StageChoice.Market3, -12, 60, 2)]
    [InlineData(Dealer.Gold, StageChoice.Market4, 0, 90, 4)]
    [InlineData(Dealer.Bees, StageChoice.Market5, 0, 90, 3)]
    [InlineData(Dealer.Casino, StageChoice.Market5, -12, 120, 1)]
    public void A_stall_is_reached_from_the_map_bought_built_and_unwrapped(Dealer dealer, StageChoice market, float floor, int seconds, int offers)
    {
        Game.World.Screen.Resize(960, 720);
        var stones = Shop(dealer).m_Logic.m_Cost;
        Give(Model.Stone, stones - 1);
        var shop = child.Visit(dealer);
        child.Tap(shop.m_GOBuyable!);
        Game.Run(2);
        Assert.Equal((market, new Vector3(0, floor, -20)), (Shown, Camera.Main.Owner.Position));
        Assert.Equal((State.Buyable, true), (shop.m_Logic.m_State, BkCounterMgr.Inst!.IsCounterVisible(Model.Stone)));

        Give(Model.Stone, stones + 1);
        child.Order(dealer);
        Game.WallClock.Advance(TimeSpan.FromSeconds(seconds - 1));
        Game.Run(0.5);
        Assert.Equal((State.Constructing, 1), (shop.m_Logic.m_State, Owns(Model.Stone)));
        Game.Run(1);
        Assert.Equal(State.InBox, shop.m_Logic.m_State);
        Assert.All(shop.m_ABubble, Assert.Null);
        var gift = shop.m_GOInBox!;
        Assert.Equal(gift.GetBelow<Sprite>()!.Bounds.Centre.X, gift.Get<Collider>()!.Bounds.Centre.X, tolerance: 0.5f);

        child.Build(dealer);
        Assert.Equal(offers, shop.m_ABubble.Length);
        Assert.All(shop.m_ABubble, bubble =>
        {
            var body = bubble!.Get<Collider>()!.Bounds;
            Assert.True(Camera.Main.View.Contains(body.Min) && Camera.Main.View.Contains(body.Max));
            Assert.True(BkCounterMgr.Inst.IsCounterVisible(bubble.ModelName1) && BkCounterMgr.Inst.IsCounterVisible(bubble.ModelName2));
        });
    }

    [Fact]
    public void A_tap_on_the_land_beside_a_dreaming_dealer_buys_no_stall()
    {
        Give(Model.Stone, 100);
        var shop = child.Visit(Dealer.Apple);

        foreach (var x in (float[])[-2.5f, -2, 2.5f])
            Game.Tap(shop.m_GOBuyable!.Position + new Vector3(x, 2.8f, 0));
        Game.Run(3);

        Assert.Equal((100, State.Buyable), (Owns(Model.Stone), shop.m_Logic.m_State));
    }

    [Theory]
    [InlineData(Dealer.Fish)]
    [InlineData(Dealer.Casino)]
    public void A_tap_on_a_dealer_who_cannot_be_paid_that_way_does_nothing(Dealer dealer)
    {
        var shop = child.Visit(dealer);
        AssertRests(shop.m_GOBuyable!, shop.m_CostBubble!); // too dear

        Open(dealer);
        Game.Run(3);
        AssertRests(shop.m_GOOpened!, shop.m_ABubble[0]!);

        void AssertRests(SceneObject tapped, MarketBubble price)
        {
            child.Tap(tapped);
            Game.Step(5);
            Assert.Equal(Vector3.One, price.Owner.Child("Bubble").LocalScale);
        }
    }

    [Fact]
    public void Who_pulls_at_the_bow_of_a_stall_unwraps_it()
    {
        Shop(Dealer.Casino).m_Logic.m_State = State.InBox;
        var bow = Middle(child.Visit(Dealer.Casino).m_GOInBox!);

        Game.Drag(bow, bow - 2 * Vector3.UnitY);

        Assert.Equal(State.Opened, Shop(Dealer.Casino).m_Logic.m_State);
    }

    [Theory]
    [InlineData(Dealer.Apple, 1)]
    [InlineData(Dealer.Fish, 2)]
    [InlineData(Dealer.Food, 2)]
    [InlineData(Dealer.Alea, 1)]
    [InlineData(Dealer.Gold, 3)]
    [InlineData(Dealer.Bees, 1)]
    public void A_trade_takes_its_price_and_gives_its_goods_once(Dealer dealer, int slot)
    {
        var shop = Open(dealer);
        var deal = Offer(dealer, slot);
        Give(deal.m_ModelNameCost, deal.m_Cost + 3);

        child.Trade(dealer, slot);
        child.Count(deal.m_ModelNameGain);

        Assert.Equal((3, deal.m_Gain), (Owns(deal.m_ModelNameCost), Owns(deal.m_ModelNameGain)));
        Assert.Equal(Offer(dealer, slot).m_Cost, int.Parse(shop.m_ABubble[slot]!.m_TextNum1!.Text, null));
        child.StartAgain();
        Assert.Equal((deal.m_Gain, 0), (Owns(deal.m_ModelNameGain), Gathered(deal.m_ModelNameGain)));
    }

    [Fact]
    public void A_dealer_may_make_as_many_offers_as_he_likes()
    {
        var shop = Open(Dealer.Apple);
        shop.dealManager = new BusyDealer(shop.DealHasBeenValidated);
        shop.ManualStart();
        Give(Model.Apple, 5);

        child.PayOffer(Dealer.Apple, slot: 4);

        Assert.Equal(0, Owns(Model.Apple));
    }

    sealed class BusyDealer(Action validated) : StallDealManager(validated)
    {
        protected override MarketDeal[] MakeOffers() =>
            [.. Enumerable.Range(1, 5).Select(count => CreateDeal(Dealer.Apple, count, Model.Apple, 1, Model.Gold).At(4, 5 - count, -3))];
    }

    [Theory]
    [InlineData(Dealer.Apple, "50 Apple 1 Coin, 100 Apple 2 Coin, 50 Stone 1 Coin")]
    [InlineData(Dealer.Fish, "5 Fish 1 Coin, 10 Fish 3 Coin, 30 Bees 1 Coin")]
    [InlineData(Dealer.Food, "100 Apple 1 FoodA, 30 Bees 1 FoodC, 5 Fish 1 FoodB")]
    public void Some_dealers_never_change_their_offers(Dealer dealer, string offers) =>
        Assert.Equal(offers, Assert.Single(Rounds(dealer).Select(static round =>
            string.Join(", ", round.Select(static deal => $"{deal.m_Cost} {deal.m_ModelNameCost} {deal.m_Gain} {deal.m_ModelNameGain}"))).Distinct()));

    [Fact]
    public void The_others_draw_their_prices_anew_from_end_to_end_of_their_ranges()
    {
        var (gold, honey, surprise) = (Rounds(Dealer.Gold), Rounds(Dealer.Bees), Rounds(Dealer.Alea));

        Assert.Equal([(300, 300), (250, 350), (1500, 1500), (1250, 1750)], Enumerable.Range(0, 4).Select(slot => Range(gold, round => round[slot].m_Gain)));
        Assert.Equal(((3, 7), (3, 6)), (Range(honey, static round => round[1].m_Cost), Range(honey, static round => round[2].m_Gain / round[2].m_Cost)));
        Assert.All(honey, static round => Assert.Equal((round[1].m_Cost, 5 * round[1].m_Cost), (round[2].m_Cost, round[1].m_Gain)));
        Assert.Equal(((1, 2), (3, 24)), (Range(surprise, static round => round[1].m_Cost), Range(surprise, static round => round[0].m_Gain)));
        Assert.Equal([Model.FoodA, Model.FoodB, Model.FoodC], surprise.Select(static round => round[0].m_ModelNameCost).Distinct().Order());
        Assert.All(surprise, static round => Assert.Equal(round[0].m_ModelNameCost, round[1].m_ModelNameCost));

        static (int, int) Range(List<MarketDeal[]> rounds, Func<MarketDeal[], int> number) => (rounds.Min(number), rounds.Max(number));
    }

    static List<MarketDeal[]> Rounds(Dealer dealer) => [.. Enumerable.Range(0, 300).Select(_ =>
    {
        Shop(dealer).dealManager!.NextDeal();
        return Enumerable.Range(0, Shop(dealer).m_ABubble.Length).Select(slot => Offer(dealer, slot)).ToArray();
    })];

    [Theory]
    [InlineData(Dealer.Fish, "Part0", true)]
    [InlineData(Dealer.Fish, "Part1", false)] // too dear
    [InlineData(Dealer.Fish, "Part7", false)]
    [InlineData(Dealer.Fish, "Opened", false)]
    [InlineData(Dealer.Casino, "Part0", false)]
    public void A_part_that_ends_in_a_digit_opens_the_basket_only_for_a_price_that_can_be_paid_there(Dealer dealer, string part, bool opens)
    {
        Give(Model.Fish, Offer(Dealer.Fish, 0).m_Cost);
        Give(Model.Gold, 5);

        Open(dealer).Child_OnTouchUp(part);

        Assert.Equal(opens, BkBasket.Inst!.IsOpenOrAskedToOpen());
    }

    [Theory]
    [InlineData(2, 2)]
    [InlineData(7, 3)]
    [InlineData(-1, 3)]
    public void An_action_that_is_asked_for_by_a_strange_number_pays_the_fourth_offer(int number, int slot)
    {
        var shop = Open(Dealer.Gold);
        Give(Model.Gold, 50);

        shop.GetCallAction(number)();

        Assert.Same(Offer(Dealer.Gold, slot), BkBasket.Inst!.m_DealSubstraction);
    }

    [Fact]
    public void No_basket_opens_while_the_clouds_take_the_child_away()
    {
        Give(Model.Fish, Offer(Dealer.Fish, 0).m_Cost);
        var shop = Open(Dealer.Fish);

        Game.Tap(ButGoToMap.Inst!.Owner);
        child.Tap(shop.m_ABubble[0]!.Owner);
        child.Watch();

        Assert.Equal((StageChoice.Map, false), (Shown, BkBasket.Inst!.IsOpenOrAskedToOpen()));
    }

    [Fact]
    public void A_stall_goes_on_through_a_restart_in_every_state_and_is_finished_in_the_childs_absence()
    {
        Give(Model.Stone, Shop(Dealer.Alea).m_Logic.m_Cost + 5);
        child.Tap(child.Visit(Dealer.Alea).m_GOBuyable!);

        foreach (var (away, state) in new[] { (0, State.Constructing), (40, State.Constructing), (25, State.InBox) })
        {
            child.StartAgain(TimeSpan.FromSeconds(away));
            Assert.Equal(-12, Camera.Main.Owner.Position.Y); // it still stands there, not before the baker who dreams
            var shop = child.Visit(Dealer.Alea);
            Assert.Equal((state, 5, State.Buyable), (shop.m_Logic.m_State, Owns(Model.Stone), Shop(Dealer.Food).m_Logic.m_State));
            Assert.Equal([$"{state}"], shop.Owner.Children.Where(static look => look.Active && look.Get<ButClickOnMe>() != null).Select(static look => look.Name));
            Assert.Equal(state == State.Constructing, shop.MAutoGauge!.Owner.Active);
        }
        child.Build(Dealer.Alea);
        child.StartAgain();
        Assert.All(child.Visit(Dealer.Alea).m_ABubble, Assert.NotNull);
    }

    /// <summary>From the last digit: the basket leaves, the payment flies, the goods fly and lie there.</summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(1.5, false)]
    [InlineData(4, true)]
    [InlineData(8, true)]
    public void A_window_closed_after_a_payment_leaves_the_child_either_the_price_or_the_goods(double seconds, bool hasGoods)
    {
        var deal = Offer(Dealer.Gold, 0);
        Give(Model.Gold, deal.m_Cost);
        child.Tap(Open(Dealer.Gold).m_ABubble[0]!.Owner);
        new Pupil(Game).Solve();
        Game.Run(seconds);

        child.StartAgain();

        Assert.Equal(hasGoods ? (0, deal.m_Gain) : (deal.m_Cost, 0), (Owns(Model.Gold), Gathered(Model.Coin)));
    }

    [Fact]
    public void Goods_wait_for_a_child_who_walks_away()
    {
        var deal = Offer(Dealer.Fish, 1);
        Give(Model.Fish, deal.m_Cost);
        Open(Dealer.Fish);
        child.PayOffer(Dealer.Fish, 1);
        child.GoTo(StageChoice.Apple);

        child.PickUpGoods(Dealer.Fish);

        Assert.Equal(deal.m_Gain, Gathered(Model.Coin));
    }

    [Fact]
    public void A_game_saved_before_there_were_markets_finds_every_stall_for_sale_and_saves_its_dealers()
    {
        child.StartAgain(change: static status => status.Replace(JObject.Parse(RichGame.Kept("forest.json"))["_data"]!["Status"]!));
        Assert.Equal(7, MarketShopManager.Instance.shops.Count(static shop => shop.m_Logic.m_State == State.Buyable));

        child.StartAgain();

        Assert.Equal(7, child.Run.StoredProfile.SelectTokens("$..m_DataMarketMgr.m_CurrentDeal").Count());
        Assert.Equal([StageChoice.Bee, StageChoice.Casino], Inst!.nonIntegratedStages);
    }

    [Fact]
    public void Nine_counters_in_the_garden_move_together_and_each_takes_its_own_taps()
    {
        Give(Model.Candy, 1);
        Give(Model.Coin, 1);
        Open(Dealer.Food);

        var column = BkCounterMgr.Inst!.m_ACounter.OfType<BkCounter>().Where(static counter => counter.m_IsVisible).ToList();

        Assert.Equal(9, column.Count);
        Assert.All(column, static counter => Assert.All((float[])[-0.5f, 0.5f], edge =>
        {
            var point = counter.Owner.Position + edge * Vector3.UnitY;
            Assert.True(Camera.Main.View.Contains(point.AsVector2()));
            Assert.Same(counter, Utilities.TouchableManager.Instance!.GetTouchableAtPosition(Camera.Main.WorldToScreen(point)));
        }));
    }
}
