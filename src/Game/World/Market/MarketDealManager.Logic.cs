namespace Quillfen.Tallyvale;

public partial class MarketDealManager
{
    /// <summary>What a dealer remembers.</summary>
    public class Logic : PersistantData_Base
    {
        /// <summary>Index of the deal on offer.</summary>
        public int m_CurrentDeal;
    }
}
