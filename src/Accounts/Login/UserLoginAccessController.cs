using Zumlo.Profiles.Synchronization.State;

namespace Quillfen.AccountServices;

/// <summary>Copies the game that is being played, if any, into its storage. By itself the game does that only now and then.</summary>
public delegate void StoreOpenGame();

/// <summary>The plain session, with the work on the profiles that one type of user needs around login and logout.</summary>
public abstract class UserLoginAccessController(ILoginAccessController loginAccessController, ISyncProfileManager profileManager, LocaleManager localeManager) : ILoginAccessController
{
    protected readonly ILoginAccessController loginAccessController = loginAccessController;
    protected readonly ISyncProfileManager profileManager = profileManager;
    protected readonly LocaleManager localeManager = localeManager;

    public event LoginAccessUserCallback? OnCurrentUserChanged
    {
        add => loginAccessController.OnCurrentUserChanged += value;
        remove => loginAccessController.OnCurrentUserChanged -= value;
    }

    public IUserInfo? CurrentUser => loginAccessController.CurrentUser;
    public bool LoggedIn => loginAccessController.LoggedIn;
    public bool LoggingIn => loginAccessController.LoggingIn;
    public bool SessionExpired => loginAccessController.SessionExpired;

    public Task<IUserInfo> RefreshSession(CancellationToken cancellationToken) => loginAccessController.RefreshSession(cancellationToken);
    public abstract Task<IUserInfo> Login(CancellationToken cancellationToken);
    public abstract Task<IUserInfo> Logout(CancellationToken cancellationToken, bool forceLogout = false);
    public void LoadSession() => loginAccessController.LoadSession();

    protected void ClearUnwantedProfiles()
    {
        if (profileManager.Count == 0)
            return;
        Log.Warning("Cleaning unwanted profiles before logging in");
        profileManager.Clear();
        localeManager.GoBackToDefault();
    }

    /// <summary>The cloud has a newer game than the one being played, so leaving loses nothing.</summary>
    protected static bool IsStateConflict(Exception? failure) =>
        failure is ProfileSynchronizationException { InnerException.InnerException: ProfileStateSynchronizationException };
}

static class LocaleManagerExtensions
{
    /// <summary>For whoever comes next. The children must have left the list: before that, it would be stored as the choice of one of them.</summary>
    public static void GoBackToDefault(this LocaleManager locales) => locales.SetLocaleUI(locales.DefaultLocaleUI);
}
