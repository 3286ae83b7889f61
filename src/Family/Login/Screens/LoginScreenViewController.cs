using Vexo.Backend.Browser;
using Vexo.Backend.OAuth;

namespace Zumlo.Family.Login;

/// <summary>What the login screen is to do.</summary>
public sealed class LoginScreenLaunchData(LoginScreenLaunchData.Actions action, bool forceEnterCredentials) : ScreenLaunchData
{
    public enum Actions { Login = 0, ChooseSignupLoginOrSkip = 1 }

    public Actions Action => action;

    /// <summary>Even a browser that remembers somebody must ask.</summary>
    public bool ForceEnterCredentials => forceEnterCredentials;
}

/// <summary>Sends the parent to the browser to sign in or to sign up, and waits for what comes back.</summary>
public sealed class LoginScreenViewController : BaseLoginScreenViewController<LoginScreenView>
{
    const string LogIn = "Log In", CreateAccount = "Create Account", Prompt = "&prompt=login";
    const float BrowserDelay = 0.7f;

    readonly LoginScreenView view = new();
    LoginScreenLaunchData loginScreenLaunchData = null!;
    string authenticationAction = LogIn;
    bool browserIsVisible;

    public SceneObject Build()
    {
        screen = view;
        view.OnAttemptLoginClick += AttemptLogin;
        view.OnAttemptSignUpClick += AttemptSignUp;
        view.OnCancelLoginClick += Cancel;
        view.OnRetryLoginClick += ShowOptionsOrForceLogin;
        return view.Build().With(this, new AuthenticationChoicesDialogProvider(), new AuthenticationBenefitsDialogProvider());
    }

    protected override void Launch(ScreenLaunchData? launchData)
    {
        StopListening();
        Login.OnSuccessfulAuthentication += OnSuccessfulAuthentication;
        Login.OnFailedAuthentication += OnFailedAuthentication;
        Login.OnFailedGetUserInfo += OnFailedGetUserInfo;
        Login.OnCancelLogin += view.OnCancelClicked;
        Log.Info($"LoginScreenViewController launch  UseFullScreenBrowser:{Manager.BackendSettings.UseFullScreenBrowser}");
        view.UseFullscreenBrowser = Manager.BackendSettings.UseFullScreenBrowser;
        loginScreenLaunchData = launchData as LoginScreenLaunchData ?? throw new ArgumentException($"It takes a {nameof(LoginScreenLaunchData)}.", nameof(launchData));
        Log.Info($"LoginScreenViewController SetupLogin,   loginScreenLaunchData.Action:{loginScreenLaunchData.Action}");
        ShowOptionsOrForceLogin();
    }

    protected override void OnFrame()
    {
        if (!browserIsVisible || !World.Input.WasPressed(Key.Escape) || !Manager.BackendSettings.UseFullScreenBrowser)
            return;
        Log.Info("Escape Key was pressed with full screen browser visible");
        (BrowserUtils.PlatformBrowser as AndroidBrowserWithGoogleSignIn)?.EscapeKeyPressed();
    }

    protected override void OnDestroyed()
    {
        if (Manager != null)
            StopListening();
    }

    protected override void OnGetUserDataComplete(UserData userData)
    {
        if (Manager.Settings.sharedLogInEnabled)
            Login.AddUserToSharedKeystore(
                GetSharedLoginUserExtension.GetSharedLoginUserFromUserData(userData, Session.AuthorizationToken, Session.IdToken, Session.DeviceSecret, Manager.EnvironmentName));
        base.OnGetUserDataComplete(userData);
    }

    void ShowOptionsOrForceLogin()
    {
        if (loginScreenLaunchData.Action == LoginScreenLaunchData.Actions.Login)
        {
            AttemptLogin();
            return;
        }
        Manager.UserDialogManager.RequestAuthenticationChoices().Subscribe(this, choice =>
        {
            Analytics.LogEvent("Authentication Popup Choice", new() { ["choice:"] = choice.ToString() });
            if (choice == AuthenticationChoicesDialogResult.Skip)
                ShowBenefits();
            else
                Attempt(choice == AuthenticationChoicesDialogResult.Login ? LogIn : CreateAccount);
        });
    }

