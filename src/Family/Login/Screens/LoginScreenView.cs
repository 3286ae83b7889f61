namespace Zumlo.Family.Login;

/// <summary>What the station shows while the parent is in the browser, and when that has failed.</summary>
public sealed class LoginScreenView : View
{
    const float SecondsUntilCancel = 4;

    readonly Button retryButton = new(), cancelButton = new();
    readonly LoginScreenErrorMessageView message = new();
    readonly View spinner = new(), browserHint = new();
    IDisposable? pendingCancelButton;

    public event Action? OnAttemptSignUpClick, OnAttemptLoginClick, OnCancelLoginClick, OnRetryLoginClick;

    public bool UseFullscreenBrowser { get; set; }

    public SceneObject Build() => FullScreen(
        Station.Sign(Station.Headline(new LocalizeText("auth_browser_title")), Note(new LocalizeText("auth_browser_message"))).Fading(browserHint),
        Station.Sign(Station.Headline(new LocalizeText("generic_error_unexpected_title")), Note(message.text).High(0.6f)).Fading(message),
        Station.Platform(Busy(0.9f)).Fading(spinner),
        Station.Platform(
            Button(cancelButton, new LocalizeText("cancel")).Hidden(),
            Button(retryButton, new LocalizeText("retry"), ButtonColour.Green).Hidden())
    ).Named("Login").Fading(this);

    protected override void OnCreated()
    {
        cancelButton.Clicked.Subscribe(this, _ => OnCancelClicked());
        retryButton.Clicked.Subscribe(this, _ => OnRetryClicked());
    }

    public void AttemptLogin()
    {
        HideAll();
        browserHint.SetVisible(true);
        if (UseFullscreenBrowser)
            spinner.SetVisible(true);
        else
            pendingCancelButton = Observable.Timer(TimeSpan.FromSeconds(SecondsUntilCancel), World.Scheduler).Subscribe(this, _ => ShowCancelAndRetryButton());
    }

    public void AttemptSignUp() => AttemptLogin();

    public void ShowCancelAndRetryButton()
    {
        cancelButton.Owner.Active = true;
        spinner.SetVisible(false);
    }

    public void ShowError(string text)
    {
        HideAll();
        message.Display(text);
        retryButton.Owner.Active = true;
    }

    public void OnSuccessfulAuthentication() => HideAll();
    public void OnLoginClicked() => OnAttemptLoginClick?.Invoke();
    public void OnSignUpClicked() => OnAttemptSignUpClick?.Invoke();

    public void OnCancelClicked()
    {
        HideAll();
        OnCancelLoginClick?.Invoke();
    }

    public void OnRetryClicked()
    {
        HideAll();
        OnRetryLoginClick?.Invoke();
    }

    void HideAll()
    {
        pendingCancelButton?.Dispose();
        cancelButton.Owner.Active = retryButton.Owner.Active = false;
        spinner.SetVisible(false);
        browserHint.SetVisible(false);
        message.SetVisible(false);
    }
}

/// <summary>One line of words.</summary>
public class LoginScreenMessageView : View
{
    public readonly Label text = new();

    public void SetText(string? message) => (text.Font, text.Text) = (FamilyLook.Font, message ?? "");
}

/// <summary>Seen only while there is something to tell.</summary>
public sealed class LoginScreenErrorMessageView : LoginScreenMessageView
{
    public void Display(string? message)
    {
        SetText(message);
        SetVisible(!string.IsNullOrEmpty(message));
    }
}
