using Zumlo.Profiles;
using Zumlo.Profiles.Synchronization;
using Zumlo.Profiles.Synchronization.State;

namespace Zumlo.Synchronization;

/// <summary>Sends the game to the cloud whenever it is saved during play, and what was saved last also after the window has gone.</summary>
public abstract class GameOnSave(IProfileSessionManager sessions) : SynchronizationTrigger<IProfile, ProfileStateCloudSynchronizer>, IObserver<ICommit>
{
    /// <summary>From one attempt to the next, until the cloud has what was saved last.</summary>
    static readonly TimeSpan pause = TimeSpan.FromMinutes(1);

    IDisposable? storageChangeSubscription, endSubscription;
    ICommit? lastSave;

    public override void Initialize()
    {
        storageChangeSubscription = Synchronizer!.StateManager.Subscribe(this);
        endSubscription = Synchronizer.SynchronizeAtEnd(() => sessions.IsPlaying(Synchronizer.Entity));
    }

    public override void Dispose()
    {
        storageChangeSubscription?.Dispose();
        endSubscription?.Dispose();
        lastSave = null;
    }

    public void OnNext(ICommit value) => Send(Synchronizer!, lastSave = value).Forget("sending a save");

    public void OnCompleted() => throw new NotImplementedException("The versions of a game never end.");
    public void OnError(Exception error) => throw new NotImplementedException("The versions of a game never fail.");

    /// <summary>A child may walk away with the game open. Then no later save makes up for one that has not arrived.</summary>
    async Task Send(ProfileStateCloudSynchronizer game, ICommit save)
    {
        while (save == lastSave && sessions.IsPlaying(game.Entity))
        {
            if (game.IsSynchronizing)
            {
                await After.Until(() => !game.IsSynchronizing); // what is on its way may be older
                continue;
            }
            var answer = await game.SynchronizeWithRenewal().WrapResultOrException();
            if (answer.IsSuccess && (game.State == SynchronizationState.Synchronized || game.HasNewerGame() || game.IsRefused))
                return;
            await After.OnWallClock(pause);
        }
    }
}
