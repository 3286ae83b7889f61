using Autofac;
using Quillfen.Tallyvale.Scenes;

namespace Quillfen.Tallyvale;

/// <summary>All scenes of the game by name, and the things that they copy.</summary>
public static class GameScenes
{
    public static void Define(World world)
    {
        TreasureScene.DefineTemplates(world.Resources);
        LoadingScreen.DefineTemplates(world.Resources);
        world.Scenes.Define(WithProfile(MainMenuScene.Definition));
        world.Scenes.Define(LoadingScreen.Scene);
        world.Scenes.Define(WithProfile(new(SceneNames.Treasure, TreasureScene.Build)));
    }

    /// <summary>The scene with the context of the profile that plays, before everything else in it.</summary>
    internal static SceneDefinition WithProfile(SceneDefinition scene) => scene with
    {
        Install = scene.Install + (static builder =>
        {
            builder.Register(static scope => scope.Resolve<DefaultServiceLayer>().Profile).ExternallyOwned();
            builder.RegisterType<ProfileContextManager>();
        }),
        Build = scope => [new("ProfileContext") { scope.Resolve<ProfileContextManager>() }, .. scene.Build(scope)],
    };
}
