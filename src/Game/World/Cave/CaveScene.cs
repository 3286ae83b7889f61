using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Core.Parallax;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>One wide hall: the constellation and its guide on the left, the station with the tunnel on the right. Places are as seen from before the constellation.</summary>
public static class CaveScene
{
    internal const string Art = "underground/cave/";
    internal const float RailHeight = -4.28f;

    const float FirstView = -3.74f;

    static readonly Vector2 skyMiddle = new(-1.3f, 0.72f);

    /// <summary>Where the stars of the finished levels hang, by their number: side by side between the counters and the way to the map of a narrow window.</summary>
    static readonly Vector2[] starPlaces = [new(3.98f, 4.02f), new(2.34f, 4.08f), new(0.92f, 4.15f), new(-0.4f, 4.1f), new(-1.68f, 4.1f), new(-3.36f, 4.05f)];

    static readonly Vector2[] fireworkPlaces = [new(-5.6f, 2.6f), new(3.1f, 2.9f), new(-6.6f, 0.7f), new(6.2f, 2.5f)];

    public static SceneObject Build()
    {
        var geometry = new ParallaxMgr { m_CamXMin = FirstView, m_CamXMax = DiamondStage.Station.X, XDepassementMax = 0.4f, FactXAtZMin = -6, FactYAtZMin = -2 };
        var land = new Landscape(geometry, FirstView);
        return new("DiamondStage", y: GameScreen.OutOfSight)
        {
            geometry,
            new DiamondStage(),
            Landscape.Background(),
            Sliding("cave-1-vault", z: 4),
            Sliding("cave-2-far", z: 1),
            Sliding("cave-3-lake", z: 0.6f),
            Sliding("crystal-giant-1", z: 0.4f, -7.9f, -2.35f, 0.95f),
            Sliding("cave-4-near", z: 0.2f),
            Hall(),
            Sliding("cave-5-front", z: -1),
        };

        SceneObject Sliding(string picture, float z, float x = 0, float y = 0, float scale = 1) => land.Piece(new(picture, x, y, z, scale, 0, 0), Picture(picture));
    }

    internal static SceneObject Picture(string picture, float x = 0, float y = 0, float z = 0, float scale = 1, string? name = null) =>
        Sprite.Still(name ?? picture, Art + picture, x, y, z, scale);

    /// <summary>All that stands on the shore slides as one, so that the train stays on its rails and the ladder under its hole.</summary>
    static SceneObject Hall()
    {
        var animator = Life();
        return new("DiamondDecor")
        {
            new ParallaxScript { m_OriPos = new(FirstView, 0, 0), m_OriCamPos = new(FirstView, 0, 0) },
            new DiamondDecor(),
            animator,
            Picture("cave-ladder-hole", 7.55f, 4.35f, 0.8f, 0.9f),
            Picture("cave-ladder-light", 7.55f, -3.4f, 0.8f, 0.86f),
            new SceneObject("Ladder", 7.55f, -3.62f, 0.1f, scale: 0.86f) { new Sprite(Art + "cave-ladder"), new Touchable(), new BoxCollider(1.7f, 9.4f) { Centre = new(0, 4.7f, 0) } },
            Picture("crystal-giant-2", 8.9f, -3.45f, 0.1f, 0.8f),
            Picture("crystal-giant-3", 2, -3.55f, 0.1f, 0.5f),
            TheEnd(),
            Fireworks(),
            Enumerable.Range(1, DiamondTemplates.Kinds).Reverse().Select(static count => DiamondTemplates.Constellation(count, skyMiddle)),
            starPlaces.Select(static (place, i) => StarFigures.Build(i + 1, new(place, -0.05f), scale: 0.58f, starScale: 0.71f, isLit: true)),
            Lookout(),
            Guide(animator),
            Picture("cave-lamp", 11.1f, -3.7f, -0.1f, 0.9f),
            Picture("cave-lamp", 13.9f, -3.7f, -0.1f, 0.9f),
            Picture("cave-tunnel-back", 20.9f, RailHeight, -0.1f, 1.1f),
            CaveTrain.Track(),
            CaveTrain.Build(),
            Picture("cave-tunnel-front", 20.9f, RailHeight, -0.3f, 1.1f),
        };
    }

