using Autofac.Builder;
using Quillfen.AccountServices.Profiles.Synchronization.CloudStorage;
using Vexo.Backend.OAuth;
using Vexo.Backend.UserBackend.Stubs;
using Vexo.Persistence;

namespace Quillfen.AccountServices;

/// <summary>Binds the way to the user backend and to the sign-in: the real ones, or doubles where nobody signs in.</summary>
public sealed class BackendScriptableInstaller : StandaloneScriptableInstaller<ILoginAccessController>
{
    /// <summary>Which backend is talked to. The application binds one for a developer's product.</summary>
    public sealed class Settings
    {
        public bool useStubs, useDevBackend, isDev;
    }

    public sealed class OAuthOverrideSettings
    {
        public string desktopRedirectUri = "http://127.0.0.1:12345";
        public string devMobileClientId = "", devMobileClientSecret = "";

        /// <summary>The developers' backend signs in at the second host in place of the first.</summary>
        public string productionHost = "", developmentHost = "";
    }

    public required LoginAccessMode loginAccessMode;
    public ConnectionChecker.Settings connectionCheckerSettings = new();
    public LoginAccessController.Settings loginAccessSettings = new();
    public BackendSettings settings = new();
    public IOSBrowserOverrideSettings iosBrowserSettings = IOSBrowserOverrideSettings.Default;
    public AndroidBrowserOverrideSettings androidBrowserSettings = AndroidBrowserOverrideSettings.Default;
    public OAuthOverrideSettings oAuthOverrideSettings = new();

    public BackendStub backendStub = new();
    public AuthenticatorStub authenticatorStub = new();
    public NetworkStub networkStub = new();
    public OAuthManagerStub oAuthManagerStub = new();

    protected override void InstallBindings(ContainerBuilder builder)
    {
        builder.RegisterInstance(new Settings()).IfNotRegistered(typeof(Settings));
        builder.RegisterBuildCallback(scope => scope.Resolve<Settings>().useStubs = loginAccessMode.IsOffline);
        builder.RegisterInstance(loginAccessSettings);
        builder.RegisterInstance(connectionCheckerSettings);
        builder.Register(scope => OverrideOAuthSettings(scope.Resolve<Settings>(), scope.Resolve<World>().Application)).SingleInstance();
        builder.Register(static scope => scope.Resolve<BackendSettings>().oauthSettings).SingleInstance();

        builder.Single<ConnectionChecker>();
        builder.Single<UserTypeManager>();
        builder.Single<OAuthUserTypeParameterBinder>();
        builder.Single<OAuthLocaleParameterBinder>();
        if (loginAccessMode.IsOffline)
            BindStubs(builder);
        else
            BindServices(builder);
        builder.Single<AuthenticatorBinder>();
        BindLogin(builder);
    }

    void BindStubs(ContainerBuilder builder)
    {
        builder.RegisterInstance(backendStub).AsSelf().AsImplementedInterfaces();
        builder.RegisterInstance(authenticatorStub).AsSelf().AsImplementedInterfaces();
        builder.RegisterInstance(networkStub).AsSelf().AsImplementedInterfaces();
        builder.Single<NetworkStubBinder>();
        builder.Single<ActivityReportServiceStub>();
        builder.Single<UserStudentServiceStub>();
        builder.Single<UserTeacherServiceStub>();
        builder.Single<GroupServiceStub>();
        builder.Single<ClaimServiceStub>();
        builder.RegisterType<ExternalAuthorizationProviderStub>().AsSelf().AsImplementedInterfaces();
        builder.RegisterInstance<IOAuthManager>(oAuthManagerStub);
    }

