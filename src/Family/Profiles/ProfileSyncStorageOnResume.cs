using Vexo.Persistence;
using Zumlo.Profiles.Synchronization.State;
using Zumlo.Synchronization;

namespace ZumloFamily.Profiles;

/// <summary>In a family this trigger closes the storage of the game that is about to be replaced.</summary>
public sealed class ProfileSyncStorageOnResume(
    SpinnerView spinnerView, IProfileSessionManager profileSession, IDataStorageManager storages, ProfileSyncStorageOnResume.Settings? settings = null)
    : NewerGameOnResume<ProfileStateCloudSynchronizer>(profileSession, settings, patience: 2)
{
    IDisposable? focusSubscription;

    // By the wall clock: all other times stand still while the game is left.
    WallMoment? sleepTime;

    protected override SpinnerView Spinner => spinnerView;

    /// <summary>Before the game was left for the first time, this is the time since the start.</summary>
    TimeSpan Inactivity => sleepTime?.Elapsed ?? TimeSpan.FromSeconds(Clock.RealTime);

    public override void Initialize() => focusSubscription = World.Current.Application.Focused.Subscribe(OnFocus);

    public override void Dispose()
    {
        base.Dispose();
        focusSubscription?.Dispose();
    }

    public void OnFocus(bool focus)
    {
        if (focus)
            ComeBack(Inactivity);
        else
            sleepTime = WallMoment.Now;
    }

    protected override async Task<bool> TakeNewerGame(IProfile profile, CancellationToken token)
    {
        var before = Cloud.StateManager.GetState();
        // The game that is still running would write its old state over the one that arrives in its file.
        storages.SetEnabled(profile.Id, false);
        try
        {
            return await Cloud.Synchronize(token) == SynchronizationState.Synchronized || HasArrived();
        }
        catch (Exception) when (HasArrived())
        {
            return true;
        }
        finally
        {
            storages.SetEnabled(profile.Id, !HasArrived());
        }

        bool HasArrived() => !ReferenceEquals(before, Cloud.StateManager.GetState());
    }

    protected override Task Reload(IProfileSession session, IProfilePlaySession play)
    {
        BeginAnew(session, play).Forget($"beginning the newer game of {session.Profile}");
        return Task.CompletedTask;
    }

    // The quick menu asks at the same moment who plays, and would go with the scene. If another child takes the seat, there is nothing to reload.
    static async Task BeginAnew(IProfileSession session, IProfilePlaySession play)
    {
        await After.Until(static () => !World.Current.Scenes.All.Any(static scene => scene.Name == FamilyScenes.QuickGameMenu), CancellationToken.None);
        if (session.PlaySession == play)
            SceneTransitioner.Start((_, _) => session.PlaySession == play ? session.Reload() : Task.CompletedTask); // the child may be on the way out
    }
}
