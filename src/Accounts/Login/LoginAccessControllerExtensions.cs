/*
 * Puts dialogs, time limits and error messages around an ILoginAccessController. Race drives login
 * and cancellable logout: it starts the work and a waiting dialog together, lets the first to end
 * decide, and cancels the other through a shared token. LogoutWithUserDialog begins with a
 * confirmation view, and after a failed logout OfferWaysOut continues with retries and perhaps a
 * forced logout. Work that nobody waits for any longer is handed to LetEnd, so that its late
 * failure is still logged.
 */
using Newtonsoft.Json;
using Vexo.Backend.OAuth;
using Vexo.Persistence;
using Zumlo.Synchronization;
using static Quillfen.AccountServices.Localization.LegacyLocalizationManager;

namespace Quillfen.AccountServices;

/// <summary>Login and logout as a user meets them: with a dialog while they last, and another if they fail.</summary>
public static class LoginAccessControllerExtensions
{
    const float PauseBetweenDialogs = 0.2f;

    public static string Cancel => Text("Quillfen.Cancel");
    public static string TryAgain => Text("Quillfen.TryAgain");
    public static string Ok => Text("Quillfen.Ok");
    public static string LogIn => Text("Quillfen.Login.LogIn");
    public static string LogOut => Text("Quillfen.Login.LogOut");
    public static string NoConnexion_Message => Text("Quillfen.Dialog.NoConnexion.Message");
    public static string SomethingWrong_Message => Text("Quillfen.Dialog.SomethingWrong.Message");
    public static string LoggingInTitle => Text("Quillfen.Login.LoggingIn.Title");
    public static string LoggingInMessage => Text("Quillfen.Login.LoggingIn.Message");
    public static string LoggingIn_Cancel => Text("Quillfen.Login.LoggingIn.Cancel");
    public static string WarnLoggedIn_Title => Text("Quillfen.Login.LogIn.SuccessDialog.Title");
    public static string ForceLogoutTitle => Text("Quillfen.Login.ForceLogoutTitle");
    public static string ForceLogoutWarning => Text("Quillfen.Login.ForceLogoutWarning");
    public static string LogoutAnyways => Text("Quillfen.Login.LogoutAnyways");
    public static string LoggingOut => Text("Quillfen.Login.LoggingOut");
    public static string LogOutDialogMessage(string userName) => Text("Quillfen.StatusMenu.LogoutDialogMessage", userName);
    public static string WarnLoggedIn_Message(string userName) => Text("Quillfen.Login.LogIn.SuccessDialog.Message", userName);

    /// <summary>A saved session that cannot be read is removed, and the game starts signed out.</summary>
    public static void LoadSessionSafely(this ILoginAccessController controller, IFullDataStorage storage)
    {
        try
        {
            // Just the four kinds of exception in the filter below count as an unreadable save.
            // Anything else passes to the caller and leaves the saved key in place.
            controller.LoadSession();
        }
        catch (Exception e) when (e is InvalidOperationException or NullReferenceException or JsonException or LoginAccessException)
        {
            Log.Fault(new LoginAccessException("LoginAccess.LoadSession Deserialization issue workaround", e), "the saved session");
            storage.DeleteKey(LoginAccessController.SaveKey);
            storage.LeaveNoTrace();
        }
    }

    /// <summary>Only the server's no, or a missing refresh token, ends a session: a child whose network is away plays on.</summary>
    public static bool IsRefusal(this LoginAccessException failedRenewal) => failedRenewal.InnerException is OAuthException { IsRefusal: true } or LoginException;

    /// <summary>Patience with servers on the way into the game and out of it.</summary>
    public static TimeLimit Patience(CancellationToken token) => TimeLimit.OnGameTime(GameTurn.Patience, token);

    /// <summary>The user of the saved session, renewed if it has expired. Whom the network leaves without an answer goes on.</summary>
    public static async Task<IUserInfo> ResumeSession(this ILoginAccessController controller, TimeLimit patience)
    {
        // Only the wait ends: a renewal that is cut off can cost the login.
        var renewal = controller.CheckOrRefreshSession(CancellationToken.None);
        // The renewal may outlive this method, so a second watcher takes its outcome and logs a
        // late login failure.
        LetEnd(renewal).Forget("the renewal of a session");
        try
        {
            // The patience token ends this wait alone. The renewal was started with
            // CancellationToken.None and runs on, so its result can still arrive later.
            return await renewal.Within(patience.Token);
        }
        catch (Exception e) when (controller.CurrentUser != null && (patience.HasExpired || e is LoginAccessException failure && !failure.IsRefusal()))
        {
            // Once patience has expired, the kind of exception no longer matters and the known
            // user is returned. Before that, only a LoginAccessException that is no refusal leads
            // here. A refusal, or having no current user, sends the exception on to the caller.
            return controller.CurrentUser;
        }
    }

