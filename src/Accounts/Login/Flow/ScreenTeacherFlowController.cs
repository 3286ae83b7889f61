namespace Quillfen.AccountServices;

/// <summary>The login where only grown-ups sign in: a saved session goes straight on, anybody else gets one button.</summary>
public sealed class ScreenTeacherFlowController(
    TeacherLoginScreen screen,
    IUserPlaySessionManager userPlaySessionManager,
    ILoginAccessController loginAccessController,
    ISyncProfileManager profileManager,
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
            await loginAccessController.CheckOrRefreshSession(refreshCancellation.Token);
            HandleSuccessfulLogin();
        }
        catch (OperationCanceledException)
        {
            Log.Info("Refresh cancelled");
        }
        catch (Exception)
        {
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
        }
        catch (Exception e)
        {
            await HandleFailedLogin(e, token);
        }
    }

    void HandleSuccessfulLogin()
    {
        profileManager.SynchronizeEach(CancellationToken.None);
        userPlaySessionManager.Start().Forget("the way to the main menu");
    }

    async Task HandleFailedLogin(Exception failure, CancellationToken token)
    {
        view.HandleError();
        if (await userDialog.RequestChoice("", failure.Message, LoginAccessControllerExtensions.Ok, null).Answer(token) is (cancelled: false, _))
            view.StartLogin();
    }
}
