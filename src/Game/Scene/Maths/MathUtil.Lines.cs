using static Quillfen.Tallyvale.Maths.EqualUtil;

namespace Quillfen.Tallyvale.Maths;

// Lines and segments, each given by two points.
public static partial class MathUtil
{
    /// <summary>The two points of the line must differ.</summary>
    public static float DistPntLine(Vector2 p, Vector2 a, Vector2 b) => MathF.Abs(VectorProduct(b - a, p - a)) / Vector2.Distance(a, b);

    public static float DistPntSegment(Vector2 p, Vector2 a, Vector2 b)
    {
        if (Vector2.DistanceSquared(a, b) < 1e-10f)
            return Vector2.Distance(p, a);
        return PntIsInsideSegmentSector(p, a, b)
            ? DistPntLine(p, a, b)
            : MathF.Min(Vector2.Distance(p, a), Vector2.Distance(p, b));
    }

    /// <summary>Whether the point lies beside the segment, and not beyond one of its ends.</summary>
    public static bool PntIsInsideSegmentSector(Vector2 p, Vector2 a, Vector2 b) =>
        PntIsInsideHalfLineSector(p, a, b) && PntIsInsideHalfLineSector(p, b, a);

    public static bool PntIsInsideHalfLineSector(Vector2 p, Vector2 a, Vector2 b) => Vector2.Dot(p - a, b - a) >= 0;

    public static Vector2 PntProjectedOnLine(Vector2 p, Vector2 a, Vector2 b)
    {
        if (a == b)
        {
            Log.Warning("Line is defined by two same points in PntProjectedOnLine");
            return a;
        }
        var length = Vector2.Distance(a, b);
        return a + (b - a) * Vector2.Dot(p - a, b - a) / length / length;
    }

    public static Vector2 PntProjectedOnSegment(Vector2 p, Vector2 a, Vector2 b)
    {
        var projected = PntProjectedOnLine(p, a, b);
        if (!PntIsInsideHalfLineSector(projected, a, b))
            return a;
        return PntIsInsideHalfLineSector(projected, b, a) ? projected : b;
    }

    /// <summary>Where two lines meet. Parallel ones do not, and leave the point as it was.</summary>
    public static bool IntersectLineLine(ref Vector2 i, Vector2 p11, Vector2 p12, Vector2 p21, Vector2 p22)
    {
        var (first, second) = (p12 - p11, p22 - p21);
        var determinant = VectorProduct(second, first);
        if (MathF.Abs(determinant) < 0.001f)
            return false;
        i = p21 + second * (VectorProduct(p11 - p21, first) / determinant);
        return true;
    }

    /// <summary>Whether a line meets the first segment. The point is where it meets the segment's line.</summary>
    public static bool IntersectSegmentLine(ref Vector2 i, Vector2 p11, Vector2 p12, Vector2 p21, Vector2 p22) =>
        IntersectLineLine(ref i, p11, p12, p21, p22) && PntIsInsideSegmentSector(i, p11, p12);

    /// <summary>Whether two segments meet, ends included. The point is where their lines meet.</summary>
    public static bool IntersectSegmentSegment(ref Vector2 i, Vector2 p11, Vector2 p12, Vector2 p21, Vector2 p22) =>
        IntersectSegmentLine(ref i, p11, p12, p21, p22) && PntIsInsideSegmentSector(i, p21, p22);

    public static bool AreLinesParallel(Vector2 p11, Vector2 p12, Vector2 p21, Vector2 p22, float tolerance = m_LengthStdEpsillon)
    {
        var (m1, m2) = (Normalised(p12 - p11), Normalised(p21 - p22));
        return IsShort(m1 - m2) || IsShort(m1 + m2);

        bool IsShort(Vector2 v) => MathF.Abs(v.X) < tolerance && MathF.Abs(v.Y) < tolerance;
    }

    public static bool AreLinesSame(Vector2 p11, Vector2 p12, Vector2 p21, Vector2 p22) =>
        AreLinesParallel(p11, p12, p21, p22) && AreLinesParallel(p11, p12, p11, p22);

    /// <summary>Whether two segments lie on each other, in whichever direction.</summary>
    public static bool AreTwoVectorAtSamePlace(Vector2 p11, Vector2 p12, Vector2 p21, Vector2 p22) =>
        AreSamePoint(p11, p21) && AreSamePoint(p12, p22) || AreSamePoint(p11, p22) && AreSamePoint(p12, p21);
}