    /// <summary>
    /// The interface is tested first, so a controller with its own ForceLogout uses it, and a plain
    /// LoginAccessController gets an ordinary logout that no token can stop. For other types the
    /// exception is thrown at the call itself, not through the returned task, because this method
    /// is not async.
    /// </summary>
    public static Task<IUserInfo> ForceLogout(this ILoginAccessController controller) => controller switch
    {
        ILoginAccessForceLogoutController forcing => forcing.ForceLogout(),
        LoginAccessController => controller.Logout(CancellationToken.None),
        _ => throw new InvalidOperationException($"Impossible to force logout with controller {controller.GetType().Name}"),
    };

    /// <summary>The answer is true for "try again".</summary>
    public static Task<(bool cancelled, bool answer)> DisplayLoginAccessErrorMessage(this IUserDialogManager userDialog, string title, Exception error,
        bool allowTryAgain = false, CancellationToken token = default)
    {
        // The first match wins, so a network error is reported as a lost connection whatever it
        // wraps. The two OAuth cases look at the inner exception, so a bare OAuthException without
        // one matches neither. Null stands for an unknown error, which is logged and shown with
        // the general message.
        var known = error switch
        {
            _ when error.IsNetwork() => NoConnexion_Message,
            { InnerException: OAuthException { IsPortBusy: true } } => Text("Quillfen.Login.PortBusy.Message"),
            { InnerException: OAuthException { IsBrowserMissing: true } } => Text("Quillfen.Login.NoBrowser.Message"),
            _ => null,
        };
        if (known == null)
            Log.Error($"Something went wrong during logging. {error.GetType()}: {error.Message}");
        // Without a retry the dialog has Ok as its one button, and the callers in this class
        // ignore its answer.
        return userDialog.RequestChoice(title, known ?? SomethingWrong_Message, allowTryAgain ? TryAgain : Ok, allowTryAgain ? Cancel : null).Answer(token);
    }

    /// <summary>
    /// Gives the user after a successful login. A failure is shown to the user and then thrown
    /// again, so callers need no message of their own. A cancellation passes straight through
    /// without a dialog.
    /// </summary>
    public static async Task<IUserInfo> LoginWithUserDialog(this ILoginAccessController controller, IUserDialogManager userDialog,
        bool loggedInConfirmationMessageEnabled = false, CancellationToken token = default)
    {
        try
        {
            var user = await Race(controller.Login, userDialog.RequestChoice(LoggingInTitle, LoggingInMessage, LoggingIn_Cancel, null, progress: true), "The user cancelled the login", token);
            // The welcome is not awaited: the caller gets the user at once, while the dialog may
            // still be open.
            if (loggedInConfirmationMessageEnabled)
                userDialog.RequestChoice(WarnLoggedIn_Title, WarnLoggedIn_Message(user.UserName), Ok, null).Answer(token).Forget("the welcome after a login");
            return user;
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            // In this order: a logout loads the scene anew, and the dialog would go unread.
            await userDialog.DisplayLoginAccessErrorMessage(LogIn, e, token: token);
            // A login can fail after the controller already counts as logged in. Logging out here
            // keeps a failed login from leaving a session behind.
            if (controller.LoggedIn)
                await controller.Logout(token);
            throw;
        }
    }

    /// <summary>
    /// Logs out at once, without asking first, under a dialog whose button cancels. Failures are
    /// thrown again whether or not they were shown, so a caller with its own messages, such as
    /// OfferWaysOut, leaves showErrorMessage off.
    /// </summary>
    public static async Task<IUserInfo> LogoutWithUserCancellation(this ILoginAccessController controller, IUserDialogManager userDialog,
        bool showErrorMessage = false, CancellationToken token = default)
    {
        try
        {
            // The lambda is needed because Logout has an optional second parameter, and a method
            // group with one does not convert to this delegate type.
            return await Race(call => controller.Logout(call), userDialog.RequestChoice(LogOut, LoggingOut, Cancel, null, progress: true), "The user cancelled the logout", token);
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            if (!controller.LoggedIn)
                Log.Error("The logout was cancelled but too late");
            if (showErrorMessage)
                await userDialog.DisplayLoginAccessErrorMessage(LogOut, e, token: token);
            throw;
        }
    }

