using Quillfen.Tallyvale.Core.Gauge;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Scenes.HouseScene;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>The mole beside a house with its hole, its hatch and its present, and all its moves.</summary>
static class GiftMole
{
    /// <summary>Seconds for each picture of coming up and going down.</summary>
    const float Beat = 0.08f;

    static readonly Vector3 holding = new(0, 1.76f, -0.02f);

    public static SceneObject Build(string kind, float x)
    {
        var mole = new HouseMole
        {
            presentTemplate = new("Present", _ => Present(kind)),
            Present = Present(kind),
            // Its pointer is at the left; a narrow window ends just beside the moles that live far out.
            BubbleContainer = new("BubbleContainer", Math.Clamp(6 - x, 0.55f, 1.2f), 2.9f, -0.1f, active: false),
            AutoGauge = new(),
            DealCostPosition = new("DealCostPosition", y: 0.8f),
        };
        return new("Mole", x, -0.08f, -0.8f, active: false)
        {
            mole,
            new Touchable(),
            new BoxCollider(2.3f, 3.3f) { Centre = new(0, 1.35f, 0) },
            new SceneObject("Container")
            {
                new SceneObject("Mole")
                {
                    Moves(),
                    Part("Hole", "mole-hole"),
                    Part("Body", "mole", z: -0.01f),
                    new SceneObject("Hands") { mole.Present, Part("Paws", "mole-hands", z: -0.005f) },
                    Part("Hill", "mole-hill", z: -0.03f),
                    Part("Hatch", "mole-hatch", z: -0.04f),
                    Part("Rest", "mole-hands-rest", z: -0.04f),
                },
                new SceneObject("Gauge", 0.1f, 1.3f, -0.1f, active: false, scale: 0.55f) { mole.AutoGauge },
                mole.BubbleContainer,
                mole.DealCostPosition,
            },
        };
    }

    static SceneObject Present(string kind) => new("Present")
    {
        new Sprite($"{Art}gift-{kind}"),
        new SceneObject("Clouds", y: 0.6f, z: -0.01f)
        {
            new ParticleSystem(Construction.Clouds) { PlayOnEnable = false },
            new SceneObject("Stars", z: -0.01f) { new ParticleSystem(Construction.Stars) { PlayOnEnable = false } },
        },
    };

    static Animator Moves() => new(
        new("Below", Pose(loops: false, (0, null)), StateChange.IfNot("Closed", "Rise")),
        new("Rise", Pose(loops: false, (0, "mole-rise-1"), (Beat, "mole-rise-2"), (2 * Beat, "mole")), StateChange.AtEnd("Offer")),
        new("Offer", Pose(loops: true, (0, "mole")).Scale("Body", (0, Vector3.One), (1, new(1, 0.96f, 1)), (2, Vector3.One)),
            StateChange.If("Present", "Hold"), StateChange.If("Closed", "Sink")),
        new("Hold", Pose(loops: true, (0, "mole-happy")).Active("Hands/Present", (0, true))
            .Position("Hands", (0, holding), (0.3f, Lifted(0.14f)), (0.6f, holding)),
            StateChange.If("Closed", "Push")),
        new("Push", Pose(loops: false, (0, "mole-happy")).Active("Hands/Present", (0, true), (0.61f, false))
            .Position("Hands", (0, holding), (0.45f, Lifted(-0.2f)), (0.6f, Lifted(0.4f)), (1, holding)).Call<HouseMole>(0.6f, static mole => mole.PushPresent()),
            StateChange.AtEnd("Sink")),
        new("Sink", Pose(loops: false, (0, "mole-rise-2"), (Beat, "mole-rise-1"), (2 * Beat, null)), StateChange.AtEnd("Below")));

    static Vector3 Lifted(float by) => holding + by * Vector3.UnitY;

    // What every move must set, since a clip leaves alone what it does not name. Without a picture the mole is below its hatch.
    static Clip Pose(bool loops, params (float Time, string? Picture)[] body) => new Clip(loops: loops)
        .Picture("Body", [.. body.Select(static key => (key.Time, key.Picture == null ? null : Art + key.Picture))])
        .Active("Hatch", (0, body[0].Picture == null))
        .Active("Rest", (0, body[0].Picture == "mole"))
        .Active("Hands", (0, body[0].Picture == "mole-happy"));
}
