namespace Quillfen.Tallyvale;

/// <summary>The cave in which diamonds are bought and shine.</summary>
public sealed class DiamondStage : Stage
{
    public MarketDeal? deal;

    /// <summary>The guide of the cave, who takes the payment.</summary>
    public Component? aubergine;

    public DiamondConstellation? constellation;
}
