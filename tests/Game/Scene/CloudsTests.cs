using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Core.UI;
using StageChoice = Quillfen.Tallyvale.Core.ScTreasure.StageChoice;

namespace Quillfen.Tallyvale.Tests;

public sealed class CloudsTests : IDisposable
{
    readonly TreasureGame scene = new(new TreasureGame.Island(), new TreasureGame.Mine());

    public CloudsTests() => scene.Start();

    public void Dispose() => scene.Dispose();

    static int CloudsUp => Transition.Inst!.NuageTab.Count(cloud => cloud.Owner.Active);

    void RunTransition() => scene.Game.RunUntil(() => !Transition.IsPlayingCloudsTransition, atMost: 2);

    [Fact]
    public void The_stage_changes_in_the_frame_after_the_tenth_cloud_came()
    {
        Transition.GoTo(StageChoice.Map);
        var places = Transition.Inst!.ListNuagePos.ToArray();
        scene.Game.RunUntil(() => CloudsUp == 10, atMost: 0.4);
        Assert.Equal(StageChoice.Apple, scene.Root.GetCurrentStage());
        scene.Game.Step();
        Assert.Equal(StageChoice.Map, scene.Root.GetCurrentStage());
        scene.Game.Run(0.45);
        Assert.Equal(10, CloudsUp);
        Assert.True(Transition.IsPlayingCloudsTransition);
        scene.Game.Run(0.05);
        Assert.False(Transition.IsPlayingCloudsTransition);
        Assert.Equal(0, CloudsUp);
        Assert.Equal(places, Transition.Inst.NuageTab.Select(cloud => cloud.Owner.LocalPosition));
    }

    [Fact]
    public void While_the_clouds_are_up_the_first_goal_wins()
    {
        Transition.GoTo(StageChoice.Map);
        scene.Game.Step(5);
        Transition.GoTo(StageChoice.Gold);
        RunTransition();
        Assert.Equal(StageChoice.Map, scene.Root.GetCurrentStage());
    }

    [Theory]
    [InlineData(StageChoice.Bee)]
    [InlineData(StageChoice.None)]
    [InlineData((StageChoice)77)]
    public void Where_there_is_no_stage_nobody_can_go(StageChoice choice)
    {
        Transition.GoTo(choice);
        Assert.False(Transition.IsPlayingCloudsTransition);
        Assert.Contains(scene.Game.Lines, line => line.Text == $"There is no stage {choice} to go to.");
    }

    [Fact]
    public void The_button_leads_to_the_map_from_its_release_unless_the_basket_is_open()
    {
        var button = ButGoToMap.Inst!;
        var shown = button.Owner.Parent!;
        var place = button.Owner.Position;
        button.Owner.LocalScale = Vector3.One; // as after the sixth apple
        scene.Basket.m_IsOpen = true;
        scene.Game.Press(place);
        Assert.Equal(0.8f, shown.LocalScale.X, 0.001f);
        scene.Game.MoveTo(default);
        scene.Game.Release(); // wherever it happens
        Assert.Equal(1, shown.LocalScale.X, 0.001f);
        Assert.False(Transition.IsPlayingCloudsTransition);

        scene.Basket.m_IsOpen = false;
        scene.Game.Tap(place);
        Assert.True(Transition.IsPlayingCloudsTransition);
        RunTransition();
        Assert.Equal((StageChoice.Map, false), (scene.Root.GetCurrentStage(), ButGoToMap.IsVisible));
    }
}
