using Zumlo.Synchronization;

namespace Quillfen.AccountServices.Profiles.Synchronization;

/// <summary>Sends the game to the cloud whenever it is saved during play.</summary>
public sealed class ProfileSyncStorageOnStateChanged(IProfileSessionManager profileSession)
    : SynchronizationTrigger<IProfile, ProfileStateCloudSynchronizer>, IObserver<ICommit>
{
    IDisposable? storageChangeSubscription, endSubscription;

    public override void Initialize()
    {
        storageChangeSubscription = Synchronizer!.StateManager.Subscribe(this);
        endSubscription = Synchronizer!.SynchronizeAtEnd(() => profileSession.IsPlaying(Synchronizer.Entity));
    }

    public override void Dispose()
    {
        storageChangeSubscription?.Dispose();
        endSubscription?.Dispose();
    }

    public void OnNext(ICommit value)
    {
        if (Synchronizer is { IsSynchronizing: false } idle && profileSession.GetOrCreate(idle.Entity).IsPlaying())
            idle.Synchronize().ForgetSynchronization();
    }

    public void OnCompleted() => throw new NotImplementedException("The versions of a game never end.");
    public void OnError(Exception error) => throw new NotImplementedException("The versions of a game never fail.");
}
