using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>The packer and the accountant of a place.</summary>
public abstract class PersistantData_ToolMgr : PersistantData_Base
{
    public PersistantData_ApToolPacker m_DataPacker = new();
    public PersistantData_ApToolAccountant m_DataAccountant = new();

    protected PersistantData_ToolMgr() => m_DataVersion = 1;

    public override void ExportObjToData(object source)
    {
        var tools = (ToolManager)source;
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
    /// <summary>Items that wait in the packer until there are ten, or are flying in; and those of the tens that still lie before it.</summary>
    [Within(0, 10_000)]
    public int m_Quantity;

    public override void ExportObjToData(object source)
    {
        base.ExportObjToData(source);
        var packer = (ApplePacker)source;
        m_Quantity = packer.Quantity + ApplePacker.Capacity * packer.LyingTens.Count();
    }
}

public sealed class PersistantData_ApToolAccountant : PersistantData_TsGeneratorBase;

// A tool that was never offered stays as the scene has made it, with the price of today.
public static class ToolMgr_Extension
{
    /// <summary>A record without a packer is complained of under this name, with this text.</summary>
    public static void ImportDataToObj(ToolManager tools, PersistantData_ToolMgr data, string faultId, string fault)
    {
        tools.InitializePointer();
        if (data.m_DataPacker == null)
            BugFix.ReportOnce(faultId, fault);
        else if (tools.m_Packer != null && data.m_DataPacker.m_State != GeneratorBase.State.Closed)
            ApToolPacker_Extension.ImportDataToObjPACKER(tools.m_Packer, data.m_DataPacker);
        if (tools.m_Accountant != null && data.m_DataAccountant is { m_State: not GeneratorBase.State.Closed })
            ApToolAccountant_Extension.ImportDataToObj(tools.m_Accountant, data.m_DataAccountant);
    }
}

public static class ApToolPacker_Extension
{
    public static void ImportDataToObjPACKER(ApplePacker packer, PersistantData_ApToolPacker data)
    {
        TsGeneratorBase_Extension.ImportDataToObj(packer, data);
        packer.ShowStateVisual();
        var (tens, ones) = Math.DivRem(data.m_Quantity, ApplePacker.Capacity);
        for (var i = 0; i < tens; i++)
            packer.ThrowTen();
        for (var i = 0; i < ones; i++)
            packer.ManualCreateOne();
    }
}

public static class ApToolAccountant_Extension
{
    public static void ImportDataToObj(Accountant accountant, PersistantData_ApToolAccountant data)
    {
        TsGeneratorBase_Extension.ImportDataToObj(accountant, data);
        accountant.ShowStateVisual();
    }
}
