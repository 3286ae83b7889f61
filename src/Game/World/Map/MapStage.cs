namespace Quillfen.Tallyvale;

/// <summary>The map of the world, from which every stage is entered.</summary>
public sealed class MapStage : Stage
{
    /// <summary>The stage that the map is centred on.</summary>
    public ScTreasure.StageChoice stageChoice;

    public void Focus(ScTreasure.StageChoice choice) { }
}
