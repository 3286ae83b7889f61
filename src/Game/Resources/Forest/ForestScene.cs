using Quillfen.Tallyvale.Core.Parallax;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>The apple forest: sky, hills and trees that slide by, with a gate at one end and the houses of the Nubos at the other.</summary>
public static class ForestScene
{
    const float FirstView = 20;

    public static SceneObject Build(Resources resources)
    {
        // The further a child can pull beyond an end, the further the view swings back: away from the last tree and the last house.
        var geometry = new ParallaxMgr { m_CamXMin = 10, m_CamXMax = 41.2f, XDepassementMax = 1 };
        var land = new Landscape(geometry, FirstView);
        var places = resources.Table<Placement[]>("stages/forest");
        var twigs = resources.Table<Dictionary<string, float[][]>>("stages/forest-twigs");
        return new("AppleStage", y: GameScreen.OutOfSight)
        {
            geometry,
            new AppleStage { m_CameraMemory = new(FirstView, 0, -20) },
            new WayBack(),
            Landscape.Background(),
            land.Layer("forest/forest-1-sky", motion: 10, order: 10),
            land.Layer("forest/forest-2-hills", motion: 9.4f, order: 9.4f),
            land.Layer("forest/forest-3-trees", motion: 8.4f, order: 8.4f),
            land.Layer("forest/forest-4-ground", motion: 2, order: 8),
            land.Layer("forest/forest-5-grass", motion: -1.6f, order: -1.6f),
            places.Where(static place => place.Offered == 0 && !IsHouse(place)).Select(place => land.Piece(place, ForestDecor.Build(place.Picture))),
            places.Where(IsHouse).Select(place => AtFirstView(land.Piece(place, HouseScene.Build(place.Picture, resources)))),
            new SceneObject("Forest")
            {
                new AppleGeneratorManager(),
                places.Where(static place => place.Offered > 0).OrderBy(static place => place.Offered)
                    .Select(place => land.Piece(place with { Scale = 1 }, ForestTree.Build(place, twigs[place.Picture]))),
                // Before the trees, and behind the apples that fall: the packer in the first view, between two trunks;
                // the accountant by the picnic, where his bubble hides no apple.
                land.Piece(new("packer", -2.7f, -3.3f, 1.97f, 0.85f, 0, 0), ToolTemplates.Packer(Model.Apple, coins: 3, bubble: new(2.9f, 1.85f))),
                land.Piece(new("accountant", 22, -3.4f, 1.97f, 0.95f, 0, 0), ToolTemplates.Accountant(Accountant(), "forest", "stump", seatHeight: 0.86f)),
            },
            BeeSwarm.Build(),
        };
    }

    static bool IsHouse(Placement place) => Enum.IsDefined(typeof(HouseName), place.Picture);

    // Until it slides for the first time a house would seem to be near, and all its pictures would be made.
    static SceneObject AtFirstView(SceneObject piece)
    {
        piece.LocalPosition += FirstView * Vector3.UnitX;
        return piece;
    }

    static AppleAccountant Accountant() => new()
    {
        m_Logic = { m_Cost = 5, m_CostModelName = Model.Coin },
        m_PosCostBubble = new(-1.9f, 2.9f, -0.5f),
        m_CostBubleIsOnLeft = true, // a narrow window ends just beside him
    };
}
