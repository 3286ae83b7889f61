using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.Parallax;
using static Quillfen.Tallyvale.AppleItem;
using static Quillfen.Tallyvale.Core.ScTreasure;

namespace Quillfen.Tallyvale.Tests;

public sealed class AppleTests : ForestGame
{
    [Fact]
    public void An_apple_falls_at_the_first_tap_is_gathered_at_the_second_and_another_grows()
    {
        var apple = FallenApple();
        Assert.Equal((State.Falling, 0), (apple.m_State, Counter.GetTotalUnknown()));
        Assert.Equal([State.OnTree, State.OnTree, State.OnTree, State.OnTree, State.Growing], Apples().Select(static one => one.m_State));

        Game.Tap(apple.Owner);
        Game.Tap(apple.Owner);
        Game.Run(1);
        Assert.Equal((false, 1, 0), (apple.IsAlive, Counter.GetTotalUnknown(), Counter.GetNb()));
    }

    [Fact]
    public void An_apple_cannot_be_picked_until_it_is_older_than_its_growing_time()
    {
        var apple = Apples()[0];
        Game.Tap(apple.Owner);
        apple.LogicUpdate(TimeSpan.FromSeconds(apple.m_AppleGrowingDelay) - apple.m_StateLength);
        Assert.Equal((State.Growing, false), (apple.m_State, apple.m_SpriteApple.Enabled));
        Assert.Contains(apple, Apples());

        Game.Step();
        Assert.Equal((State.OnTree, true, null), (apple.m_State, apple.m_SpriteApple.Enabled, apple.m_SpriteAppleGrowing.Picture));
    }

    [Fact]
    public void No_apple_hides_behind_another()
    {
        for (var i = 0; i < 20; i++)
        {
            Game.Tap(RipeApple().Owner);
            Assert.Equal(5, Apples().Select(static apple => apple.Owner.Parent).Distinct().Count());
        }
    }

    [Fact]
    public void A_falling_apple_slides_with_its_tree_and_lands_on_the_ground_of_its_depth()
    {
        var apple = RipeApple();
        Game.Tap(apple.Owner);
        Stage.Focus(new(21, 0, -20));
        Game.Run(3);
        var (place, tree) = (apple.GetPos(), Trees[0].Owner.Position);
        Assert.Equal(ParallaxMgr.FindParallaxMgr(apple.Owner)!.GetYGround(place.Z) + 0.35f, place.Y, 0.02);

        Stage.Focus(new(20, 0, -20));
        Game.Step();
        Assert.Equal(3, Trees[0].Owner.Position.X - tree.X, 0.01);
        Assert.Equal(3, apple.GetPos().X - place.X, 0.01);
        Game.Tap(apple.Owner);
        Assert.Equal(1, Counter.GetTotalUnknown());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_apple_that_is_made_and_thrown_in_one_frame_is_seen(bool wasGrowing)
    {
        var apple = (AppleItem)ModelBank.GetModel(Model.Apple).CreateItem(Trees[0].Owner, new(3, 2, -0.1f), 1, ItemBase.ModelType.Positiv);
        if (wasGrowing)
            apple.StartState(State.Growing);
        apple.ThrowIt(default, default);
        Game.Run(2);
        Assert.True(apple.m_SpriteApple.IsInView);
        Game.Tap(apple.Owner);
        Assert.Equal(10, Counter.GetTotalUnknown());
    }

    [Fact]
    public void Behind_the_map_apples_ripen_and_arrive_while_a_falling_one_waits()
    {
        var flying = FallenApple();
        var falling = RipeApple();
        Stage.Focus(new(20.5f, 0, -20));
        Game.Step();
        Game.Tap(flying.Owner);
        Game.Tap(falling.Owner);
        GoTo(StageChoice.Map);
        var height = falling.GetPos().Y;
        Game.Run(5);
        Assert.Equal((false, 1, 5, height), (flying.IsAlive, Counter.GetTotalUnknown(), Trees[0].CountItemToCollect(), falling.GetPos().Y));

        GoTo(StageChoice.Apple);
        Game.Run(2);
        Assert.Equal(20.5f, Camera.Main.Owner.Position.X);
        Assert.All(Apples(), static apple => Assert.True(apple.m_SpriteApple.IsInView));
        Game.Tap(falling.Owner);
        Assert.Equal(2, Counter.GetTotalUnknown());
    }

    [Fact]
    public void The_hand_shows_the_apple_on_the_tree_then_on_the_ground_then_the_counter_and_only_then_the_way_to_the_map()
    {
        var hints = TutoManager.Instance!;
        Follow(hints.m_TutoClicPosition_AppleOnTree!);
        Follow(hints.m_TutoClicPosition_AppleOnFloor!);
        Counter.AddNbUnknown(5, 0);
        Follow(hints.m_TutoClicPosition_OpenCountingPanel!);
        new Pupil(Game).Solve();
        Game.RunUntil(() => hints.m_TutoClicPosition_Back!.isLaunched, atMost: 60);

        void Follow(TutoClicPosition hint)
        {
            for (var frames = 0; frames < 30 * 60; frames++)
            {
                Game.Step();
                Assert.False(hints.m_TutoClicPosition_Back!.isLaunched);
            }
            Game.RunUntil(() => hint.isLaunched, atMost: 60);
            Game.Tap(hint.m_TargetToClic!);
            Assert.True(hint.GetUnderstood());
        }
    }
}
