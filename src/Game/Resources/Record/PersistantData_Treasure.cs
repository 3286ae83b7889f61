namespace Quillfen.Tallyvale;

/// <summary>
/// The game record: everything that the game keeps of one profile. Its names stand in every saved file.
/// </summary>
public class PersistantData_Treasure : ScTreasure.Logic
{
    /// <summary>Every stage that has a place in the record, in the order in which they are written and read.</summary>
    internal static readonly (string Key, Type Stage)[] stageKeys =
    [
        ("AppleStage", typeof(AppleStage)),
        ("FishStage", typeof(FishStage)),
        ("StoneStage", typeof(StStage)),
        ("GoldStage", typeof(GoldStage)),
        ("MarketStage", typeof(MarketStage)),
        ("Market2Stage", typeof(Market2Stage)),
        ("Market3Stage", typeof(Market3Stage)),
        ("Market4Stage", typeof(Market4Stage)),
        ("Market5Stage", typeof(Market5Stage)),
        ("DiamStage", typeof(DiamondStage)),
        ("MapStage", typeof(MapStage)),
    ];

    Dictionary<string, PersistantData_Scene> m_LDataScene = [];

    public PersistantData_BkCounterMgr m_DataBkCounterMgr = new();
    public PersistantData_TutoMgr m_DataTutoMgr = new();
    public PersistantData_DiamondManager m_DataDiamondManager = new();
    public PersistantData_HouseManager m_DataHouseManager = new();

    /// <summary>False until a game has begun with this record: trees and fishermen then start from their tables.</summary>
    public bool m_SaveHasBeenInited;

    public PersistantData_Treasure() => m_DataVersion = 1;

    public IEnumerable<PersistantData_Scene> Stages => m_LDataScene.Values;

    public PersistantData_Scene? GetSceneData(string key) => m_LDataScene.GetValueOrDefault(key);

    public override void Check(RecordCheck check)
    {
        foreach (var key in m_LDataScene.Keys.Except(stageKeys.Select(static stage => stage.Key)))
            check.Doubt($"has the unknown stage {key}");
    }

    public override void ExportObjToData(object source)
    {
        var root = (ScTreasure)source;
        foreach (var (key, stage) in stageKeys)
            SetScene(key, root.m_StageMap.GetValueOrDefault(stage));
        if (DiamondProgressionManager.Inst != null)
            m_DataDiamondManager.ExportObjToData(DiamondProgressionManager.Inst);
        if (HouseProgressionManager.Inst != null)
            m_DataHouseManager.ExportObjToData(HouseProgressionManager.Inst);
        if (BkCounterMgr.Inst != null)
            m_DataBkCounterMgr.ExportObjToData(BkCounterMgr.Inst);
        if (TutoManager.Instance != null)
            m_DataTutoMgr.ExportObjToData(TutoManager.Instance);
        m_LastDate = root.m_Logic.m_LastDate;
    }

    public void SetScene(string key, Stage? stage)
    {
        // What a stage that is absent now once told must outlast this game.
        if (stage == null && GetSceneData(key) != null)
            return;
        PersistantData_Scene data = stage switch
        {
            GoldStage => new PersistantData_GoldStage(),
            StStage => new PersistantData_StoneStage(),
            AppleStage => new PersistantData_AppleStage(),
            FishStage => new PersistantData_FishStage(),
            MarketStage => new PersistantData_MarketStage(),
            _ => new(),
        };
        if (stage != null)
            data.ExportObjToData(stage);
        m_LDataScene[key] = data;
    }
}
