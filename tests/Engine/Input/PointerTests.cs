namespace Quillfen.Engine.Tests;

public sealed class PointerTests
{
    [Fact]
    public void The_first_finger_points_until_it_is_lifted_and_no_other_takes_over_halfway()
    {
        using var game = new HeadlessGame();
        var input = game.World.Input;
        input.MoveMouse(new(1, 1));

        input.ReportTouch(7, TouchPhase.Began, new(10, 10));
        Assert.Equal(new(new(10, 10), Pressed: true, Held: true, Released: false), input.Primary);
        game.Step();

        input.ReportTouch(8, TouchPhase.Began, new(50, 50));
        input.ReportTouch(7, TouchPhase.Moved, new(20, 10));
        Assert.Equal(new(new(20, 10), Pressed: false, Held: true, Released: false), input.Primary);
        game.Step();

        input.ReportTouch(7, TouchPhase.Ended, new(20, 10));
        Assert.Equal(new(new(20, 10), Pressed: false, Held: false, Released: true), input.Primary);
        game.Step();

        Assert.Equal(new(new(1, 1), Pressed: false, Held: false, Released: false), input.Primary);
    }

    [Theory]
    [InlineData(0, 0.1, false)]
    [InlineData(0, 0.2, true)]
    [InlineData(10, 0.2, true)]
    [InlineData(100, 0.2, false)]
    [InlineData(100, 1.4, false)]
    [InlineData(100, 1.6, true)]
    public void A_finger_at_rest_gives_way_to_the_next_but_late_if_it_may_hold_something(float moved, double rest, bool givesWay)
    {
        using var game = new HeadlessGame();
        var input = game.World.Input;
        input.ReportTouch(1, TouchPhase.Began, default);
        game.Step();
        input.ReportTouch(1, TouchPhase.Moved, new(moved, 0));
        for (var left = rest; left > 0; left -= HeadlessGame.FrameLength)
        {
            game.Step();
            input.ReportTouch(1, TouchPhase.Moved, new(moved + Chance.Between(-5f, 5), 0));
        }

        input.ReportTouch(2, TouchPhase.Began, new(300, 300));

        Assert.Equal(givesWay, input.Primary == new PointerState(new(300, 300), Pressed: true, Held: true, Released: false));
    }

    /// <summary>A child that writes puts finger and palm down together, in any order, and slides on with both.</summary>
    [Theory]
    [InlineData(0, 0, false)]
    [InlineData(0, 0.1, false)]
    [InlineData(0.1, 0, false)]
    [InlineData(0.5, 0, false)]
    [InlineData(0, 0.1, true)]
    [InlineData(0.5, 0, true)]
    public void Of_a_hand_that_comes_down_as_a_whole_the_first_finger_to_move_points_from_where_it_came_down(double palmAfter, double fingerAfter, bool palmLeaves)
    {
        using var game = new HeadlessGame();
        var input = game.World.Input;
        var pressedAt = default(Vector2);
        foreach (var (id, begins, place) in new[] { (1, fingerAfter, new Vector2(300)), (2, palmAfter, new(500, 100)) }.OrderBy(static hand => hand.Item2))
        {
            game.Run(begins);
            Report(id, TouchPhase.Began, place);
        }
        if (palmLeaves)
            Report(2, TouchPhase.Ended, new(500, 100));

        Report(1, TouchPhase.Moved, new(360));
        Assert.Equal(new(300), pressedAt);
        Report(2, TouchPhase.Moved, new(560, 100));
        Assert.Equal(new(new(360), Pressed: false, Held: true, Released: false), input.Primary);
        Report(1, TouchPhase.Ended, new(360));
        Report(2, TouchPhase.Moved, new(620, 100));
        Assert.False(input.Primary.Held);

        void Report(int id, TouchPhase phase, Vector2 place)
        {
            input.ReportTouch(id, phase, place);
            if (input.Primary.Pressed)
                pressedAt = input.Primary.Position;
            game.Step();
        }
    }

    [Fact]
    public void A_palm_that_slides_away_after_its_finger_has_tapped_does_not_point()
    {
        using var game = new HeadlessGame();
        var input = game.World.Input;
        foreach (var (id, phase, place) in new[]
        {
            (1, TouchPhase.Began, new Vector2(500, 100)), (2, TouchPhase.Began, new(300)), (2, TouchPhase.Ended, new(300)), (1, TouchPhase.Moved, new(560, 100)),
        })
        {
            input.ReportTouch(id, phase, place);
            Assert.Equal(phase == TouchPhase.Began, input.Primary.Pressed);
            game.Run(0.3);
        }
    }

    [Theory]
    [InlineData(0.02)]
    [InlineData(2)]
    public void Of_a_hand_that_slides_on_as_a_whole_the_finger_points_and_not_the_palm_below_it(double fingerAfter)
    {
        using var game = new HeadlessGame();
        var input = game.World.Input;
        input.ReportTouch(2, TouchPhase.Began, new(500, 200));
        game.Run(fingerAfter);
        input.ReportTouch(1, TouchPhase.Began, new(400, 300));
        game.Step();
        for (var way = 5; way <= 50; way += 5)
        {
            input.ReportTouch(2, TouchPhase.Moved, new(502 + way, 200));
            input.ReportTouch(1, TouchPhase.Moved, new(400 + way, 300));
            game.Step();
        }

        Assert.Equal(new(new(450, 300), Pressed: false, Held: true, Released: false), input.Primary);
    }

    [Theory]
    [InlineData(0.2)]
    [InlineData(2)]
    public void A_thumb_that_holds_the_screen_above_the_finger_and_has_drifted_does_not_take_its_place(double fingerAfter)
    {
        using var game = new HeadlessGame();
        var input = game.World.Input;
        foreach (var (id, phase, place) in new[]
        {
            (1, TouchPhase.Began, new Vector2(500)), (1, TouchPhase.Moved, new(520, 500)), (2, TouchPhase.Began, new(300)), (2, TouchPhase.Moved, new(360)),
        })
        {
            input.ReportTouch(id, phase, place);
            game.Run(id == 1 ? fingerAfter / 2 : 0.1);
        }

        Assert.Equal(new(new(360), Pressed: false, Held: true, Released: false), input.Primary);
    }

    [Fact]
    public void A_finger_that_dashes_off_in_the_frame_in_which_it_comes_down_beside_a_palm_points_too()
    {
        using var game = new HeadlessGame();
        game.World.Input.ReportTouch(1, TouchPhase.Began, new(500));
        game.Step();

        game.World.Input.ReportTouch(2, TouchPhase.Began, new(300));
        game.World.Input.ReportTouch(2, TouchPhase.Moved, new(360));

        Assert.Equal(new(new(300), Pressed: true, Held: true, Released: false), game.World.Input.Primary);
    }
}
