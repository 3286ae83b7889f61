/*
 * Builds the scene objects for the diamonds of the cave in three forms: set in rock within a
 * constellation, bare, and on the counter. The bare stone is the base of the other two, which look
 * up its Diamond, and for the rock its "Rock" child, and add to them. Places and corners are fixed
 * tables; from them come the positions and the lines of light that run from one diamond to the
 * next. Glow, beam, explosion and the like are inactive children with an animator of their own,
 * and the Diamond keeps a reference to each so that it can be started later.
 */
using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Scenes.CaveScene;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>The diamonds with their rocks and lights. The constellation of N has N diamonds of the kind with N corners.</summary>
static class DiamondTemplates
{
    /// <summary>
    /// Kinds run from 1 to 6, one for each row of places, and row kind - 1 holds exactly kind
    /// positions; a new kind needs its row as well.
    /// </summary>
    public const int Kinds = 6;

    const float BeamSeconds = 0.6f, BurstSeconds = 1.2f;
    /// <summary>
    /// The camera stands at a negative z, so a larger depth lies farther back: glow, figure, line,
    /// rays, rock, then the stone at 0, with bursts in front of it.
    /// </summary>
    const float GlowDepth = 0.08f, FigureDepth = 0.07f, LineDepth = 0.06f, RaysDepth = 0.05f, RockDepth = 0.04f, BurstDepth = -0.5f;

    /// <summary>From the middle of each constellation, in the order in which its diamonds are bought.</summary>
    static readonly Vector2[][] places =
    [
        [new(0, 1.42f)],
        [new(-1.35f, -0.95f), new(1.3f, -0.62f)],
        [new(-1.85f, -1.3f), new(0, 1.72f), new(1.94f, -1.16f)],
        [new(0.04f, 1.8f), new(1.38f, 0.39f), new(0.17f, -1.68f), new(-1.25f, 0.47f)],
        [new(-1.59f, -1.42f), new(-1.72f, 0.26f), new(0.04f, 1.68f), new(1.72f, 0.21f), new(1.59f, -1.42f)],
        [new(-2.7f, -0.08f), new(-1.03f, 1.1f), new(0.9f, 0.16f), new(2.46f, 1.27f), new(2.62f, -1.07f), new(-0.82f, -1.07f)],
    ];

    /// <summary>Where the line of light from a diamond turns a corner: at the stalk of the cherries, and at the tail of the fish.</summary>
    static readonly Dictionary<(int Kind, int Index), Vector2> corners = new()
    {
        [(2, 0)] = new(0.3f, 1.75f),
        [(2, 1)] = new(0.3f, 1.75f),
        [(6, 4)] = new(0.9f, 0.16f),
    };

    public static SceneObject Constellation(int kind, Vector2 middle)
    {
        // The list is made at once because it is read twice, for the components and for the
        // children; a lazy query would build a second set of diamonds.
        var diamonds = Enumerable.Range(0, kind).Select(index => InRock(kind, index)).ToList();
        var figure = new Sprite($"{Art}diamond-figure-{kind}") { Alpha = 0 };
        return new($"Constellation{kind}", middle.X, middle.Y, active: false)
        {
            new DiamondConstellation { diamonds = diamonds.ConvertAll(static one => one.Get<Diamond>()!), figure = figure },
            new SceneObject("Figure", z: FigureDepth) { figure },
            diamonds,
        };
    }

    /// <summary>The bare stone; whoever holds it decides its size.</summary>
    public static SceneObject Loose(int kind)
    {
        var diamond = new Diamond
        {
            unachieved = new($"{Art}diamond-place-{kind}"),
            achieved = new($"{Art}diamond-kind-{kind}"),
            pulsion = new() { reactivateOnEnable = true },
            resetOriginalSize = false,
            respectOriginalSize = true,
        };
        // InRock finds the child by the name "Rock", and the pulsion copies the achieved picture,
        // so both sprites show the same stone.
        return new($"Diamond{kind}")
        {
            diamond,
            new SceneObject("Rock")
            {
                new SceneObject("Unachieved") { diamond.unachieved },
                new SceneObject("Achieved") { diamond.achieved },
                new SceneObject("Pulsion", active: false) { new Sprite(diamond.achieved.Picture) { Alpha = 0 }, diamond.pulsion },
            },
        };
    }

