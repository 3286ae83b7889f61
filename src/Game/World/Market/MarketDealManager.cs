namespace Quillfen.Tallyvale;

/// <summary>Owns the deals of one dealer.</summary>
public partial class MarketDealManager
{
    public readonly Logic logic = new();
}
