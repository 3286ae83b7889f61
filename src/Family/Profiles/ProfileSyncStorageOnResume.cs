using Vexo.Persistence;
using Zumlo.Profiles.Synchronization.State;
using Zumlo.Synchronization;

namespace ZumloFamily.Profiles;

/// <summary>Asks the cloud when a child comes back to the game. If it has played further elsewhere, the game begins again from there.</summary>
public sealed class ProfileSyncStorageOnResume(
    SpinnerView spinnerView, IProfileSessionManager profileSession, IDataStorageManager storages, ProfileSyncStorageOnResume.Settings? settings = null)
    : SynchronizationTrigger<IProfile, ProfileStateCloudSynchronizer>
{
    public sealed class Settings
    {
        /// <summary>In seconds.</summary>
        public int inactivityTimeBeforeTrigger = 5;
    }

    const float Patience = 2, LeastSpinnerSeconds = 1;

    readonly Settings settings = settings ?? new();
    IDisposable? focusSubscription;

    // By the wall clock: all other times stand still while the game is left.
    DateTime sleepTime = Clock.UtcNow.AddSeconds(-Clock.RealTime);

    ProfileStateCloudSynchronizer Cloud => Synchronizer ?? throw new InvalidOperationException("This trigger belongs to no synchronizer yet.");

    public override void Initialize() => focusSubscription = World.Current.Application.Focused.Subscribe(OnFocus);

    public override void Dispose() => focusSubscription?.Dispose();

    public void OnFocus(bool focus)
    {
        if (!focus)
            sleepTime = Clock.UtcNow;
        else if (profileSession.IsPlaying(Cloud.Entity) && (Clock.UtcNow - sleepTime).TotalSeconds > settings.inactivityTimeBeforeTrigger)
            CheckConflicts().Forget($"looking for a newer game of {Cloud.Entity}");
    }

    /// <summary>The cloud has a newer game, which was refused only because this one is being played.</summary>
    public bool IsSolvableConflict() => Cloud.Fault?.InnerException is ProfileStateSynchronizationException;

    public async Task CheckConflicts()
    {
        var (session, began) = (profileSession.GetOrCreate(Cloud.Entity), Clock.Time);
        spinnerView.SetVisible(true, this);
        try
        {
            if (await AskCloud() && IsSolvableConflict() && session.PlaySession is { IsPlaying: true } play)
                await TakeNewerGame(session, play);
        }
        finally
        {
            if (spinnerView.Visible)
                await After.Seconds((float)(began + LeastSpinnerSeconds - Clock.Time));
            spinnerView.SetVisible(false, this);
        }
    }

    /// <returns>False if an earlier request is still on its way.</returns>
    async Task<bool> AskCloud()
    {
        using var limit = TimeLimit.OnGameTime(Patience);
        var waits = Cloud.IsSynchronizing;
        try
        {
            if (waits)
                await After.Until(() => !Cloud.IsSynchronizing, limit.Token);
            else if (!IsSolvableConflict())
                await Cloud.Synchronize(limit.Token);
            return true;
        }
        catch (OperationCanceledException)
        {
            return !waits;
        }
    }

    async Task TakeNewerGame(IProfileSession session, IProfilePlaySession play)
    {
        var (before, result) = (Cloud.StateManager.GetState(), SynchronizationState.Faulted);
        // The game that is still running would write its old state over the one that arrives in its file.
        storages.SetEnabled(session.Profile.Id, false);
        play.Pause();
        try
        {
            using var limit = TimeLimit.OnGameTime(Patience);
            result = await Cloud.Synchronize(limit.Token);
        }
        catch (Exception e)
        {
            Log.Write(new(LogLevel.Error, $"Unexpected exception: {e.Message}", e));
        }
        play.Resume();

        var hasArrived = !ReferenceEquals(before, Cloud.StateManager.GetState());
        storages.SetEnabled(session.Profile.Id, !hasArrived);
        if (hasArrived || result == SynchronizationState.Synchronized)
            SceneTransitioner.Start((_, _) => session.Reload());
    }
}
