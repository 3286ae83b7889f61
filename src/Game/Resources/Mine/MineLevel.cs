using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Core.Gauge;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Scenes.MineScene;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>One room of the mine, still without its nuggets and loose rocks. Chance furnishes each a little differently.</summary>
static class MineLevel
{
    /// <summary>The depth of what no loose rock may hide.</summary>
    public const float BeforeRocks = -4.2f;

    static readonly (float X, float Y, int Shape, float Scale)[] wallPlaces =
    [
        (7.3f, 2.3f, 1, 1), (6.25f, 0.35f, 4, 0.82f), (8.2f, -1.2f, 2, 0.95f), (-7.3f, 1, 3, 1), (-6.1f, -0.75f, 1, 0.8f), (-8.35f, -1.35f, 4, 0.9f),
        (4.3f, 4.3f, 3, 0.9f), (0.9f, 4.5f, 2, 1), (-6, 4.2f, 4, 0.85f),
    ];

    static readonly ParticleSettings dust = new()
    {
        Pictures = [$"{Art}dust-1", $"{Art}dust-2", $"{Art}dust-3"],
        Speed = new(0.6f, 1.4f),
        Lifetime = 0.5f,
        SizeOverLife = new((0, 0.6f), (1, 1.4f)),
    };

    static readonly ParticleSettings shards = new()
    {
        Pictures = [$"{Art}rock-shard-1", $"{Art}rock-shard-2", $"{Art}rock-shard-3", $"{Art}rock-shard-4"],
        Burst = 5,
        Direction = new(10, 170),
        Speed = new(3, 6),
        Gravity = 18,
        Spin = new(-400, 400),
        Lifetime = new(0.6f, 0.7f),
    };

    static readonly ParticleSettings flash = new() { Pictures = [$"{Art}rock-flash"], Burst = 1, Speed = 0, Lifetime = 0.1f };

    public static SceneObject Build()
    {
        var (elements, door, openDoor) = (new SceneObject("Elements"), Lid(), OpenDoor());
        var miner = Miner();
        var burst = Burst();
        burst.Active = false; // never played: with it, the pictures of the first burst are ready in time
        return new("GoldSubStage")
        {
            new GoldSubStage { miner = miner.Get<GoldMiner>()!, door = door, openDoor = openDoor, elements = elements },
            new SceneObject("Wall", z: 3) { new Sprite(Art + "mine-1-wall") },
            new SceneObject("Rock", z: 2) { new Sprite(Art + "mine-2-rock") },
            Furniture(),
            wallPlaces.Select(WallElement),
            Still("mine-3-bank", 0, 0, 0),
            elements,
            burst,
            new SceneObject("Foreground", z: BeforeRocks)
            {
                Still("miner-place", -5.75f, -4.15f, 0.05f, 0.9f),
                Still("door-hole", ShaftX, -4.42f, 0),
                door,
                openDoor,
                miner,
            },
        };
    }

    /// <summary>The light behind a nugget, and a twinkle before the rocks that tells where to dig.</summary>
    public static SceneObject Shine()
    {
        var moment = Chance.Between(1, 6);
        return new("Shine")
        {
            new Animator(new Clip(loops: true)
                .Alpha("gold-glint", (0, 0), (moment, 0), (moment + 0.25f, 1), (moment + 0.6f, 0), (7, 0))),
            Still("gold-glow", 0, 0, 0.01f, 0.8f),
            Still("gold-glint", 0.2f, 0.2f, -2.1f, 0.6f, Colour.White.WithAlpha(0)),
        };
    }

    /// <summary>The end of a loose rock. The shards, on the topmost object, fly longest.</summary>
    public static SceneObject Burst() => new("Burst")
    {
        new ParticleSystem(shards) { PlayOnEnable = false, SortingOrder = 1 },
        new SceneObject("Dust") { new ParticleSystem(dust with { Burst = 3, Reach = new(0.3f, 0.3f) }) { PlayOnEnable = false } },
        new SceneObject("Flash") { new ParticleSystem(flash) { PlayOnEnable = false, SortingOrder = 2 } },
    };

    static IEnumerable<SceneObject> Furniture() =>
    [
        Still("lamp-string", -1.2f, 4.35f, 1.5f, 0.85f),
        Still("lamp-string", 6.3f, 4.2f, 1.5f, 0.8f),
        Still(OneOf("roots-1", "roots-2"), 7.9f, 4.3f, 1.4f, 0.8f),
        Still(AnyFossil(), -5.9f, 2.2f, 1.5f, 0.7f),
        Still(AnyFossil(), 5.9f, Chance.Between(-2, 2), 1.5f, 0.6f),
        Still(OneOf("mushrooms-1", "mushrooms-2"), -8.25f, -3.3f, 0.7f, 0.8f),
        Still(OneOf("crystals-teal", "crystals-rose", "crystals-amber", "mine-ladder"), 8.3f, -3.35f, 0.7f, 0.8f),
        Still(OneOf("burrow-mole", "burrow-ants"), Chance.Between(0, 5), Chance.Between(-9, -7), 1.5f),
        Track(5.9f, -4.05f, 1),
        Still("mine-cart", 7.1f, -4.05f, 0.5f),
    ];

