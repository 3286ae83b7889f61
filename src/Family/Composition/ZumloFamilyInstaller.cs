using Autofac;
using UserDialogSystem;
using Vexo.Backend.Browser;
using Vexo.Backend.OAuth;
using Vexo.Persistence;
using Zumlo.Family.Analytics;

namespace Zumlo.Family;

/// <summary>Builds every service of the family layer, in a fixed order, and hands it to the manager.</summary>
public sealed class ZumloFamilyInstaller(TestSettings testSettings, ZumloFamilyManager manager, OAuthRxManager oAuthManager) : Component
{
    const int StubAccountSeconds = 20;

    IDataStorage storage = null!;

    public TestSettings TestSettings => testSettings;

    /// <summary>Whether all that the family has stored is wiped at the start.</summary>
    public bool ClearSession { get; set; }

    ZumloFamilyProductSettings Settings => manager.Settings;
    BackendSettings BackendSettings => manager.BackendSettings;
    Session Session => manager.Session;
    bool IsStub => BackendSettings.backendEnvironment == BackendEnvironment.stub;

    /// <summary>The application's part. The manager is composed when the first scene asks for it, so a tester can set switches before.</summary>
    public static void Bind(ContainerBuilder builder)
    {
        builder.RegisterType<TestSettings>().SingleInstance().PreserveExistingDefaults();
        builder.RegisterType<LocalizationSettings>().SingleInstance();
        builder.Register(static scope => scope.Resolve<World>().Scenes.Lasting.Add(Build(scope.Resolve<TestSettings>())).Get<ZumloFamilyManager>()!).SingleInstance();
    }

    /// <summary>The object that lives as long as the application.</summary>
    static SceneObject Build(TestSettings testSettings)
    {
        var manager = new ZumloFamilyManager { spinnerView = new(), userDialogManager = new() };
        var oauth = OAuthManager.Build();
        var oauthStreams = new OAuthRxManager(oauth.Get<OAuthManager>()!);
        return new("ZumloFamily")
        {
            manager,
            new ZumloFamilyInstaller(testSettings, manager, oauthStreams),
            new LoginAccessCrashReporterMetadata(manager),
            new QuickGameProfileMenuLauncher(manager, new(FamilyScenes.Film, FamilyScenes.TestConfiguration)),
            new RateAppManager(),
            oauth.With(oauthStreams),
            Waiting(manager.spinnerView),
            FamilyDialogs.Build(manager.userDialogManager, World.Current.Resources),
        };
    }

    protected override void OnCreated()
    {
        storage = new DataPersistence("ZumloFamily");
        InstallSettings();
        InstallSession();
        manager.InternetReachabilityProvider = new InternetReachabilityProvider(() => IsStub || World.Application.IsInternetReachable());
        InstallLoginAccess();
        InstallService();
        Settings.profileSystemInstaller.Install(manager, storage, Session, manager.LoginAccessController as IAuthenticatorProvider, Settings, BackendSettings);
        manager.SlackMessageSender = new(manager);
        InstallAnalytics();
        manager.ZumloEventManager = new(manager, BackendSettings.zumloEventEndPoint);
        manager.InternetGate = new(manager);
        manager.Disposables.Add(manager.DeepLinkManager = new(manager));
        manager.DeepLinkManager.AddListener(new QADeepLinkListener());
        World.Scenes.Lasting.Add(new QAGUI().Build());
        manager.Initialize();
    }

    void InstallSettings()
    {
        manager.Settings = ZumloFamilyProductSettings.Load()?.Copy()
            ?? throw new InvalidOperationException($"No settings found with resource path {ZumloFamilyProductSettings.ResourcePath}");
        if (testSettings.TestEnvironment)
            ApplyTestSettings();
        if (World.Application is { IsEditor: false, Platform: Platform.Android or Platform.IPhone })
            (BackendSettings.oauthSettings.redirectUri, BackendSettings.oauthSettings.clientId) = (Settings.oauthRedirectUriMobile, Settings.oauthClientIdMobile);

        Settings.BackendEnvironment = EnvironmentOfLink() ?? Settings.BackendEnvironment;
        Log.Info($"ConfigureBackendEnvironment: {Settings.BackendEnvironment}");
        var (app, profile) = (AppInfoUtility.ExtractLaunchParameter(DeepLinkParameters.ReferrerApp), AppInfoUtility.ExtractLaunchParameter(DeepLinkParameters.ReferrerProfile));
        Log.Info($"ConfigureReferrer app:{app} profile:{profile} url:{UrlPath.WithoutQuery(World.Application.LaunchUrl)}");
    }

