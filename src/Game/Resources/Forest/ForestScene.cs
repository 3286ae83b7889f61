using Quillfen.Tallyvale.Core.Parallax;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>The apple forest: sky, hills and trees that slide by, with a gate at one end and a tree house at the other.</summary>
public static class ForestScene
{
    const float FirstView = 20;

    public static SceneObject Build(Resources resources)
    {
        // The further a child can pull beyond an end, the further the view swings back: away from the last tree and the accountant.
        var geometry = new ParallaxMgr { m_CamXMin = 10, m_CamXMax = 25, XDepassementMax = 1 };
        var land = new Landscape(geometry, FirstView);
        var places = resources.Table<Placement[]>("stages/forest");
        var twigs = resources.Table<Dictionary<string, float[][]>>("stages/forest-twigs");
        return new("AppleStage", y: GameScreen.OutOfSight)
        {
            geometry,
            new AppleStage { m_CameraMemory = new(FirstView, 0, -20) },
            Landscape.Background(),
            land.Layer("forest/forest-1-sky", motion: 10, order: 10),
            land.Layer("forest/forest-2-hills", motion: 9.4f, order: 9.4f),
            land.Layer("forest/forest-3-trees", motion: 8.4f, order: 8.4f),
            land.Layer("forest/forest-4-ground", motion: 2, order: 8),
            land.Layer("forest/forest-5-grass", motion: -1.6f, order: -1.6f),
            places.Where(static place => place.Offered == 0).Select(place => land.Piece(place, ForestDecor.Build(place.Picture))),
            new SceneObject("Forest")
            {
                new AppleGeneratorManager(),
                places.Where(static place => place.Offered > 0).OrderBy(static place => place.Offered)
                    .Select(place => land.Piece(place with { Scale = 1 }, ForestTree.Build(place, twigs[place.Picture]))),
                ForestTools.Build(land),
            },
        };
    }
}
