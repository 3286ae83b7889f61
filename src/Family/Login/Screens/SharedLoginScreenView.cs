namespace Zumlo.Family.Login;

/// <summary>Names one account on the station's sign, to be taken or passed over.</summary>
public sealed class SharedLoginScreenView : View
{
    readonly Button continueButton = new(), dontUseAccountButton = new();
    readonly Label username = new();
    readonly View loggedInLabel = new(), spinner = new();

    public event Action? OnContinueClick, OnDontUseAccountClick;

    public SceneObject Build() => FullScreen(
        Station.Sign(Note(new LocalizeText("shared_login_label")), Station.Headline(username)).Fading(loggedInLabel),
        Station.Platform(Busy(0.9f)).Fading(spinner),
        Station.Platform(
            Button(dontUseAccountButton, new LocalizeText("shared_login_other")).Hidden(),
            Button(continueButton, new LocalizeText("shared_login_continue"), ButtonColour.Green).AtLeast(3).Hidden())
    ).Named("SharedLogin").Fading(this);

    protected override void OnCreated()
    {
        continueButton.Clicked.Subscribe(this, _ => OnContinueClicked());
        dontUseAccountButton.Clicked.Subscribe(this, _ => OnDontUseAccountClicked());
    }

    public override IEnumerator<Wait?> SetVisibleAnimation(bool visible)
    {
        spinner.SetVisible(false);
        return base.SetVisibleAnimation(visible);
    }

    public void SetUser(string? name)
    {
        username.Text = name ?? "";
        loggedInLabel.SetVisible(true);
        HideSpinnerAndEnableButtons();
    }

    public void ShowSpinnerAndDisableButtons()
    {
        spinner.SetVisible(true);
        ToggleButtons(false);
    }

    public void HideSpinnerAndEnableButtons()
    {
        spinner.SetVisible(false);
        ToggleButtons(true);
    }

    public void ToggleButtons(bool active) => continueButton.Owner.Active = dontUseAccountButton.Owner.Active = active;
    public void OnContinueClicked() => OnContinueClick?.Invoke();
    public void OnDontUseAccountClicked() => OnDontUseAccountClick?.Invoke();
}
