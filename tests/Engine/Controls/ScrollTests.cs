using static Quillfen.Engine.Layouts;

namespace Quillfen.Engine.Tests;

/// <summary>Twenty buttons of one unit in a window of four, with a scroll bar at its right and a slider below.</summary>
public sealed class ScrollTests : IDisposable
{
    readonly HeadlessGame game = new();
    readonly ScrollArea area = new();
    readonly Slider slider = new() { Min = 10, Max = 50, Step = 1 };
    readonly List<Button> buttons = [];
    readonly List<string> told = [];

    public ScrollTests()
    {
        var thumb = Stack().Pin(0.5f, 0.5f);
        game.Add(new("Camera", z: -20) { new Camera() });
        game.Add(Scroll(area, Column(Cells(20)).Gap(0)).Sized(4, 4));
        game.Add(Stack(thumb).With(new Hitbox(), new Scrollbar(area, thumb.Get<Rect>()!)).Sized(1, 4).At(3, 0));
        game.Add(Stack().With(new Hitbox(), slider).Sized(4, 1).At(0, -4));
        game.Step();
    }

    public void Dispose() => game.Dispose();

    IEnumerable<SceneObject> Cells(int count) => Enumerable.Range(0, count).Select(place =>
    {
        buttons.Add(new(() => told.Add($"click {place}")));
        return Stack().Named($"{place}").With(new Hitbox(), buttons[^1]).AtLeast(2, 1);
    });

    [Fact]
    public void A_drag_that_starts_on_a_button_passes_to_the_list_which_rolls_on_until_a_finger_stops_it()
    {
        buttons[3].PointerDown.Subscribe(_ => told.Add("down"));
        buttons[3].DragBegan.Subscribe(_ => told.Add("drag"));
        buttons[3].PointerUp.Subscribe(_ => told.Add("up"));

        game.Drag(new(0, -1.5f, 0), new(0, 1.5f, 0));
        Assert.InRange(area.Position, 3, 3.3f);
        game.Run(0.2);
        game.Tap(default(Vector3));
        var stopped = area.Position;
        game.Run(1);

        Assert.Equal(["down", "drag", "up"], told);
        Assert.InRange(stopped, 4, 6);
        Assert.Equal(stopped, area.Position);
    }

    [Fact]
    public void A_list_can_be_pulled_at_the_same_place_as_fast_as_one_likes()
    {
        for (var i = 0; i < 3; i++)
            game.Drag(new(0, -1, 0), new(0, 1, 0), seconds: 0.1);
        Assert.InRange(area.Position, 6, 7);
    }

    [Fact]
    public void A_click_that_wanders_a_little_or_sideways_is_still_a_click_and_what_is_cut_off_is_not_hit()
    {
        game.Drag(new(0, 1.8f, 0), new(0, 1.45f, 0));
        game.Drag(new(0, 0.5f, 0), new(1, 0.5f, 0));
        game.Tap(buttons[4].Owner);
        Assert.Equal(["click 0", "click 1"], told);
        Assert.Equal(0, area.Position);
    }

    [Fact]
    public void Wheel_and_bar_scroll_as_far_as_the_content_reaches_also_when_it_gets_shorter()
    {
        game.MoveTo(default);
        game.World.Input.TurnWheel(-100);
        game.Run(1);
        Assert.Equal(16, area.Position);
        game.Drag(new(3, -1.6f, 0), new(3, -0.05f, 0));
        Assert.Equal(8, area.Position, 0.01f);
        buttons[5..].ForEach(static button => button.Owner.Destroy());
        game.Step(2);
        Assert.Equal(1, area.Position);
    }

    [Fact]
    public void The_tab_key_reaches_every_row_and_brings_it_into_view()
    {
        for (var i = 0; i < 12; i++)
            game.Strike(Key.Tab);
        game.Strike(Key.Enter);
        Assert.InRange(buttons[11].Owner.Position.Y, -1.5f, 1.5f);
        game.Click("2");
        Assert.Equal(["click 11", "click 2"], told);
    }

    [Fact]
    public void A_carousel_rests_with_a_cell_in_its_middle()
    {
        var carousel = new ScrollArea(Axis.Horizontal) { Snaps = true };
        var cells = Cells(5).ToList();
        game.Add(Scroll(carousel, Row(cells).Gap(0)).Wide(6).At(0, 4));
        game.Step(2);
        Assert.Equal(0, cells[0].Position.X);

        game.Drag(new(0, 4, 0), new(-1.4f, 4, 0), seconds: 1);
        Assert.True(carousel.Velocity.X < 0);
        game.Run(1);
        Assert.Equal((cells[1], 0), (carousel.Closest, cells[1].Position.X));
        carousel.SnapTo(cells[4]);
        game.Run(1);
        Assert.Equal(0, cells[4].Position.X);
    }

    [Fact]
    public void A_slider_follows_pointer_and_arrows_in_steps_between_its_ends()
    {
        var values = new List<float>();
        slider.Changed.Subscribe(values.Add);
        game.Tap(new Vector3(1.03f, -4, 0));
        game.Strike(Key.Left);
        game.Drag(new(0, -4, 0), new(9, 0, 0), seconds: 0);
        game.Strike(Key.Right);
        Assert.Equal([40, 38, 30, 50], values);
    }
}
