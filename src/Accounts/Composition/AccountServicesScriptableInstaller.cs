using Quillfen.Accessibility;
using Quillfen.AccountServices.Analytics;
using Quillfen.AccountServices.AppVersion;
using Quillfen.AccountServices.AppVersion.Releases;
using Quillfen.AccountServices.Diagnostics;
using Quillfen.AccountServices.Diagnostics.Installers;
using Quillfen.AccountServices.Utilities;
using Quillfen.Commands;
using Quillfen.SceneFieldUtility;
using Quillfen.Transitions.NuboWall;
using Vexo.Persistence;

namespace Quillfen.AccountServices;

/// <summary>Binds all services of the account layer. They are initialised in the order in which they stand here.</summary>
public class AccountServicesScriptableInstaller(AccountSettings settings) : Module
{
    /// <summary>For a program that brings no storage of its own.</summary>
    public StorageScriptableInstaller? storageScriptableInstaller;

    public LoginAccessMode loginAccessMode = settings.Mode;
    public BackendScriptableInstaller backendScriptableInstaller = new()
    {
        loginAccessMode = settings.Mode,
        settings = settings.backend,
        connectionCheckerSettings = settings.connectionChecker,
        oAuthOverrideSettings = settings.oAuthOverride,
    };

    public UserPlaySessionScriptableInstaller userSessionManagerInstaller = settings.Mode.IsOffline ? new UserOfflinePlaySessionManagerInstaller() : new UserOnlinePlaySessionManagerInstaller();
    public LoginRefreshController.Settings loginRefreshControllerSettings = new() { refreshLoginScenes = [new(AccountScenes.MainMenu)] };
    public TeacherAccessScriptableInstaller teacherAccessInstaller = new(new(settings.teacherCodes));
    public MainMenuController.Settings mainMenuSettings = new();

    public List<SceneInstaller> sceneInstallers = settings.Mode is { defaultStartSceneController: { } flow } mode ? [new(mode.defaultStartScene, flow)] : [];

    // What only the game knows: how it is entered and left, and what it saves.
    public required Func<IComponentContext, CommandAsset> startProfileCommand, reloadProfileCommand, quitProfileCommand;
    public required ProfileStateManagerScriptableInstaller profileStateManagerInstaller;

    public ProfileManagerScriptableInstaller profileManagerInstaller = settings.Mode.defaultProfileManagerInstaller.With(settings);
    public LocaleSettings localeSettings = AccountLocales.Settings(World.Current.Application.Language.TwoLetterISOLanguageName);
    public GlocalizationScriptableInstaller glocalizationInstaller = AccountLocales.Installer();
    public AnalyticsScriptableInstaller analyticsInstaller = new(settings.analytics);
    public DiagnosticsScriptableInstaller? diagnosticsInstaller = string.IsNullOrEmpty(settings.diagnostics.endPoint) ? null : new(settings.diagnostics);
    public AppReleaseServiceSettings appReleaseServiceSettings = settings.releases;
    public AccessibilityInstaller.Settings accessibilityInstallerSettings = settings.accessibility;
    public SceneTransitioner.Settings inGameTransitioner = new() { template = NuboTransitioner.Template };
    public ScriptableSceneTransitioner defaultTransitioner = new(new() { template = NuboTransitioner.Template });

    public LoginAccessMode LoginAccessMode => loginAccessMode;
    public SceneField StartScene => loginAccessMode.defaultStartScene;
    public IReadOnlyList<SceneInstaller> SceneInstallers => sceneInstallers;
    public ProfileManagerScriptableInstaller ProfileManagerInstaller => profileManagerInstaller;
    public UserPlaySessionScriptableInstaller UserSessionManagerInstaller => userSessionManagerInstaller;

    public void Install(ContainerBuilder container) => InstallBindings(container);

    protected sealed override void Load(ContainerBuilder builder) => InstallBindings(builder);

    void InstallBindings(ContainerBuilder builder)
    {
        AccountRecordNames.Enter();
        builder.RegisterInstance(settings);
        if (storageScriptableInstaller != null)
            builder.RegisterModule(storageScriptableInstaller);
        InstallLocalization(builder);
        InstallLoginService(builder);
        InstallProfiles(builder);
        InstallDiagnostics(builder);
        InstallCustomization(builder);
        InstallAncillaryServices(builder);
    }

    void InstallLocalization(ContainerBuilder builder)
    {
        builder.RegisterInstance(localeSettings).IfNotRegistered(typeof(LocaleSettings));
        glocalizationInstaller.Install(builder);
        builder.RegisterModule(new LegacyLocalizationManagerInstaller());
    }

    void InstallLoginService(ContainerBuilder builder)
    {
        builder.RegisterInstance(loginAccessMode);
        backendScriptableInstaller.Install(builder);
        userSessionManagerInstaller.Install(builder);
        builder.RegisterModule(new LoginRefreshControllerInstaller(loginRefreshControllerSettings));
    }

    void InstallProfiles(ContainerBuilder builder)
    {
        builder.Register(scope => new ProfileSessionCommandManager.Session.Settings
        {
            start = startProfileCommand(scope),
            reload = reloadProfileCommand(scope),
            quit = quitProfileCommand(scope),
        }).SingleInstance();
        profileManagerInstaller.Install(builder);
        profileStateManagerInstaller.Install(builder);
    }

    void InstallDiagnostics(ContainerBuilder builder)
    {
        analyticsInstaller.Install(builder);
        diagnosticsInstaller?.Install(builder);
        builder.Single<CrashReportMetadataUpdater>();
    }

    void InstallCustomization(ContainerBuilder builder)
    {
        builder.RegisterInstance<IEnumerable<SceneInstaller>>(sceneInstallers);
        builder.RegisterModule(new SceneContextHierarchyScriptableInstaller(new()));
        builder.RegisterInstance(mainMenuSettings).IfNotRegistered(typeof(MainMenuController.Settings));
        InstallTransitions(builder);
    }

    protected virtual void InstallTransitions(ContainerBuilder builder)
    {
        builder.RegisterInstance(defaultTransitioner);
        builder.Register<ITransitioner>(_ => new SceneTransitioner(inGameTransitioner)).IfNotRegistered(typeof(ITransitioner));
    }

    void InstallAncillaryServices(ContainerBuilder builder)
    {
        builder.Single<ApplicationEventManager>().IfNotRegistered(typeof(IApplicationEventManager));
        builder.RegisterModule(new AppVersionInstaller());
        builder.RegisterModule(new AppReleaseServiceInstaller(appReleaseServiceSettings));
        teacherAccessInstaller.Install(builder);
        builder.RegisterInstance(settings.teacherWeb);
        builder.RegisterModule(new AccessibilityInstaller(accessibilityInstallerSettings));
        builder.Single<DeepLinkManager>();
    }
}
