using Quillfen.Tallyvale.Localization.NbrUtil;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>In what one house differs from the others. All places are measured from the middle of its doorstep.</summary>
/// <param name="Idle">The thing at which the Nubos wait.</param>
/// <param name="Happy">The thing at which they cheer.</param>
/// <param name="Height">Of the wall that takes knocks.</param>
/// <param name="Mole">How far to the right its mole lives.</param>
/// <param name="Paper">The colour in which it is wrapped.</param>
/// <param name="Barrow">How far to the right the wheelbarrow stands.</param>
/// <param name="Gauge">How high the gauge hangs.</param>
/// <param name="Waiting">The builders before they are paid.</param>
/// <param name="Working">The builders on the scaffold.</param>
/// <param name="Spout">Where steam comes out, if any does.</param>
sealed record HousePlan(
    string Idle, string Happy, float Height, float Mole, string Paper, float Barrow, float Gauge, HousePlan.Spot[] Waiting, HousePlan.Spot[] Working, HousePlan.Spot? Spout)
{
    public sealed record Spot(float X, float Y, int Builder);
}

/// <summary>One house of the Nubos in all its ages, with its mole.</summary>
static class HouseScene
{
    public const string Art = "houses/";

    /// <summary>Before the flowers at the lower edge of the forest, which would hide candies.</summary>
    const float CandyDepth = -3.7f;

    public static SceneObject Build(string name, Resources resources)
    {
        var plan = resources.Table<Dictionary<string, HousePlan>>("stages/houses")[name];
        var kind = name.ToLowerInvariant();
        var (site, mole, wall) = (HouseSite.Build(kind, plan), GiftMole.Build(kind, plan.Mole), Wall(kind, plan));
        var building = new SceneObject("House", active: false)
        {
            Part("Back", $"{kind}-back"),
            Part("Inside", $"{kind}-inside", z: -0.1f),
            HouseThings.Build(name, plan.Happy, resources),
            wall,
            Part("Front", $"{kind}-front", z: -0.7f),
        };
        var house = new House
        {
            house = building,
            looks = [.. site.Child("States").Children.Select(static look => new SparePictures(look)), new(building, mole)],
            Wall = wall,
            Generator = site.Get<HouseGenerator>()!,
            Mole = mole.Get<HouseMole>()!,
            IdleElement = building.Child(plan.Idle).Get<HouseElement>()!,
            HappyElement = building.Child(plan.Happy).Get<HouseElement>()!,
            Explosion = HouseSite.Unwrapping(Colour.FromHex(plan.Paper)).Get<ParticleSystem>()!,
            OutsideGround = new("OutsideGround", y: -0.6f, z: CandyDepth),
        };
        var knocker = new HouseKnocker { knockTextTemplate = new("KnockText", static _ => KnockText()), ring = new(ring) { PlayOnEnable = false } };
        return new(name)
        {
            house,
            knocker,
            new SceneObject("Sight") { new Extent(new(new(-5, 0), new(plan.Mole + 1.2f, 8))), new VisibilityDispatcher() },
            site,
            building,
            mole,
            new SceneObject("Ring", z: -1.5f) { knocker.ring },
            house.Explosion.Owner,
            house.OutsideGround,
        };
    }

    public static SceneObject Part(string name, string picture, float x = 0, float y = 0, float z = 0) => Sprite.Still(name, Art + picture, x, y, z);

    static SceneObject Wall(string kind, HousePlan plan)
    {
        var (outside, windows) = (Part("Outside", $"{kind}-wall"), Part("Windows", $"{kind}-lit", z: -0.01f));
        windows.Add(new Glow(outside.Get<Sprite>()!));
        var wall = new SceneObject("Wall", z: -0.6f)
        {
            new Touchable(),
            new BoxCollider(7, plan.Height) { Centre = new(0.05f, plan.Height / 2, 0) },
            new Animator(
                new("Closed", Door("closed"), StateChange.If("Open", "Open")),
                new("Ajar", Door("ajar"), StateChange.AtEnd("Closed")),
                new("Open", Door("open"), StateChange.IfNot("Open", "Closed"))) { Anywhere = [StateChange.On("Knock", "Ajar")] },
            outside,
            windows,
            Part("Door", $"{kind}-door-closed", z: -0.02f),
        };
        if (plan.Spout is { } spout)
            wall.Add(new SceneObject("Steam", spout.X, spout.Y) { new ParticleSystem(steam) });
        return wall;

        Clip Door(string look) => new Clip(length: 0.15f).Picture("Door", (0, $"{Art}{kind}-door-{look}"));
    }

    static SceneObject KnockText()
    {
        var (number, paper) = (NumberText.Build("Number", 0, 0, size: 0.85f), Part("Paper", "knock-number"));
        number.LocalPosition = new(0, 0, -0.3f); // before the papers of the later knocks too
        return new("KnockText", scale: 0.7f)
        {
            new HouseKnockText(number.Get<TextMesh>()!, paper.Get<Sprite>()!),
            new Animator(
                new("Still", new Clip(), StateChange.If("Success", "Dance")),
                new("Dance", new Clip(loops: true).Angle("Paper", (0, 0), (0.12f, 12), (0.36f, -12), (0.48f, 0)))),
            paper,
            number,
        };
    }

    static readonly ParticleSettings ring = new() { Pictures = [$"{Art}knock-ring"], Burst = 1, Speed = 0, Lifetime = 0.25f, SizeOverLife = new((0, 0.3f), (1, 1)) };

    static readonly ParticleSettings steam = new()
    {
        Pictures = [$"{Art}house5-steam"],
        Burst = 1,
        Duration = 2,
        Loops = true,
        Direction = new(95, 115),
        Speed = 0.6f,
        Lifetime = 2.6f,
        SizeOverLife = new((0, 0.4f), (1, 1)),
    };

    /// <summary>Draws nothing, but is in view while any of the house is.</summary>
    sealed class Extent(Box box) : Visual
    {
        public override Box LocalBounds => box;
    }

    /// <summary>The light in the windows breathes, and fades with their wall.</summary>
    sealed class Glow(Sprite wall) : Component
    {
        protected override void OnLateFrame() => Get<Sprite>()!.Alpha = wall.Alpha * (0.85f + 0.15f * (float)Math.Sin(1.6 * Clock.Time));
    }
}
