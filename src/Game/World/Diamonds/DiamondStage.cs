namespace Quillfen.Tallyvale;

/// <summary>The cave in which diamonds are bought and shine.</summary>
public sealed class DiamondStage : Stage
{
    public MarketDeal? deal;
    public DiamondConstellation? constellation;
}
