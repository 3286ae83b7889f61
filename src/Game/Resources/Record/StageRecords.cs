namespace Quillfen.Tallyvale;

/// <summary>What a stage remembers. A stage with nothing of its own is kept as this.</summary>
public class PersistantData_Scene : Stage.StageBase_Logic
{
    public PersistantData_Scene() => m_DataVersion = 1;
}

/// <summary>A record that holds buyable producers, so that their worth can be told.</summary>
public interface ILogicContainer
{
    IEnumerable<GeneratorBase.Logic> Logics { get; }
}

public sealed class PersistantData_AppleStage : AppleStage.Logic
{
    public override void ExportObjToData(object source)
    {
        var stage = (AppleStage)source;
        if (stage.generatorManager == null)
            return;
        m_DataGeneratorMgr.ExportObjToData(stage.generatorManager);
        m_DataApToolMgr.ExportObjToData(stage.appleToolManager);
    }
}

public sealed class PersistantData_FishStage : FishStage.Logic;
public sealed class PersistantData_MarketStage : MarketStage.Logic;
public sealed class PersistantData_StoneStage : StStage.Logic;
public sealed class PersistantData_GoldStage : GoldStage.Save;

public static class StageBase_Extension
{
    /// <summary>Hands a stage its record. The map and the diamond cave have nothing to take.</summary>
    public static void ImportDataToObj(Stage stage, PersistantData_Scene data)
    {
        if (stage is AppleStage forest)
            ApStage_Extension.ImportDataToObj(forest, (PersistantData_AppleStage)data);
    }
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
