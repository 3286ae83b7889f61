using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Core.Gauge;
using Quillfen.Tallyvale.Core.UI;
using static Quillfen.Tallyvale.MarketDeal;
using static Quillfen.Tallyvale.Scenes.MarketScene;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>What a stall costs, and where it stands.</summary>
/// <param name="Floor">Height of the camera that shows it.</param>
/// <param name="Place">From the middle of the screen to what its bubbles hang on.</param>
/// <param name="Foot">From there to the ground below the stall.</param>
/// <param name="Crane">1 where the crane of its building site stands on the right, else -1.</param>
sealed record StallPlan(
    Dealer Dealer, ScTreasure.StageChoice Market, int Stones, float Seconds,
    float Floor, float[] Place, float[] Foot, float DealerHeight, int Crane, CustomerPlan[] Customers);

/// <summary>Its place is seen from the middle of the screen.</summary>
sealed record CustomerPlan(int Nubo, float X, float Y);

/// <summary>A stall through its life: the dealer's dream, the building site, the gift, and the trade.</summary>
static class MarketStall
{
    const string Art = "market/stalls/";

    /// <summary>Goods lie before the plants at the lower edge, and behind the bubbles.</summary>
    const float GoodsDepth = -0.7f;

    /// <summary>How far above the ground a tap is meant for the empty lot, and for all that is built on it.</summary>
    const float LotHeight = 2.5f, StallHeight = 5.6f;

    public static SceneObject Build(StallPlan plan, Resources resources)
    {
        var (name, foot) = (plan.Dealer.ToString().ToLowerInvariant(), new Vector3(plan.Foot[0], plan.Foot[1], 0));
        var isWheel = plan.Dealer == Dealer.Casino;
        // The foot of the wheel lies below its hub, and its booth stands beside it.
        var (middle, width) = isWheel ? (foot + Vector3.UnitX, 7.4f) : (foot, 5.4f);
        var (shop, open) = isWheel ? WheelOfLuck.Build(resources.Table<WheelPlan>("stages/wheel")) : Counter(name);

        (shop.m_Dealer, shop.m_StageChoice, shop.m_KeyNameForLD) = (plan.Dealer, plan.Market, $"Shop{plan.Dealer}");
        (shop.m_Logic.m_State, shop.m_Logic.m_DelayConstructing) = (GeneratorBase.State.Buyable, plan.Seconds);
        (shop.m_Logic.m_Cost, shop.m_Logic.m_CostModelName) = (plan.Stones, Model.Stone);
        var goods = new SceneObject("Goods", foot.X, foot.Y, GoodsDepth) { shop.m_DealerCostPosition!, shop.m_DealerPosition!, shop.m_DealerGainPosition! };
        var screenMiddle = -new Vector2(plan.Place[0] + middle.X, plan.Place[1] + middle.Y);
        var gift = Gift(name);
        open.LocalPosition = foot - middle;
        gift.LocalPosition += open.LocalPosition; // it wraps all of that

        return new(shop.m_KeyNameForLD, plan.Place[0], plan.Place[1])
        {
            shop,
            Look("Buyable", LotHeight, Dream(name, plan.DealerHeight)),
            Look("Constructing", StallHeight, Site(name, plan.Crane)),
            Look("InBox", StallHeight, gift),
            Look("Opened", StallHeight, [open, .. plan.Customers.Select(one => Visitor(one, screenMiddle, goods))]),
            new SceneObject("Jauge", middle.X + 0.25f, middle.Y + 6.95f, -0.3f, scale: 0.7f) { new AutoGauge() },
            Unwrapping(middle),
            goods,
        };

        SceneObject Look(string state, float height, params SceneObject[] parts) => new(state, middle.X, middle.Y)
        {
            new ButClickOnMe { isFree = state == "InBox" },
            new BoxCollider(width, height) { Centre = new(0, height / 2, 0) },
            parts,
        };
    }

    // The dealer and his dream rise above the lot, and beside them lies land that costs nothing.
    static SceneObject[] Dream(string name, float height) =>
    [
        Sprite.Still("Lot", $"{Art}stall-{name}-lot", z: 0.4f),
        Shadow(-0.68f, -0.12f, 0.35f),
        Alive(Sprite.Still("Dealer", $"{Art}dealer-{name}-dream", -0.72f, -0.12f, 0.3f), Rocking(2, seconds: 3.6f))
            .With(new BoxCollider(1.4f, height) { Centre = new(0.15f, height / 2, 0) }),
        new("Dream", 0.26f, height + 1.63f, 0.2f)
        {
            new Levitator { amplitude = 0.06f, speed = 1.6f },
            new BoxCollider(3.6f, 2.2f) { Centre = new(0, 0.1f, 0) },
            Sprite.Still("Cloud", Art + "stall-dream", scale: 0.86f),
            Sprite.Still("Stall", $"map/map-shop-{name}", y: -0.62f, z: -0.01f, scale: 0.74f),
        },
    ];

