namespace Quillfen.Tallyvale;

/// <summary>Gives every stage its music and its air.</summary>
public sealed class MapMusicManager : Component
{
    public void OnEnterStage(ScTreasure.StageChoice choice) { }
}
