namespace Quillfen.Engine;

/// <summary>A running sequence of steps that belongs to a component and ends with it or when its object is hidden.</summary>
public sealed class Routine
{
    readonly Component owner;
    readonly Stack<IEnumerator<Wait?>> steps = new();
    Routine? awaited;
    double resumeTime;
    long lastFrame = -1;
    bool isStepping;

    internal bool WaitsForEndOfFrame { get; private set; }

    public bool IsRunning { get; private set; } = true;

    internal Routine(Component owner, IEnumerator<Wait?> first)
    {
        this.owner = owner;
        steps.Push(first);
    }

    internal Component Owner => owner;

    /// <summary>For an awaited flow: done when the routine has run to its end or was stopped.</summary>
    public Task Ended(CancellationToken token = default) => IsRunning ? After.Until(() => !IsRunning, token) : Task.CompletedTask;

    public void Stop()
    {
        IsRunning = false;
        if (!isStepping)
            Leave();
    }

    internal void StepFrame()
    {
        if (!IsRunning || WaitsForEndOfFrame || lastFrame == Clock.Frame)
            return;
        if (Clock.Time < resumeTime || awaited is { IsRunning: true })
            return;
        Advance();
    }

    internal void StepEndOfFrame()
    {
        if (!IsRunning || !WaitsForEndOfFrame)
            return;
        WaitsForEndOfFrame = false;
        Advance();
    }

    internal void Advance()
    {
        (lastFrame, awaited, isStepping) = (Clock.Frame, null, true);
        try
        {
            while (IsRunning && Step()) { }
        }
        catch (Exception e)
        {
            Log.Fault(e, $"routine of {owner}");
            IsRunning = false;
        }
        isStepping = false;
        if (!IsRunning)
            Leave();
    }

    /// <summary>False when it has to wait.</summary>
    bool Step()
    {
        var current = steps.Peek();
        if (current.MoveNext())
            return GoesOnAtOnce(current.Current);
        steps.Pop().Dispose();
        IsRunning &= steps.Count > 0;
        return true;
    }

    // Not before a step that stops its own routine has come to its end.
    void Leave()
    {
        while (steps.TryPop(out var step))
            try
            {
                step.Dispose();
            }
            catch (Exception e)
            {
                Log.Fault(e, $"end of a routine of {owner}");
            }
    }

    bool GoesOnAtOnce(Wait? wait)
    {
        switch (wait)
        {
            case Wait.ForSteps nested:
                steps.Push(nested.Steps);
                return true;
            case Wait.ForRoutine other:
                awaited = other.Routine;
                return !other.Routine.IsRunning;
            case Wait.ForSeconds pause:
                resumeTime = Clock.TimeIn(pause.Length);
                return false;
            case Wait.ForEndOfFrame:
                WaitsForEndOfFrame = true;
                return false;
            default:
                return false;
        }
    }
}
