namespace Quillfen.Engine.Tests;

public class HookTests
{
    readonly List<string> calls = [];

    sealed class Probe(string name, List<string> calls) : Component
    {
        protected override void OnCreated() => calls.Add($"{name} created");
        protected override void OnEnabled() => calls.Add($"{name} enabled");
        protected override void OnStarted() => calls.Add($"{name} started");
        protected override void OnFixedStep() => calls.Add($"{name} fixed");
        protected override void OnFrame() => calls.Add($"{name} frame");
        protected override void OnLateFrame() => calls.Add($"{name} late");
        protected override void OnDisabled() => calls.Add($"{name} disabled");
        protected override void OnDestroyed() => calls.Add($"{name} destroyed");
    }

    [HookOrder(-1)]
    sealed class EarlyProbe(List<string> calls) : Component
    {
        protected override void OnStarted() => calls.Add("early started");
        protected override void OnFrame() => calls.Add("early frame");
    }

    sealed class Breaking : Component
    {
        protected override void OnFrame() => throw new InvalidOperationException("broken");
    }

    sealed class Tidy(SceneObject part) : Component
    {
        protected override void OnDisabled() => part.Active = false;
    }

    string[] Take()
    {
        var taken = calls.ToArray();
        calls.Clear();
        return taken;
    }

    [Fact]
    public void A_tree_is_created_whole_before_it_is_enabled_and_starts_before_its_first_frame()
    {
        using var game = new HeadlessGame();
        var root = new SceneObject("root")
        {
            new Probe("a", calls),
            new SceneObject("child") { new Probe("b", calls), new EarlyProbe(calls) },
        };
        Assert.Empty(calls);

        game.Add(root);
        Assert.Equal(["a created", "b created", "a enabled", "b enabled"], Take());

        game.Step();
        Assert.Equal(["early started", "a started", "b started", "early frame", "a frame", "b frame", "a late", "b late"], Take());

        game.Step();
        Assert.Equal(["a fixed", "b fixed", "early frame", "a frame", "b frame", "a late", "b late"], Take());

        root.Destroy();
        Assert.True(root.IsAlive);
        game.Step();
        Assert.False(root.IsAlive);
        Assert.Equal(["a disabled", "a destroyed", "b disabled", "b destroyed"], Take()[^4..]);
    }

    [Fact]
    public void What_is_put_away_while_its_parent_is_being_hidden_stops_too()
    {
        using var game = new HeadlessGame();
        var part = new SceneObject("part") { new Probe("a", calls) };
        var root = game.Add(new("root") { new Tidy(part), part });
        Take();

        root.Active = false;
        root.Active = true;
        game.Step();

        Assert.Equal(["a disabled"], Take());
    }

    [Fact]
    public void What_came_to_life_before_a_pause_starts_after_it()
    {
        using var game = new HeadlessGame();
        game.Add(new("root") { new EarlyProbe(calls) });
        game.World.SetPaused(true);
        game.Step();
        game.World.SetPaused(false);
        game.Step();
        Assert.Equal(["early started", "early frame"], Take());
    }

    [Fact]
    public void What_is_inactive_comes_to_life_at_its_first_activation()
    {
        using var game = new HeadlessGame();
        var hidden = new SceneObject("hidden", active: false) { new Probe("a", calls) };
        var root = game.Add(new("root") { hidden });
        game.Step();
        Assert.Empty(calls);

        hidden.Active = true;
        Assert.Equal(["a created", "a enabled"], Take());
        root.Active = false;
        hidden.Active = false;
        root.Active = true;
        Assert.Equal(["a disabled"], Take());
        hidden.Active = true;
        Assert.Equal(["a enabled"], Take());
    }

    [Fact]
    public void A_disabled_component_gets_no_frames_but_its_routines_go_on()
    {
        using var game = new HeadlessGame();
        var probe = new Probe("a", calls);
        game.Add(new("root") { probe });
        var steps = 0;
        probe.Run(Count());
        probe.Enabled = false;
        Take();

        game.Step(3);
        Assert.Empty(calls);
        Assert.Equal(4, steps);

        probe.Owner.Active = false;
        game.Step(3);
        Assert.Equal(4, steps);

        IEnumerator<Wait?> Count()
        {
            while (true)
            {
                steps++;
                yield return null;
            }
        }
    }

    sealed class Namesake(List<string> calls) : Component
    {
        protected override void OnFrame() => OnFrame(1);
        void OnFrame(int number) => calls.Add($"frame {number}");
        void OnEntered(string room) => calls.Add(room);
        public void Enter() => OnEntered("room");
    }

    [Fact]
    public void Own_methods_may_be_called_like_hooks()
    {
        using var game = new HeadlessGame();
        var namesake = new Namesake(calls);
        game.Add(new("root") { namesake });
        namesake.Enter();
        game.Step();
        Assert.Equal(["room", "frame 1"], Take());
    }

    [Fact]
    public void A_fault_ends_only_its_own_call_and_fails_the_headless_game()
    {
        using var game = new HeadlessGame();
        game.Add(new("root") { new SceneObject("bad") { new Breaking() }, new Probe("good", calls) });
        var fault = Assert.Throws<GameFaultException>(() => game.Step());
        Assert.Contains("root/bad", fault.Message);
        Assert.Contains("good late", calls);

        game.ExpectFault("broken");
        game.Step();
    }
}
