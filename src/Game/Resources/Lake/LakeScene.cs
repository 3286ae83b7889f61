/*
 * Puts the lake together from its backdrop, its parallax strips and the places in its table.
 * Entries whose Offered is 0 become scenery through LakeDecor, those above 0 become fishermen
 * through LakeFisherman, and the landscape sets both in place. FishStage looks for its
 * FishGeneratorManager below itself when it starts, so the manager has to stay in this tree.
 */
using Quillfen.Tallyvale.Core.Parallax;
using static Quillfen.Tallyvale.Scenes.LakeDecor;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>The lake before the mountains: four jetties in the first view, four boats further on.</summary>
public static class LakeScene
{
    /// <summary>
    /// Given to the four strips of water only.
    /// </summary>
    const float StripWidth = 18;

    public static SceneObject Build(Resources resources)
    {
        // Far enough to both sides for a narrow window to show the first and the last fisherman whole.
        var geometry = new ParallaxMgr { m_CamXMin = -0.6f, m_CamXMax = 5.3f, XDepassementMax = 0.5f };
        // The landscape and the tree below share this one geometry, so a limit changed above
        // reaches both.
        var land = new Landscape(geometry, firstView: 0);
        // Read twice below, once for the scenery and once for the fishermen; an entry with a
        // negative Offered would appear in neither.
        var places = resources.Table<Placement[]>("stages/lake");
        return new("FishStage", y: GameScreen.OutOfSight)
        {
            geometry,
            new FishStage(),
            new WayBack(),
            Landscape.Background(),
            BeeSwarm.Build(),
            land.Layer(Art + "lake-1-sky", motion: 10, order: 10),
            land.Layer(Art + "lake-2-mountains", motion: 9.4f, order: 9.4f),
            land.Layer(Art + "lake-3-shore", motion: 8.4f, order: 8.4f),
            Waves(land.Layer(Art + "lake-4-water-1", motion: 7.6f, order: 8.3f, StripWidth), swing: 0.25f, seconds: 8),
            Waves(land.Layer(Art + "lake-4-water-2", motion: 5.6f, order: 8.2f, StripWidth), swing: -0.25f, seconds: 7),
            Waves(land.Layer(Art + "lake-4-water-3", motion: 3.6f, order: 8.1f, StripWidth), swing: 0.25f, seconds: 6),
            Waves(land.Layer(Art + "lake-4-water-4", motion: 2, order: 8, StripWidth), swing: -0.25f, seconds: 5),
            land.Layer(Art + "lake-5-reeds", motion: -1.6f, order: -1.6f),
            places.Where(static place => place.Offered == 0).Select(place => land.Piece(place, LakeDecor.Build(place.Picture))),
            new SceneObject("Fishermen")
            {
                new FishGeneratorManager(),
                places.Where(static place => place.Offered > 0).Select(place => land.Piece(place, LakeFisherman.Build(place))),
            },
        };
    }

    /// <summary>Lets a strip of water sway sideways, and a little up and down.</summary>
    static SceneObject Waves(SceneObject strip, float swing, float seconds)
    {
        // One clip moves all parts of the strip and finds them by name, so the names within a
        // strip must differ. Each part swings about the place it has now and ends where it began,
        // which closes the loop.
        var sway = new Clip(loops: true);
        // A swing of 0.25 gives 0.25 sideways and 0.02 upwards. A negative one starts at the
        // opposite end, so neighbouring strips sway against each other.
        var way = new Vector3(swing, 0.08f * swing, 0);
        foreach (var part in strip.Children)
            sway.Position(part.Name, (0, part.LocalPosition - way), (seconds / 2, part.LocalPosition + way), (seconds, part.LocalPosition - way));
        // The animator goes on the strip itself, because the tracks name its direct children.
        strip.Add(new Animator(sway));
        return strip;
    }
}
