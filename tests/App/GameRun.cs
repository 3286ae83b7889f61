using Quillfen.Tallyvale.Core;

namespace Quillfen.Tallyvale.Tests;

/// <summary>One start of the whole program, from the menu on. Several runs may follow each other on the same data folder.</summary>
sealed class GameRun : IDisposable
{
    readonly string dataFolder;

    public GameRun(string dataFolder)
    {
        this.dataFolder = dataFolder;
        Game = new(builder => new AppContextScriptableInstaller().InstallBindings(builder, SceneNames.MainMenu), ContentFolder.Find(), dataFolder);
        GameScenes.Define(Game.World);
        Game.Load(SceneNames.MainMenu);
    }

    public HeadlessGame Game { get; }

    /// <summary>The record of the profile that plays.</summary>
    public ProfileStatusManager.StatusInfo Record => ProfileContextManager.Instance!.ProfileStatusManager!.Status;

    public string ProfileFile => Path.Combine(dataFolder, "data", "profile_auto.json");

    /// <summary>Through the curtain, as a child goes.</summary>
    public void GoTo(string scene)
    {
        ScLoading.LoadLevel(scene);
        Game.RunUntil(() => Game.World.Scenes.Active.Name == scene, atMost: 30);
    }

    public void Play()
    {
        GoTo(SceneNames.Treasure);
        WaitForGame();
    }

    public void WaitForGame() => Game.RunUntil(static () => ScTreasure.Inst is { m_GameIsStarted: true }, atMost: 30);

    /// <summary>The window's button. Without it, disposing is a kill.</summary>
    public void Close() => Game.World.Quit();

    public void Dispose() => Game.Dispose();
}
