namespace Quillfen.Tallyvale.Sound;

/// <summary>Keeps sounds of one kind some seconds apart, so that a burst of things makes no din.</summary>
public sealed class SoundThrottle(float gap)
{
    double lastTime = double.NegativeInfinity;

    public void Play(string path, float volume)
    {
        // The clock begins anew with each game, and a throttle may be older.
        if (Clock.Time >= lastTime && Clock.Time < lastTime + gap)
            return;
        lastTime = Clock.Time;
        SoundMgr.PlaySoundOnCam(path, volume);
    }
}
