using Quillfen.Tallyvale.Core;

namespace Quillfen.Tallyvale.Tests;

/// <summary>One run of the program, in which game after game begins from a file that the test lays down.</summary>
sealed class SavedGames : IDisposable
{
    const string Nowhere = "Nowhere";

    readonly string folder = Directory.CreateTempSubdirectory("saved-games-").FullName;
    readonly GameRun run;

    public SavedGames()
    {
        run = new(folder);
        Game.World.Scenes.Define(new(Nowhere, static _ => [new("Camera", z: -20) { new Camera() }]));
        Leave();
    }

    public HeadlessGame Game => run.Game;
    public string File => Path.Combine(folder, "data", "profile_auto.json");

    /// <summary>The texts that were put aside.</summary>
    public List<string> Aside => [.. Files("*.damaged*").Select(System.IO.File.ReadAllText)];

    /// <summary>These are then all the files of the profile.</summary>
    public void Lay(string text, string? copy = null)
    {
        foreach (var file in Files("profile_*"))
            System.IO.File.Delete(file);
        System.IO.File.WriteAllText(File, text);
        if (copy != null)
            System.IO.File.WriteAllText(File + ".copy", copy);
    }

    public void Begin(string text, string? copy = null)
    {
        Leave();
        Lay(text, copy);
        Game.Load(SceneNames.Treasure);
        run.WaitForGame();
    }

    public void Leave() => Game.Load(Nowhere);

    public void VisitAllStages()
    {
        foreach (var stage in ScTreasure.Inst!.m_StageChoiceMap.Keys.ToList())
        {
            ScTreasure.Inst.SetCurrentStage(stage);
            Game.Step(3);
        }
    }

    /// <summary>The child looks away for a moment.</summary>
    public void Write()
    {
        Game.World.SetPaused(true);
        Game.World.SetPaused(false);
    }

    public void Dispose()
    {
        run.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    string[] Files(string pattern) => Directory.GetFiles(Directory.CreateDirectory(Path.Combine(folder, "data")).FullName, pattern);
}
