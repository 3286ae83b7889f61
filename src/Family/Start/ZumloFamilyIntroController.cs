/*
 * Takes a start from the loading screen to whatever the family sees next. Initialize mends the
 * stored session, RefreshSession renews it if it has run out, and ChooseFirstScreen picks the way
 * by login, network and history. Ways that need the backend meet in CheckHasAccess, which gets an
 * anonymous account if nobody is logged in and otherwise requests the user data; the result goes
 * to OnBackendUserDataReturned or OnBackendUserDataRequestFail. The steps share the manager's
 * session data, where hadAccessToGameLastTimeOnline decides how long to wait and whether a start
 * without a network may play.
 */
using System.Reactive.Threading.Tasks;
using Zumlo.Profiles.Synchronization;
using Zumlo.Synchronization;

namespace Zumlo.Family;

/// <summary>Decides behind the loading screen where a start leads: into the game, to the hub, or through the gate to a sign-in.</summary>
public partial class ZumloFamilyIntroController(ZumloFamilyManager manager, FamilySteps steps) : Component
{
    const float Greeting = 1.5f;

    protected readonly ZumloFamilyManager manager = manager;
    protected readonly ScreenController loadingScreen = steps.Loading;
    readonly ScreenController loginScreen = steps.Login, gameProfileScreen = steps.Profiles;
    readonly SharedLoginScreenViewController sharedLoginScreen = steps.SharedLogin;

    protected SessionData Data => manager.Session.Data;
    protected ILoginAccessController Login => manager.LoginAccessController;

    bool SharesLogins => manager.Settings.sharedLogInEnabled;

    /// <summary>Seconds after which a server counts as out of reach. Nobody plays yet where no answer ever came.</summary>
    float Patience => Data.hadAccessToGameLastTimeOnline ? GameTurn.Patience : float.PositiveInfinity;

    protected override void OnStarted()
    {
        ShowLoadingScreen();
        this.Run(Initialize);
    }

    async Task Initialize(CancellationToken token)
    {
        await After.Seconds(Greeting, token);
        try
        {
            // The patch comes before the session is renewed or used to choose a screen; if it
            // fails, the only way on is an alert that quits.
            await MissingDeviceSecretPatch.Patch(manager);
        }
        catch (Exception e)
        {
            LogFailure("The stored session could not be mended", e);
            Alert("Migration", $"Error: {e.Message}", "OK", World.Application.Quit);
            return;
        }

        RefreshSession(ChooseFirstScreen);
    }

    /// <summary>Renews a session that has run out. Only a refusal ends it: who is merely out of reach stays logged in, and plays on.</summary>
    /// <param name="then">Also after a failure.</param>
    protected void RefreshSession(Action then)
    {
        // With no login, an unexpired session or no network, the next step runs at once within
        // this call; only a renewal makes it run later.
        var hasRunOut = Login is { LoggedIn: true, SessionExpired: true };
        Log.Info(hasRunOut ? "Session needs refreshing" : "No previous session to refresh");
        if (!hasRunOut || !manager.IsInternetReachable)
        {
            then();
            return;
        }
        this.Run(async token =>
        {
            if (await manager.Turn.RenewSignIn(token) is { } failure)
            {
                LogFailure("The session could not be renewed", failure);
                if (failure.IsRefusedRenewal())
                    Login.CurrentUserID = null;
            }
            then();
        });
    }

    /// <summary>
    /// The order of the tests matters. A valid login wins over a missing network, a login that
    /// could not be renewed counts as out of reach, and a known parent must sign in again before
    /// shared accounts are offered. With two shared accounts and nobody known, sessionCount 0
    /// offers them, while 3 goes on to CheckHasAccess and an anonymous account.
    /// </summary>
    void ChooseFirstScreen()
    {
        manager.DeepLinkManager.HandleLaunchUrl();
        if (SharesLogins && AppInfoUtility.IsLaunchParameterPresent(DeepLinkParameters.DeleteSharedLoginData))
        {
            Login.ClearSharedKeystore();
            World.Application.Quit();
        }
        else if (manager.IsUserLoggedIn)
            ResumeSession();
        else if (!manager.IsInternetReachable || Login.LoggedIn) // or the sign-in service could not renew the session
            StartOffline();
        else if (!string.IsNullOrEmpty(Data.userId) && !Data.IsStubUser) // nobody can sign in to an anonymous account
        {
            loadingScreen.Complete();
            ForceLogin();
        }
        else if (Data.sessionCount == 0 && SharedAccounts().Length > 0)
            OfferSharedAccounts();
        else
            CheckHasAccess();
    }

    void ResumeSession()
    {
        manager.Analytics.LogEvent("Authenticate User Through Session");
        var accounts = Data.IsStubUser ? SharedAccounts() : [];
        if (accounts.Length == 0)
            CheckHasAccess();
        else if (Array.Find(accounts, account => account.uuid == Login.CurrentUserID) is { } grown)
            LoginWithStubUserFromSharedLogin(grown); // in a sister app, a parent has made this anonymous account their own
        else
            OfferSharedAccounts();
    }

    void StartOffline()
    {
        loadingScreen.Complete();
        if (!Data.hadAccessToGameLastTimeOnline)
        {
            manager.InternetGate.ShowNoConnectionPopup(CheckHasAccess).EndWith(this);
            return;
        }
        manager.TriggerSkipToGameEvent("Start-up screen", "Lack of connectivity");
        SkipToGame("GoTo Game Due To Lack Of Connectivity");
    }

