/*
 * Turns sign-ins, scene loads, diagnostic reports and profile changes into analytics events and
 * user properties. Initialize starts the analytics, reports the scene and user already there, and
 * only then subscribes to later changes. From then on the handlers do the work, until Dispose
 * takes back each subscription.
 */
using Quillfen.Accessibility;
using Quillfen.AccountServices.Diagnostics;
using Quillfen.SceneFieldUtility;

namespace Quillfen.AccountServices.Analytics;

/// <summary>Tells the analytics who is signed in, which screens are opened, and what becomes of the profiles.</summary>
public sealed class AnalyticsManager(
    IAnalytics analytics,
    IUserTypeManager userTypeManager,
    IProfileManager profileManager,
    ILoginAccessController loginAccess,
    AnalyticsManager.Settings settings,
    AccessibilityManager accessibility,
    World world,
    DiagnosticsReporterViewController? diagnostics = null) : IInitializable, IDisposable
{
    public sealed class Settings
    {
        public string apiKey = "", applicationName = "Tallyvale";
        /// <summary>
        /// Only loads of the scenes listed here are reported, matched by name.
        /// </summary>
        public List<SceneField> scenes = [new(AccountScenes.Login), new(AccountScenes.MainMenu), new(AccountScenes.ProfileManagement)];
    }

    /// <summary>
    /// Null until Initialize has run, which is why Dispose checks it.
    /// </summary>
    IDisposable? sceneLoads;

    public void Initialize()
    {
        // Must come first, as the calls below already send through it.
        analytics.Initialize(settings.apiKey, settings.applicationName);
        // The active scene and the current user were there before the subscriptions below, so
        // their handlers are called once by hand.
        OnSceneLoaded(world.Scenes.Active);
        OnCurrentUserChanged(loginAccess.CurrentUser);
        // Looked at only here: accessibility switched on later in the run sends no such event.
        if (accessibility is { UseStub: false, IsEnabled: true, IsActived: true })
            analytics.LogEvent("Launch With Accessibility");
        diagnostics?.OnSendDiagnosticReport += OnReportSent;
        loginAccess.OnCurrentUserChanged += OnCurrentUserChanged;
        profileManager.onRemoved += OnRemoved;
        profileManager.onAdded += OnAdded;
        profileManager.onSelected += OnSelected;
        sceneLoads = world.Scenes.Loaded.Subscribe(OnSceneLoaded);
    }

    public void Dispose()
    {
        // Mirrors Initialize. A handler left out here would keep this object reachable from the
        // publisher and go on sending after disposal.
        diagnostics?.OnSendDiagnosticReport -= OnReportSent;
        loginAccess.OnCurrentUserChanged -= OnCurrentUserChanged;
        profileManager.onRemoved -= OnRemoved;
        profileManager.onAdded -= OnAdded;
        profileManager.onSelected -= OnSelected;
        sceneLoads?.Dispose();
    }

    void OnSceneLoaded(Scene? scene)
    {
        if (scene != null && settings.scenes.Exists(listed => listed.SceneName == scene.Name))
            analytics.LogEvent("Load Scene", new() { ["scene_name"] = scene.Name });
    }

    void OnCurrentUserChanged(IUserInfo? user)
    {
        // Signing out sends nothing, and the user id set before is not cleared here.
        if (user == null)
            return;
        analytics.SetUserID(user.Id);
        analytics.SetUserProperty("user_type", userTypeManager.UserType.ToString());
    }

    void OnReportSent() => analytics.LogEvent("Send Diagnostic Report");
    void OnAdded(IProfile profile) => OnListChanged("Add Profile", profile);
    void OnRemoved(IProfile profile) => OnListChanged("Remove Profile", profile);

    void OnSelected(IProfile profile)
    {
        analytics.SetUserProperty("current_profile_name", profile.Nickname);
        analytics.LogEvent("Select Profile", new() { ["profile_name"] = profile.Nickname });
    }

    void OnListChanged(string eventName, IProfile profile)
    {
        // Read while the manager raises its event, so the number is up to date only if the manager
        // changes its list first: adding a third profile then sends 3.
        analytics.SetUserProperty("profile_count", profileManager.Count);
        analytics.LogEvent(eventName, new() { ["profile_name"] = profile.Nickname });
    }
}
