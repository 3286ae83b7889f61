/*
 * Builds one tree as a root that carries AppleTree, with a child for each age: Buyable,
 * Constructing, InBox and Opened, besides the gauge and the clouds of unwrapping. It only puts the
 * parts together; which age shows is not decided here. Touches reach the pictures through
 * delegates, so the Sway or ParticleSystem a button calls must be the same instance that sits in
 * the tree. Animator clips find their parts by path, so those names must match as well.
 */
using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Core.Gauge;
using Quillfen.Tallyvale.Core.UI;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>An apple tree in all its ages: in a pot, in its bed, in a gift box and grown up. All stand around the same foot.</summary>
static class ForestTree
{
    const string Art = ForestDecor.Art;

    /// <summary>How large apples are, and how far the middle of a ripe one hangs below its twig.</summary>
    const float AppleScale = 0.9f, StalkLength = 0.38f;

    /// <param name="place">Its picture names the kind of tree; its scale is that of the grown one.</param>
    /// <param name="twigs">Where stalks hang in a crown of scale 1, as x and y.</param>
    public static SceneObject Build(Placement place, float[][] twigs)
    {
        // Offered counts from 1 for the trees and the key from 0, so the third tree offered is
        // Tree2. Object and m_KeyNameForLD share this key.
        var key = $"Tree{place.Offered - 1}";
        return new(key)
        {
            new AppleTree { m_KeyNameForLD = key, m_PosCostBubble = new(1, 3.6f, -0.5f) },
            Pot(place.Picture),
            Bed(place.Picture),
            new SceneObject("Jauge", 0.2f, 3, -0.5f, scale: 0.62f) { new AutoGauge() },
            Gift(place.Picture),
            Grown(place.Picture, place.Scale, twigs),
            Unwrapping(place.Picture),
        };
    }

    static SceneObject Pot(string kind)
    {
        // Made ahead of the tree of objects because two places need it: the button pushes it, and
        // the pot is moved by it.
        var sway = new Sway { Bend = 1.5f };
        return new("Buyable")
        {
            new ButClickOnMe { m_TouchDown = sway.Push },
            new BoxCollider(1.8f, 3) { Centre = new(0, 1.4f, 0) },
            new SceneObject("Pot", scale: 1.05f) { new Sprite($"{Art}{kind}-offer"), sway },
        };
    }

    static SceneObject Bed(string kind)
    {
        var sway = new Sway { Bend = 4 };
        // Paths start at Constructing, where the Animator sits. The can is fully tipped from 0.6
        // to 1.9, and the water shows from 0.5 to 2, just around that. The water's resting place,
        // 0.74 and 1.2, is repeated where the object is made below, so change both together. Each
        // track ends as it began, to loop without a jump.
        var work = new Clip(loops: true)
            .Angle("Can", (0, 0), (0.6f, 26), (1.9f, 26), (2.5f, 0), (3, 0))
            .Active("Water", (0, false), (0.5f, true), (2, false))
            .Position("Water", (0, new(0.74f, 1.2f, 0)), (0.5f, new(0.74f, 1.2f, 0)), (0.9f, new(0.7f, 1.05f, 0)), (1.25f, new(0.74f, 1.2f, 0)),
                (1.6f, new(0.7f, 1.05f, 0)), (2, new(0.74f, 1.2f, 0)), (3, new(0.74f, 1.2f, 0)))
            .Position("Mole/Body", (0, default), (0.5f, new(0, -0.2f, 0)), (1, default), (1.5f, new(0, -0.2f, 0)), (2, default), (3, default));
        // The sorting orders run from 0 to 6 across the children: the sprout stands between back
        // and front of the bed, the mole behind its earth, and water and can before them all.
        return new("Constructing")
        {
            new ButClickOnMe { m_TouchDown = sway.Push },
            new BoxCollider(3.4f, 2.4f) { Centre = new(0, 0.9f, 0) },
            new ApAnimationSound(),
            new Animator(new AnimatorState("Work", work)),
            new SceneObject("Back") { Picture("planting-back", 0) },
            new SceneObject("Sprout", 0, 0.34f, scale: 1.1f)
            {
                Picture("planting-sprout-1", 1),
                new Sapling($"{Art}planting-sprout-1", $"{Art}planting-sprout-2", $"{Art}{kind}-sapling"),
                sway,
            },
            new SceneObject("Front") { Picture("planting-front", 2) },
            new SceneObject("Mole", 2.3f, -0.15f, scale: 0.72f)
            {
                Picture("planting-mole#earth", 4),
                new SceneObject("Body") { Picture("planting-mole#mole", 3) },
            },
            new SceneObject("Water", 0.74f, 1.2f, active: false) { Picture("planting-water", 5) },
            new SceneObject("Can", 1.5f, 1.55f, scale: 0.85f) { Picture("planting-can", 6) },
        };
    }

