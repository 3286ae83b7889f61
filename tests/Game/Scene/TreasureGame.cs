using Autofac;
using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.UI;
using Quillfen.Tallyvale.Scenes;
using Quillfen.Tallyvale.Utilities;
using Vexo.Persistence;
using Zumlo.Profiles;

namespace Quillfen.Tallyvale.Tests;

/// <summary>A game scene of plain stages, without a window: camera, clouds, corner buttons and the root.</summary>
sealed class TreasureGame : IDisposable
{
    /// <summary>A stage without a landscape, in the place of a real one. Notes what the root does with it.</summary>
    public abstract class Noting(ScTreasure.StageChoice choice) : Stage
    {
        public readonly List<string> Calls = [];
        public readonly List<TimeSpan> Steps = [];

        protected override void OnStarted()
        {
            base.OnStarted();
            // The root knows the choices of the real classes only.
            ScTreasure.Inst!.m_StageChoiceMap[choice] = this;
        }

        public override void LogicStart() => Calls.Add("start");
        public override void LogicUpdate(TimeSpan elapsed) => Steps.Add(elapsed);
        public override void LeaveStage(ScTreasure.StageChoice next) => Calls.Add($"leave for {next}");

        public override void EnterStage()
        {
            base.EnterStage();
            Calls.Add("enter");
        }
    }

    public sealed class Forest() : Noting(ScTreasure.StageChoice.Apple);
    public sealed class Island() : Noting(ScTreasure.StageChoice.Map);
    public sealed class Mine() : Noting(ScTreasure.StageChoice.Gold);

    public readonly HeadlessGame Game = new(static builder => builder.RegisterType<TouchableManager>().AsSelf().AsImplementedInterfaces().SingleInstance());
    public readonly ScTreasure Root = new() { testerCode = "zfep" };
    public readonly Forest Apples = new();
    public readonly BkBasket Basket = BasketScene.Build().Get<BkBasket>()!;
    public readonly ProfileStatusManager Status = new(new MemoryDataStorage());

    public TreasureGame(params Stage[] others) : this("", others) { }

    public TreasureGame(string nickname, params Stage[] others)
    {
        BkBasket.Inst = Basket;
        ProfileContextManager.Instance = new(new Profile("auto", nickname), null!, null!, null!, null!, null!) { ProfileStatusManager = Status };
        var text = new TextMesh();
        var cover = GameScreen.OpeningCover(text);
        Root.m_ImageHideStart = cover;
        Root.m_LoadingTextStart = text;
        Game.Add(GameScreen.MainCamera(cover, GameScreen.StageTransition(), GameScreen.CornerButtons(Basket)));
        Stage[] stages = [.. others, Apples];
        Game.Add(new("ScTreasure")
        {
            Root,
            stages.Select(stage => new SceneObject(stage.GetType().Name, x: 3) { stage }),
        });
        // What has no stage here is not waited for.
        Root.nonIntegratedStages = [.. Enum.GetValues<ScTreasure.StageChoice>()];
    }

    public static bool IsMenuButtonVisible => ButGoToMenu.Inst!.Owner.IsActiveInScene;

    /// <summary>Until the clouds have gone, which take all taps.</summary>
    public void Start() => Game.RunUntil(() => Root is { m_GameIsStarted: true, m_ImageHideStart.Active: false });

    public void Dispose()
    {
        Game.Dispose();
        (BkBasket.Inst, ProfileContextManager.Instance) = (null, null);
    }
}
