/*
 * Builds a place on the lake: the jetty or boat, and on it one object with the three looks of its
 * fisherman, Buyable, InBox and Opened. Fisherman makes the line once and gives it both to the
 * FishGeneratorFisherman and to Figure, so that both hold the same float. Figure hangs pictures
 * from neck, shoulder, grip and tip, and Poses moves them through clips that know them by path.
 * Measures inside the figure are unscaled; Size turns them into those of the place, and mixing the
 * two would part the line from the water.
 */
using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Core.Gauge;
using Quillfen.Tallyvale.Core.UI;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>A jetty or a boat, and on it its fisherman: for sale, wrapped as a gift, or at work. All stand around his feet.</summary>
static class LakeFisherman
{
    const string Lake = LakeDecor.Art, Art = "characters/fishermen/";
    /// <summary>
    /// Offers 1 to 4 get a jetty, the higher ones a boat.
    /// </summary>
    const int Jetties = 4;

    /// <summary>His size beside his place, and how far below his feet the water is.</summary>
    const float Size = 0.9f, Water = -1.3f;

    /// <summary>From the shoulder to the grip, from there to the tip of the straight and the bent rod, and from the water up to the line.</summary>
    static readonly Vector3 grip = new(0.46f, -0.06f, 0), tip = new(1.76f, 1.22f, 0), bentTip = new(2.08f, 0.48f, 0), floatTop = new(0, 0.34f, 0);

    /// <summary>Of the Nubos 1 to 5.</summary>
    static readonly (Vector3 Neck, Vector3 Shoulder)[] figures =
    [
        (new(0, 0.84f, 0), new(0.26f, 0.77f, 0)), (new(0.03f, 1.05f, 0), new(0.28f, 0.98f, 0)), (new(0.04f, 1.26f, 0), new(0.3f, 1.2f, 0)),
        (new(0.04f, 1.47f, 0), new(0.3f, 1.41f, 0)), (new(0.03f, 1.68f, 0), new(0.29f, 1.63f, 0)),
    ];

    /// <summary>Who fishes at each place, in the order of the offers. The tall ones sit in the boats, whose sides would hide the others.</summary>
    static readonly int[] nubos = [2, 1, 3, 2, 4, 5, 3, 4];

    /// <summary>
    /// The number beside each picture is its sorting order: the back lies lowest, the middle above
    /// it, and both ends share the top.
    /// </summary>
    static readonly Template bar = new("FisherBar", static _ => new("Bar")
    {
        new Gauge(),
        new SceneObject("MiniJauge1") { Picture("fisher-bar-back", 0) },
        new SceneObject("MiniJauge3") { Picture("fisher-bar-middle", 1) },
        new SceneObject("MiniJauge2") { Picture("fisher-bar-left", 2) },
        new SceneObject("MiniJauge4") { Picture("fisher-bar-right", 2) },
    });

    /// <summary>
    /// Offers count from 1, but the table of fishermen and their key names count from 0. Offer 5
    /// becomes Fisherman4 and takes nubos[4], which is Nubo 4. Offers outside 1 to 8 would fail at
    /// that lookup.
    /// </summary>
    public static SceneObject Build(Placement place)
    {
        var built = new SceneObject($"Fishrman {place.Offered}") { Fisherman(place.Offered - 1) };
        if (place.Offered <= Jetties)
            built.Add(new SceneObject("Jetty", z: 0.05f) { new Sprite(Lake + place.Picture) });
        else
        {
            // It belongs to the object that holds both the boat and the fisherman, so they rock
            // together.
            built.Add(new Levitator { amplitude = 0.05f, speed = 1.4f, useDelay = true });
            // The camera looks from negative z, so the back at 0.05 lies behind him and the front
            // at -0.05 before him: he sits between the sides.
            built.Add(new SceneObject("Back", z: 0.05f) { new Sprite($"{Lake}{place.Picture}-back") });
            built.Add(new SceneObject("Front", z: -0.05f) { new Sprite($"{Lake}{place.Picture}-front") });
        }
        return built;
    }

