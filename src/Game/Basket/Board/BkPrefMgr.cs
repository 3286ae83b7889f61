namespace Quillfen.Tallyvale;

/// <summary>Preferences of the board. Only the hand's limit is asked; the size of a board always comes from its sum.</summary>
public sealed class BkPrefMgr
{
    public enum MaxInHand { Max10, NoLimit }

    public enum AttractionSpeed { Slow, Fast, Immediate }

    public static BkPrefMgr? Inst;

    public int m_NbColumn = 3, m_NbLine = 3, m_FirstLine = 1, m_SecondLine = 11;
    public bool m_HasTransformers = true;
    public MaxInHand m_MaxInHand = MaxInHand.Max10;
    public AttractionSpeed m_AttractionSpeed = AttractionSpeed.Fast;

    public BkPrefMgr() => Inst = this;
}
