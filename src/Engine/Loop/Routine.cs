namespace Quillfen.Engine;

/// <summary>A running sequence of steps that belongs to a component and ends with it or when its object is hidden.</summary>
public sealed class Routine
{
    readonly Component owner;
    readonly Stack<IEnumerator<Wait?>> steps = new();
    Routine? awaited;
    float resumeTime;
    long lastFrame = -1;

    internal bool WaitsForEndOfFrame { get; private set; }

    public bool IsRunning { get; private set; } = true;

    internal Routine(Component owner, IEnumerator<Wait?> first)
    {
        this.owner = owner;
        steps.Push(first);
    }

    internal Component Owner => owner;

    public void Stop()
    {
        if (!IsRunning)
            return;
        IsRunning = false;
        while (steps.TryPop(out var step))
            step.Dispose();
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
        lastFrame = Clock.Frame;
        awaited = null;
        try
        {
            while (IsRunning)
            {
                var current = steps.Peek();
                if (!current.MoveNext())
                {
                    // Stop may have emptied the stack from inside the step.
                    if (!IsRunning)
                        return;
                    steps.Pop().Dispose();
                    if (steps.Count > 0)
                        continue;
                    IsRunning = false;
                    return;
                }
                if (!IsRunning || !GoesOnAtOnce(current.Current))
                    return;
            }
        }
        catch (Exception e)
        {
            Log.Fault(e, $"routine of {owner}");
            Stop();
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
                resumeTime = Clock.Time + pause.Length;
                return false;
            case Wait.ForEndOfFrame:
                WaitsForEndOfFrame = true;
                return false;
            default:
                return false;
        }
    }
}
