namespace Quillfen.Tallyvale;

public sealed class PersistantData_MarketStage : MarketStage.Logic
{
    public override void ExportObjToData(object source)
    {
        if (((MarketStage)source).generatorManager is { } shops)
            m_DataGeneratorMgr.ExportObjToData(shops);
    }
}

public sealed class PersistantData_MktGeneratorShop : MarketShop.Logic
{
    public override void ExportObjToData(object source)
    {
        base.ExportObjToData(source);
        if (((MarketShop)source).dealManager is { } dealer)
            m_DataMarketMgr.ExportObjToData(dealer);
    }
}

public sealed class PersistantData_MarketDealMgr : MarketDealManager.Logic
{
    public PersistantData_MarketDealMgr() => m_DataVersion = 1;

    public override void ExportObjToData(object source) => m_CurrentDeal = ((MarketDealManager)source).logic.m_CurrentDeal;
}

public static class MarketStage_Extension
{
    public static void ImportDataToObj(MarketStage stage, PersistantData_MarketStage data)
    {
        if (stage.generatorManager is { } shops)
            TsGeneratorMgr_Extension.ImportDataToObj(shops, data.m_DataGeneratorMgr);
    }
}

public static class MktGeneratorShop_Extension
{
    public static void ImportDataToObj(MarketShop shop, PersistantData_MktGeneratorShop? data)
    {
        if (data == null || shop.dealManager is not { } dealer)
            return;
        if (data.m_DataMarketMgr.m_CurrentDeal < Math.Max(1, dealer.deals.Count))
            MarketDealMgr_Extension.ImportDataToObj(dealer, data.m_DataMarketMgr);
        else
            Log.Warning($"The saved {shop.m_KeyNameForLD} offers a deal that its dealer does not have: he begins with his first.");
    }
}

public static class MarketDealMgr_Extension
{
    public static void ImportDataToObj(MarketDealManager dealer, PersistantData_MarketDealMgr data) => dealer.logic.m_CurrentDeal = data.m_CurrentDeal;
}
