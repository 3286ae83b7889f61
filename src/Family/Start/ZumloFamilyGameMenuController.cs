namespace Zumlo.Family;

/// <summary>The parents' area: a gate, a sign-in if there is none, the children's places, and back into the game.</summary>
public sealed class ZumloFamilyGameMenuController(ZumloFamilyManager family, FamilySteps steps) : ZumloFamilyIntroController(family, steps)
{
    protected override void OnStarted() => GoToParentGate();

    public void GoToParentGate()
    {
        manager.Analytics.LogEvent("Reach In-game Parent Gate Screen");
        manager.GoTroughParentGate(AfterParentGate, manager.GoToGame, showCloseButton: manager.CanPlay);
    }

    public void AfterParentGate()
    {
        if (Data.IsStubUser)
        {
            GoToLogin(noSignupOrSkip: false, forceEnterCredentials: true);
            return;
        }
        manager.Spinner.SetVisible(true, this);
        RefreshSession(ShowChildren);
    }

    public void OnLoginSuccess() => GoToGameProfile();

    protected override void OnLoginComplete()
    {
        if (Data.IsStubUser || !Login.LoggedIn)
            manager.GoToGame();
        else
            RefreshSession(RequestUserData); // a token that ran out before a retry would cost the parent the login
    }

    protected override void OnBackendUserDataReturned(UserData userData)
    {
        manager.Spinner.SetVisible(false, this);
        Remember(userData);
        manager.Session.Save();
        loadingScreen.Complete();
        GoToGameProfile();
    }

    protected override void OnBackendUserDataRequestFail(Exception failure)
    {
        manager.Spinner.SetVisible(false, this);
        // Without a child the game leads straight back here, again and again.
        if (!manager.CanPlay && Login.LoggedIn && !failure.IsRefusedRenewal())
            GenericAlert("", "retry", OnLoginComplete);
        else
            base.OnBackendUserDataRequestFail(failure);
    }

    protected override void GoToGameOrAppsHub() => manager.GoToGame();

    void ShowChildren()
    {
        if (manager.IsUserLoggedIn && Data.userId != Login.CurrentUserID)
        {
            RequestUserData(); // at the sign-in, this answer has failed
            return;
        }
        manager.Spinner.SetVisible(false, this);
        if (!Login.LoggedIn)
            GoToLogin(noSignupOrSkip: false, forceEnterCredentials: false);
        else if (manager.IsUserLoggedIn || manager.ProfileManager.Count > 0)
            GoToGameProfile();
        else // out of reach, and this device knows no child yet
            manager.InternetGate.ShowNoConnectionPopup(AfterParentGate).EndWith(this);
    }
}