    void BindServices(ContainerBuilder builder)
    {
        builder.Single<OAuthenticator>();
        Client<ActivityReportService>().SingleInstance();
        Client<UserStudentService>().SingleInstance();
        Client<UserTeacherService>().SingleInstance();
        Client<GroupService>().SingleInstance();
        Client<ClaimService>().SingleInstance();
        Client<ExternalAuthorizationProviderService>();
        builder.Register(MakeOAuthManager).AsSelf().As<IOAuthManager>().SingleInstance().ExternallyOwned();
        builder.Register(static scope => scope.Resolve<OAuthManager>().Owner.Get<DeepLinkListener>()!).SingleInstance().ExternallyOwned();

        IRegistrationBuilder<T, ConcreteReflectionActivatorData, SingleRegistrationStyle> Client<T>() where T : BackendService =>
            builder.RegisterType<T>().AsImplementedInterfaces().Given(_ => settings.host).Given(static ISerializor<string> (_) => new JsonSerializor());
    }

    static void BindLogin(ContainerBuilder builder)
    {
        builder.RegisterType<UserServiceAdapter>().SingleInstance();
        builder.RegisterType<LoginAccessController>().SingleInstance()
            .Given(static IUserService<IUserInfo> (scope) => scope.Resolve<UserServiceAdapter>());
        builder.RegisterType<StudentLoginAccessController>().SingleInstance().Given(PlainSession);
        builder.RegisterType<TeacherLoginAccessController>().SingleInstance().Given(PlainSession);
        builder.Single<LoginAccessControllerMultiplexer>().Given(PlainSession);

        static ILoginAccessController PlainSession(IComponentContext scope) => scope.Resolve<LoginAccessController>();
    }

    static OAuthManager MakeOAuthManager(IComponentContext scope)
    {
        var manager = scope.Resolve<World>().Scenes.Lasting.Add(OAuthManager.Build().Named("DeepLinkReceiver")).Get<OAuthManager>()!;
        manager.OverrideSettings(scope.Resolve<OAuthSettings>());
        return manager;
    }

    /// <summary>A copy of the settings, made to fit this device and this build.</summary>
    BackendSettings OverrideOAuthSettings(Settings installerSettings, Application application)
    {
        var copy = BackendSettings.Clone(settings);
        var oauth = copy.oauthSettings;
        if (application.IsEditor || application.Platform is Platform.Windows or Platform.Mac or Platform.Linux)
        {
            oauth.redirectUri = oAuthOverrideSettings.desktopRedirectUri;
            Log.Info($"===> BackendScriptableInstaller redirect uri isDesktopPlayerOrEditor override {oauth.redirectUri}");
        }
        else if (installerSettings.isDev)
            UseDevelopmentClient(oauth);

        if (installerSettings.useDevBackend && oAuthOverrideSettings.productionHost != "")
        {
            oauth.authorizationEndpoint = AtDevelopmentHost(oauth.authorizationEndpoint);
            oauth.tokenEndpoint = AtDevelopmentHost(oauth.tokenEndpoint);
            oauth.sessionDestructionEndpoint = AtDevelopmentHost(oauth.sessionDestructionEndpoint);
        }
        if (iosBrowserSettings != IOSBrowserOverrideSettings.Default)
            oauth.iOSBrowserSettings = (OAuthSettings.IOSBrowserSettings)iosBrowserSettings;
        if (androidBrowserSettings != AndroidBrowserOverrideSettings.Default)
            oauth.androidBrowserSettings = (OAuthSettings.AndroidBrowserSettings)androidBrowserSettings;
        Log.Info($"===> BackendScriptableInstaller redirectUri: {oauth.redirectUri}");
        return copy;
    }

    string AtDevelopmentHost(string address) => address.Replace(oAuthOverrideSettings.productionHost, oAuthOverrideSettings.developmentHost);

    void UseDevelopmentClient(OAuthSettings oauth)
    {
        try
        {
            oauth.redirectUri = BuildEnv.instance.GetPref("BUILD_CUSTOM_URI_SCHEME") + "://oauth/callback";
        }
        catch (KeyNotFoundException e)
        {
            Log.Error($"Cannot override uri scheme: {e.Message}");
            return;
        }
        (oauth.clientId, oauth.clientSecret) = (oAuthOverrideSettings.devMobileClientId, oAuthOverrideSettings.devMobileClientSecret);
        Log.Info($"===> BackendScriptableInstaller redirect uri installerSettings.isDev override {oauth.redirectUri}");
    }
}
