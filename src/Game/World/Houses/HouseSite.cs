using Quillfen.Tallyvale.Core.Gauge;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Scenes.HouseScene;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>A house before it stands: a sketch, a site with two builders, a scaffold, and at last a giant gift.</summary>
static class HouseSite
{
    public static SceneObject Build(string kind, HousePlan plan)
    {
        var gauge = new AutoGauge();
        return new("Generator")
        {
            new HouseGenerator { AutoGauge = gauge },
            new SceneObject("States")
            {
                Look("Teasing", new(4, 5), new SceneObject("Sketch", scale: 1.25f) { new Sprite($"{Art}{kind}-teaser") }),
                Look("WaitingForBuilding", new(7.3f, 2.4f),
                    Part("Site", $"{kind}-site"),
                    Part("Barrow", "site-barrow", plan.Barrow, 0.06f, -0.1f),
                    new("Idle") { plan.Waiting.Select(static spot => Builder(spot, "idle", new Clip(loops: true)
                        .Scale("Body", (0, Vector3.One), (1 + 0.3f * spot.Builder, new(1, 0.96f, 1)), (2 + 0.6f * spot.Builder, Vector3.One)))) },
                    new("Happy", active: false) { plan.Waiting.Select(static spot => Builder(spot, "happy", new Clip(loops: true)
                        .Position("Body", (0, default), (0.18f + 0.03f * spot.Builder, new(0, 0.4f, 0)), (0.36f + 0.06f * spot.Builder, default)))) },
                    new("DealCostPosition", plan.Barrow, 0.3f),
                    new("BubbleContainer", 1.4f, 3.3f, -0.9f)),
                Look("Building", new(7, plan.Height),
                    Part("Scaffold", $"{kind}-building"),
                    new("Builders") { plan.Working.Select(static spot => Construction.Worker(spot.Builder, spot.X, spot.Y, -0.2f)) },
                    new("Gauge", 0.15f, plan.Gauge, -0.9f, scale: 0.75f) { gauge }),
                Look("WaitingForOpening", new(7.4f, 8), Wrapped(kind)),
            },
        };
    }

    /// <summary>The house stands there when the clouds have gone.</summary>
    public static SceneObject Unwrapping(Colour paper) => new("InBoxExplosion", y: 3.8f, z: -2, active: false)
    {
        new ParticleSystem(Construction.Clouds with { Burst = 26, Reach = new(2.8f, 3.2f), Size = new(1.7f, 2.5f), Speed = new(1, 3), Lifetime = new(0.8f, 1.2f) })
        {
            PlayOnEnable = false,
        },
        Shreds("Paper", Construction.Stars with { Pictures = [$"{Art}house-scrap", $"{Art}gift-ribbon"], Colour = paper }),
        Shreds("Stars", Construction.Stars),
    };

    static SceneObject Shreds(string name, ParticleSettings look) => new(name, z: -0.01f)
    {
        new ParticleSystem(look with { Burst = 16, Reach = new(2, 2), Speed = new(4, 8), Lifetime = new(1.2f, 1.6f) }) { PlayOnEnable = false },
    };

    static SceneObject Look(string state, Vector2 touch, params SceneObject[] parts) => new(state, active: false)
    {
        new Touchable(),
        new BoxCollider(touch.X, touch.Y) { Centre = new(0, touch.Y / 2, 0) },
        parts,
    };

    static SceneObject Builder(HousePlan.Spot spot, string pose, Clip life) => new($"Builder{spot.Builder}", spot.X, spot.Y, -0.2f)
    {
        new Animator(new AnimatorState("Life", life)),
        Part("Body", $"builder-{spot.Builder}-{pose}"),
    };

    // It breathes, and now and then somebody inside wants to get out.
    static SceneObject Wrapped(string kind) => new("Gift")
    {
        new Animator(new AnimatorState("Wait", new Clip(loops: true)
            .Scale("Paper", (0, Vector3.One), (1.3f, new(1, 0.98f, 1)), (2.6f, Vector3.One))
            .Angle("Paper", (0, 0), (1.8f, 0), (1.95f, 2), (2.15f, -2), (2.35f, 1.5f), (2.6f, 0)))),
        Part("Paper", $"{kind}-wrapped"),
    };
}
