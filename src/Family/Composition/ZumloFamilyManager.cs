using UserDialogSystem;
using Zumlo.CloudStorage;
using Zumlo.Profiles.Synchronization;
using Zumlo.Profiles.Synchronization.State;
using Zumlo.Synchronization;

namespace Zumlo.Family;

/// <summary>Holds every service of the family layer for the whole run. The installer beside it fills it.</summary>
public sealed partial class ZumloFamilyManager : Component
{
    public required SpinnerView spinnerView;
    public required UserDialogManager userDialogManager;

    /// <summary>Raised when the game is entered for the first time in this run.</summary>
    public event Action? startGame;

    /// <summary>Ended with the manager, in this order.</summary>
    public List<IDisposable> Disposables { get; } = [];

    public ZumloFamilyProductSettings Settings { get; set; } = null!;
    public Session Session { get; set; } = null!;
    public IAnalytics Analytics { get; set; } = null!;
    public ISyncProfileManager ProfileManager { get; set; } = null!;
    public IProfileSessionManager ProfileSessionManager { get; set; } = null!;
    public IFactory<IProfile, IProfileStateManager> ProfileStateManagerFactory { get; set; } = null!;
    public ProfileSynchronizerManager ProfileSynchronizerManager { get; set; } = null!;
    public Func<ICloudStorageService> ResolveCloudStorageService { get; set; } = null!;
    public InternetGate InternetGate { get; set; } = null!;
    public DeepLinkManager DeepLinkManager { get; set; } = null!;
    public SlackMessageSender SlackMessageSender { get; set; } = null!;
    public ZumloEventManager ZumloEventManager { get; set; } = null!;
    public IZumloFamilyService Service { get; set; } = null!;
    public ILoginAccessController LoginAccessController { get; set; } = null!;
    public IInternetReachabilityProvider InternetReachabilityProvider { get; set; } = null!;

    /// <summary>The texts in the language that is selected now.</summary>
    public StringTable LocalizationTable => LocalizationSettings.Instance.GetTable(LocalizationSettings.FamilyTable);

    /// <summary>The sister app that opened this one, if any did.</summary>
    public string? ReferrerApp { get; set; }

    public SpinnerView Spinner => spinnerView;
    public UserDialogManager UserDialogManager => userDialogManager;
    public BackendSettings BackendSettings { get => Settings.backendSettings; set => Settings.backendSettings = value; }
    public string EnvironmentName => BackendSettings.backendEnvironment.ToString();
    public bool IsInternetReachable => InternetReachabilityProvider.IsInternetReachable;
    public bool IsUserLoggedIn => LoginAccessController.LoggedInAndSessionValid() && IsInternetReachable;

    protected override void OnDestroyed()
    {
        foreach (var disposable in Disposables)
            disposable.Dispose();
    }

    public void Initialize()
    {
        Owner.OutliveScenes();
        if (Settings == null)
            throw new InvalidOperationException($"No settings found with resource path {ZumloFamilyProductSettings.ResourcePath}");
        LoginAccessController.OnCurrentUserChanged += OnSignIn;
        LoginAccessController.LoadSession();
        OnAppOpen();
        World.Application.Quitting.Subscribe(this, _ => OnAppClose());
        startGame += GotoGameAnalytics;
        ReferrerApp = AppInfoUtility.ExtractLaunchParameter(DeepLinkParameters.ReferrerApp);
    }

    /// <summary>Null for a key that has no text.</summary>
    public string? LocalizeText(string key, params object?[] arguments) => LocalizationTable.Format(key, arguments);

    public void OnAppOpen() => LogAppEvent("Open App");
    public void OnAppClose() => LogAppEvent("Close App");
    public void GotoGameAnalytics() => Analytics.LogEvent("Start Game", new() { ["session_count"] = Session.Data.sessionCount });
    public void TriggerSkipToGameEvent(string eventName, string reason) => Analytics.LogEvent(eventName, new() { ["Reason"] = reason });

    void OnSignIn(string? userId)
    {
        if (string.IsNullOrEmpty(userId))
            return;
        // A login can be lost without a logout. Whoever signs in next must not see those children, nor get their games into the cloud.
        if (Session.Data is { IsStubUser: false, userId: { Length: > 0 } former } && former != userId)
            Settings.clearDataCommand?.Execute().Forget("clearing the former family's data");
        ProfileSynchronizerManager.Clear(); // the earlier account may have had no cloud, or one that it could not open any more
    }

    void LogAppEvent(string name) => Analytics.LogEvent(name, new()
    {
        ["app_name"] = Settings.zumloAppName,
        ["app_version"] = World.Application.Version,
        ["session_count"] = Session.Data.sessionCount,
    });
}
