/*
 * Builds the rails and the train of the cave, and the two clips for its passengers. Build nests
 * the objects as Train, Wagon, Nubo1 and Nubo2; Sitting and Cheering address them by that path and
 * take the seats from the same table, so names and places must match. DiamondDecor looks for a
 * child called Train, while the wheels look for a DiamondDecor above them: the train has to hang
 * under one.
 */
using static Quillfen.Tallyvale.Scenes.CaveScene;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>The little train that brings the child and two friends into the cave.</summary>
static class CaveTrain
{
    public const float Depth = -0.21f;

    /// <summary>
    /// The last piece lies at -7.4 + 12 * 2.4 = 21.4, just past DiamondDecor.InTunnel at 21, so the
    /// rails reach back to where the train sets out.
    /// </summary>
    const float RailLength = 2.4f, TrackEnd = -7.4f;
    const int Rails = 12;

    /// <summary>Who sits where in the wagon.</summary>
    static readonly (int Nubo, float X)[] passengers = [(1, -0.43f), (2, 0.43f)];

    public static SceneObject Track() => new("Track", TrackEnd, RailHeight, Depth + 0.01f)
    {
        Picture("cave-rails-end"),
        Enumerable.Range(1, Rails).Select(static i => Picture("cave-rails", i * RailLength)),
    };

    public static SceneObject Build() => new("Train", DiamondDecor.AtStop, RailHeight, Depth)
    {
        Picture("train-lamplight", -1.1f, 1.04f, scale: 0.6f),
        new SceneObject("Chimney", -0.6f, 2) { new ParticleSystem(smoke) },
        Picture("train-engine"),
        Wheel("large", 0.78f, 0.34f, radius: 0.31f),
        Wheel("small", -0.66f, 0.26f, radius: 0.23f),
        Wheel("small", -0.08f, 0.26f, radius: 0.23f),
        new SceneObject("Wagon", 2.85f)
        {
            Picture("train-wagon-back"),
            passengers.Select(static one => new SceneObject($"Nubo{one.Nubo}", one.X, 0.7f, scale: 0.7f) { new Sprite($"nubos/nubo-{one.Nubo}") }),
            Picture("train-wagon-front"),
            Wheel("small", -0.54f, 0.26f, radius: 0.23f),
            Wheel("small", 0.54f, 0.26f, radius: 0.23f),
        },
    };

    /// <summary>
    /// Sets both picture and place, the same two things that Cheering changes.
    /// </summary>
    public static Clip Sitting() => passengers.Aggregate(new Clip(), static (clip, one) => clip
        .Picture($"Train/Wagon/Nubo{one.Nubo}", (0, $"nubos/nubo-{one.Nubo}"))
        .Position($"Train/Wagon/Nubo{one.Nubo}", (0, new(one.X, 0.7f, 0))));

    /// <summary>They hop in turn.</summary>
    public static Clip Cheering() => passengers.Aggregate(new Clip(loops: true), static (clip, one) =>
    {
        var (down, up) = (new Vector3(one.X, 0.7f, 0), new Vector3(one.X, 1, 0));
        // The left one starts down and the other up, and at 0.25 they have swapped. The last key
        // repeats the first, so the loop closes without a jump.
        var (first, second) = one.X < 0 ? (down, up) : (up, down);
        return clip
            .Picture($"Train/Wagon/Nubo{one.Nubo}", (0, $"nubos/nubo-{one.Nubo}-happy"))
            .Position($"Train/Wagon/Nubo{one.Nubo}", (0, first), (0.25f, second), (0.5f, first));
    });

    static SceneObject Wheel(string size, float x, float y, float radius) => new("Wheel", x, y) { new Sprite($"{Art}train-wheel-{size}"), new Rolling(radius) };

    static readonly ParticleSettings smoke = new()
    {
        Pictures = [$"{Art}train-smoke-1", $"{Art}train-smoke-2", $"{Art}train-smoke-3"],
        Loops = true,
        Rate = 1.5f,
        Direction = new(70, 95),
        Speed = new(0.5f, 0.7f),
        Lifetime = new(1.8f, 2.4f),
        SizeOverLife = new((0, 0.25f), (1, 0.9f)),
        AlphaOverLife = new((0, 0), (0.15f, 0.9f), (1, 0)),
        StaysBehind = true,
    };

    /// <summary>Turns a wheel as far as its train has come.</summary>
    sealed class Rolling(float radius) : Component
    {
        /// <summary>
        /// Distance divided by radius gives radians: 0.31 to the left on a wheel of radius 0.31 is
        /// +1, about 57 degrees. It is worked out afresh from the position, so no error adds up,
        /// and moving the whole decoration turns nothing.
        /// </summary>
        protected override void OnLateFrame() =>
            Owner.LocalAngles = new(0, 0, float.RadiansToDegrees(-(Owner.Position.X - Owner.GetAbove<DiamondDecor>()!.Owner.Position.X) / radius));
    }
}
