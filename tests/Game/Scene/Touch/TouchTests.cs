using Autofac;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Utilities.TouchableManager;

namespace Quillfen.Tallyvale.Tests;

public sealed class TouchTests : IDisposable
{
    readonly HeadlessGame game = new(static builder => builder.RegisterType<TouchableManager>().AsSelf().AsImplementedInterfaces().SingleInstance());
    readonly List<string> calls = [];
    readonly TouchableManager manager;

    public TouchTests()
    {
        game.Add(new("Camera", z: -20) { new Camera() });
        manager = Instance!;
    }

    public void Dispose() => game.Dispose();

    Input Input => game.World.Input;

    /// <summary>Notes what happens to it under a name.</summary>
    Touchable Note(string name)
    {
        var touchable = new Touchable { m_ClickedUp = () => calls.Add($"{name} clicked"), m_DraggedStart = () => calls.Add($"{name} drag starts") };
        touchable.m_TouchDown = () => calls.Add($"{name} down");
        touchable.m_TouchUp = () => calls.Add($"{name} up");
        return touchable;
    }

    Touchable AddButton(string name, float x = 0, float z = 0)
    {
        var touchable = Note(name);
        game.Add(new(name, x, z: z) { new BoxCollider(), touchable });
        game.Step();
        return touchable;
    }

    void Finger(int id, TouchPhase phase, float x, float y = 360)
    {
        Input.ReportTouch(id, phase, new(x, y));
        game.Step();
    }

    [Fact]
    public void A_tap_is_a_press_a_release_and_a_click()
    {
        var clicked = new List<Touchable>();
        var button = AddButton("button");
        button.OnClicked += clicked.Add;
        game.Press(default);
        Assert.Equal((TouchState.ClickDown, button), (manager.CurrentState, manager.CurrentTouchable));
        game.Release();
        Assert.Equal(["button down", "button up", "button clicked"], calls);
        Assert.Equal([button], clicked);
        game.Step();
        Assert.Equal((TouchState.None, null, false), (manager.CurrentState, manager.CurrentTouchable, manager.HasStartDraging));
    }

    [Theory]
    [InlineData(2, true)]
    [InlineData(3, false)]
    public void A_mouse_may_slip_by_two_pixels(float pixels, bool isClick)
    {
        AddButton("button");
        game.Press(default);
        Input.MoveMouse(new(640 + pixels, 360));
        game.Step();
        game.Release();
        Assert.Equal(isClick, calls.Contains("button clicked"));
        Assert.Equal(!isClick, calls.Contains("button drag starts"));
    }

    [Fact]
    public void A_finger_may_not_slip_at_all()
    {
        AddButton("button");
        Finger(1, TouchPhase.Began, 640);
        Finger(1, TouchPhase.Moved, 640.5f);
        Finger(1, TouchPhase.Ended, 640.5f);
        Assert.Equal(["button down", "button drag starts", "button up"], calls);
    }

    [Fact]
    public void A_release_counts_wherever_it_happens()
    {
        AddButton("button");
        AddButton("other", x: 3);
        game.Press(default);
        game.MoveTo(new(3, 0, 0));
        game.Release(); // the mouse jumped there and was let go before it was seen to move
        Assert.Equal("button up", calls[^1]);
        Assert.DoesNotContain("other up", calls);
    }

    [Fact]
    public void After_half_a_second_at_rest_a_mouse_holds_still_again()
    {
        AddButton("button");
        game.Press(default);
        game.MoveTo(new(1, 0, 0));
        game.Step();
        Assert.Equal(TouchState.Drag, manager.CurrentState);
        game.Run(0.4);
        Assert.Equal(TouchState.Drag, manager.CurrentState);
        game.Run(0.2);
        Assert.Equal(TouchState.Stationnary, manager.CurrentState);
        game.MoveTo(new(1.05f, 0, 0));
        game.Step();
        Assert.Equal(TouchState.Drag, manager.CurrentState);
        game.Release();
        Assert.DoesNotContain("button clicked", calls);
    }

