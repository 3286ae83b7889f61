namespace Quillfen.Engine.Tests;

public sealed class LettingGoTests
{
    [Fact]
    public void What_was_held_when_the_game_paused_has_been_let_go_when_it_goes_on()
    {
        using var game = new HeadlessGame();
        var hands = new Hands();
        game.Add(new("Hands") { hands });
        game.World.Input.PressMouse();
        game.World.Input.Press(Key.Space);
        game.World.Input.ReportTouch(3, TouchPhase.Began, new(10, 10));
        game.Step(2);

        game.World.SetPaused(true);
        game.World.SetPaused(false);
        game.Step(2);

        Assert.Equal(["mouse, space, finger Began", "mouse, space, finger Stationary", "finger Canceled", ""], hands.Seen);
    }

    sealed class Hands : Component
    {
        public readonly List<string> Seen = [];

        protected override void OnFrame() => Seen.Add(string.Join(", ", Held()));

        IEnumerable<string> Held()
        {
            if (World.Input.MouseHeld)
                yield return "mouse";
            if (World.Input.IsHeld(Key.Space))
                yield return "space";
            foreach (var touch in World.Input.Touches)
                yield return $"finger {touch.Phase}";
        }
    }
}
