using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.Animation;
using static Quillfen.Tallyvale.MarketDeal;

namespace Quillfen.Tallyvale.Benchmark;

/// <summary>The markets with all their stalls built. At the fairground the wheel turns, and throws the big win under the fireworks.</summary>
static class BusyMarket
{
    /// <summary>False until the clouds have left it.</summary>
    public static bool Reach(Dealer dealer)
    {
        var (root, stall) = (ScTreasure.Inst!, MarketShopManager.Instance.GetShop(dealer)!);
        if (stall.m_Logic.m_State != GeneratorBase.State.Opened)
        {
            foreach (var shop in MarketShopManager.Instance.shops)
                shop.Open();
            BkCounterMgr.Of(Model.Gold).SetNb(1);
            root.GetStage(stall.m_StageChoice)!.m_CameraPosition = root.GetStage<MapStage>()!.GetShop(dealer)!.FocusInStage;
            Transition.GoTo(stall.m_StageChoice);
        }
        if (Transition.IsPlayingCloudsTransition)
            return false;
        (stall as MarketCasino)?.PayOne();
        return true;
    }
}
