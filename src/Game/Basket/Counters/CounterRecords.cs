namespace Quillfen.Tallyvale;

/// <summary>What the child owns, each resource under its name.</summary>
public sealed class PersistantData_BkCounterMgr : PersistantData_Base
{
    Dictionary<string, PersistantData_BkCounter> m_LDataCounter = [];

    /// <summary>The highest worth in coins that the child ever held.</summary>
    public float m_maxCashEverHeld;

    public PersistantData_BkCounterMgr() => m_DataVersion = 1;

    public PersistantData_BkCounter? GetData(string modelName) => m_LDataCounter.GetValueOrDefault(modelName);

    public void SetData(string modelName, BkCounter counter)
    {
        var data = new PersistantData_BkCounter();
        data.ExportObjToData(counter);
        m_LDataCounter[modelName] = data;
    }

    public override void ExportObjToData(object source)
    {
        var manager = (BkCounterMgr)source;
        for (var model = Model.Coin; model < Model.MaxModel; model++)
            if (manager.GetCounter(model) is { } counter)
                SetData(model.ToString(), counter);
        m_maxCashEverHeld = manager.MaxCashEverHeld;
    }
}

public sealed class PersistantData_BkCounter : BkCounter.Logic
{
    public PersistantData_BkCounter() => m_DataVersion = 1;

    public override void ExportObjToData(object source)
    {
        var counter = (BkCounter)source;
        CopyFrom(counter.m_Logic);
        AddNb(counter.owed.GetNb());
        foreach (var (column, count) in counter.owed.GetNbUnknownPerColumn().Index().Where(static goods => goods.Item > 0))
            AddNbUnknown(count, column);
    }
}

public static class BkCounterMgr_Extension
{
    public static void ImportDataToObj(BkCounterMgr? manager, PersistantData_BkCounterMgr data)
    {
        if (manager == null)
            return;
        for (var model = Model.Coin; model < Model.MaxModel; model++)
            manager.SetCounter(model, data.GetData(model.ToString()));
        manager.MaxCashEverHeld = data.m_maxCashEverHeld;
    }
}
