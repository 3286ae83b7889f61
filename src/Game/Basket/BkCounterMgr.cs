namespace Quillfen.Tallyvale;

/// <summary>Holds the counter of each resource.</summary>
public sealed class BkCounterMgr
{
    public static BkCounterMgr? Inst;

    public readonly BkCounter?[] m_ACounter = new BkCounter?[(int)Model.MaxModel];

    /// <summary>The highest worth in coins that the child ever held.</summary>
    public float MaxCashEverHeld { get; set; }

    public BkCounter? GetCounter(Model model) => (int)model < m_ACounter.Length ? m_ACounter[(int)model] : null;

    public int GetNbItem(Model model) => GetCounter(model)?.GetNb() ?? 0;

    public void HideAlmostAllCounters() { }

    public void SetCounterVisible(Model model, bool visible) { }
}
