namespace Quillfen.Tallyvale.Scenes;

/// <summary>The clouds behind which a producer comes out of its gift box.</summary>
static class GiftClouds
{
    public const float Depth = -0.6f;
    const string Art = "stages/forest/";

    static readonly ParticleSettings puffs = new()
    {
        Pictures = [$"{Art}cloud-puff-1", $"{Art}cloud-puff-1", $"{Art}cloud-puff-2", $"{Art}cloud-puff-3"],
        Burst = 14,
        Reach = new(1.3f, 1.3f),
        Speed = new(1.2f, 3),
        Lifetime = new(0.6f, 0.8f),
        SizeOverLife = new((0, 0.9f), (0.3f, 1.3f), (1, 1.4f)),
    };

    public static ParticleSystem Puffs() => new(puffs) { PlayOnEnable = false };

    /// <summary>The child that a producer looks for when it opens.</summary>
    public static SceneObject Build(float y, float scale) => new("Clouds", y: y, z: Depth, scale: scale) { Puffs() };
}