    SharedLoginUser[] SharedAccounts() => SharesLogins ? Login.GetUsersFromSharedKeystore(clearCache: true, manager.EnvironmentName).users : [];

    /// <summary>Asks the backend who is signed in. If nobody is, an anonymous account comes first.</summary>
    protected void CheckHasAccess() => manager.InternetGate.EnsureInternetReachable(() =>
    {
        if (manager.IsUserLoggedIn)
            RequestUserData(Patience);
        else if (Login.LoggedIn)
            RefreshSession(ChooseFirstScreen);
        else
            LoadOrCreateStubUser();
    });

    protected void RequestUserData() => RequestUserData(patience: float.PositiveInfinity);

    void RequestUserData(float patience) => this.Run(async token =>
    {
        // The request starts here, and its failure is wrapped as a value, so awaiting it below
        // does not throw. Patience 5 at clock time 10 gives up at 15; with infinite patience only
        // the answer ends the wait. The user's id is noted now, as it may differ by the time a
        // late answer comes.
        var (userId, end, request) = (Login.CurrentUserID, Clock.Time + patience, FetchUserData().WrapResultOrException());
        await After.Until(() => request.IsCompleted || Clock.Time >= end, token);
        if (!request.IsCompleted)
        {
            manager.Turn.Unanswered = request;
            TakeLateAnswer(request, userId).Forget("a late answer of the backend");
            OnBackendUserDataRequestFail(new TimeoutException("The backend does not answer in time."));
            return;
        }
        var (userData, failure) = await request;
        if (userData != null)
            OnBackendUserDataReturned(userData);
        else
            OnBackendUserDataRequestFail(failure!);
    });

    /// <summary>
    /// An unauthorized request is tried once more after a renewal. If the renewal fails, its own
    /// failure is thrown, and a second refusal goes to the caller. Cancelling the component does
    /// not stop the renewal.
    /// </summary>
    async Task<UserData> FetchUserData()
    {
        try
        {
            return await Ask();
        }
        catch (Exception e) when (e.IsUnauthorized())
        {
            if (await manager.Turn.RenewSignIn(CancellationToken.None) is { } failure)
                throw failure;
            return await Ask();
        }

        Task<UserData> Ask() => manager.Service.RequireUserData(Login.CurrentUserID).ToTask();
    }

    /// <summary>The child plays by now, and goes on. What the answer says holds from the next start on.</summary>
    async Task TakeLateAnswer(Task<AsyncResultExtensions.ResultOrException<UserData>> request, string? userId)
    {
        var (userData, failure) = await request;
        // If someone else has signed in meanwhile, the answer is dropped, or it would put one
        // user's data into another's session.
        if (Login.CurrentUserID != userId)
            return;
        if (userData != null)
            Remember(userData);
        else if (failure!.IsRefusedRenewal())
            DropLogin();
        manager.Session.Save();
    }

    /// <summary>The next start asks the parent to sign in again, or makes another anonymous account.</summary>
    void DropLogin() => (Data.token, Login.CurrentUserID) = (null, null);

    protected virtual void OnBackendUserDataReturned(UserData userData)
    {
        Log.Info(nameof(OnBackendUserDataReturned));
        Remember(userData);
        loadingScreen.Complete();
        Data.hadAccessToGameLastTimeOnline = true;
        CountStart();
        manager.GoToGame();
    }

    /// <summary>
    /// The data must be in the session before the shared keystore gets its entry, which is built
    /// from the session. Nothing is saved here: callers save afterwards, OnBackendUserDataReturned
    /// through CountStart.
    /// </summary>
    protected void Remember(UserData userData)
    {
        Login.PreviousUserWasStubUser = userData.user!.IsStub;
        Data.userData = userData;
        Login.AddUserToSharedKeystore(manager.Session.GetSharedLoginUserFromCurrentSession(manager.EnvironmentName));
    }

    /// <summary>
    /// Only a refused renewal costs the login; other failures keep it and lead into the game. After
    /// a refusal an anonymous account is dropped and the game starts, while a parent's is logged
    /// out and, whether or not the logout succeeds, the gate and sign-in follow.
    /// </summary>
    protected virtual void OnBackendUserDataRequestFail(Exception failure)
    {
        loadingScreen.Complete();
        if (!failure.IsRefusedRenewal())
        {
            LogFailure("The user's data did not come", failure);
            SkipToGame("GoTo Game Due To Backend Error");
            return;
        }
        // The keystore entry is found by CurrentUserID, so this has to precede DropLogin and
        // Logout.
        if (SharesLogins)
            Login.RemoveUserFromSharedKeystore(Login.CurrentUserID);
        if (Data.IsStubUser)
        {
            DropLogin();
            SkipToGame("GoTo Game Due To Backend Error");
            return;
        }
        ZumloEventManager.ForgetAll();
        Login.Logout().Subscribe(this, _ => ForceLogin(), _ => ForceLogin());
    }

    protected virtual void GoToGameOrAppsHub()
    {
        CountStart();
        manager.GoToGameOrAppsHub();
    }

    void SkipToGame(string eventName)
    {
        manager.Analytics.LogEvent(eventName);
        GoToGameOrAppsHub();
    }

    void CountStart()
    {
        // ChooseFirstScreen and OnGameProfileComplete take 0 for a first start, so the new count
        // is saved at once.
        Data.sessionCount++;
        manager.Session.Save();
    }

    void ShowLoadingScreen() => loadingScreen.Launch(manager).Subscribe(this, static _ => { });

    static void LogFailure(string what, Exception failure) => Log.Failure(failure, $"{what}: {failure.Summary()}", LogLevel.Error);
}
