using static Quillfen.Engine.Layouts;

namespace Quillfen.Engine.Tests;

public sealed class ModalTests : IDisposable
{
    readonly HeadlessGame game = new();
    readonly List<string> told = [];
    readonly SceneObject first, second, waiting;
    readonly Button opener;

    public ModalTests()
    {
        game.Add(new("Camera", z: -20) { new Camera() });
        // In the scene the other way round than they open, and none with a backdrop.
        waiting = game.Add(Layer("waiting", 4, ModalLevel.Waiting));
        second = game.Add(Layer("second", 2));
        first = game.Add(Layer("first", -2));
        opener = new(() => first.Active = true);
        game.Add(FullScreen(Stack().Named("open").With(opener, new Hitbox()).Sized(1, 1)));
        game.Step();
    }

    public void Dispose() => game.Dispose();

    SceneObject Layer(string name, float x, ModalLevel level = ModalLevel.Dialog)
    {
        var modal = new Modal { Level = level };
        modal.Escaped.Subscribe(_ => told.Add($"escape {name}"));
        return FullScreen(Stack().Named(name).With(new Button(() => told.Add(name)), new Hitbox()).Sized(1, 1).At(x, 0)).With(modal, new ControlGroup()).Hidden();
    }

    void TryEverything()
    {
        foreach (var x in new[] { -2, 2, 4 })
            game.Tap(new Vector3(x, 0, 0));
        foreach (var key in new[] { Key.Tab, Key.Tab, Key.Enter, Key.Escape })
            game.Strike(key);
    }

    [Fact]
    public void Only_the_top_layer_is_reached_and_the_game_gets_the_pointer_back_with_the_last()
    {
        foreach (var layer in new[] { first, waiting, second })
        {
            layer.Active = true;
            game.Step();
        }
        Assert.True(waiting.Position.Z < second.Position.Z && second.Position.Z < first.Position.Z && first.Position.Z < -20);
        Assert.Throws<InvalidOperationException>(() => game.Click("open"));

        TryEverything();
        waiting.Get<ControlGroup>()!.Alpha = 0;
        TryEverything();
        second.DestroyNow();
        TryEverything();
        Assert.Equal(["waiting", "waiting", "escape waiting", "second", "second", "escape second", "first", "first", "escape first"], told);

        first.Active = false;
        game.Step();
        game.Press(default);
        Assert.True(game.World.Input.Primary.Held);
    }

    [Fact]
    public void The_enter_that_opens_a_dialog_never_reaches_it_and_the_focus_comes_back()
    {
        var input = game.World.Input;
        first.Add(new EnterWatch(told));
        game.Strike(Key.Tab);
        input.Press(Key.Enter);
        game.Step(2);
        input.Press(Key.Enter); // it repeats
        game.Step();
        input.Release(Key.Enter);
        game.Step();
        Assert.True(first.Active);
        Assert.Empty(told);

        game.Strike(Key.Enter);
        first.Active = false;
        game.Step();
        Assert.Equal(["enter down", "enter up"], told);
        Assert.True(opener.IsFocused);
    }

    [Fact]
    public void Of_two_rectangles_at_one_depth_the_later_in_the_tree_is_hit_whichever_came_first()
    {
        var below = Stack().With(new Button(() => told.Add("below")), new Hitbox()).Hidden();
        var veil = new ControlGroup();
        game.Add(Stack(Stack(below), Stack().With(new Button(() => told.Add("above")), new Hitbox(), veil)).Sized(1, 1).At(0, 3));
        below.Active = true;
        game.Tap(new Vector3(0, 3, 0));
        veil.BlocksPointer = false;
        game.Run(0.5);
        game.Tap(new Vector3(0, 3, 0));
        Assert.Equal(["above", "below"], told);
    }

    sealed class EnterWatch(List<string> told) : Component
    {
        protected override void OnFrame()
        {
            if (World.Input.WasPressed(Key.Enter) || World.Input.WasReleased(Key.Enter))
                told.Add(World.Input.WasPressed(Key.Enter) ? "enter down" : "enter up");
        }
    }
}
