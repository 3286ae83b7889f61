using Vexo.Backend.OAuth;

namespace Zumlo.Family.Login;

public sealed class SharedLoginScreenLaunchData(bool clearCache) : ScreenLaunchData
{
    public bool ClearCache => clearCache;
}

/// <summary>Offers the accounts that sister apps on this device have signed in, one by one and each only once.</summary>
public sealed class SharedLoginScreenViewController : BaseLoginScreenViewController<SharedLoginScreenView>
{
    readonly SharedLoginScreenView view = new();
    readonly HashSet<string?> usedUpUserIDs = [];
    SharedLoginUser[] sharedUsers = [];
    SharedLoginUser? selectedUser;
    int userIndex;

    /// <summary>There were accounts, and the parent wanted none of them.</summary>
    public bool SharedAuthenticationCompleteWithoutLoggingIn { get; private set; }

    public SceneObject Build()
    {
        screen = view;
        view.OnContinueClick += Continue;
        view.OnDontUseAccountClick += () =>
        {
            Analytics.LogEvent("Shared Authentication Skip Account");
            SkipCurrentUserAndTryNext();
        };
        return view.Build().With(this);
    }

    public void SkipCurrentUserAndTryNext()
    {
        userIndex++;
        ShowNextUserIfAvailable();
    }

    protected override void Launch(ScreenLaunchData? launchData)
    {
        SharedAuthenticationCompleteWithoutLoggingIn = false;
        var sharedUsersList = Login.GetUsersFromSharedKeystore(launchData is SharedLoginScreenLaunchData { ClearCache: true }, Manager.EnvironmentName);
        if (sharedUsersList.Count == 0)
        {
            Log.Info("SharedLoginScreenViewController found no shared users");
            Complete();
            return;
        }
        sharedUsers = sharedUsersList.users;
        Analytics.LogEvent("Reach Shared Login");
        ShowNextUserIfAvailable();
    }

    void ShowNextUserIfAvailable()
    {
        while (userIndex < sharedUsers.Length && !usedUpUserIDs.Add(sharedUsers[userIndex].uuid))
            userIndex++;
        selectedUser = sharedUsers.ElementAtOrDefault(userIndex);
        if (selectedUser != null)
        {
            view.SetUser(selectedUser.username);
            return;
        }
        Log.Info("ShowNextUserIfAvailable no more available users to display");
        SharedAuthenticationCompleteWithoutLoggingIn = true;
        Analytics.LogEvent("Shared Authentication Complete Without Logging In");
        Complete();
    }

    void Continue()
    {
        if (selectedUser is not { } account)
            return;
        Analytics.LogEvent("Shared Authentication Continue");
        view.ShowSpinnerAndDisableButtons();
        Manager.ExchangeSharedLogin(account).Subscribe(this, OnToken, failure =>
        {
            Log.Error($"SharedLoginTokenExchange failed:{failure.Summary()}");
            // The sister apps would lose the account too: a network that fails is no reason for that.
            if (failure.IsRefusal())
                Login.RemoveUserFromSharedKeystore(account.uuid);
            Manager.AlertSharedLoginFailed().Subscribe(this, _ => Complete());
        });
    }

    void OnToken(AuthorizationToken token)
    {
        Log.Info("SharedLoginScreenViewController Successful Authentication");
        Analytics.LogEvent("Authenticate", new() { ["authentication_action"] = "Log In", ["authentication_source"] = "Shared Log In" });
        if (token.IssuedAtIsNull)
            token.IssuedAt = Clock.LocalNow;
        ChangeActiveUser(token);
    }
}