    void ShowBenefits() => Manager.UserDialogManager.RequestAuthenticationBenefits().Subscribe(this, choice =>
    {
        Analytics.LogEvent("Authentication Benefits Popup Choice", new() { ["choice:"] = choice.ToString() });
        if (choice == AuthenticationBenefitsDialogResult.Skip)
            Complete();
        else
            Attempt(choice == AuthenticationBenefitsDialogResult.Login ? LogIn : CreateAccount);
    });

    void AttemptLogin() => Attempt(LogIn);
    void AttemptSignUp() => Attempt(CreateAccount);

    void Attempt(string action)
    {
        authenticationAction = action;
        LogAttemptEvent("Authenticate Popup Choice");
        if (Manager.IsInternetReachable)
        {
            this.Run(LaunchBrowserLoginSoon);
            return;
        }
        Analytics.LogEvent("Authenticate No Connection Error");
        Manager.InternetGate.ShowNoConnectionPopup(LaunchBrowserLogin).EndWith(this);
    }

    async Task LaunchBrowserLoginSoon(CancellationToken token)
    {
        await After.Seconds(BrowserDelay, token);
        LaunchBrowserLogin();
    }

    void LaunchBrowserLogin()
    {
        browserIsVisible = true;
        ZumloFamilyManager.AllowPortraitOrientation();
        if (authenticationAction == LogIn)
            view.AttemptLogin();
        else
            view.AttemptSignUp();
        Manager.BackendSettings.oauthSettings.authorizationEndpoint = PageAddress();
        Login.AttemptAuthenticate();
    }

    /// <summary>It can hold a token: never log its query.</summary>
    string PageAddress()
    {
        var page = authenticationAction == LogIn ? Manager.BackendSettings.loginEndPoint : Manager.BackendSettings.signupEndPoint;
        var url = $"{page}&appName={Manager.Settings.zumloAppName}&appVersion={World.Application.Version}";
        if (LocalizationUtility.GetApplicationLanguageCode() is not "en" and var language)
            url += $"&lang={language}";
        if (authenticationAction == LogIn && loginScreenLaunchData.ForceEnterCredentials && !url.Contains(Prompt))
            url += Prompt;
        if (Session.Data is not { IsStubUser: true } stub)
            return url;
        url += $"&stubUser=true&stubUserId={Uri.EscapeDataString(stub.userId ?? "")}";
        // After a sign-in that failed halfway, the session holds the parent's token already.
        if (stub.token is { access_token: { } token } && JWTTokenDecoder.ExtractUserIDFromToken(token) == stub.userId)
            url += $"&stubUserToken={Uri.EscapeDataString(token)}";
        return url;
    }

    void Cancel()
    {
        browserIsVisible = false;
        Login.CancelAttempt();
        if (loginScreenLaunchData.Action == LoginScreenLaunchData.Actions.Login)
            view.ShowError(""); // only its button: the page would open again at once
        else
            ShowOptionsOrForceLogin();
    }

    void OnSuccessfulAuthentication(AuthorizationToken token)
    {
        if (!browserIsVisible)
            return; // a renewal, which is no sign-in of this screen
        browserIsVisible = false;
        Analytics.LogEvent("Authenticate", new() { ["authentication_action"] = authenticationAction, ["authentication_source"] = "Browser" });
        view.OnSuccessfulAuthentication();
        Log.Info("LoginScreenViewController OnSuccessfulAuthentication");
        ChangeActiveUser(token);
    }

    void OnFailedAuthentication(string message)
    {
        browserIsVisible = false;
        Fail($"OnAuthenticationError:{message}", "Authenticate Error", message);
    }

    void OnFailedGetUserInfo(string message) => Fail($"OnFailedGetUserInfo:{message}", "Authenticate FailedGetUserInfo Error", message);

    void Fail(string logLine, string eventName, string message)
    {
        Log.Error(logLine);
        Login.CancelAttempt();
        LogAttemptEvent(eventName);
        view.ShowError(message);
    }

    void LogAttemptEvent(string name) => Analytics.LogEvent(name, new() { ["authentication_action"] = authenticationAction });

    void StopListening()
    {
        Login.OnSuccessfulAuthentication -= OnSuccessfulAuthentication;
        Login.OnFailedAuthentication -= OnFailedAuthentication;
        Login.OnFailedGetUserInfo -= OnFailedGetUserInfo;
        Login.OnCancelLogin -= view.OnCancelClicked;
    }
}
