namespace Quillfen.Tallyvale;

/// <summary>Puts the price bubbles on the map.</summary>
public sealed class MapBubbleManager : Component
{
    public void Register(MapStage? mapStage) { }
}
