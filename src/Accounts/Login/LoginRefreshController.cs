/*
 * Checks the login session after the game resumes and when listed scenes load, and logs out a user
 * whose renewal the server refuses. Both triggers lead to CheckLogoutRefresh, which runs one check
 * at a time and asks IsRefused for the verdict. A spinner covers the game while an expired session
 * is checked, but for a limited time. The installer below registers the controller with its
 * settings and supplies a shared spinner if none is registered.
 */
using System.Globalization;
using Quillfen.SceneFieldUtility;
using Vexo.Backend.OAuth;
using Zumlo.Synchronization;

namespace Quillfen.AccountServices;

/// <summary>Renews an expired session after a longer absence and in certain scenes, and logs out whom the server no longer knows.</summary>
public sealed class LoginRefreshController(Lazy<ILoginAccessController> loginAccessController, Lazy<SpinnerView> spinnerView, LoginRefreshController.Settings settings, World world)
    : IApplicationResumeHandler, IInitializable, IDisposable
{
    /// <summary>
    /// Doubles as the mark of a running check: it is non-null exactly from the start of a check to
    /// its finally block. Dispose cancels through it.
    /// </summary>
    CancellationTokenSource? cancellationTokenSource;
    IDisposable? sceneLoads;

    ILoginAccessController Login => loginAccessController.Value;

    public void Initialize() => sceneLoads = world.Scenes.Loaded.Subscribe(OnSceneLoaded);

    public void Dispose()
    {
        sceneLoads?.Dispose();
        cancellationTokenSource?.Cancel();
    }

    public void OnApplicationResume(TimeSpan inactivity)
    {
        DebugLog(string.Create(CultureInfo.InvariantCulture,
            $"===> {nameof(LoginRefreshController)} OnApplicationResume: inactivity {inactivity.TotalSeconds} > settings.interval {settings.onResumeIntervalSeconds}"));
        // The comparison is strict: with the default of 10, an absence of 10 seconds does nothing
        // and one of 10.5 starts a check. The logout delay is then 0.
        if (inactivity.TotalSeconds > settings.onResumeIntervalSeconds)
            CheckLogoutRefresh().Forget("the check of the session");
    }

    void OnSceneLoaded(Scene scene)
    {
        if (settings.refreshLoginScenes.Any(listed => listed.SceneName == scene.Name))
            CheckLogoutRefresh(settings.refreshLoginSceneLogoutDelay).Forget("the check of the session");
    }

    public async Task CheckLogoutRefresh(int logoutDelay = 0)
    {
        // Resuming and loading a scene can come close together, and the second trigger is dropped,
        // not queued.
        if (!Login.LoggedIn || cancellationTokenSource != null)
        {
            DebugLog($"===> CheckLogoutRefresh returns because {(Login.LoggedIn ? "already checking" : "not logged in")}");
            return;
        }
        // The local name keeps the identity of this check, since the field may already belong to a
        // newer one when LetGo wakes up.
        using var check = cancellationTokenSource = new();
        var user = Login.CurrentUser!;
        DebugLog($"===> Login session check. User: {user.Id}");
        // A session that has not expired is checked without a spinner, and the lazy view is then
        // not even created. In a simulation the delay decides instead: 2 seconds show it, 0 does
        // not.
        var spinner = (settings.simulateExpired ? settings.simulateExpiredDelay > 0 : Login.SessionExpired) ? spinnerView.Value : null;
        try
        {
            spinner?.SetVisible(true, this);
            LetGo().Forget("the sign of waiting for a session");
            // False covers both a valid session and a renewal that got no clear answer. In either
            // case the user stays logged in.
            if (!await IsRefused(check.Token))
                return;
            DebugLog($"===> Login session expired, logging out. User: {user}");
            await After.Seconds(logoutDelay, check.Token);
            if (Login.CurrentUser == user) // the next child may have signed in meanwhile
                await Login.Logout(check.Token, forceLogout: true);
            DebugLog("===> CheckLogoutRefresh, logout finalized");
        }
        finally
        {
            // Cleared on every path, failures included, because a value left here would block all
            // later checks.
            cancellationTokenSource = null;
            Hide();
            DebugLog("===> CheckLogoutRefresh finally");
        }

        // The sign of waiting keeps all hands off the game, and a silent network is no reason for that.
        async Task LetGo()
        {
            await After.Seconds(GameTurn.Patience, check.Token);
            // By now this check may be over and another may have put up the same spinner. Only the
            // check that still owns the field may hide it.
            if (cancellationTokenSource == check)
                Hide();
        }

        void Hide()
        {
            if (spinner is { IsAlive: true })
                spinner.SetVisible(false, this);
        }
    }

    async Task<bool> IsRefused(CancellationToken token)
    {
        // The server is not asked at all here, so the logout can be tried out with a valid
        // session.
        if (settings.simulateExpired)
        {
            await After.Seconds(settings.simulateExpiredDelay, token);
            DebugLog("simulated kick out");
            return true;
        }
        try
        {
            await Login.CheckOrRefreshSession(token);
            DebugLog("===> CheckLogoutRefresh, check or refresh ended");
            return false;
        }
        catch (LoginAccessException e)
        {
            DebugLog($"===> CheckLogoutRefresh, the session was not renewed: {e.InnerException?.GetType().Name}");
            // Only LoginAccessException is judged here; a cancellation leaves through the finally
            // block of the caller. A failure that is no refusal, such as a lost network, gives
            // false.
            return e.IsRefusal();
        }
    }

    void DebugLog(string message)
    {
        if (settings.debugLog)
            Log.Info(message);
    }

    public sealed record Settings
    {
        public bool debugLog = true;

        /// <summary>For developers: every check ends as if the session had been revoked, after the delay in seconds.</summary>
        public bool simulateExpired;
        public float simulateExpiredDelay = 2;

        public int onResumeIntervalSeconds = 10;
        public IReadOnlyList<SceneField> refreshLoginScenes = [];
        /// <summary>
        /// Seconds between the refusal and the logout, used for checks started by a scene. A resume
        /// logs out without this delay.
        /// </summary>
        public int refreshLoginSceneLogoutDelay = 2;
    }
}

public class LoginRefreshControllerInstaller(LoginRefreshController.Settings settings) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Single<LoginRefreshController>().WithParameter(TypedParameter.From(settings));
        // Applies only if no SpinnerView is registered yet, so a game with its own spinner keeps
        // it.
        builder.Register(SharedSpinner).SingleInstance().IfNotRegistered(typeof(SpinnerView));
    }

    static SpinnerView SharedSpinner(IComponentContext scope)
    {
        var spinner = new SpinnerView();
        // The spinner joins the lasting scene objects, because one instance serves the checks of
        // every scene.
        scope.Resolve<World>().Scenes.Lasting.Add(Waiting(spinner));
        return spinner;
    }
}

/// <summary>The same for the container of one scene. Nothing in the game uses this class.</summary>
public sealed class LoginRefreshControllerMonoInstaller(LoginRefreshController.Settings settings) : LoginRefreshControllerInstaller(settings);
