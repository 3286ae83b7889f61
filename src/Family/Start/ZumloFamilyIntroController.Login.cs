/*
 * Leads a parent from the gate through a shared or web sign-in to the profile screen and on into
 * the game. GoToLogin picks the kind of sign-in, and OnLoginComplete then asks the backend for
 * access, opens the profile screen or starts the game. A gate closed early or a sign-in screen
 * that fails leads on to the game or the hub.
 */
using static Zumlo.Family.Login.LoginScreenLaunchData;

namespace Zumlo.Family;

// The parent's way: gate, sign-in, the children's places. Whatever fails on it, the children get to play.
public partial class ZumloFamilyIntroController
{
    protected void GoTroughParentGate(Action onAgeVerified, bool showCloseButton = false) => manager.GoTroughParentGate(onAgeVerified, () =>
    {
        Log.Info("Parent's Dialog from intro closed without verifying Age");
        manager.GoToGame();
    }, showCloseButton);

    void ForceLogin() => GoTroughParentGate(() => GoToLogin(noSignupOrSkip: true, forceEnterCredentials: false));

    void OfferSharedAccounts()
    {
        loadingScreen.Complete();
        GoTroughParentGate(() => GoToSharedLogin(OnSharedLoginWithoutGoingToWebLoginComplete));
    }

    protected virtual void OnSharedLoginWithoutGoingToWebLoginComplete(ScreenCompletionDefault completion)
    {
        // OfferSharedAccounts has completed the loading screen, so it is launched again to cover
        // the wait for the backend.
        ShowLoadingScreen();
        CheckHasAccess();
    }

    protected void GoToLogin(bool noSignupOrSkip, bool forceEnterCredentials, bool skipSharedLogin = false)
    {
        if (!SharesLogins || skipSharedLogin)
        {
            GoToWebLogIn(noSignupOrSkip, forceEnterCredentials);
            return;
        }
        GoToSharedLogin(_ =>
        {
            // The && binds before the ||: forced credentials count only where the shared sign-in
            // completed without logging in, whereas a missing login or an anonymous account leads
            // to the web sign-in either way.
            if (!Login.LoggedIn || Data.IsStubUser || sharedLoginScreen.SharedAuthenticationCompleteWithoutLoggingIn && forceEnterCredentials)
                GoToWebLogIn(noSignupOrSkip, forceEnterCredentials);
            else
                OnLoginComplete();
        });
    }

    void GoToSharedLogin(Action<ScreenCompletionDefault> onComplete) =>
        sharedLoginScreen.Launch(manager, new SharedLoginScreenLaunchData(clearCache: false)).Subscribe(this, onComplete, _ => SkipToGame("GoTo Game Due To Shared Login Error"));

    protected void GoToWebLogIn(bool noSignupOrSkip, bool forceEnterCredentials)
    {
        manager.Analytics.LogEvent("Reach Login Screen");
        var action = Data.hadAccessToGameLastTimeOnline && !noSignupOrSkip ? Actions.ChooseSignupLoginOrSkip : Actions.Login;
        loginScreen.Launch(manager, new LoginScreenLaunchData(action, forceEnterCredentials)).Subscribe(this, OnWebLoginComplete, _ => GoToGameOrAppsHub());
    }

    protected virtual void OnWebLoginComplete(ScreenCompletionDefault completion) => OnLoginComplete();

    protected virtual void OnLoginComplete()
    {
        if (!Data.hadAccessToGameLastTimeOnline)
            CheckHasAccess();
        else if (!manager.IsUserLoggedIn || Data.IsStubUser || manager.ProfileManager.Current != null && string.IsNullOrEmpty(manager.ReferrerApp))
        {
            Log.Info("OnAccessGranted GoToGameOrAppsHub");
            GoToGameOrAppsHub();
        }
        else
        {
            Log.Info("OnAccessGranted GoToGameProfile");
            GoToGameProfile();
        }
    }

    protected void GoToGameProfile()
    {
        manager.Analytics.LogEvent("Reach Profile Screen");
        gameProfileScreen.Launch(manager).Subscribe(this, _ => OnGameProfileComplete());
    }

    void OnGameProfileComplete()
    {
        // With nobody logged in, no backend answer grants access, so finishing the profile screen
        // does; a later start may then play offline.
        if (!manager.IsUserLoggedIn)
        {
            loadingScreen.Complete();
            Data.hadAccessToGameLastTimeOnline = true;
            manager.Session.Save();
        }
        // A count of 0 means that no start has been counted yet: only then, and with nobody logged
        // in, does a sign-in come before the game.
        if (Data.sessionCount != 0 || Login.LoggedIn)
            GoToGameOrAppsHub();
        else
            GoToLogin(noSignupOrSkip: false, forceEnterCredentials: false);
    }
}
