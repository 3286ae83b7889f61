using Quillfen.Tallyvale.Core.Gauge;
using Quillfen.Tallyvale.Core.Parallax;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>The apple forest: sky, hills and trees that slide by, with a gate at one end and a tree house at the other.</summary>
public static class ForestScene
{
    const float FirstView = 20;

    public static SceneObject Build(Resources resources)
    {
        var geometry = new ParallaxMgr { m_CamXMin = 10, m_CamXMax = 25 };
        var land = new Landscape(geometry, FirstView);
        return new("AppleStage", y: GameScreen.OutOfSight)
        {
            geometry,
            new AppleStage { m_CameraPosition = new(FirstView, 0, -20) },
            Landscape.Background(),
            land.Layer("forest/forest-1-sky", motion: 10, order: 10),
            land.Layer("forest/forest-2-hills", motion: 9.4f, order: 9.4f),
            land.Layer("forest/forest-3-trees", motion: 8.4f, order: 8.4f),
            land.Layer("forest/forest-4-ground", motion: 2, order: 8),
            land.Layer("forest/forest-5-grass", motion: -1.6f, order: -1.6f),
            (resources.Settings<Placement[]>("stages/forest") ?? []).Select(place => land.Piece(place, place.Offered switch
            {
                0 => new("Picture") { new Sprite($"stages/forest/{place.Picture}") },
                2 => YoungTree(place.Picture),
                _ => Tree(place.Picture),
            })),
        };
    }

    static SceneObject YoungTree(string kind)
    {
        var (tree, gauge) = (Tree(kind), new AutoGauge());
        var bed = Sapling.Bed(gauge);
        tree.Active = false;
        return new("YoungTree") { new Sapling(bed, tree, gauge), bed, tree };
    }

    static SceneObject Tree(string kind)
    {
        var folder = kind == "apple-tree-1" ? "forest/apple-tree" : $"stages/forest/{kind}";
        return new("Tree")
        {
            new SceneObject("Trunk", z: 0.05f) { new Sprite($"{folder}-trunk") },
            new SceneObject("Swing", 1.9f, 2.04f, active: kind == "apple-tree-5") { new Sprite("stages/forest/decor-swing") },
            new SceneObject("Crown") { new Sprite($"{folder}-crown") { SortingOrder = 1 } },
        };
    }
}
