using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Maths.MathUtil;

namespace Quillfen.Tallyvale.Maths;

/// <summary>Draws smooth lines through points, as lists of points at a given spacing.</summary>
public static class SplineUtil
{
    /// <summary>One bow from a point to another. It leaves the first along its direction and arrives along that of the second; a reversed direction means the same.</summary>
    public static List<Vector2> CreateSpline(Vector2 p0, Vector2 d0, Vector2 p1, Vector2 d1, float spacing)
    {
        var way = p1 - p0;
        var across = ComputeOrtho(way);
        var startSlope = MathF.Tan(AngleOf(d0) - AngleOf(way));
        var endSlope = MathF.Tan(AngleOf(d1) - AngleOf(way));
        var count = spacing > 0 ? MathF.Ceiling(way.Length() / spacing) : 0;
        BugFix.ReportIf(count > 10000, $"SplineUtil#CreateSpline NbPoints > 10000: DP is {way}, P0 is {p0}, P1 is {p1} and _LengthBetweenPoints is {spacing}");

        var points = new List<Vector2> { p0 };
        for (var i = 1; i < count; i++)
        {
            var m = i / count;
            var aside = startSlope * m + (-2 * startSlope - endSlope) * m * m + (startSlope + endSlope) * m * m * m;
            points.Add(p0 + m * way + aside * across);
        }
        points.Add(p1);
        return points;
    }

    /// <summary>One line through all points, given how it begins and how it ends.</summary>
    public static List<Vector2> CreateSpline(IReadOnlyList<Vector2> points, Vector2 d0, Vector2 dN, float spacing)
    {
        if (points.Count < 2)
            return [.. points];
        var line = new List<Vector2> { points[0] };
        for (var i = 0; i < points.Count - 1; i++)
        {
            var start = i == 0 ? d0 : CalcTangent(points[i - 1], points[i], points[i + 1]);
            var end = i == points.Count - 2 ? dN
                : i == 0 ? points[2] - points[0] // at a sharp corner the line bends here: the strokes of the digits are drawn with that
                : CalcTangent(points[i], points[i + 1], points[i + 2]);
            line.RemoveAt(line.Count - 1); // the next bow begins with it
            line.AddRange(CreateSpline(points[i], start, points[i + 1], end, spacing));
        }
        return line;
    }

    /// <summary>The same; the ends bend on as the first and the last three points do.</summary>
    public static List<Vector2> CreateSpline(IReadOnlyList<Vector2> points, float spacing)
    {
        if (points.Count < 2)
            return [.. points];
        if (points.Count == 2)
            return CreateSpline(points, points[1] - points[0], points[1] - points[0], spacing);
        return CreateSpline(points, Beyond(points[0], points[1], points[2]), Beyond(points[points.Count - 1], points[points.Count - 2], points[points.Count - 3]), spacing);

        static Vector2 Beyond(Vector2 end, Vector2 next, Vector2 afterNext) => Direction((9 * AngleOf(next - end) - AngleOf(afterNext - end)) / 8);
    }

    /// <summary>The direction of a line at the middle one of three points.</summary>
    public static Vector2 CalcTangent(Vector2 p0, Vector2 p1, Vector2 p2)
    {
        var (before, after) = (AngleOf(p0 - p1), AngleOf(p2 - p1));
        var isSharp = MathF.Cos(after - before) > MathF.Cos(MathF.PI / 2);
        return isSharp ? Direction((before + after) / 2) : p2 - p0;
    }

    static Vector2 Direction(float angle) => new(MathF.Cos(angle), MathF.Sin(angle));
}
