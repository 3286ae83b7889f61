namespace Quillfen.Engine;

/// <summary>Waits on the game's clock, for awaited flows: <c>await After.Seconds(2, token);</c></summary>
public static class After
{
    public static Task NextFrame(CancellationToken token = default)
    {
        var frame = Clock.Frame;
        return Until(() => Clock.Frame > frame, token);
    }

    public static Task Seconds(float seconds, CancellationToken token = default)
    {
        var end = Clock.TimeIn(seconds);
        return Until(() => Clock.Time >= end, token);
    }

    /// <summary>Goes on while the game is paused behind another window.</summary>
    public static Task OnWallClock(TimeSpan time)
    {
        var begin = WallMoment.Now;
        return Until(() => begin.Elapsed >= time);
    }

    public static Task Until(Func<bool> condition, CancellationToken token = default) => World.Current.MainLoop.Until(condition, token);

    /// <summary>For a task that nobody waits for: its failure goes to the log, its cancellation is nobody's business.</summary>
    public static async void Forget(this Task task, string name)
    {
        try
        {
            await task;
        }
        catch (OperationCanceledException) { }
        catch (Exception e)
        {
            Log.Fault(e, name);
        }
    }
}
