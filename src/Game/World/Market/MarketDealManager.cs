namespace Quillfen.Tallyvale;

/// <summary>Owns the deals of one dealer, and hears from the basket when one has been paid.</summary>
public partial class MarketDealManager(Action dealValidated)
{
    public readonly Logic logic = new();
    public readonly Action onDealValidated = dealValidated;
    public readonly List<MarketDeal> deals = [];

    /// <summary>How many deals are on offer at once.</summary>
    public virtual int GetNbDealSimultaneous() => 1;

    public virtual void CreateDeals() { }

    /// <summary>Shows the counters of what this dealer trades.</summary>
    public virtual void ShowCounters() { }

    public virtual MarketDeal GetCurrentDeal(int _which) => deals[logic.m_CurrentDeal];

    /// <summary>The last deal stays on offer for good.</summary>
    public virtual void NextDeal() => logic.m_CurrentDeal = Math.Min(logic.m_CurrentDeal + 1, deals.Count - 1);

    /// <summary>Every item of the price has been covered. A payment with cards never gets here.</summary>
    public virtual void DealHasBeenValidated(MarketDeal _Deal) => MoveOn();

    /// <summary>The basket has closed, and the dealer has the payment.</summary>
    public virtual void DealHasBeenValidatedAndClosed(MarketDeal _Deal) => MoveOn();

    /// <summary>A new deal of this manager; the caller keeps it.</summary>
    public MarketDeal CreateDeal(MarketDeal.Dealer dealer, int input, Model inputModel, int output, Model outputModel) => new()
    {
        m_Dealer = dealer,
        m_Cost = input,
        m_ModelNameCost = inputModel,
        m_Gain = output,
        m_ModelNameGain = outputModel,
        dealManager = this,
    };

    void MoveOn()
    {
        NextDeal();
        onDealValidated();
    }
}
