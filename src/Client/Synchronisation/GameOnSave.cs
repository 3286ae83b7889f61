using Zumlo.Profiles;
using Zumlo.Profiles.Synchronization;
using Zumlo.Profiles.Synchronization.State;

namespace Zumlo.Synchronization;

/// <summary>Sends the game to the cloud whenever it is saved during play, and what was saved last also after the window has gone.</summary>
public abstract class GameOnSave(IProfileSessionManager sessions) : SynchronizationTrigger<IProfile, ProfileStateCloudSynchronizer>, IObserver<ICommit>
{
    IDisposable? storageChangeSubscription, endSubscription;

    public override void Initialize()
    {
        storageChangeSubscription = Synchronizer!.StateManager.Subscribe(this);
        endSubscription = Synchronizer.SynchronizeAtEnd(() => sessions.IsPlaying(Synchronizer.Entity));
    }

    public override void Dispose()
    {
        storageChangeSubscription?.Dispose();
        endSubscription?.Dispose();
    }

    public void OnNext(ICommit value)
    {
        if (Synchronizer is { IsSynchronizing: false } idle && sessions.GetOrCreate(idle.Entity).IsPlaying())
            idle.Synchronize().ForgetSynchronization();
    }

    public void OnCompleted() => throw new NotImplementedException("The versions of a game never end.");
    public void OnError(Exception error) => throw new NotImplementedException("The versions of a game never fail.");
}