    /// <summary>Asks, logs out, offers to try again, and at last to leave without saving. Only a retry gives its user.</summary>
    public static async Task<IUserInfo?> LogoutWithUserDialog(this ILoginAccessController controller, LoginAccessSimpleDialogView view, IUserDialogManager userDialog,
        int allowedRetries = 1, bool allowForceQuit = false, CancellationToken token = default)
    {
        // Joins two reasons to stop: the caller's token and the closing of the view. Either one
        // interrupts the confirmation, the logout and the later offers alike.
        using var cancellationSource = CancellationTokenSource.CreateLinkedTokenSource(token);
        view.OnClose += cancellationSource.Cancel;
        try
        {
            await view.Confirmation(cancellationSource.Token);
            view.State = LoginAccessSimpleDialogView.ViewState.Waiting;
            await controller.Logout(cancellationSource.Token);
            Hide();
            // Null is also the result of a cancellation and of a declined offer, so it does not
            // prove that the user is logged out. Callers who need to know have to ask the
            // controller.
            return null;
        }
        catch (Exception e) when (e is OperationCanceledException || e is LoginAccessException && cancellationSource.IsCancellationRequested)
        {
            // An interrupted logout may surface as a LoginAccessException instead of a
            // cancellation. With the token already cancelled it is treated as one, and no error
            // dialog appears.
            return null;
        }
        catch (Exception e)
        {
            Hide(); // while it waits it has no button
            // Retries and forced logout are offered for login failures only. Other exceptions go
            // to the caller, with the view already hidden.
            if (e is not LoginAccessException)
                throw;
            return await controller.OfferWaysOut(e, userDialog, allowedRetries, allowForceQuit, cancellationSource.Token);
        }
        finally
        {
            // Runs before the using declaration disposes the source. A handler left behind would
            // call Cancel on a disposed source when the view closes later, and that throws.
            view.OnClose -= cancellationSource.Cancel;
        }

        void Hide()
        {
            // The logout loads the scene anew, so the view may be gone by the time this runs.
            if (view.IsAlive)
                view.SetVisible(false);
        }
    }

    /// <summary>
    /// With retries = 1 the user sees the error with "try again"; if the second logout fails too,
    /// retries drops to 0, the loop ends, and the forced logout is offered if allowed. With retries
    /// = 0 the error appears once with Ok, and the same last question follows.
    /// </summary>
    static async Task<IUserInfo?> OfferWaysOut(this ILoginAccessController controller, Exception failure, IUserDialogManager userDialog, int retries, bool allowForceQuit, CancellationToken token)
    {
        if (retries == 0)
            await userDialog.DisplayLoginAccessErrorMessage(LogOut, failure, token: token);
        for (; retries > 0; retries--)
        {
            // Cancel, or a dialog that was cancelled, ends everything here, and the forced logout
            // is not offered either.
            if (await userDialog.DisplayLoginAccessErrorMessage(LogOut, failure, allowTryAgain: true, token) is not (cancelled: false, answer: true))
                return null;
            try
            {
                // Every exception from this attempt uses up a retry, including the user's own
                // cancellation, and the loop then moves on to the next offer.
                return await controller.LogoutWithUserCancellation(userDialog, token: token);
            }
            catch (Exception e)
            {
                Log.Failure(e, $"Another logout has failed: {e.GetType().Name}");
            }
        }
        if (!allowForceQuit)
            return null;
        await After.Seconds(PauseBetweenDialogs, token);
        // Only an explicit yes forces the logout. From then on no token is passed, so it cannot be
        // interrupted from here.
        if (await userDialog.RequestChoice(ForceLogoutTitle, ForceLogoutWarning, LogoutAnyways, Cancel).Answer(token) is (cancelled: false, answer: true))
            await controller.ForceLogout();
        return null;
    }

    /// <summary>The work against the button of its waiting dialog. Whichever loses is cancelled.</summary>
    static async Task<IUserInfo> Race(Func<CancellationToken, Task<IUserInfo>> start, IObservable<bool> waitingDialog, string cancellation, CancellationToken token)
    {
        using var call = CancellationTokenSource.CreateLinkedTokenSource(token);
        try
        {
            // Both sides get the same token, which is what lets the finally block end whichever is
            // still running.
            var (work, dialog) = (start(call.Token), waitingDialog.Answer(call.Token));
            await Task.WhenAny(work, dialog);
            // An unfinished dialog means the work ended first, and awaiting it gives its user or
            // throws its failure. If both have ended, a successful login still counts, although
            // the button was pressed. If the work failed or is still running, the button wins.
            if (!dialog.IsCompleted || work.IsCompletedSuccessfully)
                return await work;
            // The work is cancelled only in the finally block and may take time to stop, so its
            // end is watched separately.
            LetEnd(work).Forget("a login or logout that was cancelled");
            // A dialog that ended by cancellation or with an error throws its own exception here.
            // The message below is for a real press of the button.
            await dialog;
            throw new OperationCanceledException(cancellation);
        }
        finally
        {
            // Needed on success as well: it ends the wait for the dialog once the work is done.
            call.Cancel();
        }
    }

    // Whoever waited for it may have left: cancelled in the middle of a synchronisation, a login ends as a failure.
    static async Task LetEnd(Task work)
    {
        // Expected login failures become a log line. Other exceptions, cancellations included,
        // pass on to whoever handles this task.
        try
        {
            await work;
        }
        catch (Exception e) when (e is LoginException or LoginAccessException)
        {
            Log.Info($"A login, renewal or logout has ended: {e.Message}");
        }
    }
}
