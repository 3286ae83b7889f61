namespace Quillfen.Tallyvale;

/// <summary>Holds the counter of each resource.</summary>
public sealed class BkCounterMgr
{
    public static BkCounterMgr? Inst;

    public readonly BkCounter?[] m_ACounter = new BkCounter?[(int)Model.MaxModel];

    public BkCounterMgr() => Inst = this;

    /// <summary>The highest worth in coins that the child ever held.</summary>
    public float MaxCashEverHeld { get; set; }

    public BkCounter? GetCounter(Model model) => (int)model < m_ACounter.Length ? m_ACounter[(int)model] : null;

    public int GetNbItem(Model model) => GetCounter(model)?.GetNb() ?? 0;

    /// <summary>Restores a counter; one without a record stays as it is.</summary>
    public void SetCounter(Model model, PersistantData_BkCounter? record)
    {
        if (record != null)
            GetCounter(model)?.m_Logic.CopyFrom(record);
    }

    public void HideAlmostAllCounters() { }

    public void SetCounterVisible(Model model, bool visible) { }
}
