using static Quillfen.Tallyvale.MarketDeal;

namespace Quillfen.Tallyvale.Tests;

static partial class RichGame
{
    // A stall in each state; the wheel is the one whose dealer goes by the saved number of his deal.
    static void EnrichMarkets(HeadlessGame game)
    {
        MarketSteps.Shop(Dealer.Fish).m_Logic.m_State = GeneratorBase.State.Constructing;
        MarketSteps.Shop(Dealer.Food).m_Logic.m_State = GeneratorBase.State.InBox;
        foreach (var dealer in (Dealer[])[Dealer.Apple, Dealer.Casino])
            MarketSteps.Shop(dealer).StartStateOpened();
        game.Step();
    }
}
