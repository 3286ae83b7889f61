using static Quillfen.Tallyvale.BkBasket;

namespace Quillfen.Tallyvale.Tests;

/// <summary>The basket before an empty stage far from the origin, with a voice that notes what it says and a pupil.</summary>
public abstract class BasketGame : IDisposable
{
    private protected readonly CounterGame Scene = new();
    private protected readonly NotingVoice Voice = new();
    private protected readonly Pupil Child;

    protected BasketGame()
    {
        Child = new(Game);
        ProfileContextManager.Instance = new(null!, null!, null!, new(null!, null!), null!, Voice);
        Camera.Main.Owner.LocalPosition = new(37, 4, -20);
    }

    protected HeadlessGame Game => Scene.Game;
    protected static BkCounter Apples => BkCounterMgr.Of(Model.Apple);

    public void Dispose()
    {
        ProfileContextManager.Instance = null;
        Scene.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Opens the basket for so many counted apples and so many that were gathered one by one.</summary>
    protected static void Add(int known, int gathered, VisuMode mode = VisuMode.ShowElt, GuideMode guide = GuideMode.FullyGuided)
    {
        Apples.SetNb(known);
        Apples.AddNbUnknown(gathered, 0);
        Inst!.OpenForAddition(mode, guide, null);
    }

    protected static void Pay(int held, int cost, VisuMode mode = VisuMode.ShowElt, GuideMode guide = GuideMode.FullyGuided) =>
        Pay(held, new MarketDeal { m_Cost = cost, m_ModelNameCost = Model.Apple }, mode, guide);

    protected static void Pay(int held, MarketDeal deal, VisuMode mode = VisuMode.ShowElt, GuideMode guide = GuideMode.FullyGuided, Action? onClose = null)
    {
        Apples.SetNb(held);
        Inst!.OpenForSubstraction(mode, guide, deal, onClose);
    }

    /// <summary>A second number below zero is a price.</summary>
    protected void Open(int first, int second, VisuMode mode = VisuMode.ShowElt, GuideMode guide = GuideMode.FullyGuided)
    {
        if (second < 0)
            Pay(first, -second, mode, guide);
        else
            Add(first, second, mode, guide);
        Game.Run(2.2);
    }
}