    static SceneObject Fisherman(int index)
    {
        // The Nubos are numbered from 1, hence the minus one in the next lookup: place 0 has Nubo
        // 2 and reads figures[1].
        var nubo = nubos[index];
        var (neck, shoulder) = figures[nubo - 1];
        // The line reaches from the tip of the straight rod down to the top of the float. Water is
        // negative, so subtracting it adds the depth: for Nubo 1 that is 0.9 * (0.77 - 0.06 + 1.22
        // - 0.34) + 1.3 = 2.731. The float's picture hangs 0.34 below its own object, which puts
        // that object at the point where the line is tied.
        var line = new FishFXFil
        {
            m_SizeFil = Size * (shoulder + grip + tip - floatTop).Y - Water,
            floatOnLine = new("Float") { At(-floatTop, "Body", Picture("float", 1)) },
        };
        // The fingers made here are hung under "Hint" below, so the component holds the very
        // objects that are in the scene.
        var fisherman = new FishGeneratorFisherman
        {
            m_KeyNameForLD = $"Fisherman{index}",
            m_PosCostBubble = new(0.6f, 3, -0.5f),
            m_FishFXFil = line,
            m_FingerUP = new("characters/hand/hand-up"),
            m_FingerDown = new("characters/hand/hand-down"),
        };
        // The gauge follows the neck, to clear the head of each figure: it hangs at 0.9 * 0.84 +
        // 1.75 = 2.506 for Nubo 1 and at 3.262 for Nubo 5.
        return new(fisherman.m_KeyNameForLD)
        {
            fisherman,
            ForSale(index),
            Look("InBox", Gift(index)),
            Look("Opened", Figure(nubo, line)),
            new SceneObject("Jauge", 0, Size * neck.Y + 1.75f, -0.3f, scale: 0.5f) { new AutoGauge { m_Template = bar } },
            new SceneObject("Hint", 0.2f, 0.7f, -0.6f) { new SceneObject("Up") { fisherman.m_FingerUP }, new SceneObject("Down") { fisherman.m_FingerDown } },
            GiftClouds.Build(y: 1.3f, scale: 0.65f),
        };
    }

    // Only as large as its picture: a tap that misses a bee must not buy him.
    static SceneObject ForSale(int index) => new("Buyable")
    {
        new ButClickOnMe(),
        new BoxCollider(2.6f, 2.1f) { Centre = new(0.1f, 0.9f, 0) },
        new SceneObject("Body") { new Sprite($"{Lake}fisher-offer-{index % 3 + 1}") },
    };

    // A child taps him, his rod, his call or his float: also through the bubble of another, which waits at the edge of the screen.
    static SceneObject Look(string state, SceneObject body) => new(state)
    {
        new ButClickOnMe { isFree = true },
        new BoxCollider(3.9f, 4.8f) { Centre = new(0.75f, 0.8f, -0.7f) },
        body,
    };

    /// <summary>
    /// Four wrappings are dealt in turn, so index 0 and index 4 both get the first. The box shakes
    /// until 0.95 seconds and then rests until the clip starts again at 1.8.
    /// </summary>
    static SceneObject Gift(int index) => new("Gift")
    {
        new Animator(new Clip(loops: true).Angle("Box", (0, 0), (0.15f, 3), (0.35f, -3), (0.55f, 3), (0.75f, -2), (0.95f, 0), (1.8f, 0))),
        new SceneObject("Box") { new Sprite($"{Lake}fisher-gift-{index % 4 + 1}") },
    };

    static SceneObject Figure(int nubo, FishFXFil line)
    {
        var (neck, shoulder) = figures[nubo - 1];
        // This place lies inside the scaled figure, so the depth is divided by Size first: -1.3 /
        // 0.9 is about -1.44, which the scale brings back to -1.3. Its x is that of the straight
        // rod's tip, 0.26 + 0.46 + 1.76 = 2.48 for Nubo 1, so the rings lie under the line.
        var water = new Vector3((shoulder + grip + tip).X, Water / Size, -0.1f);
        // Arm, rod, tip and line hang one from another, so turning the arm carries them all. The
        // float hangs from the figure instead: the arm does not swing it, and the clips reach it
        // as "Float/Body".
        return new("nubo1", scale: Size)
        {
            Poses(nubo, neck),
            new SceneObject("Body") { Picture($"fisher-{nubo}-body", 0) },
            At(neck, "Head", Picture($"fisher-{nubo}-head-idle", 2)),
            At(neck, "chapeaux", null,
                new("casquette") { Picture("fisher-cap", 3) }, new("chapeaupaille") { Picture("fisher-straw-hat", 3) },
                new("bob") { Picture("fisher-bob", 3) }, new("veston") { Picture("fisher-jacket", 1) }),
            At(shoulder, "Arm", Picture("fisher-arm", 5),
                At(grip, "Rod", Picture("fisher-rod", 4),
                    At(tip, "Tip", null, new SceneObject("Line", z: -0.12f) { Picture("fisher-line", 0), line }))),
            line.floatOnLine,
            At(water, "Rings", Picture("float-rings", 0)),
            At(water with { Z = -0.2f }, "Splash", new(Lake + "splash")),
            At(neck + new Vector3(1.75f, 1.75f, -0.4f), "Call", Picture("fisher-call", 0)),
            At(neck + new Vector3(0.45f, 0.5f, -0.1f), "Bubbles", Picture("sleep-bubbles", 0)),
        };
    }