    static Animator Life()
    {
        var (inTunnel, atStop) = (new Vector3(DiamondDecor.InTunnel, RailHeight, CaveTrain.Depth), new Vector3(DiamondDecor.AtStop, RailHeight, CaveTrain.Depth));
        const float rideSeconds = 4.4f; // as long as its sound
        return new(
            new("Rest", CaveTrain.Sitting().Position("Train", (0, atStop)).Active("Fireworks", (0, false)),
                StateChange.On("GoToChest", "Ride"), StateChange.If("launch", "Feast"), StateChange.If("AubergineVeryHappy", "Cheer")),
            new("Ride", new Clip().Position("Train", (0, inTunnel), (rideSeconds, atStop))
                .Call<DiamondDecor>(0, static decor => decor.BeginAubergineGoToChest())
                .Call<DiamondDecor>(rideSeconds, static decor => decor.EndAubergineGoToChest()), StateChange.AtEnd("Rest")),
            new("Cheer", CaveTrain.Cheering(), StateChange.If("launch", "Feast"), StateChange.IfNot("AubergineVeryHappy", "Rest")),
            new("Feast", CaveTrain.Cheering().Active("Fireworks", (0, true)).Call<DiamondDecor>(0, static decor => decor.ActivateTheEndPanel()),
                StateChange.IfNot("launch", "Rest")));
    }

    static SceneObject TheEnd() => new("TheEnd", skyMiddle.X, skyMiddle.Y, 0.09f, active: false)
    {
        new Animator(new Clip().Alpha("Picture", (0, 0), (1.5f, 1))),
        new SceneObject("Picture") { new Sprite(Art + "the-end") { Alpha = 0 } },
    };

    /// <summary>One after the other, for as long as the feast lasts.</summary>
    static SceneObject Fireworks()
    {
        const float interval = 0.55f, burst = 1.4f;
        var show = new Clip(fireworkPlaces.Length * interval + burst - interval, loops: true);
        foreach (var (i, place) in fireworkPlaces.Index())
        {
            var start = 0.01f + i * interval;
            show.Scale($"{i}", (0, new(0.1f)), (start, new(0.1f)), (start + 0.4f, new(0.85f)), (start + burst, Vector3.One))
                .Position($"{i}", (0, new(place, 0)), (start + 0.4f, new(place, 0)), (start + burst, new(place.X, place.Y - 0.35f, 0)))
                .Alpha($"{i}", (0, 0), (start, 0), (start + 0.1f, 1), (start + 0.8f, 1), (start + burst, 0));
        }
        return new("Fireworks", z: 0.085f, active: false)
        {
            new Animator(show),
            fireworkPlaces.Select(static (_, i) => new SceneObject($"{i}") { new Sprite($"{Art}the-end-firework-{i % 3 + 1}") { Alpha = 0 } }),
        };
    }

    static SceneObject Lookout() => new("Lookout", 4.35f, -3.25f, -0.1f, scale: 0.92f)
    {
        new Sprite(Art + "guide-place"),
        ((int[])[1, 2, 3, 6, 5, 4]).Select(static kind => new SceneObject($"Gem{kind}", active: false) { new Sprite($"{Art}guide-gems#gem-{kind}") }),
    };

    static SceneObject Guide(Animator decor)
    {
        const float scale = 0.9f, flower = 3.45f;
        var sparkle = new SceneObject("Sparkle", y: flower, z: 0.005f, active: false)
        {
            new DrawnEffect(0, lasts: true),
            new Sprite("characters/guide/warm-glow"),
            new SceneObject("Twinkles", z: -0.05f, scale: 1.6f) { new FlipBook("Diamond: Rock/Shining", seconds: 0.8f) },
            new SceneObject("Touch", z: -0.05f) { new Touchable(), new CircleCollider(1.1f) },
        };
        var guide = new DiamondAubergine
        {
            animator = decor,
            diamondContainer = new("DiamondContainer", y: flower, z: -0.02f, scale: 0.67f),
            bubbleContainer = new("BubbleContainer", -0.2f, 4.7f, -0.5f, scale: 1 / scale),
            sparkle = sparkle.Get<DrawnEffect>()!,
        };
        var character = new Sprite($"DiamondAubergine: Character/{DiamondAubergineState.Idle}");
        return new("Guide", 4.58f, -2.72f, -0.15f, scale: scale)
        {
            guide,
            new Touchable(),
            new BoxCollider(2, 3.4f) { Centre = new(0, 1.7f, 0) },
            new SceneObject("Character")
            {
                character,
                Mood(DiamondAubergineState.Idle, frames: 12, seconds: 3),
                Mood(DiamondAubergineState.IdleFrontal, frames: 10, seconds: 2.5f),
                Mood(DiamondAubergineState.Happy, frames: 4, seconds: 0.8f),
                Mood(DiamondAubergineState.VeryHappy, frames: 7, seconds: 1),
                Mood(DiamondAubergineState.HoldDiamond, frames: 5, seconds: 0.8f),
            },
            sparkle,
            guide.diamondContainer,
            guide.bubbleContainer,
        };

        SceneObject Mood(DiamondAubergineState mood, int frames, float seconds) => new($"{mood}", active: false)
        {
            new SpriteAnimation { flipBook = (character, $"DiamondAubergine: Character/{mood}", frames), duration = seconds, loop = true, play = true },
        };
    }
}
