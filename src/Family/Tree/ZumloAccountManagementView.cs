namespace Zumlo.Family;

/// <summary>The parent's two buttons at the foot of the tree. Each names the account.</summary>
public sealed class ZumloAccountManagementView : View
{
    readonly Button logoutButton = new(), deleteAccountButton = new();
    readonly LocalizeText logoutButtonText = new(), deleteAccountButtonText = new();
    readonly LocalizedString logoutButtonLocalizedString = new("account_log_out"), deleteAccountButtonLocalizedString = new("account_delete");

    public event Action? OnLogoutClick;
    public event Action? OnDeleteAccountClick;

    public SceneObject Build() => Stack(
        Pill(logoutButton, logoutButtonText, "exit").Named("Logout").Align(0, 0),
        Pill(deleteAccountButton, deleteAccountButtonText, "bin").Named("DeleteAccount").Align(1, 0)
    ).Named("Account").Pad(0.25f).With(this);

    public void InitializeButtons(string? email, int numberOfRegisteredProfiles, bool logoutEnabled, bool deleteAccountEnabled)
    {
        Disconnect();
        logoutButton.Owner.Active = deleteAccountButton.Owner.Active = false;
        if (numberOfRegisteredProfiles == 0)
            return;
        logoutButtonLocalizedString.Arguments = deleteAccountButtonLocalizedString.Arguments = [email];
        if (logoutEnabled)
            logoutButtonLocalizedString.StringChanged += RefreshLogoutButton;
        if (deleteAccountEnabled)
            deleteAccountButtonLocalizedString.StringChanged += RefreshDeleteAccountButton;
    }

    public void RefreshLogoutButton(string text)
    {
        logoutButtonText.UpdateString(text);
        logoutButton.Owner.Active = true;
    }

    /// <summary>Only the iPhone's store asks for this button.</summary>
    public void RefreshDeleteAccountButton(string text)
    {
        deleteAccountButtonText.UpdateString(text);
        deleteAccountButton.Owner.Active = World.Application is { Platform: Platform.IPhone } or { IsEditor: true };
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        logoutButton.Clicked.Subscribe(this, _ => OnLogoutClick?.Invoke());
        deleteAccountButton.Clicked.Subscribe(this, _ => OnDeleteAccountClick?.Invoke());
    }

    protected override void OnDestroyed() => Disconnect();

    static SceneObject Pill(Button button, Caption words, string icon) =>
        RowButton(button, Icon("mail", 0.42f, Ink), Paragraph(words, 0.24f, alignment: TextAlignment.Left).Grow(), Disc(icon, ButtonColour.Red, 0.86f)).Sized(4.55f, 1.08f).Hidden();

    void Disconnect()
    {
        logoutButtonLocalizedString.StringChanged -= RefreshLogoutButton;
        deleteAccountButtonLocalizedString.StringChanged -= RefreshDeleteAccountButton;
    }
}
