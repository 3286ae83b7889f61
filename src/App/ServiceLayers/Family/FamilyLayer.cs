/*
 * Registers the family layer's services and defines its scenes, in two steps. Bind fills the
 * container while it is being built; DefineScenes comes later, because it resolves the storage
 * manager from the world's finished scope. The analytics, the sessions and the profile that plays
 * are read off ZumloFamilyManager when they are resolved, not when they are bound.
 */
using Autofac;
using Quillfen.Commands;
using Vexo.Persistence;
using Zumlo.Family;
using Zumlo.Profiles;

namespace Quillfen.Tallyvale;

/// <summary>Joins the family layer to the game. No other edition calls in here, so none of them loads that layer.</summary>
static class FamilyLayer
{
    public static void Bind(ContainerBuilder builder)
    {
        ZumloFamilyInstaller.Bind(builder);
        // ExternallyOwned keeps a scope that closes from disposing an object that belongs to the
        // manager.
        builder.Register(static scope => scope.Resolve<ZumloFamilyManager>().Analytics).ExternallyOwned();
        builder.Register(static scope => scope.Resolve<ZumloFamilyManager>().ProfileSessionManager).ExternallyOwned();
        builder.RegisterInstance(new MainMenuScene.Settings { parentsHaveOwnArea = true });
        builder.RegisterType<ZumloFamilyServiceLayer>().AsImplementedInterfaces().SingleInstance();
    }

    public static void DefineScenes(World world, Edition edition)
    {
        world.Resources.DefineAsset(ZumloFamilyProductSettings.ResourcePath, ReadSettings(edition, world.Scope));
        FamilyScenes.Define(world);
        // Looked up when the profile is resolved: first a session that has a PlaySession, then the
        // manager's current profile, and a new Profile if there is neither.
        GameScenes.Define(world, static scene => GameScenes.WithProfile(scene, static builder =>
            builder.Register(static scope => Playing(scope.Resolve<ZumloFamilyManager>())).ExternallyOwned()));
    }

    static ZumloFamilyProductSettings ReadSettings(Edition edition, IComponentContext scope)
    {
        var settings = ZumloFamilyProductSettings.ReadFrom(edition);
        // Needs the backendSettings read above, because the cloud address is checked for that
        // backend.
        settings.profileSystemInstaller = ProfileSystemInstaller.ReadFrom(edition, settings.backendSettings, scope.Resolve<DataStorageManager>());
        settings.clearDataCommand = new ClearDataCommand();
        settings.logoutCommand = new LoadSceneCommandAsset(FamilyScenes.Intro);
        return settings;
    }

    // Not the session that is playing: it stands still while its game is reloaded.
    static IProfile Playing(ZumloFamilyManager family) =>
        family.ProfileSessionManager.Sessions.FirstOrDefault(static session => session.PlaySession != null)?.Profile ?? family.ProfileManager.Current ?? new Profile();
}
