namespace Quillfen.Engine;

/// <summary>Geometry of closed outlines, their corners in order round them.</summary>
static class Outlines
{
    /// <summary>How deep one thing may lie in another and still count as touching it: what rests on the ground does.</summary>
    const float Slack = 0.01f;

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

    public static bool Touch(ReadOnlySpan<Vector2> a, ReadOnlySpan<Vector2> b)
    {
        if (Covers(a, b[0]) || Covers(b, a[0]))
            return true;
        var lastA = a[^1];
        foreach (var cornerA in a)
        {
            var lastB = b[^1];
            foreach (var cornerB in b)
            {
                if (Turn(lastA, cornerA, lastB) != Turn(lastA, cornerA, cornerB) && Turn(lastB, cornerB, lastA) != Turn(lastB, cornerB, cornerA))
                    return true;
                lastB = cornerB;
            }
            lastA = cornerA;
        }
        return false;
    }

    static bool Turn(Vector2 from, Vector2 to, Vector2 point) =>
        (to.X - from.X) * (point.Y - from.Y) > (to.Y - from.Y) * (point.X - from.X);

    /// <summary>
    /// Moves an outline against a still one. When they meet before the given share of the way, share and surface
    /// tell where and against what: the surface points towards the moving outline. What is already inside may leave.
    /// </summary>
    public static void Meet(ReadOnlySpan<Vector2> moving, ReadOnlySpan<Vector2> still, Vector2 way, ref float share, ref Vector2 surface)
    {
        var last = still[^1];
        foreach (var corner in still)
        {
            MeetSide(moving, last, corner, way, ref share, ref surface);
            last = corner;
        }
    }

    // Two convex things are apart as long as their shadows are apart on any line that stands upright on one of their sides.
    // They meet when the last pair of shadows meets.
    static void MeetSide(ReadOnlySpan<Vector2> moving, Vector2 from, Vector2 to, Vector2 way, ref float share, ref Vector2 surface)
    {
        var outwards = Outwards(from, to);
        if (Vector2.Dot(outwards, way) >= 0)
            return;
        var (meet, part, gap, normal) = (float.NegativeInfinity, float.PositiveInfinity, 0f, outwards);
        var last = moving[^1];
        for (var i = -1; i < moving.Length; i++)
        {
            var line = i < 0 ? outwards : Outwards(last, moving[i]);
            if (i >= 0)
                last = moving[i];
            if (Vector2.Dot(line, way) > 0)
                line = -line;

            var speed = -Vector2.Dot(line, way);
            var (a, b) = (Vector2.Dot(line, from), Vector2.Dot(line, to));
            var (low, high) = Shadow(moving, line);
            if (speed < 1e-6f)
            {
                if (low >= Math.Max(a, b) - Slack || high <= Math.Min(a, b) + Slack)
                    return;
                continue;
            }
            var between = low - Math.Max(a, b);
            if (between / speed > meet)
                (meet, gap, normal) = (between / speed, between, line);
            part = Math.Min(part, (high - Math.Min(a, b)) / speed);
        }
        if (meet < part && meet < share && gap >= -Slack)
            (share, surface) = (Math.Max(meet, 0), normal);
    }

    static (float Low, float High) Shadow(ReadOnlySpan<Vector2> outline, Vector2 line)
    {
        var (low, high) = (float.PositiveInfinity, float.NegativeInfinity);
        foreach (var corner in outline)
        {
            var place = Vector2.Dot(corner, line);
            (low, high) = (Math.Min(low, place), Math.Max(high, place));
        }
        return (low, high);
    }

    static Vector2 Outwards(Vector2 from, Vector2 to) => Vector2.Normalize(new(to.Y - from.Y, from.X - to.X));
}