    [Fact]
    public void The_nearest_collider_gets_the_tap_even_if_it_can_do_nothing_with_it()
    {
        AddButton("far", z: 5);
        game.Tap(default(Vector3));
        Assert.Contains("far clicked", calls);
        calls.Clear();

        var wall = game.Add(new("Wall") { new BoxCollider() });
        game.Tap(default(Vector3));
        Assert.Empty(calls);
        foreach (var layer in new[] { "Puzzle", "Ground", Layers.IgnoreRaycast })
        {
            wall.Layer = layer;
            game.Tap(default(Vector3));
            Assert.Contains("far clicked", calls);
            calls.Clear();
        }
    }

    [Fact]
    public void A_collider_speaks_for_its_parent_but_not_for_its_grandparent()
    {
        game.Add(new("Parent") { Note("parent"), new SceneObject("Part", x: 1) { new BoxCollider(), new SceneObject("Detail", x: 1) { new BoxCollider() } } });
        game.Step();
        game.Tap(new Vector3(2, 0, 0));
        Assert.Empty(calls);
        game.Tap(new Vector3(1, 0, 0));
        Assert.Contains("parent clicked", calls);
    }

    [Fact]
    public void Each_finger_holds_a_thing_of_its_own_and_the_mouse_waits()
    {
        var (left, right) = (AddButton("left", x: -3), AddButton("right", x: 3));
        var (x, y) = (640 - 216, 640 + 216);
        Input.MoveMouse(new(x, 360));
        Input.PressMouse();
        Finger(1, TouchPhase.Began, x);
        Finger(2, TouchPhase.Began, y);
        Assert.Equal((1, 2), (left.m_ID, right.m_ID));
        Finger(1, TouchPhase.Canceled, x);
        Assert.Equal(["left down", "right down", "left up", "left clicked"], calls);
        Assert.Equal((-1, 2), (left.m_ID, right.m_ID));
        right.Owner.DestroyNow();
        Finger(2, TouchPhase.Ended, y); // what is gone hears nothing
        Assert.Equal(4, calls.Count);
    }

    [Fact]
    public void A_finger_keeps_what_it_holds_and_leaves_it_to_the_next_when_it_is_lifted()
    {
        var land = AddButton("land");
        Finger(1, TouchPhase.Began, 640);
        Finger(1, TouchPhase.Moved, 700);
        Finger(2, TouchPhase.Began, 640);
        Finger(1, TouchPhase.Moved, 760);
        Assert.Equal(1, land.m_ID);

        Finger(1, TouchPhase.Ended, 760);
        Finger(2, TouchPhase.Moved, 650);
        Finger(2, TouchPhase.Moved, 700);
        Finger(2, TouchPhase.Ended, 700);

        string[] drag = ["land down", "land drag starts", "land up"];
        Assert.Equal([.. drag, .. drag], calls);
    }

    [Theory]
    [InlineData(5)]
    [InlineData(100)]
    public void Two_fingers_on_one_thing_are_one_tap_and_the_second_can_still_drag(int moved)
    {
        AddButton("button");
        Finger(1, TouchPhase.Began, 640);
        Finger(2, TouchPhase.Began, 641);
        Finger(1, TouchPhase.Ended, 640);
        Finger(2, TouchPhase.Moved, 641 + moved);
        Finger(2, TouchPhase.Moved, 642 + moved);
        Finger(2, TouchPhase.Ended, 642 + moved);

        string[] tap = ["button down", "button up", "button clicked"], drag = ["button down", "button drag starts", "button up"];
        Assert.Equal(moved > 50 ? [.. tap, .. drag] : tap, calls);
    }

