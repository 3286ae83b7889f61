using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.BkBasket;
using static Quillfen.Tallyvale.MarketDeal;
using static Quillfen.Tallyvale.Tests.Pupil;

namespace Quillfen.Tallyvale.Tests;

public sealed class PayingTests : BasketGame
{
    readonly NotingDealer dealer = new();
    readonly SceneObject stall = new("Stall", 39, 3) { new SceneObject("Till", 2, 1), new SceneObject("Dealer", 3, 1), new SceneObject("Ground", 0, -2) };

    static BkCounter Coins => BkCounterMgr.Of(Model.Coin);

    List<ItemBase> Goods => stall.GetAllBelow<ItemBase>();

    [Theory]
    [InlineData(VisuMode.ShowElt, Dealer.Fish, "covered closed callback", "10 10 1 1 1 1 1")]
    [InlineData(VisuMode.ShowCard, Dealer.Gold, "closed callback", "10 10 1 1 1 1 1")]
    [InlineData(VisuMode.ShowElt, Dealer.House, "covered closed callback", "")]
    public void The_dealer_hears_of_the_payment_and_throws_the_goods_in_the_fewest_items(VisuMode mode, Dealer who, string heard, string goods)
    {
        Basket.m_CounterMgr.SetCounterVisible(Model.Apple, true);
        Apples.AddNbUnknown(3, 0);
        Pay(52, Deal(who), mode, onClose: () => dealer.Heard.Add("callback"));

        Child.Solve();
        Child.WaitUntilClosed();
        Game.Run(3);

        Assert.Equal(heard, string.Join(' ', dealer.Heard));
        Assert.Equal(goods, string.Join(' ', Goods.Select(static item => item.m_Value)));
        var ground = stall.Find("Ground")!.Position; // they lie side by side, so that a child can count them
        Assert.All(Goods.Index(), good => Assert.InRange(Vector3.Distance(good.Item.GetPos(), ground + (1.6f - 0.75f * (6 - good.Index)) * Vector3.UnitX), 0, 0.05));
        Assert.Equal((35, 3, true), (Apples.GetNb(), Apples.GetTotalUnknown(), Apples.m_IsVisible));
        Assert.DoesNotContain(Basket.Owner.GetAllBelow<Sprite>(), static sprite => sprite.IsInView && sprite.Owner.GetAbove<BkCounter>() == null);
    }

    [Theory]
    [InlineData(VisuMode.ShowElt)]
    [InlineData(VisuMode.ShowCard)]
    public void The_price_is_seen_to_fly_to_the_dealer(VisuMode mode)
    {
        Pay(52, Deal(Dealer.House, cost: 12), mode);
        Child.Solve();

        Game.RunUntil(() => Goods.Count > 0);

        Assert.Equal([1, 1, 10], Goods.Select(static item => item.m_Value).Order());
        Assert.All(Goods, static item => Assert.True(item.Owner.IsActiveInScene));
        Child.WaitUntilClosed();
        Assert.Empty(Goods);
    }

    [Fact]
    public void The_price_tag_does_not_swing_out_of_the_screen()
    {
        var view = Camera.Main.View;
        Basket.MActionManager.Add(new ActionBubbleGoToBasket(Basket, 30, new(view.Max.X - 0.5f, view.Min.Y + 3, 0)));

        for (var moment = 0; moment < 10; moment++)
        {
            Game.Run(0.1);
            Assert.InRange(Basket.m_Bubble.BoundsRender().Max.X, view.Min.X, view.Max.X + 0.01f);
        }
    }

    [Fact]
    public void The_covered_price_circles_on_the_minus_sign_and_no_faster_or_slower_when_the_sum_is_left_open_for_days()
    {
        Pay(5, Deal(Dealer.Fish, cost: 3));
        Game.Run(2.2);

        Child.Gather(0);
        foreach (var price in Loose(0, sign: -1).ToArray())
            Child.Move(price.GetPos());
        Game.Run(3);

        Assert.Equal(["covered"], dealer.Heard);
        Assert.Equal([1, 1, 1], Basket.m_SignNegSubstract.GetAllBelow<ItemBase>().Select(static item => item.m_Value));
        Assert.False(Basket.MinusBar.Active);

        foreach (var days in (int[])[0, 4, 4])
        {
            Game.World.Step(TimeSpan.FromDays(days).TotalSeconds);
            var before = Basket.m_SignNegSubstract.GetBelow<ItemBase>()!.GetLocalPos();
            Game.Step();
            Assert.Equal(0.4 / 60, Vector3.Distance(before, Basket.m_SignNegSubstract.GetBelow<ItemBase>()!.GetLocalPos()), 0.0005);
        }
    }

