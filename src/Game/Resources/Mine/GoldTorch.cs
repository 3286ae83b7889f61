namespace Quillfen.Tallyvale;

/// <summary>Lets a flame and its light flicker, each at its own uneven pace.</summary>
public sealed class GoldTorch : Component
{
    const float flameDelay = 0.5f, flameDelayVariance = 0.3f;
    const float haloSizeDelay = 0.1f, haloSizeDelayVariance = 0.3f, haloSizeVariance = 0.3f;

    public required Sprite[] flames;
    public required Sprite halo;

    float flamesElapsed, flamesDelay, haloElapsed, haloDelay, haloSize;
    int flameIndex;

    protected override void OnStarted() => haloSize = halo.Owner.LocalScale.X;

    protected override void OnFrame()
    {
        if (IsDue(ref flamesElapsed, ref flamesDelay, flameDelay, flameDelayVariance))
        {
            flames[flameIndex].Enabled = false;
            flameIndex = (flameIndex + 1) % flames.Length;
            flames[flameIndex].Enabled = true;
        }
        if (IsDue(ref haloElapsed, ref haloDelay, haloSizeDelay, haloSizeDelayVariance))
            halo.Owner.LocalScale = new(haloSize + Vary(haloSizeVariance), haloSize + Vary(haloSizeVariance), 1);
    }

    static bool IsDue(ref float elapsed, ref float delay, float usualDelay, float variance)
    {
        elapsed += Clock.Delta;
        if (delay <= 0)
            delay = usualDelay + Vary(variance);
        if (elapsed <= delay)
            return false;
        elapsed = delay = 0;
        return true;
    }

    static float Vary(float variance) => Chance.Between(-variance, variance);
}
