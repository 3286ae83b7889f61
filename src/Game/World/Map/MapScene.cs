using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.MarketBubbleManager;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>The island seen from above: seven places around the diamond mountain. All measures are map units from its middle.</summary>
public static class MapScene
{
    /// <summary>The pictures of the map are drawn larger than all others.</summary>
    internal const float PictureScale = 100 / 240f;

    // The zoom stretches depths too: these stay small, so that nothing comes before the basket.
    internal const float LandDepth = 1, SeaLifeDepth = 0.9f, SkyDepth = -0.6f;
    const float BackgroundDepth = 0.8f, CeilingDepth = 0.7f, StarDepth = 0.6f, AreaDepth = 0.5f, ShopDepth = 0.3f;
    const float FogDepth = -0.2f, GateDepth = -0.4f, BubbleDepth = -0.8f;

    /// <summary>A row of the table of places. Points are x and y; a place without a tip has no bubble, one without a gate is never closed.</summary>
    sealed record Place(StageChoice Stage, float[] Origin, float[]? Tip, float[]? Gate, IconEnum Icon, Model? Counts, float[][] Outline, Stall[]? Stalls)
    {
        public string Name => Stage.ToString().ToLowerInvariant();

        /// <summary>A point of the map as seen from this place.</summary>
        public Vector2 Local(float[] point) => new(point[0] - Origin[0], point[1] - Origin[1]);
    }

    /// <param name="Floor">Height of the camera in the market, whose second stall stands below its first.</param>
    sealed record Stall(MarketDeal.Dealer Dealer, StageChoice Market, float Floor, float[] Foot, float[] Tip, IconEnum Takes, IconEnum Gives);

    public static SceneObject Build(Resources resources) => new("MapStage", y: GameScreen.OutOfSight)
    {
        new MapStage(),
        new MapProgressionManager(),
        new SceneObject("Container")
        {
            new SceneObject("Land", z: LandDepth, scale: PictureScale) { new Sprite("MapStage: Container") },
            resources.Table<Place[]>("stages/map").Select(Area),
            MapLife.Build(),
        },
    };

    /// <summary>A picture of the map, as large as the map wants it times its size.</summary>
    internal static SceneObject Picture(string name, string picture, Vector2 place = default, float z = 0, float size = 1) =>
        Sprite.Still(name, $"map/map-{picture}", place.X, place.Y, z, size * PictureScale);

    static SceneObject Area(Place place)
    {
        var door = new Touchable();
        var area = new SceneObject($"{place.Stage}", place.Origin[0], place.Origin[1])
        {
            place.Stage == StageChoice.Diamond
                ? new MapDiamondSubStage { stageChoice = place.Stage, model = Model.Diamond }
                : new MapSubStage { stageChoice = place.Stage, bubbleIcon = place.Icon, model = place.Counts ?? Model.MaxModel },
            door,
            new PolygonCollider([.. place.Outline.Select(place.Local)]) { Centre = new(0, 0, AreaDepth) },
            new SceneObject("Stage")
            {
                Picture("Background", $"{place.Name}-background", z: BackgroundDepth),
                Picture("Foreground", $"{place.Name}-foreground", z: AreaDepth),
                Sights(place, door),
                (place.Stalls ?? []).Select(stall => Shop(stall, place.Local(stall.Foot))),
            },
        };
        if (place.Tip != null)
            area.Add(BubbleContainer(place.Local(place.Tip), BubbleDepth));
        if (place.Gate != null)
            area.Add(Gate(place.Name, place.Local(place.Gate)));
        return area;
    }

    /// <summary>What only one place has.</summary>
    static IEnumerable<SceneObject> Sights(Place place, Touchable door) => place.Stage switch
    {
        StageChoice.Diamond =>
        [
            Ceiling(place.Local([0, 0.54f]), door),
            .. Enumerable.Range(1, 6).Select(count => StarFigures.Build(count, new(place.Local([0, 0.54f]), StarDepth), PictureScale)),
        ],
        StageChoice.Casino => [MapLife.Turning("casino-wheel", place.Local([3.67f, -2.67f]), CeilingDepth, size: 1, seconds: 24)],
        StageChoice.Bee => [new("Bees", z: SkyDepth, scale: PictureScale) { new ParticleSystem(bees) { PlayOnEnable = false } }],
        _ => [],
    };

