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
        else
            RequestUserData();
    }

    protected override void OnBackendUserDataReturned(UserData userData)
    {
        Remember(userData);
        loadingScreen.Complete();
        GoToGameProfile();
    }

    protected override void GoToGameOrAppsHub() => manager.GoToGame();
}
