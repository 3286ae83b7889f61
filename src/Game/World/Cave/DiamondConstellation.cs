namespace Quillfen.Tallyvale;

/// <summary>The diamonds of one level, in the sky of the cave.</summary>
public sealed class DiamondConstellation : Component
{
    public List<Diamond> diamonds = [];
    public int achieved;
}

/// <summary>One diamond of a constellation.</summary>
public sealed class Diamond : Component;
