using Newtonsoft.Json.Linq;
using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.FishGeneratorFisherman.FisherState;
using static Quillfen.Tallyvale.GeneratorBase;
using static Quillfen.Tallyvale.Tests.LakeChild;

namespace Quillfen.Tallyvale.Tests;

public sealed class LakeTests : ForestGame
{
    public LakeTests() => GoTo(StageChoice.Fish);

    static FishGeneratorFisherman First => Fishermen[0];
    static List<int> Wages => [.. Fishermen.Skip(1).Select(static one => one.m_Logic.m_Cost)];
    static BkCounter Coins => BkCounterMgr.Of(Model.Coin);
    static int Fish => BkCounterMgr.Of(Model.Fish).GetTotalUnknown();

    [Fact]
    public void The_first_fisherman_is_a_gift_and_the_others_are_offered_one_by_one_to_a_child_with_two_coins()
    {
        var wages = Wages;
        Coins.SetNb(wages.Sum() + 2);
        Assert.False(Game.BuyFisherman()); // not before the gift is open
        Coins.SetNb(1);
        Game.TapFisherman(First);
        Game.Step(2);
        Assert.Equal((State.Opened, State.Closed), (First.m_Logic.m_State, Fishermen[1].m_Logic.m_State));

        Coins.SetNb(wages.Sum() + 2);
        List<int> left = [];
        while (Game.BuyFisherman())
            left.Add(Coins.GetNb());

        Assert.Equal(wages.Select((_, bought) => wages.Skip(bought + 1).Sum() + 2), left);
        Game.CatchFish(20);
        Assert.Equal(20, Fish);
    }

    [Fact]
    public void A_call_lasts_a_tap_lands_one_fish_and_a_second_tap_none()
    {
        Game.TapFisherman(First);
        Game.TapFisherman(First);
        Assert.Equal(0, Fish);

        WaitForBite();
        Game.Run(0.7);
        Assert.Equal((ICanGetIt, "camord"), (First.m_FisherState, First.m_Animator!.CurrentState));
        Game.TapFisherman(First);
        Game.TapFisherman(First);
        Game.Run(0.3);
        Assert.Equal((1, "attrape"), (Fish, First.m_Animator.CurrentState));
        Assert.Single(Game.World.Scenes.FindAll<FishItem>());

        Game.Run(1.8);
        Assert.Equal((1, 0.5f), (Fish, First.m_PercentGotIt));
        Assert.Empty(Game.World.Scenes.FindAll<FishItem>(includeInactive: true));
    }

    [Fact]
    public void A_tap_that_slips_still_lands_the_fish_but_buys_nobody_and_nor_does_a_tap_into_the_water()
    {
        Coins.SetNb(30);
        Game.TapFisherman(First);
        WaitForBite();
        var offer = Fishermen[1].Owner;

        Game.Drag(First.Owner.Position, First.Owner.Position + Vector3.UnitY, seconds: 0.05);
        Game.Drag(offer.Position, offer.Position + Vector3.UnitY, seconds: 0.05);
        Game.Tap(offer.ToWorld(new(2, -1, 0)));

        Assert.Equal((1, 30), (Fish, Coins.GetNb()));
    }

    [Fact]
    public void A_finger_that_is_slow_to_lift_lands_the_fish_that_it_came_down_for()
    {
        Game.TapFisherman(First);
        WaitForBite();

        Game.Press(First.Owner.Position + Vector3.UnitY / 2);
        First.m_PercentGotIt = 0; // his luck turns meanwhile
        Game.Run(1);
        Game.Release();

        Assert.Equal(1, Fish);
    }

    [Fact]
    public void No_fisherman_takes_the_tap_that_is_meant_for_the_price_of_the_next()
    {
        Coins.SetNb(Wages.Sum());
        Game.TapFisherman(First);
        foreach (var offer in Fishermen.Skip(1))
        {
            Game.LookAt(offer);
            Game.Run(0.2);
            Game.Tap(Child.Middle(offer.m_CostBubble!.Owner));
            Game.RunUntil(() => offer.m_Logic.m_State == State.Opened, atMost: 3);
        }
    }

    [Fact]
    public void A_narrow_window_shows_the_gift_well_inside_its_edge()
    {
        GoTo(StageChoice.Apple);
        StartAgain();
        Game.World.Screen.Resize(960, 720);

        GoTo(StageChoice.Fish);

        Assert.InRange(First.Owner.Position.X - Camera.Main.View.Min.X, 2, 5);
    }

