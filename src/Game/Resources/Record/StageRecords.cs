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

public static class StageBase_Extension
{
    /// <summary>Hands a stage its record. The map and the diamond cave have nothing to take.</summary>
    public static void ImportDataToObj(Stage stage, PersistantData_Scene data)
    {
        if (stage is AppleStage forest)
            ApStage_Extension.ImportDataToObj(forest, (PersistantData_AppleStage)data);
        else if (stage is StStage desert)
            StStage_Extension.ImportDataToObj(desert, (PersistantData_StoneStage)data);
        else if (stage is FishStage lake)
            FishStage_Extension.ImportDataToObj(lake, (PersistantData_FishStage)data);
        else if (stage is GoldStage mine)
            GoldStage_Extension.ImportDataToObj(mine, (PersistantData_GoldStage)data);
        else if (stage is MarketStage market)
            MarketStage_Extension.ImportDataToObj(market, (PersistantData_MarketStage)data);
    }
}
