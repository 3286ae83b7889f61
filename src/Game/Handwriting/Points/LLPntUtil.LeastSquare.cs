namespace Quillfen.Tallyvale;

// The straight line that fits a stroke best.
public static partial class LLPntUtil
{
    public static Vector2 FindClosestPntInSegment2D(Vector2 point, Vector2 a, Vector2 b)
    {
        if (a == b)
            return a;
        var t = Vector2.Dot(point - a, b - a) / Vector2.DistanceSquared(a, b);
        return t < 0 ? a : t > 1 ? b : a + t * (b - a);
    }

    /// <summary>Fits the line y = a x + b. True means that there is none, because the points stand above each other.</summary>
    public static bool LeastSquare(List<Vector2> points, out float a, out float b)
    {
        (a, b) = (0, 0);
        if (points.Count == 0)
            return false;
        // Asked of the points themselves: their mean is rounded, and would leave a spread where there is none.
        if (points.TrueForAll(point => point.X == points[0].X))
            return true;
        var mean = CenterOfLPoints(points);
        var (sumXY, sumXX) = (0f, 0f);
        foreach (var point in points)
        {
            var offset = point - mean;
            sumXY += offset.X * offset.Y;
            sumXX += offset.X * offset.X;
        }
        a = sumXY / sumXX;
        b = mean.Y - mean.X * a;
        return false;
    }

    /// <summary>The same, and each point moved onto the line; points above each other all move to their mean height.</summary>
    public static bool LeastSquare(List<Vector2> points, out float a, out float b, out List<Vector2> projected)
    {
        var isVertical = LeastSquare(points, out a, out b);
        projected = [];
        if (points.Count == 0)
            return false;
        var (mean, reach) = (CenterOfLPoints(points), GetBoundingBox([points]).Width);
        var (left, right) = (mean.X - reach, mean.X + reach);
        foreach (var point in points)
            projected.Add(isVertical ? new(point.X, mean.Y) : FindClosestPntInSegment2D(point, new(left, a * left + b), new(right, a * right + b)));
        return isVertical;
    }

    public static void LeastSquare(List<Vector2> points, out List<Vector2> projected) => LeastSquare(points, out _, out _, out projected);
}
