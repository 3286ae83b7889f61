using System.Reactive.Threading.Tasks;
using Vexo.Persistence;
using Zumlo.Profiles.Synchronization;
using Zumlo.Profiles.Synchronization.State;
using Zumlo.Synchronization;
using ZumloFamily.Runtime.Profiles;

namespace ZumloFamily.Profiles;

/// <summary>A child's turn at home. The parent's sign-in opens the cloud, and is renewed first if it is old.</summary>
public sealed class FamilyTurn(ZumloFamilyManager manager) : GameTurn
{
    Task<Exception?> renewal = Task.FromResult<Exception?>(null);
    double endOfRenewal;

    /// <summary>Of the last child who began with nothing. It makes way for what the child inherits, unless it has come further.</summary>
    ProfileStateCloudSynchronizer? newGame;

    protected override IProfileSessionManager Sessions => manager.ProfileSessionManager;
    protected override double EndOfPatience => !renewal.IsCompleted ? endOfRenewal : Unanswered.IsCompleted ? base.EndOfPatience : Clock.Time;

    /// <summary>What a start has waited for in vain. Until it is answered, nobody waits for the cloud as well.</summary>
    public Task Unanswered { private get; set; } = Task.CompletedTask;

    /// <summary>Renews the parent's session. However many ask, one after the other, they wait a few seconds together, and the renewal goes on by itself.</summary>
    /// <returns>Why it has failed, if that is known by then.</returns>
    public async Task<Exception?> RenewSignIn(CancellationToken token, bool isPatient = false)
    {
        if (renewal.IsCompleted)
            (endOfRenewal, renewal) = (base.EndOfPatience, Ask());
        var running = renewal;
        await After.Until(() => running.IsCompleted || !isPatient && Clock.Time >= endOfRenewal, token);
        return running.IsCompleted ? await running : null;

        async Task<Exception?> Ask() => (await manager.LoginAccessController.RefreshSession().DefaultIfEmpty().ToTask().WrapResultOrException()).Exception;
    }

    /// <summary>Before play: once the cloud has told that it has no game of a new child either, this one goes on from what was played without a name.</summary>
    public async Task BeginPlay(IProfile profile, CancellationToken token)
    {
        if (!new SafeFile(StorageUtility.GetProfileSavePath(profile.Id)).Exists)
            newGame = GameOf(profile);
        if ((await Begin(profile, token) || !manager.HasCloud) && Inherit(profile))
            await Begin(profile, token); // what it inherits is in the cloud before it plays on another computer
    }

    /// <summary>Without a network too: it sends what is played once there is one.</summary>
    protected override ISynchronizer<IProfile>? CloudOf(IProfile profile) =>
        manager.LoginAccessController.LoggedIn && manager.ProfileManager.Contains(profile) ? manager.ProfileSynchronizerManager.GetOrCreate(profile) : null;

    protected override async Task<bool> Synchronize(IProfile profile)
    {
        if (!manager.IsInternetReachable)
            return false;
        if (manager.LoginAccessController.SessionExpired) // an hour of play is enough for that
            await RenewSignIn(CancellationToken.None, isPatient: true);
        // Another family may have signed in meanwhile.
        if (manager.LoginAccessController.SessionExpired || manager.ProfileManager.Get(profile.Id) is not { } child)
            return false;
        manager.ProfileManager.Synchronize(child, CancellationToken.None).ForgetSynchronization();
        await After.Until(() => !IsSending(child)); // nobody waits for the name
        return true;
    }

    /// <summary>The same once the sign-in itself is refused: the parent's next one sends all games.</summary>
    protected override bool IsRefused(ProfileStateCloudSynchronizer game) =>
        base.IsRefused(game) || manager.LoginAccessController.SessionExpired && renewal is { IsCompletedSuccessfully: true, Result: { } failure } && failure.IsRefusedRenewal();

    protected override bool TakeLateGame(ProfileStateCloudSynchronizer game)
    {
        if (base.TakeLateGame(game))
            return true;
        game.StateManager.StoreOpenGame();
        return Inherit(game.Entity);
    }

    bool Inherit(IProfile profile)
    {
        var hasJustBegun = newGame is { Restorations: 0 } && newGame == GameOf(profile);
        if (!new ProfileAutoStateTransferor(manager.ProfileStateManagerFactory).TryAutoStateTransfer(profile, hasJustBegun))
            return false;
        newGame = null;
        return true;
    }
}
