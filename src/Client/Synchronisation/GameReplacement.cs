using Quillfen.Tallyvale;
using Zumlo.Profiles;
using Zumlo.Profiles.Synchronization.State;

namespace Zumlo.Synchronization;

/// <summary>
/// Puts another game in the place of the one that is played: one that comes late, or a newer one that is found when a child comes back
/// after it has played on elsewhere. School and family differ in their patience, and in how the game begins anew.
/// </summary>
/// <param name="patience">Seconds for each of two steps: no child waits long for a slow network.</param>
public abstract class GameReplacement(IProfileSessionManager sessions, GameReplacement.Settings? settings, float patience) : SynchronizationTrigger<IProfile>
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

    protected ISynchronizer<IProfile> Cloud => Synchronizer ?? throw new InvalidOperationException("This trigger belongs to no synchronizer yet.");

    protected abstract SpinnerView Spinner { get; }

    public override void Dispose() => end.Cancel();

    protected void ComeBack(TimeSpan inactivity)
    {
        if (sessions.IsPlaying(Cloud.Entity) && inactivity.TotalSeconds > settings.inactivityTimeBeforeTrigger)
            CheckConflicts().Forget($"the look for a newer game of {Cloud.Entity}");
    }

    public async Task CheckConflicts()
    {
        var (session, began, hasOldRequest) = (sessions.GetOrCreate(Cloud.Entity), Clock.RealTime, Cloud.IsSynchronizing);
        Spinner.SetVisible(true, this);
        try
        {
            using (var limit = TimeLimit.OnGameTime(patience, end.Token))
                await AskCloud(hasOldRequest, limit.Token);
            if (IsSolvableConflict && session.IsPlaying())
                await Replace(session, Cloud.TakeNewerGame);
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

    /// <summary>For a game that is here already. A child who has left finds it at its next turn.</summary>
    public async Task GoOnFrom(Func<bool> takeGame)
    {
        if (sessions.GetOrCreate(Cloud.Entity) is { PlaySession: null or { IsPlaying: true } } session)
            await Replace(session, _ => Task.FromResult(takeGame()));
    }

    /// <summary>Several children may come back at once.</summary>
    protected virtual Task WaitForTurn(CancellationToken token) => Task.CompletedTask;

    protected abstract Task Reload(IProfileSession session, IProfilePlaySession play);

    /// <param name="hasOldRequest">One was on its way when the child came back. It may hang since the network was away.</param>
    /// <param name="token">Ends the child's patience.</param>
    async Task AskCloud(bool hasOldRequest, CancellationToken token)
    {
        await WaitForTurn(token);
        if ((hasOldRequest || !Cloud.IsSynchronizing) && !IsSolvableConflict)
            await Synchronize(token);
        await After.Until(() => !Cloud.IsSynchronizing || IsSolvableConflict, token); // each save begins another request
    }

    /// <summary>The check goes on after a failure, and after another request has taken this one's place: that may find the newer game.</summary>
    async Task Synchronize(CancellationToken token)
    {
        try
        {
            await Cloud.SynchronizeWithRenewal(token);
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

    async Task Replace(IProfileSession session, Func<CancellationToken, Task<bool>> takeGame)
    {
        using var limit = TimeLimit.OnGameTime(patience, end.Token);
        var play = session.PlaySession;
        play?.Pause();
        try
        {
            if (await takeGame(limit.Token) && play != null)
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

    static void LogUnexpected(Exception failure) => Log.Failure(failure, $"Unexpected exception: {failure.Message}", LogLevel.Error);
}

public static class NewerGames
{
    /// <summary>Whether the cloud has a game that has come further, which was refused only because the child is playing.</summary>
    public static bool HasNewerGame(this ISynchronizer synchronizer) => synchronizer.Fault?.InnerException is ProfileStateSynchronizationException;

    /// <summary>Among all that is kept of a child, the one that keeps the game. A child without a cloud has none.</summary>
    public static ProfileStateCloudSynchronizer? Game(this ISynchronizer synchronizer) =>
        synchronizer as ProfileStateCloudSynchronizer ?? (synchronizer as CompositeSynchronizer<IProfile>)?.Synchronizers.OfType<ProfileStateCloudSynchronizer>().FirstOrDefault();

    /// <summary>Synchronises during a pause of play, and tells whether the session must be loaded anew. Once the file is replaced it must, whatever else fails.</summary>
    public static async Task<bool> TakeNewerGame(this ISynchronizer synchronizer, CancellationToken token)
    {
        var game = synchronizer.Game();
        var before = game?.Restorations;
        try
        {
            return await synchronizer.SynchronizeWithRenewal(token) == SynchronizationState.Synchronized || game?.Restorations != before;
        }
        catch (Exception) when (game?.Restorations != before)
        {
            return true;
        }
    }
}
