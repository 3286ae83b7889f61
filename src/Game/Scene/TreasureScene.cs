using Autofac;
using Quillfen.Tallyvale.Core.Gauge;
using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Tuto;
using Vexo.Persistence;
using static Quillfen.Tallyvale.Core.ScTreasure;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>The scene in which a child plays. Whoever defines it puts the profile's context first.</summary>
public static class TreasureScene
{
    public static IEnumerable<SceneObject> Build(IComponentContext services)
    {
        var reason = new TextMesh { CharacterSize = 0.5f, Colour = GameScreen.Ink };
        var cover = GameScreen.OpeningCover(reason);
        var hand = HintHand.Build();
        var basket = BasketScene.Build();
        var corner = GameScreen.CornerButtons(basket.Get<BkBasket>());
        return
        [
            GameScreen.MainCamera(cover, GameScreen.StageTransition(), corner, GameScreen.Version(), GameScreen.UnsavedSign(), hand, basket),
            BubbleTemplates.Factory(),
            new("ScTreasure")
            {
                new ScTreasure(services.ResolveOptional<IDataStorageManager>())
                {
                    m_ImageHideStart = cover,
                    m_LoadingTextStart = reason,
                    nonIntegratedStages = [StageChoice.Bee, StageChoice.Casino],
                    testerCode = services.ResolveOptional<Edition>()?.TesterCode ?? "",
                },
                new BeeSwarmManager { logicEnabled = false },
                new SceneObject("Hints")
                {
                    new TutoManager { m_Hand = hand },
                    new SceneObject("AppleOnTree") { new TutoClicPosition_AppleOnTree() },
                    new SceneObject("AppleOnFloor") { new TutoClicPosition_AppleOnFloor() },
                    new SceneObject("Back") { new TutoClicPosition_Back { m_TargetToClic = corner.Child("ButGoToMap") } },
                    new SceneObject("EnoughForDiamond") { new TutoClick_InForestAndEnoughForDiamond { m_TargetToClic = corner.Child("ButGoToMap") } },
                    new SceneObject("Cavern") { new TutoClickCavern() },
                    new SceneObject("OpenCountingPanel") { new TutoClicPosition_OpenCountingPanel() },
                    new SceneObject("Counting") { new TutoClicListPosition_Counting() },
                    new SceneObject("Exchange") { new TutoClicListPosition_Exchange() },
                },
                new SceneObject("World") { new DiamondProgressionManager(), new MapBubbleManager(), new MapMusicManager(services.ResolveOptional<AppPrefManager>()) },
                new SceneObject("Houses") { new HouseProgressionManager() },
                new SceneObject("Testers") { new HackManager() },
                MapScene.Build(services.Resolve<Resources>()),
                CaveScene.Build(),
                ForestScene.Build(services.Resolve<Resources>()),
                DesertScene.Build(services.Resolve<Resources>()),
                LakeScene.Build(services.Resolve<Resources>()),
                MineScene.Build(),
                MarketScene.Build(services.Resolve<Resources>()),
            },
        ];
    }

    /// <summary>What the game's scenes copy while they run.</summary>
    public static void DefineTemplates(Resources resources)
    {
        SoundTemplates.Define(resources);
        GaugeTemplates.Define(resources);
        BasketScene.DefineTemplates(resources);
    }
}