    // It takes touches of its own, and is a part of the door all the same.
    static SceneObject Ceiling(Vector2 middle, Touchable door) => new("Ceiling")
    {
        new Touchable { m_TouchUp = door.FireTouchUpEvent },
        new CapsuleCollider(2.2f, 1.5f) { Centre = new(middle, ShopDepth) },
        Picture("Picture", "diamond-ceiling", z: CeilingDepth),
    };

    static SceneObject BubbleContainer(Vector2 tip, float z) => new("BubbleContainer", tip.X, tip.Y, z);

    static SceneObject Shop(Stall stall, Vector2 foot)
    {
        var name = stall.Dealer.ToString().ToLowerInvariant();
        var (built, inProgress) = (Picture("Built", $"shop-{name}"), Picture("InProgress", $"shop-{name}-building"));
        var shop = new MapShop
        {
            dealer = stall.Dealer,
            stage = stall.Market,
            focusInStage = new(0, stall.Floor, -20),
            icon1 = stall.Takes,
            icon2 = stall.Gives,
            built = built.Get<Sprite>()!,
            inProgress = inProgress.Get<Sprite>()!,
            touchable = new(),
            bubbleContainer = BubbleContainer(new(stall.Tip[0] - stall.Foot[0], stall.Tip[1] - stall.Foot[1]), BubbleDepth - ShopDepth),
        };
        return new($"Shop{stall.Dealer}", foot.X, foot.Y, ShopDepth)
        {
            shop, shop.touchable, new BoxCollider(1, 0.9f) { Centre = new(0, 0.45f, 0) }, built, inProgress, shop.bubbleContainer,
        };
    }

    static SceneObject Gate(string name, Vector2 foot)
    {
        var fog = Picture("Polygon", $"fog-{name}", z: FogDepth);
        var barrier = Picture("Barrier", $"gate-{name}", foot, GateDepth, size: 1.15f);
        var halo = MapLife.Turning("gate-shine", foot + new Vector2(0, 0.27f), GateDepth + 0.05f, size: 1.2f, seconds: 14);
        var gate = new MapGate
        {
            polygon = fog.Get<Sprite>()!,
            gate = barrier.Get<Sprite>()!,
            halo = halo.Get<Sprite>()!,
            touchable = new(),
            levitator = new() { amplitude = 0.05f, speed = 8 },
            clouds = new(puffs) { PlayOnEnable = false },
        };
        barrier.Add(gate.levitator);
        return new("Gate")
        {
            gate,
            fog,
            halo,
            barrier,
            new SceneObject("Touch", foot.X, foot.Y + 0.3f, GateDepth) { gate.touchable, new CapsuleCollider(1, 0.6f) },
            new SceneObject("Clouds", y: -0.3f, z: GateDepth - 0.05f, scale: PictureScale)
            {
                gate.clouds,
                new SceneObject("AtBarrier", foot.X / PictureScale, (foot.Y + 0.6f) / PictureScale)
                {
                    new ParticleSystem(puffs with { Burst = 10, Reach = new(0.8f, 0.3f), Size = 1 }) { PlayOnEnable = false },
                },
            },
        };
    }

    /// <summary>The fog breaks up.</summary>
    static readonly ParticleSettings puffs = new()
    {
        Pictures = ["map/map-gate-cloud-1", "map/map-gate-cloud-2", "map/map-gate-cloud-3"],
        Burst = 26,
        Reach = new(4, 2.2f),
        Speed = new(0.8f, 2),
        Size = new(1.1f, 1.4f),
        Lifetime = new(1, 1.7f),
        SizeOverLife = new((0, 0.8f), (1, 1.4f)),
        AlphaOverLife = new((0, 1), (0.3f, 1), (1, 0)),
    };

    static readonly ParticleSettings bees = new()
    {
        Pictures = ["map/map-bee"],
        Burst = 6,
        Rate = 16,
        Reach = new(1.6f, 0.6f),
        Direction = new(10, 170),
        Speed = new(1, 2.4f),
        Angle = new(-15, 15),
        Size = new(0.9f, 1.3f),
        Lifetime = new(1.2f, 2),
    };
}
