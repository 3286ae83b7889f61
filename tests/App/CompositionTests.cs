/*
 * Covers how the program is put together: which service layer and backend the installer registers,
 * which version is shown, and how BootLoader makes an object that outlasts its scene. The tests do
 * not build on each other. The first two call InstallBindings on a container builder of their own,
 * while the layer test hands the bindings to the game and so sees the layer come and go with it.
 */
using Autofac;
using Quillfen.SceneFieldUtility;
using static Quillfen.Tallyvale.AppContextScriptableInstaller;

namespace Quillfen.Tallyvale.Tests;

public class CompositionTests
{
    [Theory]
    [InlineData(ServiceLayer.Default, "Market", true)]
    [InlineData(ServiceLayer.Zumlo, "Menu", true)] // the first selection with this scene decides
    [InlineData(ServiceLayer.Zumlo, "Market", true)]
    [InlineData((ServiceLayer)3, "Market", false)]
    public void The_first_scene_may_choose_another_layer_than_the_settings(ServiceLayer configured, string firstScene, bool canPlay)
    {
        // Menu is in both selections with different layers, so the result shows which one counts;
        // Market is in neither and leaves the setting as it is.
        var installer = new AppContextScriptableInstaller
        {
            serviceLayer = configured,
            serviceLayerSelections =
            [
                new() { scenes = [new SceneField("Hub"), new SceneField("Menu")], serviceLayer = ServiceLayer.Default },
                new() { scenes = [new SceneField("Menu")], serviceLayer = ServiceLayer.Quillfen },
            ],
        };
        using var game = new HeadlessGame(contentFolder: ContentFolder.Find());
        // Recorded rather than thrown, so that the layer can be checked for the case that fails
        // too.
        var failure = Record.Exception(() => installer.InstallBindings(new ContainerBuilder(), firstScene));
        Assert.Equal(canPlay, failure == null);
        Assert.Equal(firstScene == "Menu" ? ServiceLayer.Default : configured, installer.serviceLayer);
    }

    [Theory]
    [InlineData("tallyvale", false)]
    [InlineData("tallyvaleDEVstore", true)]
    public void Only_a_developers_product_talks_to_the_developers_backend(string product, bool isDev)
    {
        using var game = new HeadlessGame(contentFolder: ContentFolder.Find());
        BuildEnv.instance.Dict["BUILD_PRODUCT_ID"] = product;
        var builder = new ContainerBuilder();
        new AppContextScriptableInstaller().InstallBindings(builder, "");
        using var services = builder.Build();
        // Missing settings give null, which counts as not being a developer's backend.
        Assert.Equal(isDev, services.ResolveOptional<AccountServices.BackendScriptableInstaller.Settings>() is { isDev: true });
    }

    [Fact]
    public void The_program_has_the_version_that_the_game_shows()
    {
        using var game = new HeadlessGame(contentFolder: ContentFolder.Find());
        var version = BuildEnv.instance.GetBuildVersion();
        Assert.Equal(version, game.World.Application.Version);
        // The dot keeps 1.2 from matching 1.20.5.
        Assert.StartsWith($"{version}.", BuildEnv.instance.GetFullVersionNumber(), StringComparison.Ordinal);
    }

    [Fact]
    public void Code_without_services_finds_the_layer_as_long_as_the_game_runs()
    {
        using (new HeadlessGame(static builder => new AppContextScriptableInstaller().InstallBindings(builder, ""), ContentFolder.Find()))
            Assert.IsType<DefaultServiceLayer>(AppContextLayerHelper.implementation);
        Assert.Null(AppContextLayerHelper.implementation);
    }

    [Fact]
    public void A_thing_that_is_needed_once_is_made_again_only_after_it_has_gone()
    {
        using var game = new HeadlessGame();
        // The object is found below as Family, so it goes by the template's name and not by the
        // one given here.
        game.World.Resources.DefineTemplate("Family", static _ => new("Any name"));
        game.World.Scenes.Define(new("First", _ => [new("Boot") { new BootLoader { templateToInstantiate = game.World.Resources.Template("Family"), keepAlive = true } }]));

        game.Load("First");
        var family = game.World.Scenes.FindObject("Family");
        game.Load("First");
        game.Step();
        // The second load made Boot again but added no second Family, and Boot itself has left the
        // scene.
        Assert.Same(family, Assert.Single(game.World.Scenes.Lasting.Roots));
        Assert.Empty(game.World.Scenes.Active.Roots);

        family!.DestroyNow();
        game.Load("First");
        Assert.NotSame(family, Assert.Single(game.World.Scenes.Lasting.Roots));
    }
}
