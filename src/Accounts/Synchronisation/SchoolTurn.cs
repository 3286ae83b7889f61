using Zumlo.Synchronization;

namespace Quillfen.AccountServices.Profiles.Synchronization;

/// <summary>A student's turn at a shared computer. Whoever is signed in, the student or the teacher, answers for the cloud.</summary>
public sealed class SchoolTurn(Lazy<ISynchronizerManager<IProfile>> synchronizers, Lazy<IProfileSessionManager> sessions, Lazy<ILoginAccessController> login) : GameTurn
{
    protected override IProfileSessionManager Sessions => sessions.Value;
    protected override bool IsSignInOld => login.Value is { LoggedIn: true, SessionExpired: true };

    protected override ISynchronizer<IProfile>? CloudOf(IProfile profile) => synchronizers.Value.TryGet(profile, out var found) ? found : null;
    protected override Task Synchronize(IProfile profile) => (CloudOf(profile) as ProfileSynchronizer)?.SynchronizeGame() ?? Task.CompletedTask;
    protected override Task RenewSignIn() => login.Value.CheckOrRefreshSession(CancellationToken.None);
}
