namespace Quillfen.Tallyvale;

/// <summary>One offer: so much of one resource for so much of another.</summary>
public class MarketDeal
{
    public int m_Cost, m_Gain;
    public Model m_ModelNameCost, m_ModelNameGain;
}
