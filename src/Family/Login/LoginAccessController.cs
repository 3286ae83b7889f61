/*
 * Runs the parent's sign-in, renewal and sign-out, and tells the rest of the game through events.
 * LoadSession restores a stored token or installs an authenticator without a user. Authenticate
 * and RefreshSession only bring a token and announce it; SetTokenAndUser then makes its owner the
 * current user. The handle and the flag of the running attempt are shared by all these paths, and
 * decide whether a new attempt may start and whether a renewal is announced.
 */
using System.Reactive.Threading.Tasks;
using Vexo.Backend.Authenticator;
using Vexo.Backend.Browser;
using Vexo.Backend.OAuth;

namespace Zumlo.Family.Login;

/// <summary>Signs the parent in and out. The session and the OAuth client hold the same token, so a renewal reaches both.</summary>
public sealed partial class LoginAccessController(IOAuthRxManager oAuthObservableManager, ISharedLoginStorage sharedLoginStorage, Session session)
    : ILoginAccessController, IAuthenticatorProvider
{
    /// <summary>
    /// Set only by AttemptAuthenticate. Whoever subscribes to Authenticate directly holds the
    /// subscription, and CancelAttempt cannot end it.
    /// </summary>
    IDisposable? authenticationAttempt;
    bool authenticationInProgress;
    string? previousUserID = "", currentUserID;

    public event Action<AuthorizationToken>? OnSuccessfulAuthentication;
    public event Action<string>? OnFailedAuthentication;
    public event Action<string>? OnFailedGetUserInfo;
    public event Action? OnCancelLogin;
    public event Action<IAuthenticator?>? OnAuthenticatorSet;
    public event CurrentUserEvent? OnCurrentUserChanged;

    /// <summary>
    /// Raises the event on each assignment, even if the value is the same.
    /// </summary>
    public string? CurrentUserID
    {
        get => currentUserID;
        set
        {
            currentUserID = value;
            OnCurrentUserChanged?.Invoke(value);
        }
    }

    /// <summary>
    /// Needs the login test, because the user's data outlive a logout in the session.
    /// </summary>
    public bool CurrentUserIsStubUser => LoggedIn && session.Data.IsStubUser;
    public string? PreviousUserID => previousUserID;
    public bool PreviousUserWasStubUser { get; set; }
    public bool LoggedIn => !string.IsNullOrEmpty(currentUserID);
    public bool LoggingIn => authenticationInProgress;
    /// <summary>
    /// No token counts as expired.
    /// </summary>
    public bool SessionExpired => OAuth.CurrentToken?.Expired ?? true;

    IOAuthManager OAuth => oAuthObservableManager.BaseManager;

    public void LoadSession()
    {
        if (session.Data.token is { access_token.Length: > 0 } token)
            try
            {
                SetTokenAndUser(token);
                return;
            }
            catch (ArgumentException)
            {
                Log.Warning("The stored token cannot be read. Nobody is signed in.");
                // SetTokenAndUser had already given the token to the client when decoding failed,
                // so it is cleared in both places.
                OAuth.CurrentToken = session.Data.token = null;
            }
        InstallAuthenticator();
    }

    public void SetTokenAndUser(AuthorizationToken token)
    {
        OAuth.CurrentToken = token;
        // Must come before the new user is set, which raises the event: handlers then find the new
        // token in the client and the right previous user. The session's token is still the old
        // one at that moment.
        previousUserID = currentUserID;
        Log.Info($"previousUserID set to: {previousUserID}");
        CurrentUserID = JWTTokenDecoder.ExtractUserIDFromToken(token.access_token ?? "");
        Log.Info($"CurrentUserID set to: {currentUserID}");
        InstallAuthenticator();
        session.Data.token = token;
        // A token without a device secret leaves the stored secret and id token alone.
        if (!string.IsNullOrWhiteSpace(token.device_secret))
            (session.Data.deviceSecret, session.Data.idToken) = (token.device_secret, token.id_token);
    }

    public void AttemptAuthenticate()
    {
        if (authenticationAttempt != null)
            throw new LoginException("An Authentication Attempt is already running !");
        // The empty handlers are needed: the events report a failure, and without an error handler
        // the subscription would throw it.
        authenticationAttempt = Authenticate().Subscribe(static _ => { }, static _ => { });
        // If all ended within Subscribe, the handle was assigned too late to be cleared, and would
        // block the next attempt. After a later failure, handle and flag stay until CancelAttempt.
        if (!authenticationInProgress)
            EndAttempt();
    }

    public IObservable<AuthorizationToken> Authenticate()
    {
        // Raised by the call itself, not by the subscription.
        authenticationInProgress = true;
        return oAuthObservableManager.Authenticate().Do(Succeed, Fail, EndAttempt);

        void Fail(Exception failure)
        {
            // Without a handle nobody could cancel this attempt, and it would stand in the way of the next.
            if (authenticationAttempt == null)
                authenticationInProgress = false;
            BrowserUtils.PlatformBrowser.Dismiss();
            if (failure is OAuthException { IsDeclined: true })
            {
                OnCancelLogin?.Invoke();
                return;
            }
            var message = failure is OAuthException { IsBrowserMissing: true }
                ? LocalizationSettings.Instance.GetTable(LocalizationSettings.FamilyTable).Format("no_browser")!
                : failure.Message;
            OnFailedAuthentication?.Invoke(message);
            OnFailedGetUserInfo?.Invoke(message);
        }
    }

    public void CancelAttempt()
    {
        if (authenticationAttempt == null)
            return;
        EndAttempt();
        // Tells the listeners that nobody is signed in.
        CurrentUserID = null;
    }

    // Stored at once, also when nobody waits any more: a server may honour each refresh token only once.
    public IObservable<AuthorizationToken> RefreshSession() => Observable.Defer(() =>
    {
        var renewal = oAuthObservableManager.RefreshToken().Do(token =>
        {
            session.Save();
            if (!authenticationInProgress) // whoever waits for the browser would take it for the sign-in
                Succeed(token);
        }).Replay();
        // Starts the renewal before the caller is subscribed; Replay keeps the token or the
        // failure for it. Each subscription to the outer sequence starts a renewal of its own.
        renewal.Connect();
        return renewal;
    });

    /// <summary>
    /// The user is checked at the call, but the logout runs only on subscription. The id is
    /// captured first, because AttemptLogout clears it.
    /// </summary>
    public IObservable<string> Logout() => currentUserID is { Length: > 0 } userId
        ? Observable.Defer(() =>
        {
            AttemptLogout();
            return Observable.Return(userId);
        })
        : Observable.Throw<string>(new LoginException("No user to sign out"));

    /// <summary>The user's data stay in the session: the next start asks this parent to sign in again.</summary>
    void AttemptLogout()
    {
        Log.Info("LoginAccessController AttemptLogout");
        // Comes first, so that listeners stop signing requests before the token goes.
        OnAuthenticatorSet?.Invoke(null);
        (session.Data.token, session.Data.deviceSecret, session.Data.idToken) = (null, null, null);
        session.Save();
        session.Storage.LeaveNoTrace();
        CurrentUserID = null;

        var settings = oAuthObservableManager.GetOauthSettings();
        BrowserUtils.PlatformBrowser.ClearBrowsingData();
        if (!string.IsNullOrEmpty(settings.sessionDestructionEndpoint))
            BrowserUtils.PlatformBrowser.OpenURL(settings.sessionDestructionEndpoint, autoClose: true, fullscreen: false);
        // The revoke takes this token along. Nobody waits for the answer: by then the next user's may be the current one.
        if (OAuth.CurrentToken != null && !string.IsNullOrEmpty(settings.revokeTokenEndpoint))
            OAuth.RevokeToken();
        OAuth.CurrentToken = null;
    }

    /// <summary>
    /// An empty renewal becomes null, where ToTask alone would fail. Cancelling ends only the wait,
    /// as the renewal is already connected.
    /// </summary>
    void InstallAuthenticator() => OnAuthenticatorSet?.Invoke(new OAuthenticator(OAuth, token => RefreshSession().DefaultIfEmpty().ToTask(token)));

    void Succeed(AuthorizationToken token)
    {
        BrowserUtils.PlatformBrowser.Dismiss();
        // Dropped, not disposed, so the sequence can still complete and reach EndAttempt. A
        // handler that calls CancelAttempt finds nothing to cancel and does not sign the user out.
        authenticationAttempt = null;
        OnSuccessfulAuthentication?.Invoke(token);
    }

    /// <summary>
    /// Serves completion, cancelling and an attempt that ended at once, so it must bear a missing
    /// handle.
    /// </summary>
    void EndAttempt()
    {
        authenticationAttempt?.Dispose();
        (authenticationAttempt, authenticationInProgress) = (null, false);
    }
}
