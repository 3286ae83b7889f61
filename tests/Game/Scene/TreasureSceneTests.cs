using Autofac;
using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Core.UI;
using Quillfen.Tallyvale.Scenes;
using Quillfen.Tallyvale.Utilities;
using StageChoice = Quillfen.Tallyvale.Core.ScTreasure.StageChoice;

namespace Quillfen.Tallyvale.Tests;

public sealed class TreasureSceneTests : IDisposable
{
    readonly HeadlessGame game = new(Install, ContentFolder.Find());

    public TreasureSceneTests()
    {
        TreasureScene.DefineTemplates(game.World.Resources);
        game.World.Scenes.Define(new(SceneNames.Treasure, TreasureScene.Build));
        game.Load(SceneNames.Treasure);
        game.RunUntil(() => ScTreasure.Inst!.m_GameIsStarted, atMost: 0.1);
    }

    public void Dispose() => game.Dispose();

    static void Install(ContainerBuilder builder)
    {
        builder.Register(static scope => scope.Resolve<World>().Resources).ExternallyOwned();
        builder.RegisterType<TouchableManager>().AsSelf().AsImplementedInterfaces().SingleInstance();
    }

    static StageChoice Shown => ScTreasure.Inst!.GetCurrentStage();

    static void KnowApples()
    {
        TutoManager.Instance!.m_TutoClicPosition_AppleOnTree!.SetUnderstood(true);
        BkCounterMgr.Of(Model.Apple).SetNb(6);
    }

    void WaitForClouds()
    {
        Assert.True(Transition.IsPlayingCloudsTransition);
        game.RunUntil(() => !Transition.IsPlayingCloudsTransition, atMost: 2);
    }

    [Fact]
    public void A_child_finds_the_way_from_the_forest_to_the_map_and_is_led_into_the_cave()
    {
        Assert.Equal(StageChoice.Apple, Shown);
        KnowApples();
        game.RunUntil(() => TutoManager.Instance!.m_TutoClicPosition_Back!.isLaunched, atMost: 60);
        game.Run(1);
        game.Tap(ButGoToMap.Inst!.Owner); // the hand that points there is no obstacle
        game.Run(0.5);
        game.Tap(ButGoToMenu.Inst!.Owner); // an impatient second tap in the same corner does not end the game
        WaitForClouds();
        Assert.Equal((StageChoice.Map, false), (Shown, TutoManager.Instance!.m_Hand.Active));
        game.RunUntil(() => TutoManager.Instance.GetTuto<TutoClickCavern>()!.isLaunched, atMost: 60);
        game.Run(1);
        game.Tap(TutoManager.Instance.m_Hand);
        WaitForClouds();
        Assert.Equal(StageChoice.Diamond, Shown);

        game.Run(20);
        Assert.False(TutoManager.Instance.m_Hand.Active);
    }

    [Fact]
    public void Whoever_goes_on_tapping_the_way_to_the_map_does_not_leave_the_game()
    {
        ButGoToMap.ReturnToMap();
        WaitForClouds();
        for (var taps = 0; taps < 10; taps++)
        {
            game.Tap(ButGoToMenu.Inst!.Owner); // it now stands in the same corner
            game.Run(0.5);
        }

        Assert.Equal((SceneNames.Treasure, StageChoice.Map), (game.World.Scenes.Active.Name, Shown));
    }

    [Fact]
    public void A_change_of_stage_puts_the_hints_off()
    {
        var hint = TutoManager.Instance!.m_TutoClicPosition_Back!;
        KnowApples();
        game.Run(TutoBase.IdleTime - 1);
        Transition.GoTo(StageChoice.Apple);
        game.Run(TutoBase.IdleTime - 0.1);
        Assert.False(hint.isLaunched);
        game.Run(0.2);
        Assert.True(hint.isLaunched);
        Transition.GoTo(StageChoice.Map);
        Assert.Equal((false, false), (hint.isLaunched, TutoManager.Instance.m_Hand.Active));
    }

    [Fact]
    public void A_corner_tells_the_version() =>
        Assert.Matches(@"^V\d+(\.\d+)+$", Assert.Single(game.World.Scenes.FindAll<BuildVersion>()).Get<TextMesh>()!.Text);

    [Fact]
    public void Every_picture_and_sound_of_the_scene_exists()
    {
        foreach (var visual in game.World.Scenes.FindAll<Sprite>(includeInactive: true))
            Assert.True(visual.Picture == null || visual.LocalBounds.Width > 0, $"{visual} has no picture");
        Transition.GoTo(StageChoice.Map);
        game.Run(2);
        Assert.DoesNotContain(game.Lines, line => line.Level >= LogLevel.Error);
    }
}
