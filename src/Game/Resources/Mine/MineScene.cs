using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>The gold mine: a house on a meadow, and below it one column of rock through which a shaft leads from level to level.</summary>
public static class MineScene
{
    internal const string Art = "underground/mine/";

    /// <summary>Where the shaft runs through everything.</summary>
    internal const float ShaftX = -3.5f;

    public static SceneObject Build() => new("GoldStage", y: GameScreen.OutOfSight)
    {
        new GoldStage { subStagePrefab = new("GoldSubStage", static _ => MineLevel.Build()) },
        new GoldGenerationProgression(),
        Entrance(),
        Door(),
        MineLevel.Build(),
    };

    /// <summary>A picture of the mine that just stands there.</summary>
    internal static SceneObject Still(string picture, float x, float y, float z, float scale = 1, Colour? tint = null) =>
        new(picture, x, y, z, scale: scale) { new Sprite(Art + picture) { Colour = tint ?? Colour.White } };

    /// <summary>A track from its left end out of the widest window.</summary>
    internal static SceneObject Track(float x, float y, float scale) => new("Track", x, y, 0.6f, scale: scale)
    {
        Enumerable.Range(0, (int)((13 - x) / scale / 2.4f) + 1).Select(static i => Still(i == 0 ? "mine-rails-end" : "mine-rails", 2.4f * i, 0, 0)),
    };

    static SceneObject Entrance() => new("Entrance", y: GoldStage.subStageOffsetY)
    {
        // PERF: hidden by the sky. Large pictures get their pixels only near the view, and the first level comes up too fast for that.
        Still("mine-1-wall", 0, 0, 3),
        Still("mine-3-bank", 0, 0, 3),

        Still("mine-2-rock", 0, 0, 2),
        Still("mine-entrance-1-sky", 0, 0, 1.9f),
        Still("mine-entrance-2-hills", 0, 0, 1.8f),
        Still("mine-entrance-3-ground", 0, 0, 1.7f),
        Still("burrow-mole", 3.9f, -3.75f, 1.5f),
        Still("burrow-ants", -7, -3.25f, 1.5f),
        Still("fossil-snail", -0.3f, -4, 1.5f, 0.7f, Colour.FromHex("E8C0B0")),
        Still("fossil-fish", 7.5f, -4.3f, 1.5f, 0.7f, Colour.FromHex("E8C0B0")),
        Still("mine-entrance-house", ShaftX, -1.78f, 1, 0.86f),
        new SceneObject("Winch", ShaftX, 1.97f, 0.9f, scale: 0.86f) { new Sprite(Art + "mine-entrance-wheel"), new Wheel(-30) },
        Track(0.55f, -1.52f, 0.8f),
        Still("mine-cart", 3.1f, -1.52f, 0.5f, 0.8f),
    };

    // It twinkles and rattles until somebody opens it. The whole front of the house takes the tap.
    static SceneObject Door()
    {
        var leaf = new Animator(
            new AnimatorState("Closed", new Clip(loops: true)
                .Angle("Leaf", (0, 0), (0.1f, 3), (0.2f, -3), (0.3f, 2), (0.4f, 0), (2.4f, 0))
                .Scale("gold-glint", (0, default), (0.3f, Vector3.One), (0.8f, default), (2.4f, default)), StateChange.On("Open", "Open")),
            new AnimatorState("Open", new Clip().Picture("Leaf", (0, Art + "mine-entrance-door-open")).Angle("Leaf", (0, 0)).Active("gold-glint", (0, false))));
        return new("GoldDoor", ShaftX, GoldStage.subStageOffsetY - 1.78f, 0.8f, scale: 0.86f)
        {
            new SceneObject("Door")
            {
                new Touchable { m_TouchUp = () => leaf.SetTrigger("Open") },
                new BoxCollider(4.2f, 6.8f) { Centre = new(0, -0.4f, 0) }, // with the ladder below it
                leaf,
                new SceneObject("Leaf") { new Sprite(Art + "mine-entrance-door") },
                Still("gold-glint", 0.5f, 1.1f, -0.1f),
            },
        };
    }
}
