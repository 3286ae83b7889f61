namespace Quillfen.Engine;

/// <summary>
/// A token that is cancelled when its time is up, or with the token that it was made from:
/// <c>using var limit = TimeLimit.OnGameTime(5, token);</c>
/// </summary>
public sealed class TimeLimit : IDisposable
{
    readonly CancellationTokenSource source;
    ITimer? timer;
    bool isDisposed;

    TimeLimit(CancellationToken outer)
    {
        source = CancellationTokenSource.CreateLinkedTokenSource(outer);
        Token = source.Token;
    }

    public CancellationToken Token { get; }

    /// <summary>Tells a time-out from a cancellation: true only if the time ran out first.</summary>
    public bool HasExpired { get; private set; }

    /// <summary>For what a player sees. It stands still while the game is paused.</summary>
    public static TimeLimit OnGameTime(float seconds, CancellationToken token = default)
    {
        var limit = new TimeLimit(token);
        var end = Clock.TimeIn(seconds);
        WaitAndExpire().Forget("a time limit");
        return limit;

        async Task WaitAndExpire()
        {
            await After.Until(() => limit.isDisposed || Clock.Time >= end, limit.Token);
            limit.Expire();
        }
    }

    /// <summary>For the network and other programs, which do not pause with the game.</summary>
    public static TimeLimit OnWallClock(TimeSpan time, CancellationToken token = default)
    {
        var limit = new TimeLimit(token);
        var home = SynchronizationContext.Current ?? new SynchronizationContext();
        limit.timer = Clock.WallClock.CreateTimer(_ => home.Post(_ => limit.Expire(), null), null, time, Timeout.InfiniteTimeSpan);
        return limit;
    }

    public void Dispose()
    {
        isDisposed = true;
        timer?.Dispose();
        source.Dispose();
    }

    void Expire()
    {
        if (isDisposed || Token.IsCancellationRequested)
            return;
        HasExpired = true;
        try
        {
            source.Cancel();
        }
        catch (ObjectDisposedException) { } // without a main loop, the work may end on one thread while its time ends on another
    }
}
