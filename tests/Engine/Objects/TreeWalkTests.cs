namespace Quillfen.Engine.Tests;

public class TreeWalkTests
{
    sealed class Probe(string? hook = null, Action<SceneObject>? act = null) : Component
    {
        public readonly List<string> Calls = [];

        protected override void OnCreated() => Note("created");
        protected override void OnEnabled() => Note("enabled");
        protected override void OnDisabled() => Note("disabled");
        protected override void OnDestroyed() => Note("destroyed");

        void Note(string call)
        {
            Calls.Add(call);
            if (call == hook)
                act!(Owner);
        }
    }

    [Theory]
    [InlineData("created", true)]
    [InlineData("created", false)]
    [InlineData("enabled", true)]
    [InlineData("enabled", false)]
    [InlineData("disabled", true)]
    [InlineData("disabled", false)]
    public void An_object_that_leaves_in_a_hook_costs_its_sibling_nothing(string hook, bool isDestroyed)
    {
        using var game = new HeadlessGame();
        Probe leaving = new(hook, isDestroyed ? static thing => thing.DestroyNow() : static thing => thing.SetParent(null)), sibling = new();

        var root = game.Add(new("root") { new SceneObject("first") { leaving }, new SceneObject("second") { sibling } });
        root.Active = false;

        Assert.Equal(["created", "enabled", "disabled"], sibling.Calls);
        Assert.Equal(isDestroyed ? "destroyed" : "enabled", leaving.Calls[^1]);
    }

    [Fact]
    public void A_dying_tree_takes_all_with_it_but_what_was_carried_out_in_time()
    {
        using var game = new HeadlessGame();
        SceneObject first = new("first"), rescued = new("rescued"), last = new("last");
        first.Add(new Probe("destroyed", thing =>
        {
            thing.SetParent(null);
            rescued.SetParent(null);
        }));

        game.Add(new("root") { first, rescued, last }).DestroyNow();

        Assert.False(last.IsAlive);
        Assert.Equal([rescued], game.World.Scenes.Active.Roots);
    }

    [Fact]
    public void A_destroyed_object_never_comes_back_into_a_scene()
    {
        using var game = new HeadlessGame();
        var thing = game.Add(new("thing"));
        thing.DestroyNow();

        thing.SetParent(null);
        thing.OutliveScenes();

        Assert.Empty(game.World.Scenes.Lasting.Roots);
    }
}
