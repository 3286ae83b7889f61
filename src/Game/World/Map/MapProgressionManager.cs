namespace Quillfen.Tallyvale;

/// <summary>Opens areas and shops of the map as the child gets on.</summary>
public sealed class MapProgressionManager : Component
{
    public MapStage? mapStage;
}
