using Zumlo.Profiles.Synchronization.State;
using Zumlo.Synchronization;

namespace ZumloFamily.Profiles;

/// <summary>Sends every saved game of the child who plays to the cloud.</summary>
public sealed class ProfileSyncStorageOnStateChanged(IProfileSessionManager profileSession)
    : SynchronizationTrigger<IProfile, ProfileStateCloudSynchronizer>, IObserver<ICommit>
{
    IDisposable? storageChangeSubscription, endSubscription;

    public override void Initialize()
    {
        storageChangeSubscription = Synchronizer!.StateManager.Subscribe(this);
        endSubscription = Synchronizer!.SynchronizeAtEnd(() => profileSession.IsPlaying(Synchronizer.Entity));
    }

    public void OnNext(ICommit value)
    {
        if (Synchronizer is { IsSynchronizing: false } idle && profileSession.GetOrCreate(idle.Entity).IsPlaying())
            idle.Synchronize().Forget($"sending the game of {idle.Entity}");
    }

    public void OnError(Exception error) => throw new NotSupportedException("Saved games never fail to come.");
    public void OnCompleted() => throw new NotSupportedException("Saved games never cease to come.");

    public override void Dispose()
    {
        storageChangeSubscription?.Dispose();
        endSubscription?.Dispose();
    }
}
