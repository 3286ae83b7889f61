using System.Reactive.Threading.Tasks;
using Zumlo.Synchronization;

namespace ZumloFamily.Profiles;

/// <summary>A child's turn at home. The parent's sign-in opens the cloud.</summary>
public sealed class FamilyTurn(ZumloFamilyManager manager) : GameTurn
{
    protected override IProfileSessionManager Sessions => manager.ProfileSessionManager;
    protected override bool IsSignInOld => manager.LoginAccessController.SessionExpired;
    protected override bool IsNetworkThere => manager.IsInternetReachable;

    /// <summary>Without a network too: it sends what is played once there is one.</summary>
    protected override ISynchronizer<IProfile>? CloudOf(IProfile profile) =>
        manager.LoginAccessController.LoggedIn && manager.ProfileManager.Contains(profile) ? manager.ProfileSynchronizerManager.GetOrCreate(profile) : null;

    protected override Task Synchronize(IProfile profile) => manager.ProfileManager.Synchronize(profile, CancellationToken.None);
    protected override Task RenewSignIn() => manager.LoginAccessController.RefreshSession().DefaultIfEmpty().ToTask();
}
