/*
 * Turns a picture name into a scene object, with the motion that belongs to it. Build chooses by
 * name: Still makes one sprite with at most one motion component, and Moving sets a body below an
 * Animator that plays a looping clip. Clips find their target by object name, so Body and Mole
 * must be spelled alike in clip and object. Random paces are drawn once, while the thing is built,
 * and stay with it afterwards.
 */
using Quillfen.Tallyvale.Core.Animation;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>What stands, flutters and shines between the apple trees. None of it can be touched.</summary>
static class ForestDecor
{
    public const string Art = "stages/forest/";

    /// <summary>The thing of this name in the forest's table; what has no life of its own is just its picture.</summary>
    public static SceneObject Build(string name) => name switch
    {
        "decor-daisies" or "decor-lavender" or "decor-tulips" => Still(name, new Sway { Bend = 4 }),
        "decor-sunflowers" or "decor-scarecrow" => Still(name, new Sway { Bend = 2 }),
        "decor-butterfly-1" or "decor-butterfly-2" => Butterfly(name),
        "decor-bird-flying" => FlyingBird(),
        "decor-bird" => Moving(name, new Clip(loops: true).Angle("Body", (0, 0), (2.6f, 0), (2.75f, -28), (2.9f, 0), (3.05f, -28), (3.25f, 0), (4.3f, 0))),
        "decor-hedgehog" => Moving(name, new Clip(loops: true).Angle("Body", (0, 0), (0.3f, -4), (0.6f, 1), (0.9f, -4), (1.2f, 1), (1.5f, -3), (1.9f, 0), (3.7f, 0))),
        "decor-rabbit" => Moving(name, new Clip(loops: true)
            .Position("Body", (0, default), (3, default), (3.2f, new(0, 0.45f, 0)), (3.4f, default), (3.6f, new(0, 0.3f, 0)), (3.8f, default), (5, default))),
        "decor-molehill" => Molehill(),
        "cloud-drifting" => Still(name, new Passing { Speed = Chance.Between(0.1f, 0.16f), Reach = 14 }),
        "sunbeams" => Moving(name, new Clip(loops: true).Alpha("Body", (0, 0.35f), (4, 1), (7, 0.6f), (10, 0.9f), (14, 0.35f))),
        "pollen" => new("Pollen") { new ParticleSystem(pollen) },
        _ => Still(name),
    };

    /// <summary>
    /// The object is named Body because the clips in Build address it so; another name here would
    /// leave them without a target.
    /// </summary>
    static SceneObject Still(string picture, Component? motion = null)
    {
        var thing = new SceneObject("Body") { new Sprite(Art + picture) };
        if (motion != null)
            thing.Add(motion);
        return thing;
    }

    static SceneObject Moving(string picture, Clip life) => Moving(Still(picture), life);

    /// <summary>
    /// The Animator sits on the parent, so the clip moves the body relative to Life, and Life
    /// itself can be placed anywhere in the landscape.
    /// </summary>
    static SceneObject Moving(SceneObject body, Clip life) => new("Life") { new Animator(new AnimatorState("Life", life)), body };

    // Each has a pace of its own, or all would fly in step.
    static SceneObject Butterfly(string name)
    {
        // One beat scales both tracks, which keeps the tilt in time with the path. A beat of 1.5
        // closes the round at 9, where place and angle equal those at 0, so the loop has no jump.
        var beat = Chance.Between(1.1f, 1.6f);
        return Moving(new SceneObject("Body") { new FlipBook($"Forest: {name}", seconds: 0.25f) }, new Clip(loops: true)
            .Position("Body", (0, default), (beat, new(-0.9f, 0.7f, 0)), (2 * beat, new(-1.6f, -0.1f, 0)), (3 * beat, new(-0.4f, -0.5f, 0)),
                (4 * beat, new(0.8f, 0.5f, 0)), (5 * beat, new(1.4f, -0.3f, 0)), (6 * beat, default))
            .Angle("Body", (0, 15), (2 * beat, 0), (3.5f * beat, -35), (5 * beat, -10), (6 * beat, 15)));
    }

    /// <summary>
    /// Two objects share the flight: Passing is on the outer one and Levitator on the inner, so the
    /// bobbing adds to the travel instead of competing for the same position.
    /// </summary>
    static SceneObject FlyingBird() => new("Bird")
    {
        new Passing { Speed = Chance.Between(1.3f, 1.8f), Reach = 24 },
        new SceneObject("Body") { new FlipBook("Forest: decor-bird-flying", seconds: 0.4f), new Levitator { amplitude = 0.35f, speed = 1.3f, useDelay = true } },
    };

    static SceneObject Molehill()
    {
        // Only the height goes to 0 when hidden, so the mole rises and sinks without getting
        // narrower.
        var (hidden, up) = (new Vector3(1, 0, 1), Vector3.One);
        // The last key changes nothing but the length of the loop. If it is drawn as 9, the mole
        // is down from 6.25 to 9 and again from 0 to 3, which makes 5.75 between two visits.
        var molehill = Moving(new SceneObject("Mole", y: 0.4f) { new Sprite($"{Art}decor-mole") { SortingOrder = 1 } }, new Clip(loops: true)
            .Scale("Mole", (0, hidden), (3, hidden), (3.4f, up), (6, up), (6.25f, hidden), (Chance.Between(8, 11), hidden)));
        // Added beside the mole and not below it, or the hill would be flattened along with it.
        molehill.Add(Still("decor-molehill"));
        return molehill;
    }

    /// <summary>Specks that light up in the sun, all along the forest.</summary>
    static readonly ParticleSettings pollen = new()
    {
        Pictures = [$"{Art}pollen"],
        Loops = true,
        Rate = 12,
        Reach = new(46, 2.2f),
        Direction = new(-10, 50),
        Speed = new(0.15f, 0.45f),
        Size = new(0.55f, 1),
        Lifetime = new(4, 7),
        AlphaOverLife = new((0, 0), (0.25f, 1), (0.5f, 0.45f), (0.75f, 1), (1, 0)),
    };
}
