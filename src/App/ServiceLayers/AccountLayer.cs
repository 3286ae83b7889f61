using Autofac;
using Quillfen.AccountServices;
using Quillfen.Tallyvale.Core;

namespace Quillfen.Tallyvale;

/// <summary>Where the game and the account layer meet. Only from here is that layer reached, so that other editions never load it.</summary>
static class AccountLayer
{
    public static void Install(ContainerBuilder builder, Edition edition)
    {
        builder.RegisterInstance<StoreOpenGame>(static () => ScTreasure.Inst?.Save(false));
        var enter = new ProfileSessionStartCommand { firsTimeScene = new(SceneNames.MainMenu), otherTimeScene = new(SceneNames.Treasure) };
        new AccountServicesScriptableInstaller(AccountSettings.Of(edition))
        {
            startProfileCommand = _ => enter,
            reloadProfileCommand = _ => enter,
            quitProfileCommand = static scope => new ProfileQuitCommand(scope.Resolve<IUserTypeManager>()),
            profileStateManagerInstaller = new ProfileStateManagerInstaller(),
        }.Install(builder);
    }

    public static void UseDevelopersBackend(ContainerBuilder builder) => builder.RegisterInstance(new BackendScriptableInstaller.Settings { isDev = true });

    public static void DefineScenes(World world)
    {
        GameScenes.Define(world, WithSession);
        AccountScenes.Define(world);
    }

    /// <summary>A scene of the game, played by the profile of the session, whose menu lies over it.</summary>
    static SceneDefinition WithSession(SceneDefinition scene) =>
        GameScenes.WithProfile(scene with { Build = scope => [.. scene.Build(scope), SessionMenu(scope, scene.Name)] }, AccountScenes.InstallInGame);

    static SceneObject SessionMenu(IComponentContext scope, string scene) => new("ProfileSessionMenu")
    {
        new ProfileSessionMenuVisibilityComponent(scope.Resolve<IAppContextServiceLayer>()),
        AccountScenes.InGame(scope, isGamesMenu: scene == SceneNames.MainMenu),
    };
}

/// <summary>Hands the account layer the game's way of keeping a profile's state.</summary>
public sealed class ProfileStateManagerInstaller : ProfileStateManagerScriptableInstaller<ProfileStateManager>;

/// <summary>Leaves the game for the screens of the account layer.</summary>
public sealed class ProfileQuitCommand(IUserTypeManager userTypeManager) : ProfileSceneCommand
{
    protected override Task Load() => new ProfileSessionQuitCommand(userTypeManager).Execute();
}
