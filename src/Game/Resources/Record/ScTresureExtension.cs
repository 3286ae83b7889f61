namespace Quillfen.Tallyvale;

/// <summary>Brings a game record back to life in the game scene, once all its stages are there.</summary>
public static class ScTresureExtension
{
    public static void ImportDataToObj(ScTreasure.Logic root, PersistantData_Treasure? record)
    {
        if (record == null)
            return;
        if (!ImportStages(record))
            ProfileContextManager.Instance?.KeepCopyOfSavedGame();
        DiamondManager_Extension.ImportDataToObj(DiamondProgressionManager.Inst, record.m_DataDiamondManager);
        HouseManager_Extension.ImportDataToObj(HouseProgressionManager.Inst, record.m_DataHouseManager);
        // After the diamonds, which set their counter too: what the counter itself remembers holds.
        BkCounterMgr_Extension.ImportDataToObj(BkCounterMgr.Inst, record.m_DataBkCounterMgr);
        TutoMgr_Extension.ImportDataToObj(TutoManager.Instance, record.m_DataTutoMgr);
        root.m_LastDate = record.m_LastDate;
    }

    /// <summary>False when a stage could not take its record: the child plays on, with that stage partly as in a new game.</summary>
    static bool ImportStages(PersistantData_Treasure record)
    {
        var allRead = true;
        foreach (var (key, type) in PersistantData_Treasure.stageKeys)
            try
            {
                if (record.GetSceneData(key) is { } data && ScTreasure.Inst?.m_StageMap.GetValueOrDefault(type) is { } stage)
                    StageBase_Extension.ImportDataToObj(stage, data);
            }
            catch (Exception e)
            {
                Log.Fault(e, $"import of {key}");
                allRead = false;
            }
        return allRead;
    }
}
