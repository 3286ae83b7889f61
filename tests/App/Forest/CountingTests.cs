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

    [Fact]
    public void A_child_who_waits_is_shown_the_way_of_ten_apples_into_the_machine_until_it_tries()
    {
        Counter.AddNbUnknown(12, 0);
        Game.Run(1);
        Game.Tap(Counter.Owner);

        Game.RunUntil(static () => Hint.isLaunched);

        Assert.Equal([.. Loose(0).Take(10).Select(static item => item.Owner), Machine(0).m_GO], Hint.m_TargetToClic);
        Game.Press(Loose(0).First().GetPos());
        Assert.False(Hint.m_Hand!.Active);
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

    sealed class Ear(HashSet<string> heard) : Component
    {
        protected override void OnFrame() => heard.UnionWith(World.Scenes.FindAll<AudioSource>().Select(static source => source.Clip!.Name));
    }
}
