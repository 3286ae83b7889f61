using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.Animation;

namespace Quillfen.Tallyvale.Benchmark;

/// <summary>The fairground while its wheel turns, and throws the big win under the fireworks.</summary>
static class BusyFair
{
    /// <summary>False until the clouds have left it.</summary>
    public static bool Reach()
    {
        var (root, wheel) = (ScTreasure.Inst!, (MarketCasino)MarketShopManager.Instance.GetShop(MarketDeal.Dealer.Casino)!);
        var fair = root.GetStage(wheel.m_StageChoice)!;
        if (wheel.m_Logic.m_State != GeneratorBase.State.Opened)
        {
            foreach (var shop in MarketShopManager.Instance.shops)
                shop.Open();
            BkCounterMgr.Of(Model.Gold).SetNb(1);
            fair.m_CameraPosition = root.GetStage<MapStage>()!.GetShop(wheel.m_Dealer)!.FocusInStage;
            Transition.GoTo(wheel.m_StageChoice);
        }
        if (Transition.IsPlayingCloudsTransition)
            return false;
        wheel.PayOne();
        return true;
    }
}
