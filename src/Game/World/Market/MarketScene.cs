using Quillfen.Tallyvale.Core.Animation;
using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.MarketDeal;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>The five markets. Every stall stands before a backdrop of its own that fills the screen; nothing scrolls here.</summary>
public static class MarketScene
{
    const string Art = "market/";

    public static IEnumerable<SceneObject> Build(Resources resources) =>
        resources.Table<StallPlan[]>("stages/markets").GroupBy(static stall => stall.Market).Select(stalls => new SceneObject($"{stalls.Key}Stage", y: GameScreen.OutOfSight)
        {
            NewStage(stalls.Key),
            new MarketGeneratorManager(),
            stalls.Select(stall => new SceneObject($"{stall.Dealer}", y: stall.Floor) { Backdrop(stall.Dealer), MarketStall.Build(stall, resources) }),
        });

    static MarketStage NewStage(StageChoice market) => market switch
    {
        StageChoice.Market => new MarketStage(),
        StageChoice.Market2 => new Market2Stage(),
        StageChoice.Market3 => new Market3Stage(),
        StageChoice.Market4 => new Market4Stage(),
        StageChoice.Market5 => new Market5Stage(),
        _ => throw new InvalidDataException($"{market} is no market."),
    };

    static SceneObject[] Backdrop(Dealer dealer) => dealer switch
    {
        Dealer.Apple =>
        [
            .. Layers("oasis/oasis", "sky", "town", "square", "plants"),
            Alive(Thing("oasis/oasis-spring-1", 5.98f, -1.48f, 7.5f),
                new Clip(0.5f, loops: true).Picture("", (0, Art + "oasis/oasis-spring-1"), (0.25f, Art + "oasis/oasis-spring-2"))),
        ],
        Dealer.Fish =>
        [
            .. Layers("harbour/harbour", "lake", "houses", "quay", "rope"),
            Boat(1, 2.5f, -1.28f, 0.82f), Boat(2, 7, -1.24f, 0.78f), Boat(3, 9.35f, -1.38f, 0.95f),
        ],
        Dealer.Food =>
        [
            .. Garden("mill"),
            Turning(Thing("garden/garden-mill-sails", 4.68f, 1.94f, 8.5f), seconds: 20),
            Thing("garden/garden-can", -5.6f, -2.32f, 7.4f), Thing("garden/garden-barrow", 7.2f, -2.48f, 7.4f),
        ],
        Dealer.Alea => [.. Garden("arbour"), Thing("garden/garden-croquet", 7.1f, -2.5f, 7.4f, 0.9f)],
        Dealer.Gold =>
        [
            .. Layers("mountain/mountain", "peaks", "village", "meadow", "rocks"),
            Gondola(-5.65f, 0.5f, 0.8f, way: new(0.8f, 0.1f, 0)), Gondola(7.25f, 2.3f, 0.95f, way: new(-0.8f, -0.14f, 0)),
        ],
        Dealer.Bees => [.. Fair("carousel"), BigWheel(), Thing("fair/fair-cotton", 7.3f, -2.4f, 7.5f, 0.9f)],
        Dealer.Casino => [.. Fair("tents"), Thing("fair/fair-balloons", 7.5f, -2.3f, 7.5f, 0.9f)],
        _ => throw new InvalidDataException($"The dealer {dealer} keeps no stall."),
    };

    static SceneObject[] Garden(string houses) => [.. Layers("garden/garden", "sky", houses, "lawn", "flowers"), Thing("garden/garden-light", 0, 0, 7.5f)];

    static SceneObject[] Fair(string houses) => Layers("fair/fair", "sky", houses, "square", "bushes");

    static SceneObject[] Layers(string market, string sky, string houses, string ground, string edge) =>
        [Thing($"{market}-1-{sky}", 0, 0, 10), Thing($"{market}-2-{houses}", 0, 0, 9), Thing($"{market}-3-{ground}", 0, 0, 8), Thing($"{market}-4-{edge}", 0, 0, -0.5f)];

    static SceneObject Boat(int number, float x, float y, float scale) =>
        Alive(Thing($"harbour/harbour-boat-{number}", x, y, 8.5f, scale), Rocking(2, seconds: 3.4f + 0.5f * number));

    /// <param name="way">How far it glides along the cable, to either side.</param>
    static SceneObject Gondola(float x, float y, float scale, Vector3 way)
    {
        var gondola = Thing("mountain/mountain-gondola", x, y, 8.5f, scale);
        var home = gondola.LocalPosition;
        return Alive(gondola, new Clip(loops: true).Position("", (0, home - way), (12, home + way), (24, home - way)));
    }

    static SceneObject BigWheel()
    {
        const float seconds = 40, radius = 1.5f, cabins = 12;
        var wheel = Turning(Thing("fair/fair-wheel", 5.8f, 1.2f, 9.5f), seconds);
        for (var i = 0; i < cabins; i++)
        {
            var (y, x) = MathF.SinCos(MathF.Tau * i / cabins);
            wheel.Add(Turning(Thing($"fair/fair-cabin-{i % 3 + 1}", radius * x, radius * y, -0.01f, 0.8f), -seconds)); // so it stays upright
        }
        return wheel;
    }

    static SceneObject Turning(SceneObject thing, float seconds)
    {
        thing.Add(new Wheel(-360 / seconds));
        return thing;
    }

    static SceneObject Thing(string picture, float x, float y, float z, float scale = 1) => Sprite.Still(Path.GetFileName(picture), Art + picture, x, y, z, scale);

    internal static SceneObject Alive(SceneObject thing, Clip life)
    {
        thing.Add(new Animator(new AnimatorState("Life", life)));
        return thing;
    }

    internal static Clip Rocking(float degrees, float seconds) => new Clip(loops: true).Angle("", (0, -degrees), (seconds / 2, degrees), (seconds, -degrees));
}
