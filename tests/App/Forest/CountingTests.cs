using Quillfen.Tallyvale.Core.UI;
using static Quillfen.Tallyvale.Tests.Pupil;

namespace Quillfen.Tallyvale.Tests;

/// <summary>From the tree through the basket into the saved game, with the real voice.</summary>
public sealed class CountingTests : ForestGame
{
    static TutoClicListPosition_Counting Hint => TutoManager.Instance!.m_TutoClicListPosition_Counting!;

    [Fact]
    public void Twelve_gathered_apples_are_counted_spoken_and_still_there_after_the_next_start()
    {
        while (Counter.GetTotalUnknown() < 12)
            Game.Tap(FallenApple().Owner);
        Game.Run(1);

        Game.Tap(Counter.Owner);
        Assert.False(ButGoToMap.IsVisible);
        var heard = new HashSet<string>();
        Game.Add(new("Ear") { new Ear(heard) });
        new Pupil(Game).Solve();
        new Pupil(Game).WaitUntilClosed();

        Assert.True(ButGoToMap.IsVisible);
        Assert.Contains("12", heard);
        Assert.DoesNotContain(Game.Lines, static line => line.Level >= LogLevel.Error);
        StartAgain();
        Assert.Equal((12, 0, true), (Counter.GetNb(), Counter.GetTotalUnknown(), Hint.GetUnderstood()));
    }

    [Fact]
    public void Whoever_taps_on_the_clouds_before_the_game_finds_no_sum_behind_them()
    {
        Counter.AddNbUnknown(12, 0);

        StartAgain();
        Game.Tap(Counter.Owner);

        Assert.False(Basket.m_IsOpen);
    }

    [Fact]
    public void A_game_that_is_closed_in_the_middle_of_a_sum_keeps_what_was_gathered()
    {
        Counter.AddNbUnknown(12, 0);
        Game.Run(1);
        Game.Tap(Counter.Owner);
        Game.Run(1);
        var child = new Pupil(Game);
        child.Gather(0);
        child.Drop(Machine(0).GetPos());

        StartAgain();

        Assert.Equal((0, 12, false), (Counter.GetNb(), Counter.GetTotalUnknown(), Basket.m_IsOpen));
    }

    [Theory]
    [InlineData(0, 12)]
    [InlineData(57, 68)]
    [InlineData(10, -5)]
    [InlineData(100, -1)]
    public void A_child_who_only_waits_is_shown_the_way_into_the_machine_again_and_again_and_gets_on_by_following_it(int first, int second)
    {
        Open(first, second);

        WatchHand();
        FollowHand();

        Assert.True(Basket.IsTracing);
    }

    [Theory]
    [InlineData(6, 5)]
    [InlineData(10, 5)]
    public void Who_only_follows_the_hand_covers_the_whole_price(int held, int price)
    {
        Open(held, -price);

        for (var steps = 0; Trays.CountNbNegativ() > 0; steps++)
        {
            Assert.True(steps < 10, "The hand leads nowhere.");
            if (Basket.IsTracing)
                new Pupil(Game).Trace();
            else
                FollowHand();
        }
    }

    [Theory]
    [InlineData(12, -6)]
    [InlineData(100, -1)]
    [InlineData(7, 5)]
    public void With_digits_the_hand_writes_the_one_on_the_machine_whose_turn_it_is(int first, int second)
    {
        Open(first, second, BkBasket.VisuMode.ShowCard);
        var machine = Basket.m_LTrayOrderForWriting[0];

        FollowHand();
        Game.Run(1);

        Assert.Equal(BkTrayBase.AnswerState.Done, machine.m_AnswerState);
    }

    [Fact]
    public void The_tutor_comes_when_the_real_voice_has_helped_for_the_third_time()
    {
        Counter.AddNbUnknown(3, 0);
        Basket.OpenForAddition(BkBasket.VisuMode.ShowCard, BkBasket.GuideMode.FullyGuided, null);
        Game.Run(1);

        for (var i = 0; i < 3; i++)
        {
            Game.Tap(Trays.GetChest(0).trayObject);
            Game.Run(0.5);
            Assert.False(BkBasketFunc.m_DoVisualForSayColumnOperation_HasSaidEnd || Basket.IsTracing);
            Game.Run(4);
        }

        Assert.True(Basket.IsTracing);
    }

    /// <summary>A second number below zero is a price.</summary>
    static void Open(int first, int second, BkBasket.VisuMode mode = BkBasket.VisuMode.ShowElt)
    {
        Hint.SetUnderstood(true);
        Counter.SetNb(first);
        Counter.AddNbUnknown(Math.Max(0, second), 0);
        if (second > 0)
            Basket.OpenForAddition(mode, BkBasket.GuideMode.FullyGuided, null);
        else
            Basket.OpenForSubstraction(mode, BkBasket.GuideMode.FullyGuided, new() { m_Cost = -second, m_ModelNameCost = Model.Apple }, null);
    }

    void FollowHand()
    {
        WatchHand().ForEach(Game.Press);
        Assert.False(Hint.m_Hand!.Active);
        Game.Release();
        Game.Run(1);
    }

    /// <summary>Where the hand's finger goes while it presses.</summary>
    List<Vector3> WatchHand()
    {
        var (hand, way) = (Hint.m_Hand!, new List<Vector3>());
        Game.RunUntil(() => IsPressing(hand), atMost: 60);
        for (; IsPressing(hand); Game.Step())
            way.Add(hand.Position);
        return way;

        static bool IsPressing(SceneObject hand) => hand.Active && hand.Get<Animator>()!.CurrentState == "Down";
    }

    sealed class Ear(HashSet<string> heard) : Component
    {
        protected override void OnFrame() => heard.UnionWith(World.Scenes.FindAll<AudioSource>().Select(static source => source.Clip!.Name));
    }
}
