namespace Quillfen.Tallyvale;

public sealed class PersistantData_MarketStage : MarketStage.Logic;

public sealed class PersistantData_MktGeneratorShop : MarketShop.Logic;

public sealed class PersistantData_MarketDealMgr : MarketDealManager.Logic
{
    public PersistantData_MarketDealMgr() => m_DataVersion = 1;

    public override void ExportObjToData(object source) => m_CurrentDeal = ((MarketDealManager)source).logic.m_CurrentDeal;
}

public static class MarketDealMgr_Extension
{
    public static void ImportDataToObj(MarketDealManager dealer, PersistantData_MarketDealMgr data) => dealer.logic.m_CurrentDeal = data.m_CurrentDeal;
}