    [Fact]
    public void A_save_at_any_moment_holds_either_the_price_or_the_goods()
    {
        Pay(52, Deal(Dealer.Fish));
        Child.Solve();
        var saves = new List<(int, int)>();

        Game.RunUntil(() =>
        {
            saves.Add((Saved(Apples).m_Nb, Saved(Coins).m_TotalUnknown));
            return !Basket.m_IsClosing;
        });
        Game.Run(3);
        Assert.Equal([(52, 0), (35, 25)], saves.Distinct());

        while (Goods.Count > 0)
        {
            Game.Tap(Goods[0].Owner);
            Assert.Equal(25, Saved(Coins).m_TotalUnknown);
            Game.Run(0.6);
        }
        Assert.Equal((25, 2), (Coins.GetTotalUnknown(), Saved(Coins).GetNbUnknownInColumn(1)));

        static PersistantData_BkCounter Saved(BkCounter counter)
        {
            var record = new PersistantData_BkCounter();
            record.ExportObjToData(counter);
            return record;
        }
    }

    [Theory]
    [InlineData(0.1)]
    [InlineData(1.5)]
    [InlineData(3.8)]
    public void An_opening_during_the_close_loses_no_paid_deal_and_spoils_no_new_sum(double seconds)
    {
        Pay(52, Deal(Dealer.Fish), onClose: () => dealer.Heard.Add("callback"));
        Child.Solve();
        Game.Run(seconds);
        Assert.True(Basket.m_IsClosing);

        Basket.SetCurrentModel(Model.Fish);
        BkCounterMgr.Of(Model.Fish).AddNbUnknown(4, 0);
        Basket.OpenForAddition(VisuMode.ShowElt, GuideMode.FullyGuided, null);

        Assert.Equal(["covered", "closed", "callback"], dealer.Heard);
        Child.Solve();
        Assert.Equal((35, 4), (Apples.GetNb(), BkCounterMgr.Of(Model.Fish).GetNb()));
        Assert.Equal(25, Goods.Sum(static item => item.m_Value));
    }

    [Fact]
    public void A_manager_moves_on_with_each_notice_stays_at_its_last_deal_and_remembers_it()
    {
        var notices = 0;
        MarketDealManager manager = new(() => notices++), restored = new(() => { });
        manager.deals.AddRange(Enumerable.Range(1, 3).Select(cost => manager.CreateDeal(Dealer.Casino, cost, Model.Gold, 4, Model.Gold)));

        manager.DealHasBeenValidated(manager.GetCurrentDeal(0));
        Assert.Equal(2, manager.GetCurrentDeal(0).m_Cost);
        manager.DealHasBeenValidatedAndClosed(manager.GetCurrentDeal(0));
        manager.DealHasBeenValidated(manager.GetCurrentDeal(0));
        var record = new PersistantData_MarketDealMgr();
        record.ExportObjToData(manager);
        MarketDealMgr_Extension.ImportDataToObj(restored, record);

        Assert.Equal((3, 3, 2), (notices, manager.GetCurrentDeal(0).m_Cost, restored.logic.m_CurrentDeal));
    }

    MarketDeal Deal(Dealer who, int cost = 17)
    {
        Game.Add(stall);
        var deal = dealer.CreateDeal(who, cost, Model.Apple, 25, Model.Coin);
        (deal.m_DealerCostPosition, deal.m_DealerPosition, deal.m_DealerGainPosition) = (stall.Find("Till"), stall.Find("Dealer"), stall.Find("Ground"));
        return deal;
    }

    sealed class NotingDealer() : MarketDealManager(static () => { })
    {
        public readonly List<string> Heard = [];

        public override void DealHasBeenValidated(MarketDeal _Deal) => Heard.Add("covered");
        public override void DealHasBeenValidatedAndClosed(MarketDeal _Deal) => Heard.Add("closed");
    }
}
