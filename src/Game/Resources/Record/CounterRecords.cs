namespace Quillfen.Tallyvale;

/// <summary>What the child owns, each resource under its name.</summary>
public sealed class PersistantData_BkCounterMgr : PersistantData_Base
{
    Dictionary<string, PersistantData_BkCounter> m_LDataCounter = [];

    /// <summary>The highest worth in coins that the child ever held.</summary>
    public float m_maxCashEverHeld;

    public PersistantData_BkCounterMgr() => m_DataVersion = 1;

    public PersistantData_BkCounter? GetData(string modelName) => m_LDataCounter.GetValueOrDefault(modelName);
}

public sealed class PersistantData_BkCounter : BkCounter.Logic
{
    public PersistantData_BkCounter() => m_DataVersion = 1;
}