    static SceneObject[] Site(string name, int crane)
    {
        var hook = new Vector2(0.66f * crane, 5.6f);
        return
        [
            Sprite.Still("Site", $"{Art}stall-{name}-building#site", z: 0.4f),
            Alive(new("Hook", hook.X, hook.Y, 0.3f) { Sprite.Still("Load", $"{Art}stall-{name}-building#load", -hook.X, -hook.Y) }, Rocking(6, seconds: 2.6f)),
            Construction.Worker(1, 1.4f * crane, 2.43f, 0.2f, scale: 0.66f),
            Construction.Worker(2, 1.25f * crane, -0.12f, 0.2f, scale: 0.74f),
        ];
    }

    static SceneObject Gift(string name) => Alive(Sprite.Still("Gift", $"{Art}stall-{name}-gift", z: 0.2f),
        new Clip(loops: true).Angle("", (0, 0), (0.15f, 2), (0.35f, -2), (0.55f, 2), (0.75f, -1), (0.95f, 0), (2.4f, 0)));

    static SceneObject Unwrapping(Vector3 ground)
    {
        var shreds = Construction.Stars with { Burst = 7, Reach = new(2, 2), Speed = new(3, 6), Lifetime = new(0.9f, 1.3f) };
        return new("InBoxExplosion", ground.X, ground.Y + 3, -3.5f)
        {
            Burst(Construction.Clouds with { Burst = 17, Reach = new(2.4f, 2.5f), Size = new(1.3f, 2), Speed = new(0.5f, 2) }),
            new SceneObject("Paper", z: -0.01f) { Burst(shreds with { Pictures = ["houses/house-scrap"], Colour = Colour.FromHex("FFC93A") }) },
            new SceneObject("Ribbons", z: -0.02f) { Burst(shreds with { Pictures = ["houses/gift-ribbon"], Colour = Colour.FromHex("F0503F") }) },
            new SceneObject("Stars", z: -0.03f) { Burst(shreds) },
        };

        static ParticleSystem Burst(ParticleSettings settings) => new(settings) { PlayOnEnable = false };
    }

    /// <summary>The dealer praises his goods now and then; after a trade he laughs, and the emblem on his roof hops.</summary>
    static (MarketShop, SceneObject) Counter(string name)
    {
        var dealer = $"characters/dealers/dealer-{(name == "alea" ? "chance" : name)}";
        Vector3 perch = new(0, 0, 0.19f), hop = new(0, 0.3f, 0);
        var mood = new Animator(
            new AnimatorState("Idle", new Clip(8, loops: true).Picture("Dealer", (0, dealer), (6, dealer + "-show")).Position("Emblem", (0, perch)),
                StateChange.On("Happy", "Happy")),
            new AnimatorState("Happy", new Clip(2).Picture("Dealer", (0, dealer + "-happy"))
                    .Position("Emblem", (0, perch), (0.2f, perch + hop), (0.4f, perch), (0.55f, perch + hop / 2), (0.7f, perch)),
                StateChange.AtEnd("Idle")));
        var shop = new MarketShop
        {
            mood = mood,
            m_DealerCostPosition = new("Till", 1.9f, 1.75f),
            m_DealerPosition = new("Hands", 0.1f, 2.2f),
            m_DealerGainPosition = new("Ground", 4.2f, -0.45f),
        };
        return (shop, new("Stall")
        {
            mood,
            Sprite.Still("Back", $"{Art}stall-{name}-back", z: 0.4f),
            Sprite.Still("Dealer", dealer, -0.25f, name == "fish" ? 1.42f : 1.33f, 0.3f),
            Sprite.Still("Roof", $"{Art}stall-{name}-roof#roof", z: 0.2f),
            Sprite.Still("Emblem", $"{Art}stall-{name}-roof#emblem", z: perch.Z),
            Sprite.Still("Counter", $"{Art}stall-{name}-counter", z: 0.1f),
        });
    }

    static SceneObject Visitor(CustomerPlan plan, Vector2 screenMiddle, SceneObject goods) =>
        new("Customer", screenMiddle.X + plan.X, screenMiddle.Y + plan.Y, -0.2f + 0.01f * plan.Y, scale: 0.84f)
        {
            new Sprite($"nubos/nubo-{plan.Nubo}"),
            new Customer(plan.Nubo, goods),
            Shadow(0.04f, 0, 0.005f),
        };

    static SceneObject Shadow(float x, float y, float z)
    {
        var shadow = new SceneObject("Shadow", x, y, z) { new Sprite("items/ground-shadow") { Colour = Colour.FromHex("3A2340").WithAlpha(0.25f) } };
        shadow.LocalScale = new(0.9f, 0.18f, 1);
        return shadow;
    }
}
