using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>The tools of the apple forest.</summary>
public sealed class PersistantData_ApToolMgr : PersistantData_Base
{
    public PersistantData_ApToolPacker m_DataPacker = new();
    public PersistantData_ApToolAccountant m_DataAccountant = new();

    public PersistantData_ApToolMgr() => m_DataVersion = 1;

    public override void ExportObjToData(object source)
    {
        var tools = (AppleToolManager)source;
        tools.InitializePointer();
        (m_DataPacker, m_DataAccountant) = (new(), new());
        if (tools.m_Packer != null)
            m_DataPacker.ExportObjToData(tools.m_Packer);
        if (tools.m_Accountant != null)
            m_DataAccountant.ExportObjToData(tools.m_Accountant);
    }
}

public sealed class PersistantData_ApToolPacker : PersistantData_TsGeneratorBase
{
    /// <summary>Items that wait in the packer until there are ten, or are flying in.</summary>
    public int m_Quantity;

    public override void ExportObjToData(object source)
    {
        base.ExportObjToData(source);
        m_Quantity = ((ApplePacker)source).Quantity;
    }
}

public sealed class PersistantData_ApToolAccountant : PersistantData_TsGeneratorBase;

// A tool that was never offered stays as the scene has made it, with the price of today.
public static class ApToolMgr_Extension
{
    public static void ImportDataToObj(AppleToolManager tools, PersistantData_ApToolMgr data)
    {
        tools.InitializePointer();
        if (data.m_DataPacker == null)
            BugFix.ReportOnce("apToolMgrPersistantDataException", "The m_DataPacker field is null within the PersistantData");
        else if (tools.m_Packer != null && data.m_DataPacker.m_State != GeneratorBase.State.Closed)
            ApToolPacker_Extension.ImportDataToObjPACKER(tools.m_Packer, data.m_DataPacker);
        if (tools.m_Accountant != null && data.m_DataAccountant is { m_State: not GeneratorBase.State.Closed })
            ApToolAccountant_Extension.ImportDataToObj(tools.m_Accountant, data.m_DataAccountant);
    }
}

public static class ApToolPacker_Extension
{
    /// <summary>More than a whole forest bears: a greater number comes from a damaged file.</summary>
    const int MostItems = 200;

    public static void ImportDataToObjPACKER(ApplePacker packer, PersistantData_ApToolPacker data)
    {
        TsGeneratorBase_Extension.ImportDataToObj(packer, data);
        packer.ShowStateVisual();
        for (var i = 0; i < Math.Min(data.m_Quantity, MostItems); i++)
            packer.ManualCreateOne();
    }
}

public static class ApToolAccountant_Extension
{
    public static void ImportDataToObj(AppleAccountant accountant, PersistantData_ApToolAccountant data)
    {
        TsGeneratorBase_Extension.ImportDataToObj(accountant, data);
        accountant.ShowStateVisual();
    }
}
