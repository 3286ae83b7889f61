namespace Quillfen.Tallyvale;

/// <summary>Knows the stalls of all markets, so that the map can show which of them are built.</summary>
public sealed class MarketShopManager
{
    /// <summary>In the order in which they have started.</summary>
    public readonly List<MarketShop> shops = [];

    public static MarketShopManager Instance { get; } = new();

    public void RegisterShop(MarketShop shop) => shops.Add(shop);
    public void UnregisterShop(MarketShop shop) => shops.Remove(shop);

    public MarketShop? GetShop(ScTreasure.StageChoice stage) => shops.Find(shop => shop.m_StageChoice == stage);

    public MarketShop? GetShop(MarketDeal.Dealer dealer)
    {
        foreach (var shop in shops) // PERF: the map asks in every frame
            if (shop.m_Dealer == dealer)
                return shop;
        return null;
    }
}
