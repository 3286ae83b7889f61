using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Core.UI;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Core.ScTreasure;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>The island seen from above: the forest and the diamond mountain are open, clouds lie over the other places.</summary>
public static class IslandScene
{
    /// <summary>World units for one unit of the map: it then fills a wide screen.</summary>
    const float MapScale = 4 / 3f;

    /// <summary>The pictures of the map are drawn larger than all others.</summary>
    const float PictureScale = 100 / 240f;

    static readonly (string Name, float X, float Y, float GateX, float GateY)[] closedPlaces =
    [
        ("gold", -3.88f, 3, -2.47f, 1.58f),
        ("stone", 4, 3, 2.52f, 1.6f),
        ("fish", 4.29f, -0.17f, 2.77f, -0.73f),
        ("casino", 3.58f, -2.92f, 2.36f, -3.13f),
        ("bee", -2.58f, -2.67f, -1.42f, -2.47f),
    ];

    public static SceneObject Build() => new("MapStage", y: GameScreen.OutOfSight)
    {
        new MapStage(),
        new SceneObject("Map", scale: MapScale)
        {
            new StretchImageOnWideScreens(),
            new SceneObject("Land", z: 9, scale: PictureScale) { new Sprite("MapStage: Container") },
            Picture("diamond-background", 0, 0.96f, 7),
            Picture("diamond-ceiling", 0, 0.96f, 6),
            Picture("diamond-foreground", 0, 0.96f, 5),
            Picture("apple-background", -4.21f, 0.17f, 7),
            Picture("apple-foreground", -4.21f, 0.17f, 4.9f),
            WayToForest(),
            closedPlaces.Select(static place => Picture($"fog-{place.Name}", place.X, place.Y, 4)),
            closedPlaces.Select(static place => Picture($"gate-{place.Name}", place.GateX, place.GateY, 3, 1.15f)),
        },
    };

    static SceneObject Picture(string name, float x, float y, float z, float size = 1) => new(name, x, y, z, scale: size * PictureScale)
    {
        new Sprite($"map/map-{name}"),
    };

    static SceneObject WayToForest() => new("AppleForest")
    {
        new PolygonCollider(
            new(-6.04f, 0.75f), new(-5.38f, 1.38f), new(-3.75f, 1.38f), new(-2.58f, 1.17f), new(-2.33f, 0.54f), new(-2.27f, -0.46f),
            new(-2.58f, -1.04f), new(-3.58f, -1.62f), new(-4.58f, -1.83f), new(-5.79f, -1.38f), new(-6.12f, -0.38f)),
        new Touchable { m_ClickedUp = EnterForest },
    };

    static void EnterForest()
    {
        if (BkBasket.Inst?.IsOpenOrAskedToOpen() != true) // it does not cover the island while it slides in
            Transition.GoTo(StageChoice.Apple);
    }
}
