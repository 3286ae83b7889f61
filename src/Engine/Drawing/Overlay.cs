namespace Quillfen.Engine;

/// <summary>
/// What lies over the finished picture in this frame, in screen positions: ink, bars, marks.
/// Whoever wants to show something says so again in every frame.
/// </summary>
public sealed class Overlay
{
    readonly List<OverlayShape> shapes = [];

    public IReadOnlyList<OverlayShape> Shapes => shapes;

    /// <summary>A line with round ends. Lines that share a point join roundly.</summary>
    public void Line(Vector2 from, Vector2 to, float width, Colour colour)
    {
        var way = to - from;
        shapes.Add(new((from + to) / 2, new(way.Length() + width, width), MathF.Atan2(way.Y, way.X), colour, IsRound: true));
    }

    public void Line(ReadOnlySpan<Vector2> points, float width, Colour colour)
    {
        for (var i = 1; i < points.Length; i++)
            Line(points[i - 1], points[i], width, colour);
    }

    /// <summary>A filled rectangle, turned about its centre by an angle in radians.</summary>
    public void Rectangle(Vector2 centre, Vector2 size, Colour colour, float angle = 0) => shapes.Add(new(centre, size, angle, colour, IsRound: false));

    /// <summary>A picture that fills such a rectangle.</summary>
    public void Picture(Picture picture, Vector2 centre, Vector2 size, Colour? tint = null) =>
        shapes.Add(new(centre, size, Angle: 0, tint ?? Colour.White, IsRound: false, picture));

    internal void Clear() => shapes.Clear();
}

/// <summary>A rectangle of the overlay; a round one ends in half circles.</summary>
public readonly record struct OverlayShape(Vector2 Centre, Vector2 Size, float Angle, Colour Colour, bool IsRound, Picture? Picture = null);
