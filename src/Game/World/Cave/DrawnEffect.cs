namespace Quillfen.Tallyvale;

/// <summary>Light that is drawn and animated, and used like an effect of particles. Its object is shown while it plays.</summary>
/// <param name="lifetime">Seconds until it has been seen whole.</param>
/// <param name="lasts">It then stays until it is stopped.</param>
public sealed class DrawnEffect(float lifetime, bool lasts) : Component
{
    double startTime;

    public float StartLifetime => lifetime;
    public bool IsPlaying => Owner.Active;

    protected override void OnFrame()
    {
        if (!lasts && Clock.Time > startTime + lifetime)
            Stop();
    }

    /// <summary>From its beginning.</summary>
    public void Play()
    {
        Stop();
        startTime = Clock.Time;
        Owner.Active = true;
    }

    public void Stop() => Owner.Active = false;
}
