using Newtonsoft.Json.Linq;
using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.UI;
using Vexo.Persistence;

namespace Quillfen.Tallyvale.Tests;

/// <summary>One start of the whole program, from the menu on. Several runs may follow each other on the same data folder.</summary>
sealed class GameRun : IDisposable
{
    readonly string dataFolder;

    public GameRun(string dataFolder, Edition? edition = null)
    {
        this.dataFolder = dataFolder;
        var launch = new Launch(edition ?? Edition.Load(Edition.Home, ContentFolder.Find()));
        Game = new(launch.Install, ContentFolder.Find(), dataFolder);
        launch.DefineScenes(Game.World);
        Game.Load(launch.FirstScene);
        Game.Run(1);
    }

    public HeadlessGame Game { get; }

    /// <summary>What the profile's file holds now.</summary>
    public JObject StoredProfile => (JObject)JObject.Parse(File.ReadAllText(Path.Combine(dataFolder, "data", "profile_auto.json")))["_data"]!;

    /// <summary>Taps the large bubble of the menu, and waits until the game has begun and the curtain is gone.</summary>
    public void Play()
    {
        Game.Tap(Game.World.Scenes.FindAll<BubbleChild>().Find(static bubble => bubble.Owner.Name == "Play")!.Owner);
        WaitForGame();
        WaitForCurtain();
    }

    public void WaitForGame() => Game.RunUntil(static () => ScTreasure.Inst is { m_GameIsStarted: true }, atMost: 30);

    public void GoToMap()
    {
        ButGoToMap.ReturnToMap();
        Game.RunUntil(static () => ScTreasure.Inst!.GetCurrentStage() == ScTreasure.StageChoice.Map);
    }

    /// <summary>Taps the button on the map, and waits until the curtain is gone.</summary>
    public void GoToMenu()
    {
        Game.RunUntil(static () => !Core.Animation.Transition.IsPlayingCloudsTransition);
        Game.Run(1); // at once it would pass for one more tap on the way to the map
        Game.Tap(ButGoToMenu.Inst!.Owner);
        Game.RunUntil(() => Game.World.Scenes.Active.Name == SceneNames.MainMenu, atMost: 30);
        WaitForCurtain();
    }

    void WaitForCurtain() => Game.RunUntil(() => Game.World.Scenes.Find<GOLoader>() == null, atMost: 30);

    /// <summary>Whatever a test has played: the next start must find nothing wrong with its record.</summary>
    public void Dispose()
    {
        var record = new ProfileStatusManager.StatusInfo();
        if (ScTreasure.Inst is { m_GameIsStarted: true } root)
            record.ExportObjToData(root);
        var check = RecordCheck.Mend(record);
        Game.Dispose();
        Assert.True(check.Findings.Count == 0, $"The game saves what it would not read: {check}");
    }
}
