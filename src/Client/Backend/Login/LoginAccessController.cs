using Vexo.Backend.Browser;
using Vexo.Backend.OAuth;
using Vexo.Backend.UserBackend;
using Vexo.Persistence;

namespace Vexo.LoginAccess;

/// <summary>Signs a user in, asks the backend who it is, and keeps both in the app's storage until the logout.</summary>
public sealed class LoginAccessController(
    IOAuthManager oAuthManager,
    IUserService<IUserInfo> userService,
    IFullDataStorage dataStorage,
    LoginAccessController.Settings? settings = null) : ILoginAccessController
{
    public const string SaveKey = "LoginAccess.Save";

    readonly JsonSerializor serializer = new();
    OAuthenticator? oAuthenticator;
    CancellationToken? runningLogin;
    int logins, logouts;

    public event LoginAccessUserCallback? OnCurrentUserChanged;

    public IUserInfo? CurrentUser { get; private set; }
    public bool LoggedIn => CurrentUser != null;
    public bool LoggingIn => runningLogin is { IsCancellationRequested: false };
    public bool SessionExpired => AuthorizationToken?.Expired ?? true;
    public AuthorizationToken? AuthorizationToken => oAuthManager.CurrentToken;

    bool userServiceNeedsAuthenticatorDisposal => oAuthenticator != null;

    public void LoadSession()
    {
        if (!dataStorage.HasKey(SaveKey))
            return;
        if (serializer.Deserialize<State>(dataStorage.GetString(SaveKey, "") ?? "") is not { userInfo: not null } state)
            throw new LoginAccessException("The saved session names no user");
        oAuthManager.CurrentToken = state.token;
        InstallSigner();
        ChangeUser(state.userInfo);
    }

    public async Task<IUserInfo> Login(CancellationToken cancellationToken)
    {
        if (LoggingIn)
            throw new LoginAccessException("An Authentication Attempt is already running !");
        var login = ++logins;
        var hasToken = false;
        runningLogin = cancellationToken;
        try
        {
            await oAuthManager.AuthenticateAsync(cancellationToken);
            hasToken = true;
            return Keep(await ReadUser(cancellationToken));
        }
        catch (Exception e)
        {
            // The browser has let somebody in, and would let the next one in under that name.
            if (hasToken || oAuthManager is OAuthManager { HasBrowserAnswered: true })
                EndBrowserSession();
            if (e is OperationCanceledException)
                throw;
            if (e is OAuthException { IsDeclined: true })
                throw new OperationCanceledException("The user chose not to sign in", e);
            throw new LoginAccessException("Something went wrong when logging in", e);
        }
        finally
        {
            if (login == logins) // after a cancellation the next one may already run
                runningLogin = null;
        }
    }

    public async Task<IUserInfo> RefreshSession(CancellationToken cancellationToken)
    {
        var logoutsBefore = logouts;
        try
        {
            await oAuthManager.RefreshTokenAsync(cancellationToken);
            RefuseAfterLogout();
            var user = await ReadUser(cancellationToken);
            RefuseAfterLogout();
            return Keep(user);
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            throw new LoginAccessException("Something went wrong when refreshing", e);
        }

        void RefuseAfterLogout()
        {
            if (logouts != logoutsBefore)
                throw new LoginException("No session to refresh");
        }
    }

    /// <summary>The token leaves every file. It is not revoked, and the manager keeps it until the next sign-in.</summary>
    public Task<IUserInfo> Logout(CancellationToken cancellationToken, bool forceLogout = false)
    {
        try
        {
            var user = CurrentUser ?? throw new LoginAccessException("No user to sign out");
            logouts++;
            if (userServiceNeedsAuthenticatorDisposal)
                userService.Authenticator = oAuthenticator = null;
            EraseSession();
            ChangeUser(null);
            EndBrowserSession();
            return Task.FromResult(user);
        }
        catch (Exception e)
        {
            return Task.FromException<IUserInfo>(e);
        }
    }

    void InstallSigner()
    {
        userService.Authenticator ??= oAuthenticator = new(oAuthManager);
        oAuthManager.AuthorizationTokenReady -= KeepRenewed;
        oAuthManager.AuthorizationTokenReady += KeepRenewed;
    }

    async Task<IUserInfo> ReadUser(CancellationToken cancellationToken)
    {
        InstallSigner();
        return await userService.GetUserInfo(cancellationToken) is { Id.Length: > 0 } user ? user : throw new LoginAccessException("The backend has named no user");
    }

    IUserInfo Keep(IUserInfo user)
    {
        ChangeUser(user);
        if (LoggedIn) // a listener may have signed the user out again
            Persist();
        return user;
    }

    // The old refresh token may be used up now: the new one is kept also if the caller has left, or the next request fails.
    void KeepRenewed(AuthorizationToken token)
    {
        if (LoggedIn && !LoggingIn && token == AuthorizationToken)
            Persist();
    }

    void ChangeUser(IUserInfo? user)
    {
        CurrentUser = user;
        OnCurrentUserChanged?.Invoke(user);
    }

    void Persist()
    {
        dataStorage.SetString(SaveKey, serializer.Serialize(new State { token = AuthorizationToken, userInfo = CurrentUser }));
        Write();
    }

    void EraseSession()
    {
        dataStorage.DeleteKey(SaveKey);
        dataStorage.LeaveNoTrace();
        Write();
    }

    // At once: a crash would bring back a session that has ended, or a refresh token that is used up.
    void Write()
    {
        try
        {
            dataStorage.Save();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The session is not on the disk before the next save: {e.Message}");
        }
    }

    void EndBrowserSession()
    {
        var (oauth, application) = (oAuthManager.Settings, World.Current.Application);
        var opensPage = application.IsEditor
            ? settings is { sessionDestructionOnEditor: true }
            : application.Platform is Platform.Windows or Platform.Mac or Platform.Linux;
        if (oauth.IsFullscreenOn(application.Platform))
            BrowserUtils.PlatformBrowser.ClearBrowsingData();
        else if (opensPage && !string.IsNullOrEmpty(oauth.sessionDestructionEndpoint))
            BrowserUtils.PlatformBrowser.OpenURL(oauth.sessionDestructionEndpoint, autoClose: true, fullscreen: false);
    }

    public sealed class Settings
    {
        /// <summary>Whether a logout opens the service's page also while a developer's tool runs the game.</summary>
        public bool sessionDestructionOnEditor;
    }

    /// <summary>The saved session.</summary>
    public sealed class State
    {
        public AuthorizationToken? token;
        public IUserInfo? userInfo;
    }
}
