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
}
