namespace Quillfen.Tallyvale;

/// <summary>One sector of the wheel of luck, and what it pays.</summary>
public sealed class MarketCasinoRouletteItem(List<MarketCasinoRouletteItem.Gain> gains, bool bigWin) : Component
{
    /// <summary>So many single items. The upper bound is never drawn, unless it is the lower one too.</summary>
    public sealed record Gain(Model ModelName, int AmountMin, int AmountMax)
    {
        public int DrawAmount() => AmountMin == AmountMax ? AmountMin : Chance.Whole(AmountMin, AmountMax);
    }

    public IReadOnlyList<Gain> Gains => gains;

    /// <summary>The first turn of every charge ends here.</summary>
    public bool BigWin => bigWin;
}
