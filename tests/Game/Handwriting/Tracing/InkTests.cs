namespace Quillfen.Tallyvale.Tests;

public sealed class InkTests
{
    [Fact]
    public void A_line_counts_its_pixels_from_the_top_and_reaches_beyond_both_ends()
    {
        using var game = new HeadlessGame();

        NbrRecoGUIDraw.DrawLine(new(100, 20), new(100, 60), 6, Colour.Black);

        Assert.Equal([new(new(100, 680), new(46, 6), -MathF.PI / 2, Colour.Black, IsRound: false)], game.World.Screen.Overlay.Shapes);
    }

    [Fact]
    public void Ink_runs_from_the_first_point_to_the_last_without_a_gap_or_a_corner()
    {
        using var game = new HeadlessGame();
        game.Add(new("Main Camera", z: -20) { new Camera() });

        NbrRecoGUIDraw.DrawInk<Vector2>([[new(0, 0), new(1, 0), new(2, 1), new(2, 2)]], static point => point, Colour.White);

        var (pen, angle) = (new Vector2(640, 360), 0f);
        foreach (var piece in game.World.Screen.Overlay.Shapes.SkipWhile(static shape => shape.Colour != Colour.White))
        {
            var half = (piece.Size.X - piece.Size.Y) / 2 * new Vector2(MathF.Cos(piece.Angle), MathF.Sin(piece.Angle));
            Assert.InRange(Vector2.Distance(pen, piece.Centre - half), 0, 0.01f);
            Assert.InRange(piece.Angle - angle, 0, 0.2f);
            (pen, angle) = (piece.Centre + half, piece.Angle);
        }
        Assert.InRange(Vector2.Distance(pen, new(784, 504)), 0, 0.01f);
    }
}
