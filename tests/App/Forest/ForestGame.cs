using Newtonsoft.Json.Linq;
using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.Animation;
using static Quillfen.Tallyvale.Core.ScTreasure;

namespace Quillfen.Tallyvale.Tests;

/// <summary>A child in the forest of the whole program, which can be closed and started again.</summary>
public abstract class ForestGame : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("forest-").FullName;

    protected ForestGame()
    {
        Run = new(folder);
        Run.Play();
        Win(diamonds: 2); // with them the second tree is on offer
    }

    private protected GameRun Run { get; private set; }
    protected HeadlessGame Game => Run.Game;
    protected string SavedFile => Path.Combine(folder, "data", "profile_auto.json");

    protected static List<GeneratorBase> Trees => AppleStage.Inst!.generatorManager!.m_LGenerator;

    /// <summary>Where the second tree waits for its buyer.</summary>
    protected static Vector3 Pot => Trees[1].Owner.Position + Vector3.UnitY;

    /// <summary>What the second tree costs.</summary>
    protected static int Price => Trees[1].m_Logic.m_Cost;

    protected static BkCounter Counter => BkCounterMgr.Of(Model.Apple);
    protected static List<AppleItem> Apples(int tree = 0) => [.. Trees[tree].m_LItem.Cast<AppleItem>()];

    protected AppleItem RipeApple()
    {
        Game.RunUntil(static () => Trees[0].CountItemToCollect() > 0);
        Game.Step();
        return (AppleItem)Trees[0].GetLItemToCollect()[0];
    }

    protected AppleItem FallenApple()
    {
        var apple = RipeApple();
        Game.Tap(apple.Owner);
        Game.Run(2.5);
        return apple;
    }

    /// <summary>Taps the pot of the second tree; 40 apples are left. The price is then on its way.</summary>
    protected void Buy()
    {
        Counter.SetNb(Price + 40);
        TapSecondTree();
    }

    protected void Win(int diamonds)
    {
        DiamondProgressionManager.Inst!.achieved = diamonds;
        Game.Step(3);
    }

    protected void TapSecondTree() => Game.Tap(Pot);

    protected void GoTo(StageChoice stage)
    {
        Transition.GoTo(stage);
        Game.RunUntil(static () => !Transition.IsPlayingCloudsTransition);
    }

    /// <summary>Closes the window, and later plays on up to the first logic step.</summary>
    /// <param name="away">How long the game stays closed.</param>
    /// <param name="spoil">Changes the stages of the saved game meanwhile.</param>
    /// <param name="fault">What the start is then expected to complain of.</param>
    protected void StartAgain(TimeSpan away = default, Action<JObject>? spoil = null, string? fault = null)
    {
        var closed = Game.WallClock.Now;
        Game.World.Close();
        Run.Dispose();
        if (spoil != null)
        {
            var saved = JObject.Parse(File.ReadAllText(SavedFile));
            spoil((JObject)saved["_data"]!["Status"]!["m_LDataScene"]!);
            File.WriteAllText(SavedFile, saved.ToString());
        }
        Run = new(folder);
        if (fault != null)
            Game.ExpectFault(fault);
        Game.WallClock.Now = closed + away;
        Game.Load(SceneNames.Treasure);
        Run.WaitForGame();
    }

    public void Dispose()
    {
        Run.Dispose();
        Directory.Delete(folder, recursive: true);
        GC.SuppressFinalize(this);
    }
}
