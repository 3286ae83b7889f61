namespace Quillfen.Tallyvale;

/// <summary>The scenes of the game, as <see cref="ScLoading.LoadLevel"/> takes them.</summary>
public static class SceneNames
{
    public const string MainMenu = "ScIntroPuzzle";
    public const string MarketMenu = "ScIntroMarket";
    public const string Loading = "ScLoading";
    public const string Treasure = "ScTreasure";
}
