namespace Quillfen.Tallyvale;

/// <summary>A dealer's stall: it is bought, built and unwrapped like a tree, and from then on it trades.</summary>
public partial class MarketShop : GeneratorBase
{
    public MarketDeal.Dealer m_Dealer;

    /// <summary>The market in which it stands.</summary>
    public ScTreasure.StageChoice m_StageChoice;

    protected override void OnStarted()
    {
        base.OnStarted();
        MarketShopManager.Instance.RegisterShop(this);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        MarketShopManager.Instance.UnregisterShop(this);
    }
}
