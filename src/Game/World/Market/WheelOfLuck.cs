using System.Globalization;
using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Core.Gauge;
using Quillfen.Tallyvale.Localization.NbrUtil;
using static Quillfen.Tallyvale.Scenes.MarketScene;

namespace Quillfen.Tallyvale.Scenes;

/// <param name="Turns">Of one charge; the wheel begins with a full one.</param>
/// <param name="Sectors">Clockwise from the top.</param>
sealed record WheelPlan(int Turns, float RechargeSeconds, SectorPlan[] Sectors);

sealed record SectorPlan(Model Prize, int Amount, bool BigWin);

/// <summary>The open stall of the fairground: a flower that turns, a toucan for its pointer, the showmaster's booth and the horn that throws the prizes.</summary>
static class WheelOfLuck
{
    const string Art = "market/wheel/", Showmaster = "characters/dealers/dealer-casino";
    const float Hub = 3.3f;
    const int Petals = 10;

    /// <summary>Its pictures stand around the ground below the hub.</summary>
    public static (MarketShop, SceneObject) Build(WheelPlan plan)
    {
        var count = NumberText.Build("Number", 0, 0, 0.56f);
        count.Get<TextMesh>()!.Colour = Colour.FromHex("F0694E");
        var casino = new MarketCasino
        {
            times = plan.Turns,
            timesMax = plan.Turns,
            timesChargingDuration = plan.RechargeSeconds,
            m_DealerCostPosition = new("StakeBox", 1.76f, 1.15f),
            m_DealerPosition = new("Horn", -1.67f, 0.6f),
            m_DealerGainPosition = new("Ground", 2.2f, -0.45f),
            roulette = Flower(plan.Sectors),
            animator = Moods(),
            horn = new(
                new AnimatorState("Still", new Clip().Picture("", (0, Art + "casino-horn"))),
                new AnimatorState("Toot", new Clip(0.15f).Picture("", (0, Art + "casino-horn-toot")), StateChange.AtEnd("Still"))),
            nubo = new(),
            autoGauge = new(),
            textMesh = count.Get<TextMesh>()!,
            petals = [.. Enumerable.Range(1, Petals).Select(static i => Sprite.Still($"Petal{i}", $"{Art}casino-count#petal-{i}", z: 0.01f))],
        };
        return (casino, new("Wheel")
        {
            casino.animator,
            Fireworks(),
            Sprite.Still("Back", Art + "casino-back", z: 0.4f),
            casino.roulette,
            Sprite.Still("Frame", Art + "casino-frame", y: Hub, z: 0.3f),
            Sprite.Still("Lights1", Art + "casino-lights-1", y: Hub, z: 0.29f),
            Sprite.Still("Lights2", Art + "casino-lights-2", y: Hub, z: 0.29f),
            Sprite.Still("Face", Art + "casino-face-awake", y: Hub, z: 0.28f),
            Sprite.Still("Snore", "characters/fishermen/sleep-bubbles", 0.35f, 4, 0.27f),
            new SceneObject("Pointer", y: 5.72f, z: 0.26f) { new Sprite(Art + "casino-pointer"), new WheelPointer(casino.roulette, plan.Sectors.Length) },
            Sprite.Still("Booth", Art + "casino-booth", z: 0.24f),
            new SceneObject("Nubo", 3.35f, 1.33f, 0.22f) { casino.nubo, Sprite.Still("Idle", Showmaster), Sprite.Still("Turn", Showmaster + "-turn") },
            Sprite.Still("Roof", Art + "casino-roof", z: 0.2f),
            Sprite.Still("Counter", Art + "casino-counter", z: 0.18f),
            new SceneObject("Count", 3.37f, 4.86f, 0.14f, scale: 0.8f) { new Sprite(Art + "casino-count#heart"), casino.petals, count },
            new SceneObject("Horn", -1.9f, -0.25f, 0.1f) { new Sprite(Art + "casino-horn"), casino.horn },
            new SceneObject("Recharge", 0.4f, 0.32f, -0.3f, active: false, scale: 0.62f) { casino.autoGauge },
        });
    }

