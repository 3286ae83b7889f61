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
    WallMoment? sleepTime;

    ProfileStateCloudSynchronizer Cloud => Synchronizer ?? throw new InvalidOperationException("This trigger belongs to no synchronizer yet.");

    /// <summary>Before the game was left for the first time, this is the time since the start.</summary>
    TimeSpan Inactivity => sleepTime?.Elapsed ?? TimeSpan.FromSeconds(Clock.RealTime);

    public override void Initialize() => focusSubscription = World.Current.Application.Focused.Subscribe(OnFocus);

    public override void Dispose() => focusSubscription?.Dispose();

    public void OnFocus(bool focus)
    {
        if (!focus)
            sleepTime = WallMoment.Now;
        else if (profileSession.IsPlaying(Cloud.Entity) && Inactivity.TotalSeconds > settings.inactivityTimeBeforeTrigger)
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
                await After.Until(() => !Cloud.IsSynchronizing || IsSolvableConflict(), limit.Token); // each save begins another request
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
            Reload(session, play).Forget($"beginning the newer game of {session.Profile}");
    }

    // The quick menu asks at the same moment who plays, and would go with the scene. If another child takes the seat, there is nothing to reload.
    static async Task Reload(IProfileSession session, IProfilePlaySession play)
    {
        await After.Until(static () => !World.Current.Scenes.All.Any(static scene => scene.Name == FamilyScenes.QuickGameMenu), CancellationToken.None);
        if (session.PlaySession == play)
            SceneTransitioner.Start((_, _) => session.PlaySession == play ? session.Reload() : Task.CompletedTask); // the child may be on the way out
    }
}
