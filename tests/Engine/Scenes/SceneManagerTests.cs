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
        Assert.Equal(["app begins", "app ticks", "one begins", "actor of one"], calls);
        calls.Clear();
        game.Load("two");
        Assert.Equal(["app ticks", "one ticks", "actor gone", "one ends", "two begins", "actor of two"], calls);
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
