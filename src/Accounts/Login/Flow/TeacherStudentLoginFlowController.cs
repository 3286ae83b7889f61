using Quillfen.AccountServices.Profiles.Synchronization;
using Vexo.Backend.OAuth;

namespace Quillfen.AccountServices;

/// <summary>Takes whoever sits down at the computer from the station into a play session. Whatever fails on the way leads back to the choice of a carriage.</summary>
public sealed class TeacherStudentLoginFlowController(
    LoginScreens screens,
    LocaleManager localeManager,
    IUserPlaySessionManager userPlaySessionManager,
    ISyncProfileManager profileManager,
    SchoolTurn turn,
    ILoginAccessController loginAccess,
    ILoginAccessForceLogoutController loginAccessForceLogout,
    IUserTypeManager userTypeManager,
    IUserDialogManager userDialog,
    IGroupService groupService,
    ProfileAvatarBundle profileAvatarBundle,
    IAnalytics analytics) : IScreenFlowController, IInitializable, IDisposable
{
    const float transitionDuration = 0.2f;

    /// <summary>Seconds for the last child's game to arrive, before the next one may sign in.</summary>
    const float LongestFarewell = 10;

    readonly CancellationTokenSource flowCancellation = new();

    bool IsStudent => userTypeManager.UserType == UserType.Student;

    public void Initialize() => Play(CancellationToken.None).Forget("the login");

    public void Dispose() => flowCancellation.Cancel();

    public async Task Play(CancellationToken token)
    {
        using var both = CancellationTokenSource.CreateLinkedTokenSource(token, flowCancellation.Token);
        var (flow, request) = (both.Token, both.Token.GetHashCode());
        Log.Info($"===> Play: flow start. Request token {request}");
        screens.spinnerView.SetVisible(true);
        try
        {
            await After.NextFrame(flow); // the services of a scene come before its objects
            await ResumeSession(flow, token);
            return;
        }
        catch (LoginException)
        {
            Log.Info($"===> Play: No session to refresh, start login. Request Token {request}");
        }
        catch (LoginAccessException)
        {
            Log.Info($"===> Play: Could not refresh token. Request Token {request}");
        }
        catch (OperationCanceledException)
        {
            Log.Info($"===> Play: Cancelled. Request Token {request}");
            return;
        }
        catch (Exception e)
        {
            Log.Failure(e, $"===> {nameof(Play)}: Unexpected exception during already logged in user initialization. Request Token {request}. Exception: {e.GetType()}, {e.Message}", LogLevel.Error);
        }
        await SignOut();
        await HideSpinner(flow);
        StartSelection(token);
    }

    async Task ResumeSession(CancellationToken flow, CancellationToken token)
    {
        using var patience = LoginAccessControllerExtensions.Patience(flow);
        var user = await loginAccess.ResumeSession(patience);
        Log.Info($"===> user is already logged in {user}");
        // The type is stored at the press of a carriage, even if the sign-in then comes to nothing.
        if (user is UserStudentInfo != IsStudent)
            throw new LoginException("The saved session is that of another type of user");
        if (!IsStudent)
        {
            await StartTeacherSession(token);
            return;
        }
        await Prepare(profileManager.Current ?? throw new LoginException("The current profile is null, forcing re-logging"), patience.Token, flow);
        await HideSpinner(flow);
        await PlayWelcomeBack(token);
    }

    /// <summary>On every way to the choice: a browser that is still signed in would let the next child in under that name, even a teacher's.</summary>
    async Task SignOut()
    {
        if (loginAccess.LoggedIn && profileManager.Any(turn.IsSending))
        {
            screens.spinnerView.SetVisible(true);
            var end = Clock.Time + LongestFarewell;
            await After.Until(() => Clock.Time >= end || !profileManager.Any(turn.IsSending));
        }
        if (loginAccess.LoggedIn)
            await loginAccessForceLogout.ForceLogout();
    }

    /// <summary>Fetches what a returning student has played elsewhere, if the cloud can be had, and fills in what the profile lacks.</summary>
    async Task Prepare(IProfile profile, CancellationToken patience, CancellationToken token)
    {
        try
        {
            var work = profileManager.Synchronize(profile, turn, CancellationToken.None);
            work.ForgetSynchronization();
            await work.Within(patience);
        }
        catch (Exception e) when (!token.IsCancellationRequested) // also when a newer request has taken over
        {
            Log.Failure(e, $"Cannot synchronize after checkOrRefresh session, launch anyways. Exception({e.GetType()}): {e.Message}");
        }
        token.ThrowIfCancellationRequested();

        var (lacksAvatar, lacksCulture) = (LacksAvatar(profile), string.IsNullOrEmpty(profile.GetCultureName()));
        if (lacksAvatar)
        {
            Log.Info("Falling back to a random avatar");
            profile.SetAvatar(profileAvatarBundle.GetRandomAvatar(profileManager).Name);
        }
        if (lacksCulture)
        {
            Log.Info("Falling back to default locale");
            profile.SetCulture(localeManager.DefaultLocaleUI.CultureInfo);
        }
        profileManager.Update(profile);
        if (lacksAvatar || lacksCulture)
            profileManager.SynchronizedUpdate(profile, token).ForgetSynchronization();
    }

    async Task PlayWelcomeBack(CancellationToken token)
    {
        Log.Info($"===> PlayWelcomeBack. Request Token {token.GetHashCode()}");
        try
        {
            await screens.welcomeBackController.Play(token);
            await userPlaySessionManager.Start();
        }
        // A step is cancelled by the end of its scene as well, and closing the window logs nobody out.
        catch (Exception e) when (e is not OperationCanceledException || screens.welcomeBackController.WasWrongUser)
        {
            await SignOut();
            Log.Failure(e, $"====> PlayWelcomeBack. User is not the welcomed one. Request Token {token.GetHashCode()} {e.Message}");
            StartSelection(token);
        }
    }

    // After a logout the scene is loaded anew, and has a flow of its own.
    void StartSelection(CancellationToken token)
    {
        if (!flowCancellation.IsCancellationRequested && !token.IsCancellationRequested)
            PlayUserTypeSelection(token).Forget("the choice of the type of user");
    }

    async Task PlayUserTypeSelection(CancellationToken token)
    {
        Log.Info($"===> PlayUserTypeSelection. Request Token {token.GetHashCode()}");
        using var flow = CancellationTokenSource.CreateLinkedTokenSource(token, flowCancellation.Token);
        try
        {
            await SignIn(flow.Token);
            await (IsStudent ? ReceiveStudent(flow.Token) : ReceiveTeacher(flow.Token));
        }
        catch (Exception e)
        {
            if (flow.IsCancellationRequested || !screens.userTypeSelectionController.IsAlive)
                return;
            Log.Failure(e, $"===> PlayUserTypeSelection: Unexpected error, restart login. Request Token {token.GetHashCode()}. Exception {e.Message} \n Stack: {e.StackTrace}");
            screens.userTypeSelectionController.Refresh();
            await SignOut();
            StartSelection(token);
        }
    }

    async Task SignIn(CancellationToken token)
    {
        await After.Seconds(transitionDuration, token);
        var type = await screens.userTypeSelectionController.Flow(token);
        Log.Info($"===> {nameof(PlayUserTypeSelection)} user type selected {type}. Request Token {token.GetHashCode()}");
        analytics.LogEvent("Try Login", new() { ["user_type"] = type.ToString() });
        await loginAccess.LoginWithUserDialog(userDialog, token: token);
        analytics.LogEvent("Finish Login", new() { ["user_type"] = type.ToString() });
        screens.userTypeSelectionController.SetVisible(false);
    }

    async Task ReceiveStudent(CancellationToken token)
    {
        var profile = profileManager.Current!;
        profileManager.Update(profile);
        if (!profile.GetGroups().Any())
            await PlayClassCodeInput(token);
        if (LacksAvatar(profile))
            await PlayAvatarSelection(token);
        await StartStudentSession(token);
    }

    async Task ReceiveTeacher(CancellationToken token)
    {
        if (!await HasClass(token))
            await PlayUnconventionalOnBoarding(token);
        await StartTeacherSession(CancellationToken.None); // its synchronisations outlive the scene
    }

    async Task<bool> HasClass(CancellationToken token)
    {
        screens.spinnerView.SetVisible(true);
        try
        {
            var classes = await groupService.GetGroupsInfo(token);
            screens.spinnerView.SetVisible(false);
            return classes.Length > 0;
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            screens.spinnerView.SetVisible(false);
            await userDialog.DisplayLoginAccessErrorMessage(LoginAccessControllerExtensions.LogIn, e, token: token);
            throw;
        }
    }

    Task PlayClassCodeInput(CancellationToken token) =>
        PlayStep(screens.joinClassMenuController, "===> PlayClassCodeInput", "===> PlayClassCodeInput: unexpected exception. Request Token: ", token);

    Task PlayAvatarSelection(CancellationToken token) =>
        PlayStep(screens.avatarSelectionMenuController, $"===> PlayAvatarSelection. Request Token {token.GetHashCode()}", "PlayAvatarSelection: Unexpected exception. Request Token ", token);

    Task PlayUnconventionalOnBoarding(CancellationToken token) =>
        PlayStep(screens.unConventionalOnBoardingMenuController, "===> PlayUnconventionalOnBoarding", "===> PlayUnconventionalOnBoarding: Unexpected error. Request Token ", token);

    /// <summary>None of these steps is worth keeping somebody out: after a failure the next one comes, as long as there is a scene.</summary>
    static async Task PlayStep(ScreenController step, string entry, string failure, CancellationToken token)
    {
        Log.Info(entry);
        try
        {
            await After.Seconds(transitionDuration, token);
            await step.Play(token);
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            Log.Fault(new InvalidOperationException($"{failure}{token.GetHashCode()}. Exception: {e.Message}", e), "a step of the login");
        }
    }

    Task StartStudentSession(CancellationToken token)
    {
        Log.Info($"===> StartStudentSession. Request Token {token.GetHashCode()}");
        return userPlaySessionManager.Start();
    }

    Task StartTeacherSession(CancellationToken token)
    {
        Log.Info($"===> StartTeacherSession. Request Token {token.GetHashCode()}");
        profileManager.SynchronizeEach(turn, token);
        return userPlaySessionManager.Start();
    }

    async Task HideSpinner(CancellationToken token)
    {
        var fade = screens.spinnerView.Owner.Get<ControlGroup>()!;
        screens.spinnerView.SetVisible(false);
        await After.Until(() => fade.Alpha == 0, token);
        await After.Seconds(transitionDuration, token);
    }

    static bool LacksAvatar(IProfile profile) => profile.GetAvatar() is null or "" or StudentLoginAccessController.NoAvatar;
}
