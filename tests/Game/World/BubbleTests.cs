using System.Numerics;
using static Quillfen.Tallyvale.MarketBubbleManager;

namespace Quillfen.Tallyvale.Tests;

public sealed class BubbleTests : IDisposable
{
    readonly CounterGame scene = new();
    readonly MarketBubble price;
    int purchases;

    public BubbleTests()
    {
        price = Inst!.CreateBubbleIntIcon(5, Model.Fish, () => purchases++, scene.Ground);
        price.Owner.LocalPosition = new(3, 1, 0);
        Game.Run(3.1);
    }

    public void Dispose() => scene.Dispose();

    HeadlessGame Game => scene.Game;

    static string Shown(MarketBubble bubble) => string.Join(" | ", bubble.Owner.GetAllBelow<Visual>()
        .Where(static part => part.Enabled && part.Owner.Name != "Frame")
        .OrderBy(static part => part.Owner.Position.X)
        .Select(static part => part is Sprite sprite ? sprite.Picture : ((TextMesh)part).Text));

    [Fact]
    public void An_offer_reads_from_price_to_gain_whichever_way_it_points()
    {
        var exchange = Inst!.CreateBubbleIntIconIntIcon(3, Model.Apple, 10, Model.Coin, null);
        exchange.SetLeftSideBubble();
        var diamond = Inst.CreateBubbleMapDiamond(40, IconEnum.Stone, IconEnum.Diamond6, null);
        diamond.SetIcon2(IconEnum.Diamond5);

        Assert.Equal("3  | TypeModel/Apple/Icon/Icon1 | 10 | TypeModel/Coin/Icon/Icon1", Shown(exchange));
        Assert.EndsWith("-right", exchange.m_TextBull!.Get<Sprite>()!.Picture, StringComparison.Ordinal);
        Assert.Equal("40 | IconBk/Stone | IconBk/Diamond5", Shown(diamond));
    }

    [Fact]
    public void Every_shape_has_its_pictures()
    {
        var factory = Inst!;
        MarketBubble[] bubbles =
        [
            factory.CreateBubbleInt(1, Colour.White, null), factory.CreateBubbleIntIconIcon(1, Model.Fish, Model.Gold, null),
            factory.CreateBubbleMap(IconEnum.Bee, null), factory.CreateBubbleMapShop(IconEnum.Stone, IconEnum.Excavator, null),
            .. Enum.GetValues<IconEnum>().Select(icon => factory.CreateBubbleIcon(icon, null)),
        ];

        foreach (var bubble in bubbles)
        {
            bubble.SetLeftSideBubble();
            Assert.All(bubble.Owner.GetAllBelow<Sprite>(includeInactive: true), sprite => Assert.NotNull(Game.World.Resources.Picture(sprite.Picture!)));
        }
    }

    [Fact]
    public void An_offer_at_the_edge_covers_no_counter()
    {
        BkCounterMgr.Inst!.SetCounterVisible(Model.Apple, true);
        price.m_LocalPos = new(-20, 3.5f, 0);
        Game.Step(2);

        Assert.True(price.m_TextNullWithoutLink!.Get<Sprite>()!.Bounds.Min.X > BkCounterMgr.Of(Model.Apple).m_NumUnknowImg!.Owner.Position.X + 0.3f);
    }

    [Theory]
    [InlineData(0.45f, 1)]
    [InlineData(0.6f, 0)]
    public void A_tap_that_slips_buys_and_a_drag_does_not(float way, int bought)
    {
        Game.Drag(price.Owner.Position, price.Owner.Position + way * Vector3.UnitX);

        Assert.Equal(bought, purchases);
    }

    [Fact]
    public void Hasty_taps_buy_once()
    {
        Game.Tap(price.Owner);
        Game.Tap(price.Owner);
        Assert.Equal((1, 2), (purchases, scene.Sounding("BubbleAcceptDeal")));

        Game.Run(3.1);
        Game.Tap(price.Owner);
        Assert.Equal(2, purchases);
    }

    [Fact]
    public void What_cannot_be_paid_is_still_and_pale_but_for_its_number_and_its_ground_and_sells_nothing()
    {
        price.SetDealPossible(false);
        Game.Step(2);
        var place = price.m_TextBull!.Position;
        Game.Tap(price.Owner);
        Game.Run(1);

        Assert.Equal((0, place), (purchases, price.m_TextBull.Position));
        Assert.All(price.Owner.GetAllBelow<Visual>(), static part => Assert.Equal(part is TextMesh || part.Owner.Name == "Frame", part.Alpha == 1));
    }

    [Fact]
    public void An_offer_that_can_be_paid_waits_at_the_edge_until_its_dealer_is_in_sight()
    {
        LookAt(-10);
        Assert.InRange(Camera.Main.View.Max.X - price.m_TextNullWithoutLink!.Get<Sprite>()!.Bounds.Max.X, 0, 0.2f);
        Assert.Equal(-3, price.Owner.Position.Z);
        Assert.Equal((false, true), (price.m_TextBull!.Active, price.m_TextNullWithoutLink!.Active));
        Game.Tap(price.Owner.Position - new Vector3(0.5f, 0, 0));
        Assert.Equal(0, purchases);

        price.SetDealPossible(false);
        Game.Step();
        Assert.Equal(3, price.Owner.Position.X);

        price.SetDealPossible(true);
        LookAt(0);
        Assert.Equal((new(3, 1, 0), true), (price.Owner.Position, price.m_TextBull.Active));

        void LookAt(float x)
        {
            Camera.Main.Owner.Position = new(x, 0, -20);
            Game.Step(2);
        }
    }
}
