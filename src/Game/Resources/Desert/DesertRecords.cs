namespace Quillfen.Tallyvale;

/// <summary>One stretch of the stone desert.</summary>
public sealed class PersistantData_StMiniScene : PersistantData_Base
{
    /// <summary>Every rock of this stretch is done.</summary>
    public bool finished;

    public List<PersistantData_StGeneratorRock> rocks = [];
}

public sealed class PersistantData_StGeneratorRock(bool exploded, int nbStones, int nbStonesLeft)
{
    public bool exploded = exploded;

    /// <summary>Stones that the rock held.</summary>
    public int nbStones = nbStones;

    /// <summary>Stones that still lie there.</summary>
    public int nbStonesLeft = nbStonesLeft;
}

public sealed class PersistantData_StoneStage : StStage.Logic;

/// <summary>The tools of the stone desert.</summary>
public sealed class PersistantData_StToolMgr : PersistantData_Base
{
    public PersistantData_ApToolPacker m_DataPacker = new();

    public PersistantData_StToolMgr() => m_DataVersion = 1;
}
