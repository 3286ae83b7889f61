using Quillfen.Tallyvale.Core.Gauge;
using Quillfen.Tallyvale.Core.UI;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>What a packer and an accountant look like, from the offer to their work.</summary>
static class ToolTemplates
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

    /// <param name="resource">What it packs.</param>
    /// <param name="coins">Its price.</param>
    /// <param name="bubble">Where that price floats.</param>
    public static SceneObject Packer(Model resource, int coins, Vector2 bubble) => new("Packer")
    {
        new ApplePacker
        {
            resource = resource,
            m_KeyNameForLD = "Packer",
            m_Logic = { m_Cost = coins, m_CostModelName = Model.Coin, m_DelayConstructing = 30 },
            m_PosCostBubble = new(bubble, -0.5f),
        },
        PackerLook("Buyable", "packer-offered", new Animator(new Clip(loops: true)
            .Scale("Body", (0, Vector3.One), (1.6f, new(1.02f, 0.96f, 1)), (3.2f, Vector3.One)))),
        PackerLook("Constructing", "packer-building", new Animator(new Clip(loops: true)
            .Angle("Body", (0, -1), (0.12f, 1), (0.24f, -1)))),
        new SceneObject("Jauge", 0.2f, 3.5f, -0.5f, scale: 0.72f) { new AutoGauge() },
        PackerLook("InBox", "packer-gift", new Animator(new Clip(loops: true)
            .Position("Body", (0, default), (0.18f, new(0, 0.3f, 0)), (0.36f, default), (0.48f, new(0, 0.1f, 0)), (0.6f, default), (2, default)))),
        PackerLook("Opened", "packer", PackerFace(),
            new SceneObject("Glass", z: -0.2f) { new Sprite($"{Art}packer-glass") },
            new SceneObject("PackerTube", 1.45f, 0.77f, -0.1f), // the packer turns the sign of x
            new SceneObject("Puff", -1.45f, 0.77f, -0.3f) { new ParticleSystem(puff) { PlayOnEnable = false } }),
        GiftClouds.Build(y: 1.4f, scale: 0.7f),
    };

    static SceneObject PackerLook(string state, string picture, Animator motion, params SceneObject[] parts) => new(state)
    {
        new ButClickOnMe { isFree = state != "Buyable" },
        new BoxCollider(2.4f, 2.6f) { Centre = new(0, 1.3f, 0) },
        motion,
        new SceneObject("Body") { new Sprite(Art + picture) },
        parts,
    };

    static Animator PackerFace() => new(
        new AnimatorState("Awake", new Clip(3.4f, loops: true).Picture("Body", (0, $"{Art}packer"), (3.25f, $"{Art}packer-blink")), StateChange.On("Ten", "Happy")),
        new AnimatorState("Happy", new Clip(1).Picture("Body", (0, $"{Art}packer-happy")), StateChange.AtEnd("Awake")));

    /// <param name="accountant">He himself, with his price.</param>
    /// <param name="place">Whose pictures he wears.</param>
    /// <param name="seat">What he stands on.</param>
    /// <param name="seatHeight">How high that is.</param>
    public static SceneObject Accountant(Accountant accountant, string place, string seat, float seatHeight)
    {
        var pictures = $"{Art}accountant-{place}-";
        accountant.m_KeyNameForLD = "Accountant";
        return new("Accountant")
        {
            accountant,
            new SceneObject("Seat") { new Sprite($"{Art}accountant-{seat}") },
            Look("Buyable", "offered", height: 2.3f),
            Look("Opened", "1", height: 3.7f, new Animator(
                new AnimatorState("Count", Gesture(1.6f, "1", "2"), StateChange.If("Gathers", "Gather")),
                new AnimatorState("Gather", Gesture(0.5f, "gather-1", "gather-2"), StateChange.IfNot("Gathers", "Count")))),
            GiftClouds.Build(y: 2, scale: 0.7f),
        };

        SceneObject Look(string state, string picture, float height, Animator? motion = null)
        {
            var look = new SceneObject(state)
            {
                new ButClickOnMe(),
                new BoxCollider(2, height) { Centre = new(0, height / 2, 0) },
                new SceneObject("Body", y: seatHeight) { new Sprite(pictures + picture) { SortingOrder = 1 } },
            };
            if (motion != null)
                look.Add(motion);
            return look;
        }

        Clip Gesture(float seconds, string first, string second) =>
            new Clip(seconds, loops: true).Picture("Body", (0, pictures + first), (seconds / 2, pictures + second));
    }
}
