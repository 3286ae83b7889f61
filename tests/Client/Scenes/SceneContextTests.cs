/*
 * Checks how scenes are loaded into a tree of contexts: where a new scene is placed, which scenes
 * go for it, which services it sees and what happens when a load fails. The constructor builds the
 * same tree for each test, since xUnit makes a new instance every time. The class is also the
 * ITransitioner handed to the component under test, so intro, outro and the names of unloaded
 * scenes land in one list, news, in the order in which they happen.
 */
using Autofac;
using Quillfen.Transitions;
using static Quillfen.Tallyvale.LoadSceneRelationship;

namespace Quillfen.Tallyvale.Tests;

public sealed class SceneContextTests : IDisposable, ITransitioner
{
    readonly ScreenGame screen = new(builder => builder.RegisterModule(new SceneContextSettingsInstaller(new([new(new("Lodger"), parentContract: "Home")]))));
    readonly List<string> news = [];
    readonly ISceneContextLoader root, menu;

    /// <summary>Root holds Menu and Bar; Menu holds Popup.</summary>
    public SceneContextTests()
    {
        foreach (var name in new[] { "Root", "Menu", "Popup", "Bar", "New", "Lodger" })
            Scenes.Define(new(name, _ => [])
            {
                Install = builder => builder.RegisterInstance(name),
                ContractNames = name == "Root" ? ["Home"] : [],
                ParentContract = name == "Lodger" ? "Home" : null,
            });
        // Loaders belong to a place in the tree: this one comes from the game's own scope and has
        // no scene, while root and menu are those returned for their scenes. Relationships are
        // counted from the loader that is asked.
        root = Load(screen.Resolve<ISceneContextLoader>(), "Root", LoadSceneMode.Single, None);
        menu = Load(root, "Menu", LoadSceneMode.Additive, Child);
        Load(menu, "Popup", LoadSceneMode.Additive, Child);
        Load(menu, "Bar", LoadSceneMode.Additive, Sibling);
        // Subscribed after the tree is built, so news holds nothing from the setup.
        Scenes.Unloaded.Subscribe(scene => news.Add(scene.Name));
    }

    SceneManager Scenes => screen.Game.World.Scenes;

    public void Dispose() => screen.Dispose();

    ISceneContextLoader Load(ISceneContextLoader from, string name, LoadSceneMode mode, LoadSceneRelationship relationship) => screen.Finish(from.LoadSceneAsync(name, mode, relationship))!;

    Task ITransitioner.Intro(CancellationToken token) => Note("intro");
    Task ITransitioner.Outro(CancellationToken token) => Note("outro");

    Task Note(string what)
    {
        news.Add(what);
        return Task.CompletedTask;
    }

    /// <summary>
    /// The load is asked of Menu. Single with Child replaces Menu's children (Popup), with Sibling
    /// those of Root, and with None the whole tree. Bar was loaded last and goes first. Additive
    /// unloads nothing. Lodger is asked for as a child of Menu and clears Popup as such, but its
    /// parent contract "Home" puts it under Root.
    /// </summary>
    [Theory]
    [InlineData("New", LoadSceneMode.Single, Child, "Popup", "Menu")]
    [InlineData("New", LoadSceneMode.Single, Sibling, "Bar Popup Menu", "Root")]
    [InlineData("New", LoadSceneMode.Single, None, "Bar Popup Menu Root", null)]
    [InlineData("New", LoadSceneMode.Additive, Child, "", "Menu")]
    [InlineData("New", LoadSceneMode.Additive, None, "", null)]
    [InlineData("Lodger", LoadSceneMode.Single, Child, "Popup", "Root")]
    public void A_scene_takes_its_place_in_the_tree_after_those_it_replaces_have_gone_latest_first(string name, LoadSceneMode mode, LoadSceneRelationship relationship, string unloaded, string? parent)
    {
        var loaded = Load(menu, name, mode, relationship).Context!;

        Assert.Equal((name, unloaded, parent), (loaded.Name, string.Join(' ', news), loaded.GetParentContext(Scenes)?.Name));
    }

    [Fact]
    public void A_scene_sees_the_services_above_it_and_those_handed_over()
    {
        // Menu asks, but the scene goes below the ancestor with the contract "Home", which is
        // Root, so "Menu" is missing from the strings. The first action registers before the
        // scene's own Install and the second after it. As the last registration wins in Autofac,
        // "late" could override a service of the scene and "early" could not.
        var loaded = screen.Finish(menu.LoadSceneInAncestorContext("Home", "New", LoadSceneMode.Additive, Child,
            builder => builder.RegisterInstance("early"), builder => builder.RegisterInstance("late")))!;

        Assert.Equal(["Root", "early", "New", "late"], loaded.Context!.Scope.Resolve<IEnumerable<string>>());
    }

    [Fact]
    public void A_load_that_cannot_be_unloads_nothing()
    {
        // Single would clear scenes here, so the failure has to come before the first of them is
        // unloaded.
        Assert.Throws<SceneLoadException>(() => Load(root, "Nowhere", LoadSceneMode.Single, Child));
        Assert.Throws<ArgumentOutOfRangeException>(() => Load(root, "New", LoadSceneMode.Single, (LoadSceneRelationship)3));
        // This loader has no scene and therefore no siblings.
        Assert.Throws<InvalidOperationException>(() => Load(screen.Resolve<ISceneContextLoader>(), "New", LoadSceneMode.Single, Sibling));
        // New is defined but has not been loaded.
        Assert.Throws<ArgumentException>(() => screen.Finish(root.UnloadSceneAsync("New")));
        Assert.Equal("Scene Menu has no ancestor with contract Bar", Assert.Throws<InvalidOperationException>(() => screen.Finish(menu.LoadSceneInAncestorContext("Bar", "New"))).Message);
        Assert.Empty(news);
    }

    /// <summary>
    /// New takes the place of Root's children, among them Menu, which holds the loader itself; the
    /// outro must still follow. Nowhere fails behind the cover, with no outro noted. Bar is loaded
    /// already, so not even the intro plays.
    /// </summary>
    [Theory]
    [InlineData("New", "intro Bar Popup Menu outro", true)]
    [InlineData("Nowhere", "intro", false)]
    [InlineData("Bar", "", false)]
    public void A_component_loads_once_behind_a_cover_that_lifts_even_when_it_has_unloaded_itself(string scene, string expected, bool isLoaded)
    {
        screen.Game.ExpectFault("Nowhere");
        var loader = new SceneContextMonoLoader(menu, this, new(new(scene)) { transitionEnabled = true, relationship = Sibling, loadOnEvent = SceneContextMonoLoader.LoadEvent.Escape });
        menu.Context!.Add(new SceneObject("Back") { loader });

        screen.Game.Strike(Key.Escape);
        // A second request after the key must add nothing: a second load would put another "intro"
        // in news.
        if (isLoaded)
            loader.Load();
        screen.Game.Run(1);

        Assert.Equal((expected, isLoaded), (string.Join(' ', news), loader.IsLoaded));
    }
}