    static Animator Poses(int nubo, Vector3 neck)
    {
        // The head rises by 0.06 at a bite and sinks by 0.04 in sleep. Pose gives the same keys to
        // the hats, which would otherwise come off the head.
        var (up, down) = (neck + new Vector3(0, 0.06f, 0), neck - new Vector3(0, 0.04f, 0));
        // The first name is the state, the one given to Pose picks the face: "camord" shows
        // "bite", "attrape" shows "catch" and "dort" shows "sleep". Each state also sets the arm's
        // angle and the strength of the rings itself, or those of the state before would remain.
        return new(
            new AnimatorState("idle", Pose("idle", hat: 0, loops: true, neck: (0, neck))
                .Angle("Arm", (0, -1), (1.5f, 1), (3, -1))
                .Scale("Rings", (0, new(0.6f, 0.6f, 1)), (3, Vector3.One)).Alpha("Rings", (0, 0), (0.6f, 1), (3, 0))),
            new AnimatorState("camord", Pose("bite", hat: 8, loops: true, (0, neck), (0.2f, up), (0.4f, neck))
                .Angle("Arm", (0, -3), (0.1f, 3), (0.2f, -3), (0.3f, 3), (0.4f, -3))
                .Scale("Call", (0, new(0.72f, 0.72f, 1)), (0.2f, new(0.82f, 0.82f, 1)), (0.4f, new(0.72f, 0.72f, 1)))
                .Scale("Rings", (0, new(0.7f, 0.7f, 1)), (0.4f, new(1.4f, 1.4f, 1))).Alpha("Rings", (0, 1), (0.4f, 0.2f))),
            new AnimatorState("attrape", Pose("catch", hat: 6, loops: false, neck: (0, neck))
                .Angle("Arm", (0, 0), (0.2f, 24), (0.8f, 24), (1.6f, 0))
                .Scale("Splash", (0, new(0.4f, 0.2f, 1)), (0.25f, Vector3.One)).Alpha("Splash", (0, 1), (0.3f, 1), (0.6f, 0)).Alpha("Rings", (0, 1), (0.6f, 0))),
            new AnimatorState("dort", Pose("sleep", hat: -8, loops: true, (0, neck), (1.5f, down), (3, neck))
                .Angle("Arm", (0, -14))
                .Scale("Bubbles", (0, new(0.5f, 0.5f, 1)), (3, new(1.3f, 1.3f, 1))).Alpha("Bubbles", (0, 0), (1, 1), (2.4f, 1), (3, 0)).Alpha("Rings", (0, 0))))
        {
            // Any state can be reached from any other. Two triggers are not called like their
            // states: "GoIdle" leads to "idle" and "Sleep" to "dort". The catch plays once, and
            // only these triggers are listed to lead out of it.
            Anywhere = [StateChange.On("GoIdle", "idle"), StateChange.On("camord", "camord"), StateChange.On("attrape", "attrape"), StateChange.On("Sleep", "dort")],
        };

        // What every pose must set, since a clip leaves alone what it does not name.
        Clip Pose(string face, float hat, bool loops, params (float, Vector3)[] neck)
        {
            // A bite changes the rod's picture and the place of its tip together, since the line
            // hangs from the tip and would start in empty air beside a bent rod.
            var bites = face == "bite";
            return new Clip(loops: loops)
                .Picture("Head", (0, $"{Art}fisher-{nubo}-head-{face}")).Position("Head", neck).Position("chapeaux", neck)
                .Angle("chapeaux/casquette", (0, hat)).Angle("chapeaux/chapeaupaille", (0, hat)).Angle("chapeaux/bob", (0, hat))
                .Picture("Arm/Rod", (0, Art + (bites ? "fisher-rod-bent" : "fisher-rod"))).Position("Arm/Rod/Tip", (0, bites ? bentTip : tip))
                .Picture("Float/Body", (0, Art + (bites ? "float-dip" : "float")))
                .Active("Call", (0, bites)).Active("Splash", (0, face == "catch")).Active("Bubbles", (0, face == "sleep"));
        }
    }

    /// <summary>
    /// Without a picture the object is only a joint that others hang from, as for the hats and the
    /// tip of the rod.
    /// </summary>
    static SceneObject At(Vector3 place, string name, Sprite? picture, params SceneObject[] parts)
    {
        var thing = new SceneObject(name, place.X, place.Y, place.Z) { parts };
        if (picture != null)
            thing.Add(picture);
        return thing;
    }

    /// <summary>
    /// The orders must fit together within a figure: body 0, jacket 1, head 2, hats 3, rod 4, arm
    /// 5. So the jacket stays below the head, and the arm covers the grip.
    /// </summary>
    static Sprite Picture(string name, int order) => new(Art + name) { SortingOrder = order };
}
