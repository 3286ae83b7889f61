using Quillfen.AccountServices.Profiles.Synchronization;

namespace Quillfen.AccountServices;

/// <summary>The login where only grown-ups sign in: a saved session goes straight on, anybody else gets one button.</summary>
public sealed class ScreenTeacherFlowController(
    TeacherLoginScreen screen,
    IUserPlaySessionManager userPlaySessionManager,
    ILoginAccessController loginAccessController,
    ILoginAccessForceLogoutController loginAccessForceLogout,
    IUserTypeManager userTypeManager,
    ISyncProfileManager profileManager,
    SchoolTurn turn,
    IUserDialogManager userDialog) : IScreenFlowController, IInitializable, IDisposable
{
    const float IntroSeconds = 0.5f, SecondsBeforeLogin = 0.35f;

    readonly LoginAccessTeacherMenuView view = screen.view;
    readonly CancellationTokenSource refreshCancellation = new();
    CancellationTokenSource? loginCancellation;

    public void Initialize() => Play(refreshCancellation.Token).Forget("the teacher's login");

    public void Dispose()
    {
        view.onLoginClicked -= OnLoginClicked;
        view.onCancelClicked -= OnCancelClicked;
        refreshCancellation.Cancel();
        loginCancellation?.Cancel();
    }

    public async Task Play(CancellationToken token)
    {
        screen.introSpinnerView.SetVisible(true);
        await After.Seconds(IntroSeconds, token);
        screen.introSpinnerView.SetVisible(false);
        view.SetVisible(true);
        try
        {
            // Left over from a time when students signed in here: the sign-in would go on asking for one.
            if (userTypeManager.UserType == UserType.Student)
                userTypeManager.UserType = UserType.Teacher;
            if (loginAccessController.CurrentUser is UserStudentInfo)
            {
                await loginAccessForceLogout.ForceLogout(); // loads the scene anew
                return;
            }
            using var patience = LoginAccessControllerExtensions.Patience(refreshCancellation.Token);
            await loginAccessController.ResumeSession(patience);
            HandleSuccessfulLogin();
        }
        catch (OperationCanceledException)
        {
            Log.Info("Refresh cancelled");
        }
        catch (Exception e)
        {
            Log.Failure(e, $"The teacher must log in again: {e.Message}");
            SetupLogin();
        }
    }

    void SetupLogin()
    {
        view.StartLogin();
        view.onLoginClicked += OnLoginClicked;
        view.onCancelClicked += OnCancelClicked;
    }

    void OnLoginClicked() => Login().Forget("the teacher's login");
    void OnCancelClicked() => loginCancellation?.Cancel();

    async Task Login()
    {
        var token = (loginCancellation = new()).Token;
        try
        {
            await After.Seconds(SecondsBeforeLogin, token);
            await loginAccessController.Login(token);
            HandleSuccessfulLogin();
        }
        catch (OperationCanceledException)
        {
            Log.Info("Login cancelled");
            if (!token.IsCancellationRequested)
                view.StartLogin();
        }
        catch (Exception e)
        {
            await HandleFailedLogin(e, token);
        }
    }

    void HandleSuccessfulLogin()
    {
        profileManager.SynchronizeEach(turn, CancellationToken.None);
        userPlaySessionManager.Start().Forget("the way to the main menu");
    }

    async Task HandleFailedLogin(Exception failure, CancellationToken token)
    {
        view.HandleError();
        if (await userDialog.RequestChoice(LoginAccessControllerExtensions.LogIn, failure.Message, LoginAccessControllerExtensions.Ok, null).Answer(token) is (cancelled: false, _))
            view.StartLogin();
    }
}
