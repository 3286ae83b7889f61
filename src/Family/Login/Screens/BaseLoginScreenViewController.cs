using Vexo.Backend.OAuth;

namespace Zumlo.Family.Login;

/// <summary>How every sign-in ends: the token's user becomes the family's, and the children come from the cloud.</summary>
public abstract class BaseLoginScreenViewController : ScreenController
{
    protected ILoginAccessController Login => Manager.LoginAccessController;

    public void ChangeActiveUser(AuthorizationToken token) => Observable.Defer(() =>
    {
        var userId = JWTTokenDecoder.ExtractUserIDFromToken(token.access_token ?? "");
        Log.Info($"Change Active User {userId}");
        Login.SetTokenAndUser(token);
        return Manager.Service.RequireUserData(userId);
    }).Subscribe(this, OnGetUserDataComplete, failure => Error(new LoginException($"Get user data failed:{failure.Summary()}")));

    protected override void Launch(ScreenLaunchData? launchData) { }

    protected virtual void OnGetUserDataComplete(UserData userData)
    {
        Login.PreviousUserWasStubUser = userData.user!.IsStub;
        Session.Data.userData = userData;
        Session.Save();
        this.Run(SynchronizeProfiles);
    }

    async Task SynchronizeProfiles(CancellationToken token)
    {
        Manager.Spinner.SetVisible(true, this);
        try
        {
            try
            {
                Log.Info("SynchronizeProfiles start");
                await Manager.ProfileManager.Synchronize(CancellationToken.None, static (_, failure) => failure.IsNotFound()).Within(token);
                Log.Info("SynchronizeProfiles complete");
            }
            finally
            {
                if (Manager.IsAlive)
                    Manager.Spinner.SetVisible(false, this);
            }
        }
        catch (Exception e) when (!token.IsCancellationRequested)
        {
            Error(e);
            return;
        }
        Complete();
    }
}

public abstract class BaseLoginScreenViewController<T> : BaseLoginScreenViewController where T : View
{
    public T? Screen => screen as T;
}
