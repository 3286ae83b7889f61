namespace Quillfen.Tallyvale;

public partial class MarketShop
{
    /// <summary>What a market shop remembers: itself and its dealer.</summary>
    public new class Logic : PersistantData_TsGeneratorBase
    {
        public PersistantData_MarketDealMgr m_DataMarketMgr = new();
    }
}
