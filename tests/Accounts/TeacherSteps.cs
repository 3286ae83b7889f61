using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Tests.Service;
using Vexo.Persistence;
using Zumlo.Synchronization;

namespace Quillfen.Tallyvale.Tests;

/// <summary>What a signed-in teacher and the children do at a computer of the school.</summary>
static class TeacherSteps
{
    public const string StatePath = "com.quillfen.tallyvale/state";

    public static int Apples => BkCounterMgr.Of(Model.Apple).GetTotalUnknown();

    /// <summary>If this fails the computer is switched off, or no later test could start one.</summary>
    public static SchoolComputer WithTeacher(this SchoolComputer pc, bool inGreenhouse = false)
    {
        try
        {
            pc.SignIn("teacher");
            if (inGreenhouse)
                pc.GoToGreenhouse();
            return pc;
        }
        catch
        {
            pc.Dispose();
            throw;
        }
    }

    /// <summary>Presses a control that is there already, by its words or its name, and waits for whatever comes or goes.</summary>
    public static void Push(this SchoolComputer pc, string name) => ManagementSteps.Press(pc, name);

    public static void GoToGreenhouse(this SchoolComputer pc)
    {
        pc.Push("Profiles");
        pc.Reach(AccountScenes.ProfileManagement);
    }

    /// <summary>A student comes onto the computer without the screens.</summary>
    public static IProfile Bring(this SchoolComputer pc, string id = "mia", string name = "Mia", string avatar = "avatar-fox")
    {
        var profile = new Profile(id, name);
        profile.SetAvatar(avatar);
        profile.SetCultureName("en-US");
        pc.Game.Await(pc.Profiles.SynchronizedAdd(profile, default));
        return profile;
    }

    public static ISynchronizer SynchronizerOf(this SchoolComputer pc, IProfile profile) => pc.Resolve<ISynchronizerManager<IProfile>>().Get(profile);

    public static void Settle(this SchoolComputer pc) =>
        pc.Game.WaitFor(() => !pc.Resolve<ISynchronizerManager<IProfile>>().Synchronizers.Any(static one => one.IsSynchronizing));

    /// <summary>No limit in game time runs out meanwhile, however slow the machine is.</summary>
    public static void SettleWhileTimeStands(this SchoolComputer pc)
    {
        pc.Game.World.SetPaused(true);
        pc.Settle();
        pc.Game.World.SetPaused(false);
    }

    public static void ChangePlayer(this SchoolComputer pc)
    {
        pc.Finish(pc.Sessions.GetCurrent()!.Quit());
        pc.Game.Step(2);
        pc.Settle();
    }

    public static bool HasGameOf(this SchoolComputer pc, string id) => Directory.GetFiles(pc.Folder, $"profile_{id}.json*", SearchOption.AllDirectories).Length > 0;

    public static void EnterForest(this SchoolComputer pc, IProfile profile)
    {
        pc.Play(profile);
        pc.ReachForest();
    }

    public static void ReachForest(this SchoolComputer pc)
    {
        var game = pc.Game;
        game.WaitFor(() => pc.Scene != AccountScenes.MainMenu && !pc.IsCovered);
        if (pc.Scene == SceneNames.MainMenu)
        {
            game.Run(1);
            game.Tap(game.World.Scenes.FindAll<BubbleChild>().Find(static bubble => bubble.Owner.Name == "Play")!.Owner);
        }
        game.RunUntil(() => ScTreasure.Inst is { m_GameIsStarted: true } && game.World.Scenes.Find<GOLoader>() == null, atMost: 30);
        game.Run(1.5);
    }

    /// <summary>One after the other: of two that fall together, one may cover the other.</summary>
    public static void PickApples(this Classroom pc, int count)
    {
        var game = pc.Game;
        game.WallClock.Advance(TimeSpan.FromSeconds(30));
        game.Run(1);
        var tree = AppleStage.Inst!.generatorManager!.m_LGenerator[0];
        for (var i = 0; i < count; i++)
        {
            var ripe = tree.GetLItemToCollect().ToList();
            game.Tap(ripe[0].Owner);
            game.Run(2.5);
            game.Tap(ripe.Single(static apple => !apple.CanBeCollected()).Owner);
            game.Run(1.5);
        }
    }

    /// <summary>As the game does after a sum.</summary>
    public static void SaveGame(this SchoolComputer pc)
    {
        ScTreasure.Inst!.Save(false);
        pc.Resolve<IDataStorageManager>().PersistChanges();
    }

    public static void LookAway(this SchoolComputer pc, int seconds)
    {
        pc.Game.World.SetPaused(true);
        pc.Settle();
        pc.Game.WallClock.Advance(TimeSpan.FromSeconds(seconds));
        pc.Game.World.SetPaused(false);
    }

    public static void Unplug(this TestService service) => service.Troubles.Add("/", Trouble.Cut);
}