    /// <summary>Dim until the first of its kind is won.</summary>
    public static SceneObject OnCounter(int kind)
    {
        var thing = Loose(kind);
        var diamond = thing.Get<Diamond>()!;
        (diamond.animatePulsion, diamond.unachievedAlphaMin, diamond.unachievedAlphaMax) = (true, 0.15f, 0.5f);
        // Depths add up through the parents: the sparks lie at -0.5 within an effect that is
        // itself at -0.5, so at -1 from the stone.
        diamond.explosion = Effect(thing, "Explosion", BurstDepth, BurstSeconds, lasts: false, null, Sparks(speed: 0.6f));
        return thing;
    }

    static SceneObject InRock(int kind, int index)
    {
        var thing = Loose(kind);
        var (diamond, rock) = (thing.Get<Diamond>()!, thing.Child("Rock"));
        thing.LocalPosition = new(places[kind - 1][index], 0);
        thing.Add(new Touchable());
        thing.Add(new CircleCollider(0.75f));

        // Only the rock grows for the single diamond; the collider and the explosions hang on the
        // outer object and keep their size.
        if (kind == 1)
            rock.LocalScale = new(1.4f, 1.4f, 1);
        // Three rock pictures take turns: indices 0 to 5 give 1, 2, 3, 1, 2, 3.
        rock.Add(Picture(kind == 1 ? "diamond-rock-last" : $"diamond-rock-{index % 3 + 1}", z: RockDepth));
        rock.Add(diamond.promise = new("Promise", active: false) { new Animator(Beckon()), Picture($"diamond-next-{kind}", name: "Light") });

        diamond.glow = Effect(rock, "Glow", GlowDepth, 0, lasts: true, Breathe(), Picture($"diamond-glow-{kind}", name: "Light"));
        diamond.shining = Effect(rock, "Shining", -0.01f, 0, lasts: true, null, new SceneObject("Twinkles") { new FlipBook("Diamond: Rock/Shining", seconds: 0.8f) });
        diamond.beam = Beam(rock, Way(kind, index));
        diamond.explosion = Effect(thing, "Explosion", 0, BurstSeconds, lasts: false, Burst(),
            Unlit("win-rays", "Rays", RaysDepth), Unlit("win-beam", "Light", RaysDepth), Sparks(speed: 1));
        diamond.explosionRing = Effect(thing, "ExplosionRing", BurstDepth, BurstSeconds, lasts: false, Rings(), Unlit("win-ring", "First"), Unlit("win-ring", "Second"));
        return thing;
    }

    /// <summary>The points of the line from a diamond to the next, as seen from it; the last leads back to the first.</summary>
    static Vector2[] Way(int kind, int index)
    {
        // The modulo closes the ring: for kind 3, index 2 leads to index 0. A single diamond would
        // lead to itself, so it gets no points and its beam no legs. For kind 2, index 0, the
        // corner gives (0, 0), (1.65, 2.7), (2.65, 0.33).
        var (from, to) = (places[kind - 1][index], places[kind - 1][(index + 1) % kind]);
        return kind == 1 ? [] : corners.TryGetValue((kind, index), out var corner) ? [default, corner - from, to - from] : [default, to - from];
    }

