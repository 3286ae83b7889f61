namespace Quillfen.Tallyvale;

/// <summary>Brings a game record back to life in the game scene, once all its stages are there.</summary>
public static class ScTresureExtension
{
    /// <summary>
    /// A part that cannot take its record is as in a new game, and the child plays on. Whatever fails or warns on the way
    /// has the file kept as it is.
    /// </summary>
    public static void ImportDataToObj(ScTreasure.Logic root, PersistantData_Treasure? record)
    {
        if (record == null)
            return;
        string? complaint = null;
        Log.Written += Listen;
        foreach (var (key, type) in PersistantData_Treasure.stageKeys)
            Import(key, () => ImportStage(type, record.GetSceneData(key)));
        Import("the diamonds", () => DiamondManager_Extension.ImportDataToObj(DiamondProgressionManager.Inst, record.m_DataDiamondManager));
        Import("the houses", () => HouseManager_Extension.ImportDataToObj(HouseProgressionManager.Inst, record.m_DataHouseManager));
        // After the diamonds, which set their counter too: what the counter itself remembers holds.
        Import("the counters", () => BkCounterMgr_Extension.ImportDataToObj(BkCounterMgr.Inst, record.m_DataBkCounterMgr));
        Import("the hints", () => TutoMgr_Extension.ImportDataToObj(TutoManager.Instance, record.m_DataTutoMgr));
        Log.Written -= Listen;
        root.m_LastDate = record.m_LastDate;
        if (complaint != null)
            ProfileContextManager.Instance?.KeepCopyOfSavedGame(complaint);

        void Listen(LogLine line) => complaint ??= line.Level == LogLevel.Info ? null : line.Text;
    }

    // A bare record was written while the stage was not in the game: it has nothing to tell.
    static void ImportStage(Type type, PersistantData_Scene? data)
    {
        if (data != null && data.GetType() != typeof(PersistantData_Scene) && ScTreasure.Inst?.m_StageMap.GetValueOrDefault(type) is { } stage)
            StageBase_Extension.ImportDataToObj(stage, data);
    }

    static void Import(string part, Action import)
    {
        try
        {
            import();
        }
        catch (Exception e)
        {
            Log.Fault(e, $"import of {part}");
        }
    }
}
