using Quillfen.Tallyvale.Core.Gauge;
using Quillfen.Tallyvale.Core.UI;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>The packer and the accountant, from the offer to their work. They stand before the trees, and behind the apples that fall.</summary>
static class ForestTools
{
    const string Art = "characters/helpers/";

    static readonly ParticleSettings puff = new()
    {
        Pictures = [$"{Art}packer-ten-cloud"],
        Burst = 5,
        Direction = new(130, 210),
        Speed = new(1, 2.5f),
        Lifetime = new(0.4f, 0.6f),
        SizeOverLife = new((0, 0.7f), (1, 1.5f)),
    };

    /// <summary>The packer in the first view, between two trunks; the accountant by the picnic, where his bubble hides no apple.</summary>
    public static SceneObject[] Build(Landscape land) =>
    [
        land.Piece(new("packer", -2.7f, -3.3f, 1.97f, 0.85f, 0, 0), Packer()),
        land.Piece(new("accountant", 22, -3.4f, 1.97f, 0.95f, 0, 0), Accountant()),
    ];

    static SceneObject Packer() => new("Packer")
    {
        new ApplePacker
        {
            m_KeyNameForLD = "Packer",
            m_Logic = { m_Cost = 3, m_CostModelName = Model.Coin, m_DelayConstructing = 30 },
            m_PosCostBubble = new(2.9f, 1.85f, -0.5f),
        },
        PackerLook("Buyable", "packer-offered", new Animator(new AnimatorState("Sleep", new Clip(loops: true)
            .Scale("Body", (0, Vector3.One), (1.6f, new(1.02f, 0.96f, 1)), (3.2f, Vector3.One))))),
        PackerLook("Constructing", "packer-building", new Animator(new AnimatorState("Rattle", new Clip(loops: true)
            .Angle("Body", (0, -1), (0.12f, 1), (0.24f, -1))))),
        new SceneObject("Jauge", 0.2f, 3.5f, -0.5f, scale: 0.72f) { new AutoGauge() },
        PackerLook("InBox", "packer-gift", new Animator(new AnimatorState("Hop", new Clip(loops: true)
            .Position("Body", (0, default), (0.18f, new(0, 0.3f, 0)), (0.36f, default), (0.48f, new(0, 0.1f, 0)), (0.6f, default), (2, default))))),
        PackerLook("Opened", "packer", PackerFace(),
            new SceneObject("Glass", z: -0.2f) { new Sprite($"{Art}packer-glass") },
            new SceneObject("PackerTube", 1.45f, 0.77f, -0.1f), // the packer turns the sign of x
            new SceneObject("Puff", -1.45f, 0.77f, -0.3f) { new ParticleSystem(puff) { PlayOnEnable = false } }),
        Clouds(y: 1.4f),
    };

    static SceneObject PackerLook(string state, string picture, Animator motion, params SceneObject[] parts) => new(state)
    {
        new ButClickOnMe(),
        new BoxCollider(2.4f, 2.6f) { Centre = new(0, 1.3f, 0) },
        motion,
        new SceneObject("Body") { new Sprite(Art + picture) },
        parts,
    };

    static Animator PackerFace() => new(
        new AnimatorState("Awake", new Clip(3.4f, loops: true).Picture("Body", (0, $"{Art}packer"), (3.25f, $"{Art}packer-blink")), StateChange.On("Ten", "Happy")),
        new AnimatorState("Happy", new Clip(1).Picture("Body", (0, $"{Art}packer-happy")), StateChange.AtEnd("Awake")));

    static SceneObject Accountant() => new("Accountant")
    {
        new AppleAccountant
        {
            m_KeyNameForLD = "Accountant",
            m_Logic = { m_Cost = 5, m_CostModelName = Model.Coin },
            m_PosCostBubble = new(-1.9f, 2.9f, -0.5f),
            m_CostBubleIsOnLeft = true, // a narrow window ends just beside him
        },
        new SceneObject("Stump") { new Sprite($"{Art}accountant-stump") },
        AccountantLook("Buyable", "offered", height: 2.3f),
        AccountantLook("Opened", "1", height: 3.7f, new Animator(
            new AnimatorState("Count", Gesture(1.6f, "1", "2"), StateChange.If("Gathers", "Gather")),
            new AnimatorState("Gather", Gesture(0.5f, "gather-1", "gather-2"), StateChange.IfNot("Gathers", "Count")))),
        Clouds(y: 2),
    };

    static SceneObject AccountantLook(string state, string picture, float height, Animator? motion = null)
    {
        var look = new SceneObject(state)
        {
            new ButClickOnMe(),
            new BoxCollider(2, height) { Centre = new(0, height / 2, 0) },
            new SceneObject("Body", y: 0.86f) { new Sprite($"{Art}accountant-forest-{picture}") { SortingOrder = 1 } },
        };
        if (motion != null)
            look.Add(motion);
        return look;
    }

    static Clip Gesture(float seconds, string first, string second) => new Clip(seconds, loops: true)
        .Picture("Body", (0, $"{Art}accountant-forest-{first}"), (seconds / 2, $"{Art}accountant-forest-{second}"));

    static SceneObject Clouds(float y) => new("Clouds", y: y, z: -0.6f, scale: 0.7f) { new ParticleSystem(ForestTree.Clouds) { PlayOnEnable = false } };
}
