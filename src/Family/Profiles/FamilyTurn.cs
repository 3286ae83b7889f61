using System.Reactive.Threading.Tasks;
using Zumlo.Profiles.Synchronization;
using Zumlo.Synchronization;

namespace ZumloFamily.Profiles;

/// <summary>A child's turn at home. The parent's sign-in opens the cloud, and is renewed first if it is old.</summary>
public sealed class FamilyTurn(ZumloFamilyManager manager) : GameTurn
{
    Task<Exception?> renewal = Task.FromResult<Exception?>(null);
    double endOfRenewal;

    protected override IProfileSessionManager Sessions => manager.ProfileSessionManager;
    protected override double EndOfPatience => renewal.IsCompleted ? base.EndOfPatience : endOfRenewal;

    /// <summary>Renews the parent's session. However many ask, one after the other, they wait a few seconds together, and the renewal goes on by itself.</summary>
    /// <returns>Why it has failed, if that is known by then.</returns>
    public async Task<Exception?> Renew(CancellationToken token)
    {
        var running = Renew();
        await After.Until(() => running.IsCompleted || Clock.Time >= endOfRenewal, token);
        return running.IsCompleted ? await running : null;
    }

    /// <summary>Without a network too: it sends what is played once there is one.</summary>
    protected override ISynchronizer<IProfile>? CloudOf(IProfile profile) =>
        manager.LoginAccessController.LoggedIn && manager.ProfileManager.Contains(profile) ? manager.ProfileSynchronizerManager.GetOrCreate(profile) : null;

    protected override async Task<bool> Synchronize(IProfile profile)
    {
        if (!manager.IsInternetReachable)
            return false;
        if (manager.LoginAccessController.SessionExpired) // an hour of play is enough for that
            await Renew();
        // Another family may have signed in meanwhile.
        if (manager.LoginAccessController.SessionExpired || manager.ProfileManager.Get(profile.Id) is not { } child)
            return false;
        var all = manager.ProfileManager.Synchronize(child, CancellationToken.None).WrapResultOrException();
        await After.Until(() => all.IsCompleted || CloudOf(child)?.Game() is not { IsSynchronizing: true }); // nobody waits for the name
        return true;
    }

    // Never cut off: the login may depend on it.
    Task<Exception?> Renew()
    {
        if (renewal.IsCompleted)
            (endOfRenewal, renewal) = (base.EndOfPatience, Ask());
        return renewal;

        async Task<Exception?> Ask() => (await manager.LoginAccessController.RefreshSession().DefaultIfEmpty().ToTask().WrapResultOrException()).Exception;
    }
}
