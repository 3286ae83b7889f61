/*
 * Builds the scenery of the lake, one piece for each picture name in the table. Apart from the
 * windmill, whose sails hang on a Wheel, the pieces are a "Life" object with an Animator that
 * loops one clip over its child parts. The clips find the parts by name, so a part that is renamed
 * needs its tracks renamed too. Random times are drawn once, while a piece is built, and then hold
 * for as long as it lives.
 */
using Quillfen.Tallyvale.Core.Animation;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>What swims, turns and glitters around the fishermen. None of it can be touched.</summary>
static class LakeDecor
{
    /// <summary>
    /// LakeFisherman and LakeScene take their lake pictures from this folder as well.
    /// </summary>
    public const string Art = "stages/lake/";

    /// <summary>The thing of this name in the lake's table.</summary>
    public static SceneObject Build(string name) => name switch
    {
        "windmill" => new("Windmill", z: -0.05f)
        {
            new Sprite(Art + name),
            new SceneObject("Sails", y: 1.96f) { new Sprite(Art + "windmill-sails"), new Wheel(-12) },
        },
        "lighthouse" => Alive(new Clip(loops: true)
                .Scale("Beam", (0, Vector3.One), (4, new(-1, 1, 1)), (8, Vector3.One))
                .Alpha("Beam", (0, 0.8f), (2, 0.1f), (4, 0.8f), (6, 0.1f), (8, 0.8f)),
            Part("Beam", "lighthouse-beam", y: 3.25f, z: -0.15f), Part("Tower", name, z: -0.16f)),
        // It stays below the sun, but lies on the water.
        "lake-glitter" => Alive(new Clip(loops: true).Alpha("Body", (0, 1), (0.7f, 0.55f), (1.1f, 0.9f), (1.9f, 0.45f), (2.6f, 1)), Part("Body", name, z: -1.85f)),
        "decor-ducks" => Alive(new Clip(loops: true)
                .Position("Body", (0, new(-0.8f, 0, 0)), (9, new(0.8f, 0.05f, 0)), (18, new(-0.8f, 0, 0)))
                .Scale("Body", (0, Vector3.One), (8.8f, Vector3.One), (9.2f, new(-1, 1, 1)), (17.6f, new(-1, 1, 1)), (18, Vector3.One)),
            Part("Body", name)),
        "decor-frog" => Alive(new Clip(loops: true).Scale("Body", (0, Vector3.One), (3, Vector3.One), (3.2f, new(1.04f, 1.14f, 1)), (3.4f, Vector3.One),
            (3.6f, new(1.04f, 1.14f, 1)), (3.8f, Vector3.One)), Part("Body", name)),
        "decor-heron" => Alive(new Clip(loops: true).Angle("Body", (0, 0), (5, 0), (5.5f, -14), (6.2f, -14), (6.8f, 0)), Part("Body", name)),
        "dragonfly-1" or "dragonfly-2" => Dragonfly(name),
        "fish-jump-1" or "fish-jump-2" => JumpingFish(name),
        _ => throw new InvalidDataException($"The lake has no \"{name}\"."),
    };

    static SceneObject Part(string name, string picture, float x = 0, float y = 0, float z = 0, float scale = 1) =>
        Sprite.Still(name, Art + picture, x, y, z, scale);

    /// <summary>
    /// The animator sits on the parent, so a track called "Body" means the direct child of that
    /// name.
    /// </summary>
    static SceneObject Alive(Clip life, params SceneObject[] parts) => new("Life") { new Animator(life), parts };

    // It darts, and stands still in the air.
    static SceneObject Dragonfly(string name)
    {
        // Drawn for each dragonfly, so that two of them seldom dart in step. A beat of 1.5 puts
        // the keys at 0, 1.5, 1.9, 3, 3.4, 4.5 and 7.5 seconds.
        var beat = Chance.Between(1.2f, 1.8f);
        Vector3 second = new(1.8f, 0.7f, 0), third = new(3, -0.1f, 0);
        // Two neighbouring keys with the same place make a pause. A dart takes 0.4 seconds, the
        // way home two beats, and the last key equals the first so that the loop closes without a
        // jump.
        return Alive(new Clip(loops: true).Position("Body", (0, default), (beat, default), (beat + 0.4f, second), (2 * beat, second), (2 * beat + 0.4f, third),
                (3 * beat, third), (5 * beat, default)),
            new SceneObject("Body") { new FlipBook($"Lake: {name}", seconds: 1 / 6f) });
    }

    static SceneObject JumpingFish(string name)
    {
        // The latest leap, at 9, has its last splash gone at 9 + 0.8 + 0.3 = 10.1 seconds, still
        // inside the clip of 11.
        var leap = Chance.Between(2, 9);
        var (top, dive) = (leap + 0.4f, leap + 0.8f);
        // The fish is hidden from the dive until the next leap, so nobody sees it return to its
        // start. The second splash lies at x 1.8, where the fish comes down, and shows 0.05
        // seconds before it lands.
        return Alive(new Clip(length: 11, loops: true)
                .Active("Fish", (0, false), (leap, true), (dive, false))
                .Position("Fish", (0, default), (leap, default), (top, new(0.9f, 1.1f, 0)), (dive, new(1.8f, 0, 0)))
                .Angle("Fish", (0, 45), (leap, 45), (dive, -60))
                .Active("Out", (0, false), (leap, true), (leap + 0.3f, false))
                .Active("In", (0, false), (dive - 0.05f, true), (dive + 0.3f, false)),
            Part("Fish", name), Part("Out", "splash", z: -0.01f, scale: 0.6f), Part("In", "splash", x: 1.8f, z: -0.01f, scale: 0.6f));
    }
}
