namespace Quillfen.Tallyvale;

/// <summary>The tools of the apple forest.</summary>
public sealed class PersistantData_ApToolMgr : PersistantData_Base
{
    public PersistantData_ApToolPacker m_DataPacker = new();
    public PersistantData_ApToolAccountant m_DataAccountant = new();

    public PersistantData_ApToolMgr() => m_DataVersion = 1;
}

/// <summary>The tools of the stone desert.</summary>
public sealed class PersistantData_StToolMgr : PersistantData_Base
{
    public PersistantData_ApToolPacker m_DataPacker = new();

    public PersistantData_StToolMgr() => m_DataVersion = 1;
}

public sealed class PersistantData_ApToolPacker : PersistantData_TsGeneratorBase
{
    /// <summary>Items that wait in the packer until there are ten.</summary>
    public int m_Quantity;
}

public sealed class PersistantData_ApToolAccountant : PersistantData_TsGeneratorBase;
