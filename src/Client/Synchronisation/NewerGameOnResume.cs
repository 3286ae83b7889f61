using Quillfen.Tallyvale;
using Zumlo.Profiles;
using Zumlo.Profiles.Synchronization.State;

namespace Zumlo.Synchronization;

/// <summary>
/// When a child comes back to a running game, looks whether it has played on elsewhere meanwhile, and then goes on from there.
/// School and family differ in their patience, in how the game begins anew, and in who keeps the old one from writing over it.
/// </summary>
/// <param name="patience">Seconds for each of two steps: no child waits long for a slow network.</param>
public abstract class NewerGameOnResume<TSynchronizer>(IProfileSessionManager sessions, NewerGameOnResume<TSynchronizer>.Settings? settings, float patience)
    : SynchronizationTrigger<IProfile, TSynchronizer> where TSynchronizer : class, ISynchronizer<IProfile>
{
    public sealed class Settings
    {
        /// <summary>Seconds.</summary>
        public int inactivityTimeBeforeTrigger = 5;
    }

    /// <summary>Seconds: the spinner never just flashes.</summary>
    const float ShortestWait = 1;

    readonly Settings settings = settings ?? new();
    readonly CancellationTokenSource end = new();

    public bool IsSolvableConflict => Cloud.HasNewerGame();

    protected TSynchronizer Cloud => Synchronizer ?? throw new InvalidOperationException("This trigger belongs to no synchronizer yet.");

    protected abstract SpinnerView Spinner { get; }

    public override void Dispose() => end.Cancel();

    protected void ComeBack(TimeSpan inactivity)
    {
        if (sessions.IsPlaying(Cloud.Entity) && inactivity.TotalSeconds > settings.inactivityTimeBeforeTrigger)
            CheckConflicts().Forget($"the look for a newer game of {Cloud.Entity}");
    }

    public async Task CheckConflicts()
    {
        var (session, began) = (sessions.GetOrCreate(Cloud.Entity), Clock.RealTime);
        Spinner.SetVisible(true, this);
        try
        {
            using (var limit = TimeLimit.OnGameTime(patience, end.Token))
                await AskCloud(limit.Token);
            if (IsSolvableConflict && session.PlaySession is { IsPlaying: true } play)
                await GoOnFromThere(session, play);
        }
        catch (OperationCanceledException)
        {
            Log.Info($"{GetType().Name} CheckConflicts cancelled");
        }
        finally
        {
            await After.Until(() => Clock.RealTime - began >= ShortestWait);
            if (Spinner.IsAlive)
                Spinner.SetVisible(false, this);
        }
    }

    protected virtual async Task AskCloud(CancellationToken token)
    {
        if (!Cloud.IsSynchronizing && !IsSolvableConflict)
            await Synchronize(token);
        await After.Until(() => !Cloud.IsSynchronizing || IsSolvableConflict, token); // each save begins another request
    }

    /// <summary>Synchronises while the game pauses, and tells whether the session must begin anew. Once the file is replaced it must, whatever else fails.</summary>
    protected abstract Task<bool> TakeNewerGame(IProfile profile, CancellationToken token);

    protected abstract Task Reload(IProfileSession session, IProfilePlaySession play);

    /// <summary>The check goes on after a failure, and after another request has taken this one's place: that may find the newer game.</summary>
    async Task Synchronize(CancellationToken token)
    {
        try
        {
            await Cloud.Synchronize(token);
        }
        catch (OperationCanceledException)
        {
            token.ThrowIfCancellationRequested();
        }
        catch (Exception e)
        {
            LogUnexpected(e);
        }
    }

    async Task GoOnFromThere(IProfileSession session, IProfilePlaySession play)
    {
        using var limit = TimeLimit.OnGameTime(patience, end.Token);
        play.Pause();
        try
        {
            if (await TakeNewerGame(session.Profile, limit.Token))
                await Reload(session, play);
        }
        catch (Exception e)
        {
            LogUnexpected(e);
        }
        finally
        {
            if (!end.IsCancellationRequested) // else the child has left this device
                session.PlaySession?.Resume();
        }
    }

    static void LogUnexpected(Exception failure) => Log.Write(new(LogLevel.Error, $"Unexpected exception: {failure.Message}", failure));
}

public static class NewerGames
{
    /// <summary>Whether the cloud has a game that has come further, which was refused only because the child is playing.</summary>
    public static bool HasNewerGame(this ISynchronizer synchronizer) => synchronizer.Fault?.InnerException is ProfileStateSynchronizationException;
}
