namespace Quillfen.Tallyvale;

/// <summary>Short cuts for testers.</summary>
public sealed class HackManager : Component
{
    public DiamondStage? diamondStage;
    public MapStage? mapStage;
}