    static SceneObject Flower(SectorPlan[] sectors)
    {
        var step = 360f / sectors.Length;
        var wheel = new SceneObject("Roulette", y: Hub, z: 0.36f) { new Sprite(Art + "casino-wheel"), sectors.Select((sector, i) => Sector(sector, -step * (i + 0.5f))) };
        wheel.LocalAngles = new(0, 0, step / 2);
        return wheel;
    }

    static SceneObject Sector(SectorPlan plan, float angle)
    {
        var amount = NumberText.Build("Amount", 0, 0.9f, 0.36f);
        amount.Get<TextMesh>()!.Text = plan.Amount.ToString(CultureInfo.InvariantCulture);
        amount.Add(new Upright());
        var sector = new SceneObject($"{plan.Prize}", z: -0.01f)
        {
            new MarketCasinoRouletteItem([new(plan.Prize, plan.Amount, plan.Amount)], plan.BigWin),
            Sprite.Still("Prize", $"TypeModel/{plan.Prize}/Icon/Icon1", y: 1.5f, scale: 0.6f),
            amount,
        };
        sector.LocalAngles = new(0, 0, angle);
        return sector;
    }

    // Between the tents and the square, in the middle of the sky.
    static SceneObject Fireworks() => new("Fireworks", 1.95f, 6.3f, 8.5f, active: false)
    {
        new ParticleSystem(new()
        {
            Pictures = [Art + "firework-1", Art + "firework-2", Art + "firework-3"],
            Burst = 2, Rate = 4, Duration = 3, Reach = new(6.5f, 1.35f), Speed = 0, Size = new(0.7f, 1), Lifetime = 0.8f, SizeOverLife = new((0, 0.3f), (0.5f, 0.9f), (1, 1)),
        }),
    };

    static Animator Moods() => new(
        new AnimatorState("Awake", Blinking(Mood("awake", length: 1), 0.5f), StateChange.If("Turning", "Dizzy"), StateChange.IfNot("Open", "Asleep")),
        new AnimatorState("Dizzy", Blinking(Mood("dizzy", length: 0.2f), 0.1f), StateChange.On("BigWin", "Happy"), StateChange.IfNot("Turning", "Awake")),
        new AnimatorState("Happy", Lamps(Mood("happy", length: 4), on: true), StateChange.If("Turning", "Dizzy"), StateChange.AtEnd("Awake")),
        new AnimatorState("Asleep", Lamps(Mood("asleep", length: 3), on: false)
            .Scale("Snore", (0, new(0.5f, 0.5f, 1)), (3, new(1.3f, 1.3f, 1))).Alpha("Snore", (0, 0), (1, 1), (2.4f, 1), (3, 0)), StateChange.If("Open", "Awake")));

    /// <summary>What every mood must set, since a clip leaves alone what it does not name.</summary>
    static Clip Mood(string face, float length)
    {
        var isFeast = face == "happy";
        return new Clip(length, loops: !isFeast)
            .Picture("Face", (0, $"{Art}casino-face-{face}")).Picture("Nubo/Idle", (0, isFeast ? Showmaster + "-happy" : Showmaster))
            .Active("Fireworks", (0, isFeast)).Active("Snore", (0, face == "asleep"));
    }

    static Clip Blinking(Clip mood, float seconds) => mood.Active("Lights1", (0, true), (seconds, false)).Active("Lights2", (0, false), (seconds, true));

    static Clip Lamps(Clip mood, bool on) => mood.Active("Lights1", (0, on)).Active("Lights2", (0, on));

    /// <summary>A number does not turn with the wheel: on its head a 9 would be a 6.</summary>
    sealed class Upright : Component
    {
        protected override void OnLateFrame() => Owner.Angles = default;
    }
}
