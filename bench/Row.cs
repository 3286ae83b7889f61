using Quillfen.Tallyvale.Core;

namespace Quillfen.Tallyvale.Benchmark;

/// <summary>One line of the table: a scene, and what is done in it before the stopwatch starts.</summary>
/// <param name="Prepare">Is asked after every picture, until it says that the scene is playable.</param>
sealed record Row(string Name, string Scene, Func<bool> Prepare)
{
    /// <summary>A name, or the path of a settings file.</summary>
    public string Edition { get; init; } = "home";

    /// <summary>How long it is watched.</summary>
    public int Seconds { get; init; } = 15;

    /// <summary>Whether a cover stands still while the next place gets its pixels. Those frames are long on purpose, and are not measured.</summary>
    public Func<bool> IsCovered { get; init; } = static () => false;

    /// <summary>A screen as it opens.</summary>
    public static Row Of(string scene) => new(scene, scene, static () => true);

    /// <summary>A place of the game. The way to it begins in the forest, once the opening clouds have left.</summary>
    public static Row InGame(string name, Func<bool> reach) =>
        new(name, SceneNames.Treasure, () => ScTreasure.Inst is { m_GameIsStarted: true, m_ImageHideStart.Active: false } && reach());
}
