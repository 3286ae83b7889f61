namespace Quillfen.Tallyvale;

/// <summary>Brings a game record back to life in the game scene, once all its stages are there.</summary>
public static class ScTresureExtension
{
    public static void ImportDataToObj(ScTreasure.Logic root, PersistantData_Treasure? record)
    {
        if (record == null)
            return;
        foreach (var (key, type) in PersistantData_Treasure.stageKeys)
            if (record.GetSceneData(key) is { } data && ScTreasure.Inst?.m_StageMap.GetValueOrDefault(type) is { } stage)
                StageBase_Extension.ImportDataToObj(stage, data);
        DiamondManager_Extension.ImportDataToObj(DiamondProgressionManager.Inst, record.m_DataDiamondManager);
        HouseManager_Extension.ImportDataToObj(HouseProgressionManager.Inst, record.m_DataHouseManager);
        // After the diamonds, which set their counter too: what the counter itself remembers holds.
        BkCounterMgr_Extension.ImportDataToObj(BkCounterMgr.Inst, record.m_DataBkCounterMgr);
        TutoMgr_Extension.ImportDataToObj(TutoManager.Instance, record.m_DataTutoMgr);
        root.m_LastDate = record.m_LastDate;
    }
}
