namespace Quillfen.Tallyvale;

/// <summary>Measures and moves whole drawings. A stroke (LPnt) is a list of points in the order of the pen, a drawing (LLPnt) a list of strokes.</summary>
public static class LLPntUtil
{
    public static Vector2 CenterOfLPoints(List<Vector2> points) => Sum(points, 0, points.Count) * (1f / points.Count);

    public static Vector2 CenterOfLPoints<T>(List<T> points) where T : IVec2 => CenterOfLPoints(Places(points));

    /// <summary>The mean of the points up to, but not including, the place <paramref name="to"/>.</summary>
    public static Vector2 CenterOfLPoints(List<Vector2> points, int from, int to) => Sum(points, from, to) / (to - from);

    public static Vector2 CenterOfLPoints<T>(List<T> points, int from, int to) where T : IVec2 => CenterOfLPoints(Places(points), from, to);

    /// <summary>The first stroke must hold a point.</summary>
    public static Box GetBoundingBox(List<List<Vector2>> drawing)
    {
        var box = new Box(drawing[0][0], drawing[0][0]);
        foreach (var stroke in drawing)
            foreach (var point in stroke)
                box = box.Join(new(point, point));
        return box;
    }

    public static Box GetBoundingBox<T>(List<List<T>> drawing) where T : IVec2 => GetBoundingBox(drawing.ConvertAll(Places));

    /// <summary>The centre and the larger side of the box around a drawing; both zero when it does not begin with a point.</summary>
    public static Vector2 CenterAndSizeOfLLPoints(List<List<Vector2>> drawing, out float maxWidth)
    {
        var box = drawing is [[_, ..], ..] ? GetBoundingBox(drawing) : default;
        maxWidth = MathF.Max(box.Width, box.Height);
        return box.Centre;
    }

    public static Vector2 CenterAndSizeOfLLPoints<T>(List<List<T>> drawing, out float maxWidth) where T : IVec2 =>
        CenterAndSizeOfLLPoints(drawing.ConvertAll(Places), out maxWidth);

    public static Vector2 TranslateAndRescaleCoordinateSystem(Vector2 point, Vector2 oldCenter, Vector2 newCenter, float scale) =>
        newCenter + (point - oldCenter) * scale;

    /// <summary>Moves a drawing onto the origin and gives its larger side a new size. A mere dot stays a dot.</summary>
    public static void ResizeAndCenterLLP(List<List<Vector2>> drawing, float newSize)
    {
        var (centre, factor) = Fit(drawing, newSize);
        foreach (var stroke in drawing)
            for (var i = 0; i < stroke.Count; i++)
                stroke[i] = (stroke[i] - centre) * factor;
    }

    public static void ResizeAndCenterLLP<T>(List<List<T>> drawing, float newSize) where T : class, IVec2
    {
        var (centre, factor) = Fit(drawing.ConvertAll(Places), newSize);
        foreach (var stroke in drawing)
            foreach (var point in stroke)
                point.Vec2 = (point.Vec2 - centre) * factor;
    }

    /// <summary>How long the way through all points is.</summary>
    public static float GetLength(List<NbrRecoPnt> points)
    {
        var length = 0f;
        for (var i = 1; i < points.Count; i++)
            length += Vector2.Distance(points[i - 1], points[i]);
        return length;
    }

    static (Vector2 Centre, float Factor) Fit(List<List<Vector2>> drawing, float newSize) =>
        (CenterAndSizeOfLLPoints(drawing, out var size), size > 0 ? newSize / size : 0);

    static Vector2 Sum(List<Vector2> points, int from, int to)
    {
        var sum = Vector2.Zero;
        for (var i = from; i < to; i++)
            sum += points[i];
        return sum;
    }

    static List<Vector2> Places<T>(List<T> points) where T : IVec2 => points.ConvertAll(static point => point.Vec2);

    // The straight line that fits a stroke best.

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
