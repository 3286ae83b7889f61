namespace Quillfen.Tallyvale.Core.Animation;

/// <summary>Changes the size of an object a little at odd moments, as a star does. Nothing in the game uses this class.</summary>
public sealed class Twinkle : Component
{
    /// <summary>Seconds between two changes, and how far chance moves them.</summary>
    public float sizeDelay = 0.1f, sizeDelayVariance = 0.3f;

    public float sizeVariance = 0.3f;

    float size, delay, elapsed;

    protected override void OnStarted() => size = Owner.LocalScale.X;

    protected override void OnFrame()
    {
        if (size <= 0)
            return;
        elapsed += Clock.Delta;
        if (delay <= 0)
            delay = sizeDelay + Vary(sizeDelayVariance);
        if (delay >= elapsed)
            return;
        elapsed = delay = 0;
        Owner.LocalScale = new(size + Vary(sizeVariance), size + Vary(sizeVariance), 1);
    }

    static float Vary(float variance) => Chance.Between(-variance, variance);
}