    [Fact]
    public void The_line_runs_from_the_moving_tip_to_a_float_that_stays_until_the_catch()
    {
        Game.TapFisherman(First);
        Game.Step(2);
        var line = First.m_FishFXFil;
        var (tip, water) = (line.Owner.Position, line.floatOnLine.Position);

        WaitForBite();
        Game.Step(3);
        Assert.True(Vector3.Distance(tip, line.Owner.Position) > 0.3f);
        Assert.True(Vector3.Distance(water, line.Owner.ToWorld(new(0, -6, 0))) < 0.001f);
        Assert.True(water.Y < First.Owner.Position.Y);

        Game.TapFisherman(First);
        Game.Run(0.3);
        Assert.True(line.floatOnLine.Position.Y > water.Y + 0.5f);
        GoTo(StageChoice.Apple);
        Game.RunUntil(static () => First.m_FisherState == ICanGetIt, atMost: 600);
        GoTo(StageChoice.Fish);
        Assert.True(Vector3.Distance(water, line.floatOnLine.Position) < 0.001f);
        Assert.Equal(First.m_FisherState == ICanGetIt ? "camord" : "idle", First.m_Animator!.CurrentState);
    }

    [Fact]
    public void Luck_takes_twenty_steps_at_most_however_long_the_child_was_away()
    {
        Game.TapFisherman(First);
        var lucks = Enumerable.Range(0, 200).Select(static _ =>
        {
            First.m_PercentGotIt = 0;
            First.LogicUpdate(TimeSpan.FromDays(30));
            return First.m_PercentGotIt;
        }).ToList();

        Assert.InRange(lucks.Min(), 0, 0.1f);
        Assert.InRange(lucks.Average(), 0.2f, 0.35f); // without the limit it would be nearly 0.9
    }

    [Fact]
    public void A_fisherman_who_dozes_off_sleeps_twenty_seconds_and_one_who_calls_in_vain_gets_the_hand()
    {
        Game.TapFisherman(First);
        First.SetFisherState(GoToSleep);
        Game.Run(21.9);
        Assert.Equal((Sleeping, "dort", false), (First.m_FisherState, First.m_Animator!.CurrentState, First.MAutoGauge!.Owner.Active));
        Game.Run(0.3);
        Assert.Equal((Waiting, "idle", true), (First.m_FisherState, First.m_Animator.CurrentState, First.MAutoGauge.Owner.Active));

        WaitForBite();
        Assert.Equal([(false, false)], HandDuring(4.9));
        Assert.Equal([(false, false), (true, false), (false, true)], HandDuring(1.5));
        Game.TapFisherman(First);
        Assert.Equal([(false, false)], HandDuring(0.1));

        List<(bool, bool)> HandDuring(double seconds) => [.. Enumerable.Range(0, (int)(60 * seconds)).Select(_ =>
        {
            First.m_PercentGotIt = 1;
            Game.Step();
            return (First.m_FingerUP.Enabled, First.m_FingerDown.Enabled);
        }).Distinct()];
    }

    [Fact]
    public void A_game_closed_in_the_middle_of_a_catch_or_a_purchase_keeps_both()
    {
        Coins.SetNb(Wages[0] + 1);
        Game.CatchFish(1);
        StartAgain();
        Game.Run(1);
        Assert.Equal((1, State.Opened), (Fish, First.m_Logic.m_State));

        Game.TapFisherman(Fishermen[1]);
        StartAgain();
        Assert.Equal((1, State.Opened, State.Closed), (Coins.GetNb(), Fishermen[1].m_Logic.m_State, Fishermen[2].m_Logic.m_State));
    }

    [Fact]
    public void A_fisherman_who_was_paid_comes_also_to_a_child_who_leaves_at_once()
    {
        Coins.SetNb(Wages[0] + 1);
        Game.CatchFish(1);
        Game.TapFisherman(Fishermen[1]);
        Inst!.SetCurrentStage(StageChoice.Map); // while the coins fly
        Game.Run(1);

        Assert.Equal((1, State.Opened), (Coins.GetNb(), Fishermen[1].m_Logic.m_State));
    }

    [Fact]
    public void A_game_saved_before_there_was_a_lake_finds_the_gift_there()
    {
        var wages = Wages;
        StartAgain(spoil: static stages => stages["FishStage"] = new JObject());

        Assert.Equal(State.InBox, First.m_Logic.m_State);
        Assert.Equal(wages, Wages);
        Assert.DoesNotContain(Game.Lines, static line => line.Level != LogLevel.Info);
    }

    [Fact]
    public void A_fisherman_whom_a_damaged_game_has_under_construction_is_there()
    {
        StartAgain(spoil: static stages => stages.SelectToken("FishStage..m_LDataGenerator[1].m_State")!.Replace((int)State.Constructing));

        Assert.Equal(State.Opened, Fishermen[1].m_Logic.m_State);
    }

    void WaitForBite()
    {
        First.m_PercentGotIt = 1;
        Game.RunUntil(static () => First.m_FisherState == ICanGetIt);
    }
}
