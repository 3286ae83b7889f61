using Quillfen.Tallyvale.Sound;

namespace Quillfen.Tallyvale;

/// <summary>What stalls and houses share: the same two moles build them, and they come out of their paper with the same noise.</summary>
static class Construction
{
    const string Art = "houses/";

    public static readonly ParticleSettings Clouds = new()
    {
        Pictures = [$"{Art}gift-cloud-1", $"{Art}gift-cloud-2", $"{Art}gift-cloud-3"],
        Burst = 8,
        Reach = new(0.5f, 0.5f),
        Speed = new(0.4f, 1),
        Spin = new(-40, 40),
        Lifetime = new(0.6f, 0.8f),
        SizeOverLife = new((0, 0.7f), (0.3f, 1.2f), (1, 1.3f)),
    };

    public static readonly ParticleSettings Stars = new()
    {
        Pictures = [$"{Art}gift-star"],
        Burst = 5,
        Speed = new(2.5f, 4),
        Gravity = 5,
        Angle = new(0, 360),
        Spin = new(-240, 240),
        Lifetime = 0.8f,
    };

    /// <summary>One of the two moles at work, each at a pace of its own.</summary>
    public static SceneObject Worker(int builder, float x, float y, float z, float scale = 1)
    {
        var (work, beat) = ($"{Art}builder-{builder}-work-", 0.24f + 0.05f * builder);
        return new($"Builder{builder}", x, y, z, scale: scale)
        {
            new Sprite(work + 1),
            new Animator(new AnimatorState("Work", new Clip(2 * beat, loops: true).Picture("", (0, work + 1), (beat, work + 2)))),
        };
    }

    public static void PlayUnwrapping()
    {
        foreach (var sound in (ReadOnlySpan<string>)[Sounds.Yeah6, Sounds.TransfoDoTen, Sounds.SuperWinEarthquake])
            SoundMgr.PlaySoundOnCam(sound, 0.4f);
    }
}
