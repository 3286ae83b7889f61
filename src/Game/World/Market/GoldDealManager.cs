namespace Quillfen.Tallyvale;

/// <summary>The dealer who buys gold at prices that change.</summary>
public sealed class GoldDealManager(Action dealValidated) : MarketDealManager(dealValidated)
{
    /// <summary>Coins for one gold.</summary>
    public const int standardPrice = 30, worstPrice = standardPrice - 5;
}
