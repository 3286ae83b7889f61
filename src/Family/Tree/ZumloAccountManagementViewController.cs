using System.Reactive.Disposables;
using UserDialogSystem;

namespace Zumlo.Family;

/// <summary>What a parent can do with the account: log out, or have it deleted.</summary>
public sealed class ZumloAccountManagementViewController(ZumloAccountManagementView view) : Component
{
    IDisposable emailRequest = Disposable.Empty;
    string? email;

    public event Action? OnLogout;

    ZumloFamilyManager zumloFamilyManager => field ??= World.Scenes.Find<ZumloFamilyManager>() ?? throw new InvalidOperationException($"{this} needs the family manager.");

    protected override void OnStarted()
    {
        view.OnLogoutClick += AskToLogOut;
        view.OnDeleteAccountClick += DeleteAccount;
    }

    protected override void OnDestroyed()
    {
        view.OnLogoutClick -= AskToLogOut;
        view.OnDeleteAccountClick -= DeleteAccount;
    }

    /// <summary>The buttons come with the parent's address, and only for a real account with children.</summary>
    public void Initialize(int numberOfRegisteredProfiles)
    {
        HideButtons();
        if (numberOfRegisteredProfiles == 0 || zumloFamilyManager.Session.Data.IsStubUser)
            return;
        var settings = zumloFamilyManager.Settings;
        emailRequest = zumloFamilyManager.Service.GetEmail().Subscribe(
            address => view.InitializeButtons(email = address, numberOfRegisteredProfiles, settings.LogoutEnabled, settings.DeleteAccountEnabled),
            static e => Log.Warning($"The account's address could not be read: {e.Summary()}")).EndWith(this);
    }

    /// <summary>This device forgets the parent, whether or not the server hears of it.</summary>
    public void Logout()
    {
        HideButtons();
        zumloFamilyManager.LoginAccessController.Logout().Select(static _ => true).Catch(Observable.Return(false)).DefaultIfEmpty().Take(1)
            .Subscribe(this, _ => CompleteLogout());
    }

    /// <summary>For a page that may have deleted the account.</summary>
    public void OnBrowserClosed() => zumloFamilyManager.Service.GetEmail().Subscribe(static _ => { }, e =>
    {
        Log.Info($"{nameof(ZumloAccountManagementViewController)} {(e.IsUnauthorized() ? "account was deleted" : "unexpected error")}");
        Logout();
    }).EndWith(this);

    void AskToLogOut() => zumloFamilyManager.UserDialogManager
        .RequestChoice(null, zumloFamilyManager.LocalizeText("account_log_out", email), zumloFamilyManager.LocalizeText("ok"), zumloFamilyManager.LocalizeText("cancel"))
        .Where(static isSure => isSure).Subscribe(this, _ => Logout());

    void HideButtons()
    {
        emailRequest.Dispose();
        view.InitializeButtons("", 0, false, false);
    }

    void CompleteLogout()
    {
        var (session, settings) = (zumloFamilyManager.Session, zumloFamilyManager.Settings);
        session.Delete();
        // An empty record says production, and the next start would take that for a change of the backend.
        session.Data.backendEnvironment = settings.BackendEnvironment;
        session.Save();
        settings.ClearDataCommand?.Execute().Forget("clearing the family's data");
        session.Data.GenerateDefaultUserId();
        settings.LogoutCommand?.Execute().Forget("the logout command");
        OnLogout?.Invoke();
    }

    void DeleteAccount()
    {
        World.Application.OpenPage(zumloFamilyManager.BackendSettings.DeleteAccountEndpoint);
        World.Application.Quit();
    }
}
