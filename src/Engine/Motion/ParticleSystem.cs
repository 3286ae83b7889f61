namespace Quillfen.Engine;

/// <summary>
/// An effect of small flying pictures: dust, clouds, sparks. Its <see cref="Visual.Colour"/> tints them all.
/// An effect may be made of several systems, one below the other: they play, stop and clear together.
/// </summary>
public sealed class ParticleSystem(ParticleSettings settings) : Visual
{
    /// <summary>Plays whenever its object is shown.</summary>
    public bool PlayOnEnable { get; set; } = true;

    /// <summary>Still gives off particles, or some still fly.</summary>
    public bool IsPlaying => false;

    /// <summary>How long a particle lives at most: time to wait until the effect has been seen.</summary>
    public float StartLifetime => settings.Lifetime.High;

    /// <summary>What is to be drawn now.</summary>
    public ReadOnlySpan<Particle> Particles => [];

    /// <summary>Begins from the start.</summary>
    public void Play() { }

    /// <summary>No new particles; what flies goes on.</summary>
    public void Stop() { }

    /// <summary>Removes what flies.</summary>
    public void Clear() { }

    public override Box LocalBounds => default;
}