    // It rocks as if the tree wanted to get out.
    static SceneObject Gift(string kind) => new("InBox")
    {
        new ButClickOnMe { isFree = true },
        new BoxCollider(3, 3.6f) { Centre = new(0, 1.7f, 0) },
        new Animator(new AnimatorState("Rock", new Clip(loops: true)
            .Angle("Box", (0, 0), (0.15f, 3), (0.35f, -3), (0.55f, 3), (0.75f, -2), (0.95f, 0), (1.8f, 0)))),
        new SceneObject("Box") { Picture($"{kind}-gift", 0) },
    };

    /// <summary>
    /// Only this age uses the scale of the place. Twigs are not below the scaled Tree, so their
    /// points are multiplied by hand, while the stalk is taken off unscaled, since apples are
    /// equally large on every tree. At scale 1.2 a twig at 1, 2 ends up at 1.2, 2.02.
    /// </summary>
    static SceneObject Grown(string kind, float scale, float[][] twigs)
    {
        // The first kind takes its pictures from another folder and without its number:
        // forest/apple-tree-trunk, against stages/forest/apple-tree-5-trunk for the fifth.
        var pictures = kind == "apple-tree-1" ? "forest/apple-tree" : Art + kind;
        var sway = new Sway { Shift = 0.045f };
        // Silent until a touch calls Play, as PlayOnEnable is off. The with expression makes a
        // copy, so the shared settings stay as they are.
        var shaken = new ParticleSystem(leaves with { Burst = 5, Speed = new(0.6f, 1.6f) }) { PlayOnEnable = false, SortingOrder = 2 };
        // The cast lets C# join the two methods into one delegate; a touch then pushes the crown
        // first and sheds leaves second.
        return new("Opened")
        {
            new ButClickOnMe { m_TouchDown = (Action)sway.Push + shaken.Play },
            // Behind its apples, and behind whatever a neighbour has to offer.
            new CapsuleCollider(4.6f * scale, 3.4f * scale) { Centre = new(0, 3.7f * scale, 0.05f) },
            new SceneObject("Tree", scale: scale)
            {
                new SceneObject("Trunk", z: 0.05f) { new Sprite($"{pictures}-trunk") },
                kind == "apple-tree-5" ? [Swing()] : Array.Empty<SceneObject>(),
                new SceneObject("Crown") { new Sprite($"{pictures}-crown") { SortingOrder = 1 }, sway },
                new SceneObject("Leaves", y: 3.2f) { new ParticleSystem(leaves with { Rate = 0.2f, Loops = true }) { SortingOrder = 2 } },
                new SceneObject("ShakenLeaves", y: 3.4f) { shaken },
            },
            twigs.Select(twig => new SceneObject("Twig", twig[0] * scale, twig[1] * scale - StalkLength, scale: AppleScale) { new AppleSpot() }),
        };
    }

    /// <summary>
    /// Hangs inside Tree, so its place and size follow the tree's scale.
    /// </summary>
    static SceneObject Swing() => new("Swing", 1.9f, 2.04f) { Picture("decor-swing", 0), new Sway { Bend = -8 } };

    // The lid flies off, and the tree stands there when the clouds have gone.
    static SceneObject Unwrapping(string kind) => new("Clouds", y: 2.5f, z: GiftClouds.Depth)
    {
        GiftClouds.Puffs(),
        new SceneObject("Leaves", z: -0.01f)
        {
            new ParticleSystem(leaves with { Burst = 16, Direction = new(0, 180), Speed = new(2, 5), Gravity = 5, Lifetime = new(1, 1.5f) }) { PlayOnEnable = false },
        },
        new SceneObject("Lid", y: -2.5f, z: -0.02f)
        {
            new ParticleSystem(new()
            {
                Pictures = [$"{Art}{kind}-gift#lid"], Burst = 1, Direction = new(80, 100), Speed = 10, Gravity = 12, Spin = new(-30, 30), Lifetime = 0.7f,
            }) { PlayOnEnable = false },
        },
    };

    static Sprite Picture(string name, int order) => new(Art + name) { SortingOrder = order };

    /// <summary>
    /// Common ground for the steady fall, the shaken leaves and the burst at unwrapping, which each
    /// replace some values in a copy. The copies share the Pictures array, so changing its elements
    /// would change all three. A leaf that lives 2.4 begins to fade at 1.8, three quarters of its
    /// life.
    /// </summary>
    static readonly ParticleSettings leaves = new()
    {
        Pictures = [$"{Art}leaf-1", $"{Art}leaf-2"],
        Reach = new(1.7f, 0.6f),
        Direction = new(-75, -25),
        Speed = new(0.5f, 0.9f),
        Gravity = 0.25f,
        Angle = new(0, 360),
        Spin = new(-140, 140),
        Lifetime = new(2.4f, 3),
        AlphaOverLife = new((0, 0), (0.1f, 1), (0.75f, 1), (1, 0)),
    };
}
