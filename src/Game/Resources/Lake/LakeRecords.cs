/*
 * Carries the fishermen from the stage into its record and back, leaving the work to the record of
 * their manager.
 */
namespace Quillfen.Tallyvale;

public sealed class PersistantData_FishStage : FishStage.Logic
{
    /// <summary>
    /// While the stage has no manager, nothing is copied and the record keeps what it held.
    /// </summary>
    public override void ExportObjToData(object source)
    {
        if (((FishStage)source).generatorManager is { } fishermen)
            m_DataGeneratorMgr.ExportObjToData(fishermen);
    }
}

public static class FishStage_Extension
{
    /// <summary>
    /// The stage must have found its manager in OnStarted first, or the saved fishermen are passed
    /// over.
    /// </summary>
    public static void ImportDataToObj(FishStage stage, PersistantData_FishStage data)
    {
        if (stage.generatorManager is { } fishermen)
            TsGeneratorMgr_Extension.ImportDataToObj(fishermen, data.m_DataGeneratorMgr);
    }
}
