namespace Quillfen.Engine;

/// <summary>Adds up the time of the wall clock while it runs.</summary>
public sealed class WallStopwatch
{
    TimeSpan earlier;
    DateTime? runningSince;

    public bool IsRunning => runningSince != null;
    public TimeSpan Elapsed => earlier + (Clock.UtcNow - runningSince ?? TimeSpan.Zero);

    public static WallStopwatch StartNew() => new() { runningSince = Clock.UtcNow };

    public void Start() => runningSince ??= Clock.UtcNow;
    public void Stop() => (earlier, runningSince) = (Elapsed, null);
}
