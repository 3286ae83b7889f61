/*
 * Routes login, logout and session queries to the student, teacher or fallback controller, chosen
 * from the login mode and the present user type. The choice is made anew at each access to
 * Delegate, so two calls in a row can reach different controllers if the user type changes between
 * them. Login adds a connection check, and LoadSession, which Initialize calls at the start, adds
 * the removal of an unreadable save. ForceLogout bypasses the choice and uses the fallback
 * controller directly.
 */
using Vexo.Backend;
using Vexo.Persistence;

namespace Quillfen.AccountServices;

/// <summary>Can sign out without saving anything to the cloud.</summary>
public interface ILoginAccessForceLogoutController
{
    Task<IUserInfo> ForceLogout();
}

/// <summary>The login session as the screens see it: each call goes to the controller for the present type of user.</summary>
public sealed class LoginAccessControllerMultiplexer(
    IFullDataStorage storage,
    LoginAccessMode loginAccessMode,
    IUserTypeManager userTypeManager,
    IConnectionChecker connectionChecker,
    StudentLoginAccessController studentController,
    TeacherLoginAccessController teacherController,
    ILoginAccessController fallbackController,
    ISyncProfileManager profileManager,
    IUserPlaySessionManager userPlaySessionManager,
    TeacherMode teacherMode,
    LocaleManager localeManager)
    : Multiplexer<ILoginAccessController>, ILoginAccessController, IInitializable, ILoginAccessForceLogoutController
{
    /// <summary>
    /// The mode is tested before the user type: a mode named "OfflineDemo" gives the fallback even
    /// to a student, because upper and lower case do not matter.
    /// </summary>
    protected override ILoginAccessController Select() => userTypeManager.UserType switch
    {
        _ when loginAccessMode.Name.Contains("offline", StringComparison.OrdinalIgnoreCase) => fallbackController,
        UserType.Student => studentController,
        UserType.Teacher or UserType.Parent => teacherController,
        _ => fallbackController,
    };

    /// <summary>
    /// A handler is attached to the controller selected at that moment, so it must be removed under
    /// the same selection to be found again.
    /// </summary>
    public event LoginAccessUserCallback? OnCurrentUserChanged { add => Delegate.OnCurrentUserChanged += value; remove => Delegate.OnCurrentUserChanged -= value; }

    public IUserInfo? CurrentUser => Delegate.CurrentUser;
    public bool LoggedIn => Delegate.LoggedIn;
    public bool LoggingIn => Delegate.LoggingIn;
    public bool SessionExpired => Delegate.SessionExpired;

    public Task<IUserInfo> RefreshSession(CancellationToken cancellationToken) => Delegate.RefreshSession(cancellationToken);

    /// <summary>Without a connection no browser opens.</summary>
    public async Task<IUserInfo> Login(CancellationToken cancellationToken)
    {
        const string Reason = "No internet connection";
        var isConnected = await connectionChecker.Ping(cancellationToken);
        // A cancelled ping may simply report false. Checking the token first keeps a cancellation
        // from being shown as a missing connection.
        cancellationToken.ThrowIfCancellationRequested();
        return isConnected
            ? await Delegate.Login(cancellationToken)
            : throw new LoginAccessException($"Ping to {connectionChecker.Endpoint} failed: {Reason}", new BackendNetworkException(Reason));
    }

    public Task<IUserInfo> Logout(CancellationToken cancellationToken, bool forceLogout = false) => Delegate.Logout(cancellationToken, forceLogout);
    public void LoadSession() => Delegate.LoadSessionSafely(storage);
    public void Initialize() => LoadSession();

    public async Task<IUserInfo> ForceLogout()
    {
        Log.Info($"===> Forcing logout for user {CurrentUser}");
        // The profile, language and teacher mode are reset before the first await, so they are
        // already back to their defaults while the logout runs.
        profileManager.Clear();
        localeManager.GoBackToDefault();
        teacherMode.Active = false;
        // No token is accepted, so a forced logout is not stopped halfway. The play session is
        // quit only after it succeeds.
        var user = await fallbackController.Logout(CancellationToken.None);
        await userPlaySessionManager.Quit();
        return user;
    }
}
