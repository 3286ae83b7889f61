/*
 * Plays with the bee swarms of the desert, and of other stages after GoTo. Swarms stay empty until
 * LetBeesCome switches the manager's logic on. Then the swarm of the current stage flies, is
 * caught or escapes upwards, and ends as Empty until its rest is over. Manager, Swarm and Bees
 * look up the running game at each use, so they stay right after a restart or a change of stage.
 */
using System.Numerics;
using Quillfen.Tallyvale.Core;
using static Quillfen.Tallyvale.Core.ScTreasure;

namespace Quillfen.Tallyvale.Tests;

/// <summary>The swarms of the real stages.</summary>
public sealed class BeeTests : DesertGame
{
    static BeeSwarmManager Manager => ScTreasure.Inst!.BeeSwarmManager!;
    static BeeSwarm Swarm => ScTreasure.Inst!.m_CurrentStage!.ArrBeeSwarm.Single();
    static BkCounter Bees => BkCounterMgr.Of(Model.Bees);

    void LetBeesCome()
    {
        Manager.logicEnabled = true;
        Game.Step(3);
    }

    [Fact]
    public void Bees_come_only_once_they_are_earned_and_only_to_the_stage_that_is_shown()
    {
        Assert.All(Manager.swarms, static swarm => Assert.Empty(swarm.bees));

        LetBeesCome();

        Assert.Same(Swarm, Assert.Single(Manager.swarms, static swarm => swarm.state == BeeSwarm.State.Flying));
        Assert.InRange(Swarm.bees.Count, 3, 14);
        Assert.InRange(Swarm.flyingDuration, 10, 29);
    }

    [Theory]
    [InlineData(StageChoice.Apple)]
    [InlineData(StageChoice.Stone)]
    [InlineData(StageChoice.Fish)]
    public void A_swarm_hovers_where_the_child_looks_however_far_that_is_and_escapes_upwards(StageChoice stage)
    {
        // Sets the desert thirty stretches on, so that the view there is far from the start.
        RestartIn(30, 5);
        GoTo(stage);
        LetBeesCome();

        var (seen, looks) = (0, 0);
        while (Swarm.state == BeeSwarm.State.Flying)
        {
            seen += Swarm.bees.Count(static bee => Camera.Main.View.Contains(bee.GetPos().AsVector2()));
            looks += Swarm.bees.Count;
            Game.Run(0.25);
        }
        // Ten bees over 20 seconds give 80 looks at 10 bees, so at least 720 of 800 must be in
        // view.
        Assert.InRange(seen, 0.9 * looks, looks);

        Game.Run(3.5);
        Assert.All(Swarm.bees, static bee => Assert.True(bee.GetPos().Y > 5.5f));
        Game.Run(0.7);
        Assert.Equal((BeeSwarm.State.Empty, 0), (Swarm.state, Swarm.container.Children.Count));
    }

    [Fact]
    public void A_caught_bee_counts_once_shows_its_counter_and_outlasts_a_restart()
    {
        LetBeesCome();
        Assert.False(Bees.m_IsVisible);

        Game.CatchBees(1);
        var caught = Swarm.bees.Single(static bee => bee.state == BeeItem.State.Basket);
        // Neither call may change a bee that is caught already; a second count would show as 2
        // below.
        caught.Escape();
        caught.OnTouchDown();
        Assert.Equal((BeeItem.State.Basket, true), (caught.state, Bees.m_IsVisible));
        Restart();

        Assert.Equal(1, Bees.GetTotalUnknown());
    }

    [Fact]
    public void A_swarm_that_was_caught_whole_rests_before_it_comes_again()
    {
        LetBeesCome();
        Game.CatchBees(Swarm.bees.Count);
        Game.Run(0.7);
        Assert.Equal(BeeSwarm.State.Empty, Swarm.state);
        var rest = Manager.GetSpawner(Swarm).coolDownDuration;
        Assert.InRange(rest, 30, 299);

        // With a rest of 100 seconds, 98 are skipped and 1 is played without bees; 1.5 more make
        // 100.5, and they are back.
        Game.WallClock.Advance(TimeSpan.FromSeconds(rest - 2));
        Game.Run(1);
        Assert.Empty(Swarm.bees);
        Game.Run(1.5);
        Assert.NotEmpty(Swarm.bees);
    }
}