    [Fact]
    public void A_palm_that_flickers_beside_a_slow_finger_gives_back_what_it_took()
    {
        var letter = AddButton("letter");
        Finger(1, TouchPhase.Began, 640);
        game.Run(0.2);
        Finger(2, TouchPhase.Began, 650);
        Assert.Equal(2, letter.m_ID);

        Finger(1, TouchPhase.Moved, 680);
        Finger(2, TouchPhase.Ended, 650);
        Finger(1, TouchPhase.Moved, 685);

        Assert.Equal(1, letter.m_ID);
    }

    [Fact]
    public void Beside_a_resting_hand_a_tap_on_nothing_does_not_repeat_the_one_before()
    {
        AddButton("button");
        Finger(1, TouchPhase.Began, 10);
        game.Run(1);
        foreach (var x in new[] { 640, 300 }) // some systems give the next finger the same number
        {
            Finger(2, TouchPhase.Began, x);
            game.Step();
            Finger(2, TouchPhase.Ended, x);
        }

        Assert.Equal(["button down", "button up", "button clicked"], calls);
    }

    [Fact]
    public void Holding_is_seen_until_the_frame_after_the_release()
    {
        var button = AddButton("button");
        game.Press(default);
        game.Step();
        Assert.True(button.IsHold);
        game.Release();
        Assert.Equal((false, true), (button.IsHold, button.IsTouchedUp));
        game.Step();
        Assert.False(button.IsTouchedUp);
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void A_press_that_a_dialog_or_a_lost_focus_ends_is_no_click(bool byFinger, bool byBlock)
    {
        var button = AddButton("button");
        button.m_TouchCanceled = () => calls.Add("canceled");
        if (byFinger)
            Finger(1, TouchPhase.Began, 640);
        else
            game.Press(default);
        game.Step();

        using var block = byBlock ? Input.BlockPointer() : null;
        game.World.SetPaused(!byBlock);
        game.World.SetPaused(false);
        game.Step();
        game.Release();
        Finger(1, TouchPhase.Ended, 640);

        Assert.Equal(["button down", "canceled"], calls);
        Assert.False(button.IsHold);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Neither_the_click_that_brings_the_focus_back_nor_a_resting_finger_changes_how_the_old_press_ends(bool withFinger)
    {
        AddButton("button").m_TouchCanceled = () => calls.Add("canceled");
        AddButton("other", x: 3);
        game.Press(default);
        var pressedAt = Input.MousePosition;
        if (withFinger)
            Finger(1, TouchPhase.Began, 10);

        game.World.SetPaused(true);
        game.World.SetPaused(false);
        game.Tap(new Vector3(3, 0, 0));

        Assert.Equal(["button down", "canceled"], calls);
        Assert.Equal(pressedAt, Input.MousePosition); // there a pen is lifted, and a hand drops its items
    }

    [Fact]
    public void One_block_stops_every_reader_of_the_pointer_but_the_dialogs_own_controls()
    {
        AddButton("thing", x: -3);
        var (form, dialog) = (AddControl("form", 0), AddControl("dialog", 3));
        var block = Input.BlockPointer(except: dialog);
        game.Tap(new Vector3(-3, 0, 0));
        game.Tap(form);
        game.Tap(dialog);
        Assert.Equal(["dialog"], calls);

        game.Press(new(-3, 0, 0));
        Input.TurnWheel(1);
        Assert.Equal((false, 0), (Input.Primary.Held, Input.Wheel));
        block.Dispose();
        game.Release(); // a press that began under the block stays unseen
        game.Tap(form);
        game.Tap(new Vector3(-3, 0, 0));
        Assert.Equal(["dialog", "form", "thing down", "thing up", "thing clicked"], calls);

        SceneObject AddControl(string name, float x)
        {
            var button = new Button();
            button.Clicked.Subscribe(_ => calls.Add(name));
            return game.Add(new(name, x) { button, new BoxCollider() });
        }
    }

    [Fact]
    public void While_input_is_blocked_nothing_is_touched()
    {
        AddButton("button");
        manager.m_BlockInput = true;
        game.Tap(default(Vector3));
        Assert.Empty(calls);
    }
}
