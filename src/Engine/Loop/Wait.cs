namespace Quillfen.Engine;

/// <summary>
/// What a routine yields to say when it goes on. Yielding null waits for the next frame.
/// Steps that code walks through by hand, with MoveNext, go on at every call, whatever they yield.
/// </summary>
public abstract class Wait
{
    /// <summary>Goes on after this many seconds of game time, in the next frame at the earliest.</summary>
    public static Wait Seconds(float seconds) => new ForSeconds(seconds);

    /// <summary>Goes on in this same frame, after the late hooks.</summary>
    public static Wait EndOfFrame { get; } = new ForEndOfFrame();

    /// <summary>Runs the other steps first, then goes on.</summary>
    public static Wait For(IEnumerator<Wait?> steps) => new ForSteps(steps);

    /// <summary>Goes on once the other routine has ended.</summary>
    public static Wait For(Routine routine) => new ForRoutine(routine);

    internal sealed class ForSeconds(float seconds) : Wait { public readonly float Length = seconds; }
    internal sealed class ForEndOfFrame : Wait;
    internal sealed class ForSteps(IEnumerator<Wait?> steps) : Wait { public readonly IEnumerator<Wait?> Steps = steps; }
    internal sealed class ForRoutine(Routine routine) : Wait { public readonly Routine Routine = routine; }
}
