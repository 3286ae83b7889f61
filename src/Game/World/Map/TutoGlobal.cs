namespace Quillfen.Tallyvale;

/// <summary>Leads a new child from the apples to the map and to the first diamond.</summary>
public sealed class TutoGlobal
{
    public static TutoGlobal? Inst;

    public bool m_HasClickGoToMap, m_HasWonOneCoin;
    public int m_MapVisitCounter;

    public TutoGlobal() => Inst = this;

    public void ManualStart() { }
    public void ManualUpdate() { }
    public void LateUpdate() { }
    public void PostLoad() { }
}
