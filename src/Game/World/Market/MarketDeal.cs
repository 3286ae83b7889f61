namespace Quillfen.Tallyvale;

/// <summary>One offer: so much of one resource for so much of another. Its manager, its bubble and the basket share the one object.</summary>
public class MarketDeal
{
    public enum Dealer { Apple, Fish, Gold, Bees, Diam, Food, Alea, Casino, House, None }

    public int m_Cost, m_Gain;
    public Model m_ModelNameCost, m_ModelNameGain;

    /// <summary>Numbers of the bubbles' pictures, where a deal is shown without its resources.</summary>
    public int m_IconCost, m_IconGain;

    public Dealer m_Dealer;

    /// <summary>Hears of the payment; a deal without one is paid in silence.</summary>
    public MarketDealManager? dealManager;

    /// <summary>Where the goods land, where the payment goes and where the dealer stands. Whoever opens the basket sets them.</summary>
    public SceneObject? m_DealerGainPosition, m_DealerCostPosition, m_DealerPosition;

    /// <summary>Where its bubble hangs, as seen from the stall.</summary>
    public Vector3 bubblePlace;

    /// <summary>The payment on its way to the dealer.</summary>
    public readonly List<ItemBase> m_SubstractedItems = [];

    public MarketDeal At(float x, float y, float z)
    {
        bubblePlace = new(x, y, z);
        return this;
    }
}
