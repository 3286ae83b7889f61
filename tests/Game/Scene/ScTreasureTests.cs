using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.UI;
using StageChoice = Quillfen.Tallyvale.Core.ScTreasure.StageChoice;

namespace Quillfen.Tallyvale.Tests;

public class ScTreasureTests
{
    [Fact]
    public void A_game_that_cannot_be_saved_for_want_of_a_profile_says_so()
    {
        using var scene = new TreasureGame();
        scene.Start();
        ProfileContextManager.Instance = null;

        scene.Root.Save(true);

        Assert.Contains(scene.Game.Lines, static line => line.Level == LogLevel.Warning && line.Text.Contains("not saved"));
    }

    [Fact]
    public void With_all_stages_there_the_game_starts_on_the_third_frame()
    {
        using var scene = new TreasureGame();
        scene.Game.Step(2);
        Assert.False(scene.Root.m_GameIsStarted);
        Assert.Empty(scene.Apples.Steps);
        scene.Game.Step();
        Assert.True(scene.Root.m_GameIsStarted);
        Assert.Equal(["start", "enter"], scene.Apples.Calls);
        Assert.Single(scene.Apples.Steps);

        Assert.True(scene.Root.m_ImageHideStart!.Active);
        scene.Game.Run(0.5);
        Assert.False(scene.Root.m_ImageHideStart.Active);
    }

    [Theory]
    [InlineData(0.5, false, 0.5)]
    [InlineData(0.5, true, 5)]
    [InlineData(1.5, true, 1.5)]
    [InlineData(86400 * 90, true, 86400 * 90)] // a summer away is one step
    [InlineData(-0.5, false, -0.5)]
    [InlineData(-0.5, true, -5)]
    [InlineData(-3600, false, 0)] // the clock was set back
    public void Stages_get_the_time_of_the_wall_clock_and_testers_ten_times_the_short_steps(double passed, bool isTester, double handed)
    {
        using var scene = new TreasureGame();
        scene.Start();
        scene.Root.m_LogicTimeMultiplicator = isTester ? 10 : 1;
        scene.Game.WallClock.Advance(TimeSpan.FromSeconds(passed - HeadlessGame.FrameLength));
        scene.Game.Step();
        Assert.Equal(handed, scene.Apples.Steps[^1].TotalSeconds, 0.001);
    }

    [Fact]
    public void One_stage_is_shown_at_a_time_and_all_get_time()
    {
        var (map, mine) = (new TreasureGame.Island(), new TreasureGame.Mine());
        using var scene = new TreasureGame(map, mine);
        scene.Start();
        Assert.False(map.Owner.Active);
        Assert.True(ButGoToMap.IsVisible);

        scene.Root.SetCurrentStage(StageChoice.Map);
        Assert.Equal("leave for Map", scene.Apples.Calls[^1]);
        Assert.False(scene.Apples.Owner.Active);
        Assert.False(ButGoToMap.IsVisible);
        Assert.True(TreasureGame.IsMenuButtonVisible);

        scene.Root.SetCurrentStage(StageChoice.Gold);
        Assert.Equal(3, mine.Owner.Position.X); // the mine stays where its shaft has led
        Assert.Equal(0, map.Owner.Position.X);
        Assert.False(TreasureGame.IsMenuButtonVisible);
        var before = scene.Apples.Steps.Count;
        scene.Game.Step();
        Assert.Equal(before + 1, scene.Apples.Steps.Count);
    }

    [Fact]
    public void A_second_stage_of_the_same_class_is_refused()
    {
        using var scene = new TreasureGame(new TreasureGame.Mine(), new TreasureGame.Mine());
        scene.Start();
        Assert.Equal(2, scene.Root.m_Stages.Count);
        Assert.Contains(scene.Game.Lines, line => line.Text == "Stage Mine already registered");
    }

    [Fact]
    public void A_new_record_has_no_past_and_an_old_one_hands_over_all_of_it()
    {
        using (var first = new TreasureGame())
        {
            first.Start();
            Assert.InRange(first.Apples.Steps[0].TotalSeconds, 0, 1);
            Assert.True(first.Status.Status.m_SaveHasBeenInited);
        }
        using var scene = new TreasureGame("ZFEP");
        scene.Status.Status.m_LastDate = Clock.LocalNow.AddHours(-3);
        scene.Status.Save();
        scene.Start();
        Assert.Equal(3, scene.Apples.Steps[0].TotalHours, 0.001);
        Assert.Equal((10, true, true), (scene.Root.m_LogicTimeMultiplicator, scene.Root.IsModeEditorOrVexo, scene.Basket.m_Debug_CanOpenBasketIfBlocked));
    }

    [Theory]
    [InlineData(StageChoice.Gold, StageChoice.Gold)]
    [InlineData(StageChoice.Bee, StageChoice.Apple)]
    [InlineData(StageChoice.None, StageChoice.Apple)]
    [InlineData((StageChoice)(-5), StageChoice.Apple)]
    public void The_game_goes_on_in_the_saved_stage_or_else_in_the_forest(StageChoice saved, StageChoice shown)
    {
        using var scene = new TreasureGame(new TreasureGame.Island(), new TreasureGame.Mine());
        scene.Status.SetCurrentStageChoice(saved);
        scene.Start();
        Assert.Equal((shown, shown), (scene.Root.GetCurrentStage(), scene.Status.Status.m_CurrentStageChoice));
    }

    [Fact]
    public void Pausing_saves_the_game_but_not_before_it_has_started()
    {
        using var scene = new TreasureGame();
        scene.Game.Step();
        scene.Game.World.SetPaused(true);
        Assert.Equal(default, scene.Status.Status.m_LastDate);
        scene.Game.World.SetPaused(false);
        scene.Start();
        scene.Game.Run(1);
        scene.Game.World.SetPaused(true);
        Assert.Equal(Clock.LocalNow, scene.Status.Status.m_LastDate);
    }

    [Fact]
    public void The_shown_stage_can_be_entered_again()
    {
        using var scene = new TreasureGame();
        scene.Start();
        scene.Root.SetCurrentStage(StageChoice.Apple);
        Assert.Equal(["start", "enter", "leave for Apple", "enter"], scene.Apples.Calls);
    }

    [Fact]
    public void A_tester_skips_twenty_seconds_with_a_key()
    {
        using var scene = new TreasureGame("zfep");
        scene.Start();
        scene.Game.World.Input.Press(Key.A);
        scene.Game.Step();
        Assert.Equal(20, scene.Apples.Steps[^1].TotalSeconds);
        scene.Root.m_TimeSpanAccelerationDebug = true;
        scene.Game.Step(2);
        Assert.Equal(20, scene.Apples.Steps[^2].TotalSeconds);
        Assert.InRange(scene.Apples.Steps[^1].TotalSeconds, 0.1, 0.2);
    }
}
