/*
 * Shows in the user line who is signed in, and runs the logout behind the menu's button. A click
 * asks for teacher access; RefreshStateAsync then sets the light to Progress, tries to renew the
 * session and, if somebody is logged in, hands over to the logout with its dialogs. Refresh brings
 * the line back to the true state afterwards, and also whenever the current user changes. The
 * synchronized variant overrides Refresh and follows a stream of states, so that its light tells
 * of the synchronization instead of the login.
 */
using Vexo.Backend.OAuth;
using Zumlo.Synchronization;
using static Quillfen.AccountServices.LoginAccessStatusView;

namespace Quillfen.AccountServices;

/// <summary>Keeps the user line of a status menu true, and lets its logout button work for whoever knows the teacher code.</summary>
public class LoginAccessUserViewController(
    ILoginAccessController loginAccess,
    LoginAccessUserView loginAccessUserView,
    LoginAccessSimpleDialogView simpleDialogView,
    IUserDialogManager userDialog,
    TeacherModeViewController teacherAccess,
    LoginAccessStatusMenuView loginAccessStatusMenuView) : Component
{
    /// <summary>
    /// Bounds the whole run, the time spent on the dialogs included: 2000 seconds of game time are
    /// a little over 33 minutes.
    /// </summary>
    const float LongestRequestSeconds = 2000;

    protected readonly ILoginAccessController loginAccess = loginAccess;

    /// <summary>
    /// Belongs to the latest run of RefreshStateAsync, and is null when none is under way.
    /// </summary>
    CancellationTokenSource? requestCancellation;

    public LoginAccessUserView UserView => loginAccessUserView;
    /// <summary>
    /// Read from the light itself, so whatever sets that to Progress counts as a request. In the
    /// synchronized variant the state None does so too.
    /// </summary>
    public bool IsRequestInProgress => UserView.Status.State == ViewState.Progress;

    protected override void OnStarted()
    {
        Refresh();
        loginAccess.OnCurrentUserChanged += OnCurrentUserChanged;
        loginAccessStatusMenuView.LogoutButton.Clicked.Subscribe(this, _ => OnLoginAccessUserViewActioned());
    }

    protected override void OnDestroyed() => loginAccess.OnCurrentUserChanged -= OnCurrentUserChanged;

    public virtual void Refresh()
    {
        // A run that was cancelled by the end of this component still calls Refresh from its
        // finally block.
        if (!IsAlive)
            return;
        UserView.ExplanationEnabled = !loginAccess.LoggedIn;
        UserView.UserName = loginAccess.CurrentUser?.UserName ?? "";
        UserView.Status.State = loginAccess.LoggedIn ? ViewState.Ok : ViewState.Error;
    }

    /// <summary>Renews an expired session, and waits no longer than a few seconds for it. The line follows by itself, and stays as it is if that fails.</summary>
    public async Task CheckSession(CancellationToken token)
    {
        using var patience = LoginAccessControllerExtensions.Patience(token);
        try
        {
            // Only the two kinds of login failure end here. Anything else goes on to the caller,
            // who learns from LoggedIn, not from a result, whether there is a session.
            await loginAccess.ResumeSession(patience);
        }
        catch (Exception e) when (e is LoginException or LoginAccessException)
        {
            Log.Info($"The user line has no valid session: {e.Message}");
        }
    }

    /// <summary>
    /// Does more than refresh: it ends in the logout of whoever is signed in. Callers must have
    /// checked the teacher code already.
    /// </summary>
    public void RefreshState() => this.Run(RefreshStateAsync);

    void OnLoginAccessUserViewActioned() => this.Run(TeacherAccessRequestAsync);

    // The keypad itself ends an earlier request.
    async Task TeacherAccessRequestAsync(CancellationToken token)
    {
        if (await teacherAccess.IsGranted(token))
            RefreshState();
    }

    async Task RefreshStateAsync(CancellationToken token)
    {
        // A new run ends the one before it. Its own source is cancelled by the time limit, by the
        // end of the component or by the next run, whichever comes first.
        requestCancellation?.Cancel();
        using var limit = TimeLimit.OnGameTime(LongestRequestSeconds, token);
        using var request = requestCancellation = CancellationTokenSource.CreateLinkedTokenSource(limit.Token);
        UserView.Status.State = ViewState.Progress;
        try
        {
            simpleDialogView.Profile = new() { name = UserView.UserName };
            // What was played can be sent only with a valid session. Without one the logout has other ways out.
            await CheckSession(request.Token);
            if (loginAccess.LoggedIn)
                await loginAccess.LogoutWithUserDialog(simpleDialogView, userDialog, allowedRetries: 1, allowForceQuit: true, request.Token);
        }
        catch (LoginAccessException e)
        {
            await userDialog.DisplayLoginAccessErrorMessage(LoginAccessControllerExtensions.LogOut, e, token: request.Token);
        }
        finally
        {
            // An earlier run that ends late must not clear the source of its successor. Clearing
            // its own here, before the using disposes of it, keeps the next run from cancelling a
            // disposed source.
            if (requestCancellation == request)
                requestCancellation = null;
            // Needed on every way out, since the light was set to Progress by hand and would stay
            // so.
            Refresh();
        }
    }

    void OnCurrentUserChanged(IUserInfo? user) => Refresh();
}

/// <summary>The same where games go to the cloud: the light tells how far the slowest of them is.</summary>
public sealed class LoginAccessSynchronizedUserViewController(
    ILoginAccessController loginAccess,
    LoginAccessUserView loginAccessUserView,
    ISynchronizerManager<IProfile> profileSynchronizerManager,
    LoginAccessSimpleDialogView simpleDialogView,
    IUserDialogManager userDialog,
    TeacherModeViewController teacherAccess,
    LoginAccessStatusMenuView loginAccessStatusMenuView)
    : LoginAccessUserViewController(loginAccess, loginAccessUserView, simpleDialogView, userDialog, teacherAccess, loginAccessStatusMenuView)
{
    protected override void OnStarted()
    {
        base.OnStarted();
        this.Run(RefreshStatus);
    }

    public override void Refresh()
    {
        // The base sets the name, the explanation and a light that follows the login; the next
        // line replaces only the light. The first Refresh in the base's OnStarted comes through
        // here as well.
        base.Refresh();
        SetUserViewStateFromSynchronizationState(profileSynchronizerManager.GetState());
    }

    async Task RefreshStatus(CancellationToken token)
    {
        await foreach (var state in profileSynchronizerManager.GetStateStream().WithCancellation(token))
        {
            // Holds a state back only while a request runs and nobody is logged in. With somebody
            // logged in it passes at once, even in the middle of a request.
            await After.Until(() => !IsRequestInProgress || loginAccess.LoggedIn, token);
            SetUserViewStateFromSynchronizationState(state);
        }
    }

    /// <summary>
    /// Synchronized gives Ok and None gives Progress; every other state, a value added later
    /// included, shows as Error.
    /// </summary>
    void SetUserViewStateFromSynchronizationState(SynchronizationState state)
    {
        if (IsAlive)
            UserView.Status.State = state switch
            {
                SynchronizationState.Synchronized => ViewState.Ok,
                SynchronizationState.None => ViewState.Progress,
                _ => ViewState.Error,
            };
    }
}
