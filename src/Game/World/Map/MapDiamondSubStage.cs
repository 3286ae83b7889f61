namespace Quillfen.Tallyvale;

/// <summary>The door of the diamond cave on the map.</summary>
public sealed class MapDiamondSubStage : Component;
