using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.MarketDeal;
using static Quillfen.Tallyvale.Tests.Child;
using static Quillfen.Tallyvale.Tests.MarketSteps;

namespace Quillfen.Tallyvale.Tests;

public sealed class WheelTests : IDisposable
{
    readonly Child child = At(level: 5);

    public WheelTests()
    {
        BkCounterMgr.Of(Model.Stone).SetNb(Wheel.m_Logic.m_Cost);
        BkCounterMgr.Of(Model.Gold).SetNb(20 * Price);
        child.Build(Dealer.Casino);
    }

    HeadlessGame Game => child.Game;
    static int Price => Offer(Dealer.Casino, 0).m_Cost;
    static int GatheredGold => BkCounterMgr.Of(Model.Gold).GetTotalUnknown();
    static bool ShowsBubble => Wheel.m_ABubble[0] is { Owner.Active: true };

    public void Dispose()
    {
        child.AssertNoComplaint();
        child.Dispose();
    }

    [Fact]
    public void Every_charge_begins_with_the_big_win_and_every_turn_pays_what_stands_under_the_beak()
    {
        var seen = new HashSet<MarketCasinoRouletteItem>();
        for (var turn = 0; turn < 11; turn++)
        {
            var before = BkCounterMgr.Inst!.m_ACounter.Select(static counter => counter!.GetTotalUnknown()).ToList();

            var prize = child.TurnWheel();

            var top = Wheel.rouletteItems.MaxBy(static sector => sector.Owner.Child("Prize").Position.Y)!;
            Assert.Equal(Wheel.roulette.Position.X, top.Owner.Child("Prize").Position.X, 0.01);
            Assert.All(Wheel.roulette.GetAllBelow<TextMesh>(), static amount => Assert.Equal(1, amount.Owner.ToWorld(Vector3.UnitY).Y - amount.Owner.Position.Y, 0.01));
            Assert.Equal((prize, true), (top.Gains[0], top.BigWin || turn % 10 != 0));
            var counter = BkCounterMgr.Of(prize.ModelName);
            Assert.Equal((before[(int)prize.ModelName] + prize.AmountMin, true), (counter.GetTotalUnknown(), counter.m_IsVisible));
            Assert.Equal(((19 - turn) * Price, 9 - turn % 10), (Owns(Model.Gold), Wheel.petals.Count(static petal => petal.Active)));
            seen.Add(top);
        }
        Assert.InRange(seen.Count, 3, 8);
    }

    [Fact]
    public void Every_sector_can_be_picked_up_and_counted()
    {
        foreach (var sector in Wheel.rouletteItems)
        {
            child.Stake();
            Game.RunUntil(static () => Wheel.stateOld == CasinoState.Turning);
            Wheel.rouletteChosenItem = sector;
            Game.RunUntil(static () => !Wheel.HoldsStake);
            Game.Run(5);
            var row = Goods(Dealer.Casino).Select(static item => item.Owner.Position.X).Order().ToList();
            Assert.All(row.Zip(row.Skip(1)), static pair => Assert.InRange(pair.Second - pair.First, 0.8f, 1));
            child.PickUpGoods(Dealer.Casino);
            child.Count(sector.Gains[0].ModelName);
        }

        Assert.Equal([(20 - 8) * Price + 10 + 2 + 4, 12, 3, 9, 3, 8], ((Model[])[Model.Gold, Model.Apple, Model.FoodC, Model.Coin, Model.Candy, Model.Bees]).Select(Owns));
    }

    [Fact]
    public void Absence_fills_the_gauge_but_only_watching_wakes_the_wheel()
    {
        Wheel.times = Wheel.timesOld = 1;
        child.TurnWheel();
        Game.Run(4);
        child.GoTo(StageChoice.Map);
        Game.WallClock.Advance(TimeSpan.FromHours(1));
        Game.Run(31);

        child.Visit(Dealer.Casino);
        Assert.Equal((CasinoState.Closed, "Asleep", true, false), (Wheel.state, Wheel.animator.CurrentState, Wheel.autoGauge.Owner.Active, ShowsBubble));
        Assert.True(Wheel.autoGauge.Owner.FindAnywhere("MiniJauge4")!.Active);

        Game.Run(30.1 - Wheel.casinoStateElapsed);
        Assert.Equal((CasinoState.Open, 10, false), (Wheel.state, Wheel.times, ShowsBubble));
        Game.Run(2);
        Assert.True(ShowsBubble);
    }

    [Fact]
    public void The_third_second_itself_pays_nothing()
    {
        child.Stake();
        Game.RunUntil(static () => Wheel.stateOld == CasinoState.Turning);

        Wheel.rouletteElapsed = 3 - Clock.Delta;
        Game.Step();

        Assert.Equal((3f, CasinoState.Turning), (Wheel.rouletteElapsed, Wheel.state));
    }

    /// <summary>The stake flies, the wheel turns, the prizes begin to fly, all lie there.</summary>
    [Theory]
    [InlineData(0.2, 20, 0)]
    [InlineData(4, 20, 0)]
    [InlineData(7.5, 19, 10)]
    [InlineData(14, 19, 10)]
    public void A_closed_window_leaves_the_child_either_its_stake_or_its_prize(double seconds, int stakes, int gathered)
    {
        child.Stake();
        Game.Run(seconds);
        if (gathered > 0)
            Game.TapOneOf(Goods(Dealer.Casino).Select(static item => item.Owner));

        child.StartAgain();

        Assert.Equal((stakes * Price, gathered), (Owns(Model.Gold), GatheredGold));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(4)]
    [InlineData(7.2)]
    public void A_child_who_walks_away_finds_its_prize_and_pays_no_second_stake(double seconds)
    {
        child.Stake();
        Game.Run(seconds);
        child.GoTo(StageChoice.Map);
        Game.Run(5);

        child.Visit(Dealer.Casino);
        Game.RunUntil(static () => !Wheel.HoldsStake);
        child.PickUpGoods(Dealer.Casino);

        Assert.Equal((19 * Price, 10, 9), (Owns(Model.Gold), GatheredGold, Wheel.times));
    }

    [Fact]
    public void A_stake_on_a_wheel_that_was_left_outlasts_a_trade_of_gold_elsewhere()
    {
        Shop(Dealer.Gold).StartStateOpened();
        child.Stake();
        var sold = child.Trade(Dealer.Gold, 0).m_Cost;

        child.StartAgain();

        Assert.Equal(20 * Price - sold, Owns(Model.Gold));
    }

    [Fact]
    public void A_tester_waits_ten_seconds_for_the_wheel_and_not_at_all_for_the_moles()
    {
        Inst!.m_SpecialModeVexo = true;
        (Wheel.state, Shop(Dealer.Bees).m_Logic.m_State) = (CasinoState.Closed, GeneratorBase.State.Constructing);

        Shop(Dealer.Bees).Child_OnTouchUp("Constructing");
        Game.Run(10.1);

        Assert.Equal((CasinoState.Open, GeneratorBase.State.InBox), (Wheel.state, Shop(Dealer.Bees).m_Logic.m_State));
    }

    [Fact]
    public void Without_gold_the_wheel_stands_still()
    {
        BkCounterMgr.Of(Model.Gold).SetNb(0);
        Game.Run(3);

        child.Tap(Wheel.m_ABubble[0]!.Owner);
        Game.Run(2);

        Assert.Equal((CasinoState.Open, 10), (Wheel.state, Wheel.times));
    }
}
