namespace Quillfen.Engine;

/// <summary>
/// Every time that the program knows. Game times are in seconds and stand still while the game is paused;
/// the wall clock goes on. Nothing reads the system's time past this class.
/// </summary>
public static class Clock
{
    public const float FixedStep = 0.02f;

    /// <summary>Half a microsecond: a span of whole frames must not gain or lose one to rounding.</summary>
    const double Slack = 5e-7;

    static long fixedSteps;

    /// <summary>Scaled game time at the start of this frame.</summary>
    public static double Time { get; private set; }

    /// <summary>Scaled time that has passed since the frame before.</summary>
    public static float Delta { get; private set; }

    /// <summary>Game time of the fixed step that runs, or ran last.</summary>
    public static double FixedTime => FixedTimeAfter(fixedSteps);

    /// <summary>Unscaled time since the start, without pauses.</summary>
    public static double RealTime { get; private set; }

    /// <summary>Frames since the start.</summary>
    public static long Frame { get; private set; }

    /// <summary>How fast the game time passes: 1 is normal, 0 stops it.</summary>
    public static float Scale { get; set; } = 1;

    public static TimeProvider WallClock { get; set; } = TimeProvider.System;

    /// <summary>Marked as local, so that a stored date keeps its zone.</summary>
    public static DateTime LocalNow => DateTime.SpecifyKind(WallClock.GetLocalNow().DateTime, DateTimeKind.Local);
    public static DateTime UtcNow => WallClock.GetUtcNow().UtcDateTime;

    /// <summary>The game time at which so many seconds will have passed.</summary>
    internal static double TimeIn(float seconds) => Time + seconds - Slack;

    internal static void Reset(TimeProvider wallClock)
    {
        (Time, fixedSteps, RealTime, Frame, Delta, Scale) = (0, 0, 0, 0, 0, 1);
        WallClock = wallClock;
    }

    internal static void Advance(double seconds)
    {
        Frame++;
        RealTime += seconds;
        Delta = (float)(seconds * Scale);
        Time += seconds * Scale;
    }

    /// <summary>Takes the next fixed step if one is due.</summary>
    internal static bool AdvanceFixed()
    {
        if (FixedTimeAfter(fixedSteps + 1) > Time + Slack)
            return false;
        fixedSteps++;
        return true;
    }

    // Counted, not added up: half a second is always 25 steps.
    static double FixedTimeAfter(long steps) => steps * 0.02;
}
