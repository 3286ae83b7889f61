namespace Zumlo.Family;

/// <summary>The parents' area: a gate, a sign-in if there is none, the children's places, and back into the game.</summary>
public sealed class ZumloFamilyGameMenuController(ZumloFamilyManager family, FamilySteps steps) : ZumloFamilyIntroController(family, steps)
{
    protected override void OnStarted() => GoToParentGate();

    public void GoToParentGate()
    {
        manager.Analytics.LogEvent("Reach In-game Parent Gate Screen");
        manager.GoTroughParentGate(AfterParentGate, manager.GoToGame, showCloseButton: true);
    }

    public void AfterParentGate()
    {
        if (!manager.IsUserLoggedIn || Data.IsStubUser)
            GoToLogin(noSignupOrSkip: false, forceEnterCredentials: Data.IsStubUser);
        else
            GoToGameProfile();
    }

    public void OnLoginSuccess() => GoToGameProfile();

    protected override void OnLoginComplete()
    {
        if (Data.IsStubUser)
            manager.GoToGame();
        else if (Login is { LoggedIn: true, SessionExpired: true })
            RefreshSession(RequestUserData); // a token that has run out during play would be refused, and cost the parent the login
        else
            RequestUserData();
    }

    protected override void OnBackendUserDataReturned(UserData userData)
    {
        Remember(userData);
        loadingScreen.Complete();
        GoToGameProfile();
    }

    protected override void OnBackendUserDataRequestFail(Exception failure)
    {
        // Without a child the game leads straight back here, again and again.
        if (manager.ProfileManager.Current == null && Login.LoggedIn && !failure.IsUnauthorized())
            GenericAlert("", "retry", OnLoginComplete);
        else
            base.OnBackendUserDataRequestFail(failure);
    }

    protected override void GoToGameOrAppsHub() => manager.GoToGame();
}
