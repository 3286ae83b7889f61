/*
 * Carries the forest's state between the live stage and its record: ExportObjToData fills the
 * record, and ApStage_Extension.ImportDataToObj hands it back, trees before tools both ways.
 */
namespace Quillfen.Tallyvale;

public sealed class PersistantData_AppleStage : AppleStage.Logic
{
    public override void ExportObjToData(object source)
    {
        var stage = (AppleStage)source;
        // Without a manager nothing is exported, tools included, and the record keeps what it
        // held.
        if (stage.generatorManager == null)
            return;
        m_DataGeneratorMgr.ExportObjToData(stage.generatorManager);
        m_DataApToolMgr.ExportObjToData(stage.appleToolManager);
    }
}

public sealed class PersistantData_ApToolMgr : PersistantData_ToolMgr;

public static class ApToolMgr_Extension
{
    /// <summary>
    /// Leaves the work to the shared tool import and adds only the forest's own error texts.
    /// </summary>
    public static void ImportDataToObj(AppleToolManager tools, PersistantData_ApToolMgr data) =>
        ToolMgr_Extension.ImportDataToObj(tools, data, "apToolMgrPersistantDataException", "The m_DataPacker field is null within the PersistantData");
}

public static class ApStage_Extension
{
    public static void ImportDataToObj(AppleStage stage, PersistantData_AppleStage data)
    {
        if (stage.generatorManager == null)
            return;
        TsGeneratorMgr_Extension.ImportDataToObj(stage.generatorManager, data.m_DataGeneratorMgr);
        ApToolMgr_Extension.ImportDataToObj(stage.appleToolManager, data.m_DataApToolMgr);
    }
}
