using Autofac;

namespace Zumlo.Family;

/// <summary>All scenes of the family layer by name, and the things that they copy.</summary>
public static class FamilyScenes
{
    public const string Intro = "ZumloFamilyIntro", GameMenu = "ZumloFamilyGameMenu", AppsHub = "ZumloFamilyAppsHub", QuickGameMenu = "ZumloFamilyQuickGameMenu";
    public const string Film = "ZumloFamilyVideo", TestConfiguration = "ZumloFamilyTestConfiguration";

    public static void Define(World world)
    {
        SceneTransitioner.DefineTemplate(world.Resources);
        world.Scenes.Define(Scene(Intro, static manager => FamilySteps.Build(steps => new ZumloFamilyIntroController(manager, steps))));
        world.Scenes.Define(Scene(GameMenu, static manager => FamilySteps.Build(steps => new ZumloFamilyGameMenuController(manager, steps))));
        world.Scenes.Define(Scene(AppsHub, AppsHubScene.Build));
        world.Scenes.Define(QuickMenuScene.Definition);
        world.Scenes.Define(Scene(Film, FilmScene.Build));
        world.Scenes.Define(TestConfigurationView.Scene);
        world.Scenes.Define(ParentGateScene.Definition);
        world.Scenes.Define(ProfileManagementTestInstaller.Scene);
    }

    /// <summary>A scene with a camera of its own, built once the manager is there.</summary>
    public static SceneDefinition Scene(string name, Func<ZumloFamilyManager, IEnumerable<SceneObject>> build) =>
        new(name, scope => [new("Main Camera", z: -20) { new Camera { Background = Paper } }, .. build(scope.Resolve<ZumloFamilyManager>())]);
}
