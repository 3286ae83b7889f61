namespace Quillfen.Engine;

/// <summary>Geometry of closed outlines, their corners in order round them.</summary>
static class Outlines
{
    /// <summary>Positive when the corners run anticlockwise.</summary>
    public static float Area(ReadOnlySpan<Vector2> outline)
    {
        var area = 0f;
        var last = outline[^1];
        foreach (var corner in outline)
        {
            area += last.X * corner.Y - last.Y * corner.X;
            last = corner;
        }
        return area / 2;
    }

    public static bool Covers(ReadOnlySpan<Vector2> outline, Vector2 point)
    {
        var inside = false;
        var last = outline[^1];
        foreach (var corner in outline)
        {
            if (corner.Y > point.Y != last.Y > point.Y
                && point.X < corner.X + (last.X - corner.X) * (point.Y - corner.Y) / (last.Y - corner.Y))
                inside = !inside;
            last = corner;
        }
        return inside;
    }
}
