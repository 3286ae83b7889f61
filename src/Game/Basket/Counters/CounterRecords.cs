namespace Quillfen.Tallyvale;

/// <summary>What the child owns, each resource under its name.</summary>
public sealed class PersistantData_BkCounterMgr : PersistantData_Base
{
    Dictionary<string, PersistantData_BkCounter> m_LDataCounter = [];

    /// <summary>The highest worth in coins that the child ever held.</summary>
    [Within(0, 1e12)]
    public float m_maxCashEverHeld;

    public PersistantData_BkCounterMgr() => m_DataVersion = 1;

    public PersistantData_BkCounter? GetData(string modelName) => m_LDataCounter.GetValueOrDefault(modelName);

    public void SetData(string modelName, BkCounter counter)
    {
        var data = new PersistantData_BkCounter();
        data.ExportObjToData(counter);
        m_LDataCounter[modelName] = data;
    }

    public override void Check(RecordCheck check)
    {
        foreach (var name in m_LDataCounter.Keys.Except(Enum.GetNames<Model>()))
            check.Doubt($"has the unknown resource {name}");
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

    /// <summary>The gathered items must make their total, or their sum could never be finished. Each can stand in for the other.</summary>
    public override void Check(RecordCheck check)
    {
        var worth = m_ANbUnknownPerColumn.Select(static (count, column) => count * Math.Pow(10, column)).Sum();
        if (worth == m_TotalUnknown && m_ANbUnknownPerColumn.Length == Columns)
            return;
        check.Doubt("has gathered items that do not make their total");
        if (m_TotalUnknown == 0 && worth <= WithinAttribute.MostCount)
            m_TotalUnknown = (int)worth;
        m_ANbUnknownPerColumn = [.. Enumerable.Range(0, Columns).Select(column => BkMathFunc.GetDigit(m_TotalUnknown, column))];
    }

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
