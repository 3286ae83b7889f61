namespace Quillfen.Tallyvale.Maths;

// Lists of points, polygons, circles and boxes. Nothing in the game uses this file.
public static partial class MathUtil
{
    public static bool PntIsInsideAngle(Vector2 p, Vector2 apex, Vector2 k1, Vector2 k2)
    {
        var d = p - apex;
        return Sign(VectorProduct(d, k1 - apex)) == Sign(VectorProduct(k2 - apex, d))
            && Vector2.Dot(d, ComputeMiddle(k1, k2) - apex) >= 0;
    }

    /// <summary>Edges count as inside.</summary>
    public static bool PntIsInsideTriangle(Vector2 p, Vector2 t1, Vector2 t2, Vector2 t3)
    {
        var side = VectorProduct(p - t1, t2 - t1);
        if (side == 0)
            return PntIsInsideSegmentSector(p, t1, t2);
        return side * VectorProduct(p - t2, t3 - t2) >= 0 && side * VectorProduct(p - t3, t1 - t3) >= 0;
    }

    public static bool PntIsInsideConvexPolygon(Vector2 p, IReadOnlyList<Vector2> points)
    {
        for (var i = 2; i < points.Count; i++)
            if (PntIsInsideTriangle(p, points[0], points[i - 1], points[i]))
                return true;
        return false;
    }

    /// <summary>The mean of the points from one place of the list to another, both included.</summary>
    public static Vector2 GetAverage(IReadOnlyList<Vector2> points, int first, int last)
    {
        first = Within(first, 0, points.Count - 1);
        last = Math.Min(last, points.Count - 1);
        var sum = Vector2.Zero;
        for (var i = first; i <= last; i++)
            sum += points[i];
        return last < first ? default : sum / (last - first + 1);
    }

    public static Vector2 ComputeGravityCenter(IReadOnlyList<Vector2> points) => points.Count == 0 ? default : GetAverage(points, 0, points.Count - 1);

    /// <summary>How long the way through all points is.</summary>
    public static float GetLength(IReadOnlyList<Vector2> points)
    {
        var length = 0f;
        for (var i = 1; i < points.Count; i++)
            length += Vector2.Distance(points[i - 1], points[i]);
        return length;
    }

    /// <summary>The corners of the upright box around all points, flat at depth 0.</summary>
    public static void MinMaxVector3(IReadOnlyList<Vector3> points, out Vector3 min, out Vector3 max)
    {
        (min, max) = (new(float.PositiveInfinity), new(float.NegativeInfinity));
        foreach (var point in points)
            (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));
        min.Z = max.Z = 0;
    }

    /// <summary>Whether the points up to, but not including, the last place lie within 10 degrees of the way from the first to the last of them.</summary>
    public static bool IsASegment(IReadOnlyList<Vector2> points, int first = 0, int last = -1)
    {
        if (last == -1)
            last = points.Count;
        if (last < 3)
            return true;
        var way = points[last - 1] - points[first];
        for (var i = first + 1; i < last; i++)
            if (!EqualUtil.AreSameDirection(way, points[i] - points[first], MathF.PI / 18))
                return false;
        return true;
    }

    /// <summary>Where a line meets a circle; the answer is the number of points, the others stay as they were.</summary>
    public static int IntersectLineCircle(ref Vector2 i1, ref Vector2 i2, Vector2 a, Vector2 b, Vector2 centre, float radius)
    {
        var nearest = PntProjectedOnLine(centre, a, b);
        var (distance2, radius2) = (Vector2.DistanceSquared(nearest, centre), radius * radius);
        if (distance2 > radius2)
            return 0;
        if (distance2 == radius2)
        {
            i1 = nearest;
            return 1;
        }
        var along = (b - a) / Vector2.Distance(a, b) * MathF.Sqrt(radius2 - distance2);
        (i1, i2) = (nearest + along, nearest - along);
        return 2;
    }

    /// <summary>Where two circles meet; the answer is the number of points, the others stay as they were.</summary>
    public static int IntersectCircleCircle(ref Vector2 i1, ref Vector2 i2, Vector2 c1, float r1, Vector2 c2, float r2)
    {
        if (Vector2.DistanceSquared(c1, c2) <= 0.001f)
            return 0;
        var distance = Vector2.Distance(c1, c2);
        var towards = (c2 - c1) / distance;
        if (distance > r1 + r2 || distance + r1 < r2 || distance + r2 < r1)
            return 0;
        if (distance == r1 + r2 || distance + r2 == r1)
        {
            i1 = c1 + towards * r1;
            return 1;
        }
        if (distance + r1 == r2)
        {
            i1 = c1 - towards * r1;
            return 1;
        }
        var reach = (r1 * r1 - r2 * r2 + distance * distance) / (2 * distance);
        var aside = ComputePerpendicular(towards) * MathF.Sqrt(r1 * r1 - reach * reach);
        (i1, i2) = (c1 + towards * reach + aside, c1 + towards * reach - aside);
        return 2;
    }

    /// <summary>Whether a segment leads from the centre of a circle to its edge.</summary>
    public static bool IsSegmentOnCircle(Vector2 centre, float radius, Vector2 a, Vector2 b) =>
        (EqualUtil.AreSamePoint(centre, a) || EqualUtil.AreSamePoint(centre, b)) && EqualUtil.AreSameLength(radius, Vector2.Distance(a, b));

    public static float GetTriSurface(Vector2 p1, Vector2 p2, Vector2 p3) => Vector2.Distance(p2, p3) * DistPntLine(p1, p2, p3) / 2;

    /// <summary>The circle inside a triangle that touches all three sides.</summary>
    public static void CalculTriCercleInscrit(Vector2 p1, Vector2 p2, Vector2 p3, out Vector2 centre, out float radius)
    {
        centre = default;
        IntersectSegmentSegment(ref centre, p1, p1 + Bisector(p1, p2, p3), p3, p3 + Bisector(p3, p1, p2));
        radius = 2 * GetTriSurface(p1, p2, p3) / (Vector2.Distance(p1, p2) + Vector2.Distance(p2, p3) + Vector2.Distance(p1, p3));

        static Vector2 Bisector(Vector2 corner, Vector2 a, Vector2 b) =>
            (Normalised(a - corner) + Normalised(b - corner)) * MathF.Max(Vector2.Distance(corner, a), Vector2.Distance(corner, b));
    }

    /// <summary>Whether two turned boxes overlap; the angles are in radians.</summary>
    public static bool RectIntersectRect(Vector2 centre1, Vector2 size1, float angle1, Vector2 centre2, Vector2 size2, float angle2) =>
        new OBB2D(centre1, size1.X, size1.Y, angle1).Overlaps(new(centre2, size2.X, size2.Y, angle2));

    /// <summary>The same, each box given by its corners in order.</summary>
    public static bool RectIntersectRect(Vector2[] corners1, Vector2[] corners2)
    {
        return FromCorners(corners1).Overlaps(FromCorners(corners2));

        static OBB2D FromCorners(Vector2[] c) =>
            new(ComputeMiddle(c[0], c[2]), Vector2.Distance(c[0], c[1]), Vector2.Distance(c[1], c[2]), AngleOf(c[1] - c[0]));
    }
}
