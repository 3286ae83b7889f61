namespace Zumlo.Family;

/// <summary>The family tree as a step of a flow. It completes when a child is chosen, or the parent has logged out.</summary>
public sealed class GameProfileScreenController(GameProfileManagementViewController controller, ZumloAccountManagementViewController accountManagement) : ScreenController
{
    protected override void Launch(ScreenLaunchData? launchData)
    {
        Disconnect();
        controller.OnProfileLaunched += OnProfileLaunched;
        accountManagement.OnLogout += OnLogout;
        controller.Manager = Manager.ProfileManager;
        controller.offlineMode |= !Manager.IsUserLoggedIn;
        this.Run(controller.Refresh);
    }

    protected override void OnDestroyed() => Disconnect();

    void OnProfileLaunched(IProfile profile)
    {
        controller.Close();
        Complete(null);
    }

    void OnLogout()
    {
        controller.Close();
        Complete(null);
    }

    void Disconnect()
    {
        controller.OnProfileLaunched -= OnProfileLaunched;
        accountManagement.OnLogout -= OnLogout;
    }
}
