using Autofac;
using Quillfen.Tallyvale.Scenes;

namespace Quillfen.Tallyvale;

/// <summary>All scenes of the game by name, and the things that they copy.</summary>
public static class GameScenes
{
    /// <summary>For the one child who plays at home.</summary>
    public static void Define(World world) => Define(world, WithProfile);

    /// <summary>For a layer that has its own way to give a scene its profile.</summary>
    internal static void Define(World world, Func<SceneDefinition, SceneDefinition> withProfile)
    {
        TreasureScene.DefineTemplates(world.Resources);
        LoadingScreen.DefineTemplates(world.Resources);
        world.Scenes.Define(withProfile(MainMenuScene.Definition));
        world.Scenes.Define(LoadingScreen.Scene);
        world.Scenes.Define(withProfile(new(SceneNames.Treasure, TreasureScene.Build)));
    }

    internal static SceneDefinition WithProfile(SceneDefinition scene) =>
        WithProfile(scene, static builder => builder.Register(static scope => scope.Resolve<DefaultServiceLayer>().Profile).ExternallyOwned());

    /// <summary>The scene with the context of the profile that plays, before everything else in it.</summary>
    internal static SceneDefinition WithProfile(SceneDefinition scene, Action<ContainerBuilder> bindProfile) => scene with
    {
        Install = scene.Install + bindProfile + (static builder => builder.RegisterType<ProfileContextManager>()),
        Build = scope => [new("ProfileContext") { scope.Resolve<ProfileContextManager>() }, .. scene.Build(scope)],
    };
}