    static string AnyFossil() => OneOf("fossil-snail", "fossil-fish", "fossil-fern");

    static string OneOf(params string[] pictures) => pictures[Chance.Whole(0, pictures.Length)];

    static SceneObject WallElement((float X, float Y, int Shape, float Scale) place)
    {
        var torch = Torch(hangs: place.Y > 4);
        var element = new GoldDecorElement
        {
            rock = Unlit($"wall-rock-{place.Shape}", 0),
            beam = Unlit("wall-beam", 1),
            doubleBeam = Unlit("wall-double-beam", 2),
            torch = torch.Get<GoldTorch>()!,
        };
        return new("Decor", place.X, place.Y, -0.5f, scale: place.Scale)
        {
            element, element.rock, new SceneObject("Beam") { element.beam }, new SceneObject("DoubleBeam") { element.doubleBeam }, torch,
        };

        static Sprite Unlit(string picture, int order) => new(Art + picture) { SortingOrder = order, Enabled = false };
    }

    /// <summary>Under the ceiling it is a lantern.</summary>
    static SceneObject Torch(bool hangs)
    {
        var torch = new GoldTorch
        {
            flames = [.. Enumerable.Range(1, 4).Select(static i => new Sprite($"{Art}torch-flame-{i}") { SortingOrder = 4, Enabled = i == 1 })],
            halo = new(Art + "torch-halo") { SortingOrder = 5 },
        };
        return new("Torch", y: hangs ? -0.25f : 0.3f, active: false)
        {
            torch,
            new Sprite(Art + (hangs ? "torch-hanging" : "torch")) { SortingOrder = 3 },
            new SceneObject("Flames", y: hangs ? -1.64f : 0, scale: hangs ? 0.5f : 1) { torch.flames.Select(static flame => new SceneObject("Flame") { flame }) },
            new SceneObject("Light", y: hangs ? -1.2f : 0.8f, scale: hangs ? 0.5f : 0.7f) { new SceneObject("Halo") { torch.halo } },
        };
    }

    static SceneObject Lid() => new("Door", ShaftX, -4.42f, -0.01f) { new Sprite(Art + "door-closed") };

    static SceneObject OpenDoor() => new("OpenDoor", ShaftX, -4.42f, active: false)
    {
        new Touchable(),
        new BoxCollider(2.2f, 2.6f) { Centre = new(0, 0.8f, 0) },
        new Animator(
            new AnimatorState("Opening", new Clip(0.3f)
                .Picture("Lid", (0, Art + "door-opening-1"), (0.12f, Art + "door-opening-2"), (0.24f, null))
                .Active("door-open", (0, false), (0.24f, true))
                .Alpha("door-light", (0, 0), (0.3f, 1)), StateChange.AtEnd("Shining")),
            new AnimatorState("Shining", new Clip(loops: true).Alpha("door-light", (0, 1), (0.8f, 0.7f), (1.6f, 1)))),
        Still("door-open", 0, 0, 0.01f),
        new SceneObject("Lid", z: -0.01f) { new Sprite(Art + "door-opening-1") },
        Still("door-light", 0, 0, -0.02f),
    };

    static SceneObject Miner()
    {
        var miner = new GoldMiner
        {
            idle = Poses("Idle", "idle", 3, [1, 1, 1, 2, 1, 1, 3, 3]),
            digging = Poses("Digging", "dig", 0.9f, [1, 1, 2, 3, 3]),
            lookingDown = Poses("LookingDown", "look-down", 2.4f, [1, 1, 2, 2, 3, 3]),
            diggingParticles = new(dust with { Rate = 5, Loops = true, Direction = new(30, 150), Size = 0.7f }) { PlayOnEnable = false },
            AutoGauge = new(),
            BubbleContainer = new("BubbleContainer", 2.1f, 1.9f, -0.5f),
        };
        miner.idle.Owner.Add(new Animator(new Clip().Scale("", (0, new(0.6f, 0, 1)), (0.2f, new(0.95f, 1.15f, 1)), (0.35f, Vector3.One))));
        return new("Miner", -5.75f, -4.15f, -0.1f)
        {
            miner,
            new Touchable(),
            new BoxCollider(2, 2.4f) { Centre = new(0, 1.1f, 0) },
            miner.idle.Owner,
            miner.digging.Owner,
            miner.lookingDown.Owner,
            new SceneObject("Dust", 1.4f, 0, -0.1f) { miner.diggingParticles },
            new SceneObject("Jauge", 2.4f, 1.9f, -0.5f, active: false, scale: 0.62f) { miner.AutoGauge },
            miner.BubbleContainer,
        };
    }

    static SpriteAnimation Poses(string name, string pictures, float seconds, int[] order)
    {
        var poses = new SpriteAnimation { duration = seconds, loop = true, play = true };
        _ = new SceneObject(name, active: false)
        {
            poses,
            order.Select((pose, i) => new SceneObject("Pose") { new Sprite($"characters/miner/miner-{pictures}-{pose}") { Enabled = i == 0 } }),
        };
        return poses;
    }
}
