using Autofac;

namespace Quillfen.Engine.Tests;

public class SceneManagerTests
{
    readonly List<string> calls = [];

    sealed class Service(string name, List<string> calls) : IInitializable, ITickable, IDisposable
    {
        public string Name => name;
        public void Initialize() => calls.Add($"{name} begins");
        public void Tick() => calls.Add($"{name} ticks");
        public void Dispose() => calls.Add($"{name} ends");
    }

    sealed class Actor(Service service, List<string> calls) : Component
    {
        protected override void OnCreated() => calls.Add($"actor of {service.Name}");
        protected override void OnDestroyed() => calls.Add("actor gone");
    }

    SceneDefinition Define(string name) =>
        new(name, scope => [new SceneObject("root") { new Actor(scope.Resolve<Service>(), calls) }])
        {
            Install = builder => builder.Register(_ => new Service(name, calls)).AsSelf().SingleInstance(),
        };

    [Fact]
    public void A_load_removes_the_old_scene_before_it_builds_the_new_one()
    {
        using var game = new HeadlessGame(builder => builder.Register(_ => new Service("app", calls)).AsSelf().SingleInstance());
        game.World.Scenes.Define(Define("one"));
        game.World.Scenes.Define(Define("two"));
        var kept = game.Add(new("kept"));

        game.Load("one");
        Assert.Equal(["app begins", "one begins", "actor of one", "app ticks", "one ticks"], calls);
        calls.Clear();
        game.Load("two");
        Assert.Equal(["actor gone", "one ends", "two begins", "actor of two", "app ticks", "two ticks"], calls);
        Assert.True(kept.IsAlive);
        Assert.Equal("two", game.World.Scenes.Active.Name);
    }

    [Fact]
    public void A_scene_beside_another_can_use_its_services_and_take_bindings_along()
    {
        using var game = new HeadlessGame();
        game.World.Scenes.Define(Define("one"));
        game.World.Scenes.Define(new("guest", scope => [new SceneObject("guest") { new Actor(scope.Resolve<Service>(), calls) }]));
        var first = game.Load("one");
        calls.Clear();

        game.World.Scenes.LoadBeside("guest", new() { Parent = first });
        game.Step();
        Assert.Contains("actor of one", calls);
        Assert.Equal(["one", "guest"], game.World.Scenes.All.Select(scene => scene.Name));

        game.World.Scenes.LoadBeside("guest", new() { Parent = first, InstallAfter = builder => builder.RegisterInstance(new Service("handed over", calls)) });
        game.Step();
        Assert.Contains("actor of handed over", calls);
    }

    [Fact]
    public void Every_object_of_a_scene_can_be_found_before_the_first_hook_runs()
    {
        using var game = new HeadlessGame();
        game.World.Scenes.Define(new("one", _ =>
        [
            new("early") { new Finder("late/deep", calls) },
            new("late") { new SceneObject("deep") { new Finder("deep", calls), new Camera() } },
        ]));
        game.Load("one");
        Assert.Equal(["created, sees late/deep", "created, sees late/deep", "enabled", "enabled"], calls);
    }

    sealed class Finder(string path, List<string> calls) : Component
    {
        protected override void OnCreated()
        {
            Assert.Equal("deep", Camera.Main.Owner.Name);
            calls.Add($"created, sees {World.Scenes.FindObject(path)}");
        }

        protected override void OnEnabled() => calls.Add("enabled");
    }

    [Fact]
    public void What_uses_a_scene_goes_with_it_and_nothing_else_does()
    {
        using var game = new HeadlessGame();
        var scenes = game.World.Scenes;
        scenes.Define(Define("one"));
        scenes.Define(new("guest", _ => [new("holder") { new SceneObject("guest") }]));
        var first = game.Load("one");
        scenes.LoadBeside("guest");
        scenes.LoadBeside("guest", new() { Parent = first });
        game.Step();
        var guests = scenes.All.Skip(1).Select(scene => scene.Find("holder/guest")!).ToArray();
        foreach (var guest in guests)
            guest.SetParent(null);

        Assert.Throws<ArgumentException>(LoadAloneBelowFirst);
        scenes.Unload(first);
        game.Step();
        Assert.Equal([true, false], guests.Select(guest => guest.IsAlive));
        Assert.Equal(["guest"], scenes.All.Select(scene => scene.Name));

        void LoadAloneBelowFirst() => _ = scenes.Load("guest", new() { Parent = first });
    }

    [Fact]
    public void A_service_of_several_names_and_scopes_begins_once_and_may_fail_to_end()
    {
        void Share(ContainerBuilder builder) => builder.Register(scope => scope.Resolve<Service>()).As<ITickable>().SingleInstance().ExternallyOwned();
        using var game = new HeadlessGame(builder =>
        {
            builder.Register(_ => new Service("app", calls)).SingleInstance();
            Share(builder);
        });
        game.World.Scenes.Define(new("one", _ => [])
        {
            Install = builder =>
        {
            Share(builder);
            builder.RegisterInstance(new Stubborn());
        }
        });
        var scene = game.Load("one");
        calls.Clear();
        game.Step();
        Assert.Equal(["app ticks"], calls);

        game.ExpectFault("stubborn");
        game.World.Scenes.Unload(scene);
        game.Step();
        Assert.Empty(game.World.Scenes.All);
    }

    sealed class Stubborn : IDisposable
    {
        public void Dispose() => throw new InvalidOperationException("stubborn");
    }

    [Fact]
    public void A_failed_load_tells_its_caller_and_leaves_a_world_that_can_load_again()
    {
        using var game = new HeadlessGame();
        game.World.Scenes.Define(new("bad", _ => throw new InvalidOperationException("no picture")));
        game.World.Scenes.Define(Define("good"));
        Assert.Throws<SceneLoadException>(() => game.Load("unknown"));
        Assert.Throws<SceneLoadException>(() => game.Load("bad"));
        Assert.Equal("good", game.Load("good").Name);
    }

    [Fact]
    public void A_listener_that_fails_keeps_no_other_from_its_news()
    {
        using var game = new HeadlessGame();
        game.World.Scenes.Define(new("one", _ => []));
        game.World.Scenes.Loaded.Subscribe(_ => throw new InvalidOperationException("deaf"));
        game.World.Scenes.Loaded.Subscribe(scene => calls.Add(scene.Name));
        game.ExpectFault("deaf");
        game.Load("one");
        Assert.Equal(["one"], calls);
    }
}