    /// <summary>A line that grows along a way, with a comet at its head.</summary>
    static DrawnEffect Beam(SceneObject parent, Vector2[] way)
    {
        var (clip, parts) = (new Clip(), new List<SceneObject>());
        foreach (var (i, (from, to)) in way.Zip(way.Skip(1)).Index())
        {
            var length = Vector2.Distance(from, to);
            // The legs share BeamSeconds evenly and run one after another: two legs take 0.01 to
            // 0.3 and 0.31 to 0.6. The added 0.01 keeps the first start apart from the key at 0.
            var (start, end) = (0.01f + BeamSeconds * i / (way.Length - 1), BeamSeconds * (i + 1) / (way.Length - 1));
            var leg = new SceneObject($"{i}", from.X, from.Y) { Picture("win-line", name: "Line"), Unlit("win-comet", "Comet") };
            // Turned this way, the leg's own x axis points at the next point, so stretching the
            // line and moving the comet need x alone.
            leg.LocalAngles = new(0, 0, float.RadiansToDegrees(MathF.Atan2(to.Y - from.Y, to.X - from.X)));
            leg.Child("Line").LocalScale = new(0, 1, 1);
            parts.Add(leg);
            // The paths must match the names given to the leg and its children. Line scale and
            // comet travel both end at length, so the line meets the comet only if its picture is
            // one unit long.
            clip.Scale($"{i}/Line", (0, new(0, 1, 1)), (start, new(0, 1, 1)), (end, new(length, 1, 1)))
                .Position($"{i}/Comet", (0, default), (start, default), (end, new(length, 0, 0)))
                .Alpha($"{i}/Comet", (0, 0), (start, 0), (start + 0.05f, 1), (end, 1), (end + 0.1f, 0));
        }
        return Effect(parent, "Beam", LineDepth, BeamSeconds, lasts: true, clip, [.. parts]);
    }

    static DrawnEffect Effect(SceneObject parent, string name, float z, float lifetime, bool lasts, Clip? clip, params SceneObject[] parts)
    {
        var effect = new DrawnEffect(lifetime, lasts);
        // Animator and parts share one object, since the clips name the parts by their path below
        // it.
        parent.Add(new SceneObject(name, z: z, active: false) { effect, new Animator(clip ?? new()), parts });
        return effect;
    }

    /// <summary>A light that its clip brings out.</summary>
    static SceneObject Unlit(string picture, string name, float z = 0) => new(name, z: z) { new Sprite(Art + picture) { Alpha = 0 } };

    /// <summary>
    /// First and last keys are equal, so the loop closes without a jump.
    /// </summary>
    static Clip Beckon() => new Clip(loops: true)
        .Alpha("Light", (0, 0.45f), (0.8f, 1), (1.6f, 0.45f))
        .Scale("Light", (0, new(0.94f)), (0.8f, new(1.04f)), (1.6f, new(0.94f)));

    static Clip Breathe() => new Clip(loops: true).Alpha("Light", (0, 0.7f), (1.4f, 1), (2.8f, 0.7f));

    static Clip Burst() => new Clip()
        .Scale("Rays", (0, new(0.3f)), (0.4f, new(0.9f)), (BurstSeconds, Vector3.One))
        .Angle("Rays", (0, 0), (BurstSeconds, -35))
        .Alpha("Rays", (0, 1), (0.6f, 1), (BurstSeconds, 0))
        .Scale("Light", (0, new(0.2f, 1, 1)), (0.25f, Vector3.One))
        .Alpha("Light", (0, 1), (0.7f, 1), (BurstSeconds, 0));

    /// <summary>
    /// The second ring repeats the first 0.2 seconds later, hidden until then; its keys at 0.19 and
    /// 0.2 make it appear at a stroke instead of fading in. Both are gone by 1.1, within
    /// BurstSeconds.
    /// </summary>
    static Clip Rings() => new Clip()
        .Scale("First", (0, new(0.2f)), (0.3f, new(1.1f)), (0.9f, new(2)))
        .Alpha("First", (0, 1), (0.3f, 1), (0.9f, 0))
        .Scale("Second", (0, new(0.2f)), (0.2f, new(0.2f)), (0.5f, new(1.1f)), (1.1f, new(2)))
        .Alpha("Second", (0, 0), (0.19f, 0), (0.2f, 1), (0.5f, 1), (1.1f, 0));

    /// <summary>
    /// The factor changes the launch speed alone: 1 gives 1.6 to 4, 0.6 gives 0.96 to 2.4.
    /// </summary>
    static SceneObject Sparks(float speed) => new("Sparks", z: BurstDepth)
    {
        new ParticleSystem(new()
        {
            Pictures = [.. Enumerable.Range(1, 5).Select(static i => $"{Art}win-spark-{i}")],
            Burst = 26,
            Speed = new(1.6f * speed, 4 * speed),
            Spin = new(-300, 300),
            Gravity = 2,
            Lifetime = new(0.7f, 1.1f),
        }),
    };
}
