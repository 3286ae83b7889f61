namespace Quillfen.AccountServices;

/// <summary>The scenes of the account layer, and what it adds to those of the game.</summary>
public static class AccountScenes
{
    public const string MainMenu = "MainMenu", ProfileManagement = "ProfileManagement", Login = "ScLoginAccess";

    public static void Define(World world)
    {
        if (!world.Scope.Resolve<LoginAccessMode>().IsOffline)
            Define(world, LoginScene.Definition);
        Define(world, AccountMenuScene.Definition);
        AccountMenuScene.DefineTemplates(world.Resources);
        Define(world, ProfileManagementScene.Definition);
    }

    /// <summary>The services that a scene of the game gets. The profile that plays is among them.</summary>
    public static void InstallInGame(ContainerBuilder builder)
    {
        builder.RegisterModule(new ProfileSessionInstaller());
        builder.RegisterModule(new UserDialogSystemMonoInstaller());
    }

    /// <summary>What lies over a scene of the game.</summary>
    public static IEnumerable<SceneObject> InGame(IComponentContext scope, bool isGamesMenu) => [new StatusMenus(scope).InGame(isGamesMenu), UserDialogs.Root(scope)];

    /// <summary>Covers the screen, puts a scene in place of all others, and uncovers. It uncovers after a failure too, and then fails.</summary>
    public static Task LoadScene(this ITransitioner transitioner, string scene) => transitioner.Behind(() => World.Current.Scenes.Load(scene));

    /// <summary>The same for any work.</summary>
    public static async Task Behind(this ITransitioner transitioner, Func<Task> work)
    {
        try
        {
            await transitioner.Intro();
            await work();
        }
        finally
        {
            await transitioner.Outro();
        }
    }

    static void Define(World world, SceneDefinition scene) => world.Scenes.Define(scene with
    {
        Install = scene.Install + (builder => builder.RegisterModule(new LoginAccessSceneInstaller(scene.Name, world.Scope.Resolve<IEnumerable<SceneInstaller>>()))),
    });
}
