namespace Quillfen.Engine;

/// <summary>A moment since which the time can be told, however the computer has slept or its date was changed.</summary>
public readonly record struct WallMoment(long Timestamp, DateTime Date)
{
    public static WallMoment Now => new(Clock.WallClock.GetTimestamp(), Clock.UtcNow);

    // The stopwatch stands still under a laptop's closed lid, and the date can be set back.
    public TimeSpan Elapsed => new(Math.Max(Clock.WallClock.GetElapsedTime(Timestamp).Ticks, (Clock.UtcNow - Date).Ticks));
}