    void ApplyTestSettings()
    {
        ClearSession |= testSettings.freshStart;
        // As with a link: a backend that these settings cannot reach is no reason to wipe the family's data.
        if (BackendSettings.HasAddresses)
            Settings.BackendEnvironment = testSettings.backendEnvironment;
        Settings.profileSystemInstaller.SynchronizationMode = testSettings.profileSystemInstallationSyncMode;
        if (testSettings.iosBrowserSettings != IOSBrowserTestSettings.Default)
            BackendSettings.oauthSettings.iOSBrowserSettings = (OAuthSettings.IOSBrowserSettings)testSettings.iosBrowserSettings;
        if (testSettings.androidBrowserSettings != AndroidBrowserTestSettings.Default)
            BackendSettings.oauthSettings.androidBrowserSettings = (OAuthSettings.AndroidBrowserSettings)testSettings.androidBrowserSettings;
    }

    // Another environment wipes the family's data: only a link that can really lead to one counts.
    BackendEnvironment? EnvironmentOfLink()
    {
        if (AppInfoUtility.ExtractLaunchParameter(DeepLinkParameters.TestDomain) is not { Length: > 0 } name)
            return null;
        if (BackendSettings.HasAddresses && Enum.GetNames<BackendEnvironment>().Contains(name))
            return Enum.Parse<BackendEnvironment>(name);
        Log.Warning("The link's testDomain is ignored: these settings have no such backend.");
        return null;
    }

    void InstallSession()
    {
        manager.Session = new(storage);
        var (stored, configured) = (Session.Data.backendEnvironment, BackendSettings.backendEnvironment);
        // A record that cannot be read names no backend, and is no reason to forget the children.
        ClearSession |= stored != configured && !Session.WasDamaged;
        Log.Info($"zumlo Family Installing. Fresh session {ClearSession}, backend environment {configured}");
        if (ClearSession)
        {
            Log.Info($"Zumlo Family Cleaning Session Data: TestSettings.TestEnvironment {testSettings.TestEnvironment},TestSettings.freshStart {testSettings.freshStart}, "
                + $"TestSettings.backendEnvironment {testSettings.backendEnvironment} Session.backendEnvironment {stored}");
            oAuthManager.BaseManager.CurrentToken = null;
            Session.Delete();
            Settings.clearDataCommand?.Execute().Forget("clearing the family's data");
        }
        if (Session.WasDamaged)
            ZumloEventManager.ForgetAll();
        if (string.IsNullOrEmpty(Session.Data.defaultUserId))
            Session.Data.GenerateDefaultUserId();
        Session.Data.backendEnvironment = configured;
        Session.Save();
    }

    void InstallLoginAccess()
    {
        var oauth = (OAuthManager)oAuthManager.BaseManager;
        oauth.OverrideSettings(BackendSettings.oauthSettings);
        oauth.AdditionalHeadersParameters[ZumloFamilyServiceBackend.TrackingHeader] = Settings.XZumloTracking;
        BrowserUtils.PlatformBrowser = BackendSettings.UseFullScreenBrowser ? FullScreenBrowser()
            : World.Application.AndroidBridge != null ? new AndroidBrowserChromeCustomTabs()
            : new DefaultBrowser();

        manager.LoginAccessController = IsStub
            ? new LoginAccessControllerStub(new SharedLoginStorageStub(testSettings.sharedLoginJsonUsersList), Session)
            : new LoginAccessController(oAuthManager, World.Scope.ResolveOptional<ISharedLoginStorage>() ?? new SharedLoginStorage(), Session);
    }

    AndroidBrowserWithGoogleSignIn FullScreenBrowser()
    {
        var bridge = new GoogleSignInBridge(World.Scope.ResolveOptional<IGoogleSignIn>());
        Owner.Add(new SceneObject(nameof(GoogleSignInBridge)) { bridge });
        bridge.Initilize(Settings.googleAuthWebClientId);
        return new();
    }

    void InstallService()
    {
        manager.Service = IsStub
            ? new ZumloFamilyServiceStub()
            : new ZumloFamilyServiceBackend(BackendSettings, (IAuthenticatorProvider)manager.LoginAccessController, Settings.XZumloTracking, BackendSettings.oauthSettings, StubAccountSeconds);
        manager.Disposables.Add(manager.Service);
    }

    void InstallAnalytics()
    {
        manager.Analytics = BackendSettings.useAnalytics ? new AmplitudeAnalytics() : new DebugLogAnalytics();
        manager.Analytics.Initialize(testSettings.useTestAnalytics ? testSettings.amplitudeTestAPIKey : Settings.AmplitudeAPIKey, Settings.zumloAppName);
        manager.Disposables.Add(new AnalyticsProfileIdSetter(manager.ProfileManager, manager.Analytics));
        manager.Disposables.Add(new AnalyticsUserIdSetter(Session, manager.Analytics));
    }
}
