namespace Quillfen.AccountServices;

/// <summary>The station at which everybody boards. Which screens stand on it is up to the edition's way of signing in.</summary>
public static class LoginScene
{
    public static SceneDefinition Definition => new(AccountScenes.Login, Build) { Install = static builder => builder.RegisterModule(new UserDialogSystemMonoInstaller()) };

    static IEnumerable<SceneObject> Build(IComponentContext scope) =>
    [
        new("Main Camera", z: -20) { new Camera() },
        Station.Landscape(),
        scope.Resolve<ILoginScreens>().Root,
        UserDialogs.Root(scope),
    ];
}

/// <summary>What one way of signing in shows. It is made before the scene, since its flow needs it.</summary>
public interface ILoginScreens
{
    SceneObject Root { get; }
}

/// <summary>The five steps of a school's login.</summary>
public sealed class LoginScreens : ILoginScreens
{
    public readonly SpinnerView spinnerView = new();
    public readonly UserTypeSelectionMenuController userTypeSelectionController;
    public readonly WelcomeBackMenuController welcomeBackController;
    public readonly JoinClassMenuController joinClassMenuController;
    public readonly AvatarSelectionMenuController avatarSelectionMenuController;
    public readonly UnconventionalOnboardingMenuController unConventionalOnBoardingMenuController;

    public LoginScreens(ILifetimeScope scope, IAnalytics analytics, IUserTypeManager userTypes, ISyncProfileManager profiles, ProfileAvatarBundle avatars,
        IGroupService groups, IUserDialogManager dialogs, BackendSettings backend)
    {
        var (selection, welcome, code, avatar, onboarding) =
            (new UserTypeSelectionMenuView(), new WelcomeBackMenuView(), new JoinClassMenuView(), new AvatarSelectionMenuView(avatars), new UnconventionalOnboardingMenuView());
        userTypeSelectionController = new(analytics, selection, userTypes);
        welcomeBackController = new(analytics, welcome);
        joinClassMenuController = new(analytics, code, groups, profiles, dialogs, userTypes);
        avatarSelectionMenuController = new(analytics, avatar, profiles, avatars, dialogs);
        unConventionalOnBoardingMenuController = new(analytics, onboarding, backend, dialogs, groups);
        Root = new("Login")
        {
            selection.Build(scope).With(userTypeSelectionController),
            welcome.Build().With(welcomeBackController, new ProfileViewRefresherInstaller(scope, welcome, avatar)),
            code.Build().With(joinClassMenuController),
            avatar.Build().With(avatarSelectionMenuController),
            onboarding.Build().With(unConventionalOnBoardingMenuController, new ProfileUserRefresherInstaller(scope, onboarding)),
            Waiting(spinnerView),
        };
    }

    public SceneObject Root { get; }
}

/// <summary>The one screen of a login for grown-ups only.</summary>
public sealed class TeacherLoginScreen : ILoginScreens
{
    public readonly SpinnerView introSpinnerView = new();
    public readonly LoginAccessTeacherMenuView view = new();

    public TeacherLoginScreen(ILifetimeScope scope) => Root = new("Login") { view.Build(scope), Waiting(introSpinnerView) };

    public SceneObject Root { get; }
}

/// <summary>Binds a flow of the login scene, and its screens.</summary>
public abstract class LoginAccessFlowController : StandaloneScriptableInstaller<IScreenFlowController>;

public sealed class LoginAccessTeacherStudentFlowControllerInstaller : LoginAccessFlowController
{
    protected override void InstallBindings(ContainerBuilder builder)
    {
        builder.Single<LoginScreens>();
        builder.Single<TeacherStudentLoginFlowController>();
    }
}

public sealed class LoginAccessTeacherFlowControllerInstaller : LoginAccessFlowController
{
    protected override void InstallBindings(ContainerBuilder builder)
    {
        builder.Single<TeacherLoginScreen>();
        builder.Single<ScreenTeacherFlowController>();
    }
}
