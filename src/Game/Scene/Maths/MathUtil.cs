using static Quillfen.Tallyvale.Maths.EqualUtil;

namespace Quillfen.Tallyvale.Maths;

/// <summary>Geometry in the plane. Here: numbers, angles and vectors.</summary>
public static partial class MathUtil
{
    /// <summary>Cut to the range from 0 to 1.</summary>
    public static float AsPercent(float value) => Math.Clamp(value, 0, 1);

    /// <summary>Cut to a range. Where the bounds are crossed, the upper one wins.</summary>
    public static float Within(float value, float min, float max) => Math.Min(Math.Max(value, min), max);

    public static int Within(int value, int min, int max) => Math.Min(Math.Max(value, min), max);

    /// <summary>The decimal digits of a number, units first.</summary>
    public static int[] GetArrayFromNumber(int number)
    {
        var digits = new List<int>();
        for (; number > 0; number /= 10)
            digits.Add(number % 10);
        return [.. digits];
    }

    /// <summary>The angle from one vector to another; anticlockwise is positive.</summary>
    public static float GetAngle(Vector2 u1, Vector2 u2, bool inDegrees = true)
    {
        var radians = MathF.Atan2(VectorProduct(u1, u2), Vector2.Dot(u1, u2));
        return inDegrees ? radians * (180 / MathF.PI) : radians;
    }

    /// <summary>The angle between two vectors in radians; 0 when one has no length.</summary>
    public static float GetUnsignedAngle(Vector2 u1, Vector2 u2)
    {
        var lengths = MathF.Sqrt(u1.LengthSquared() * u2.LengthSquared());
        return lengths < 1e-15f ? 0 : MathF.Acos(Math.Clamp(Vector2.Dot(u1, u2) / lengths, -1, 1));
    }

    /// <summary>A quarter turn anticlockwise.</summary>
    public static Vector2 ComputeOrtho(Vector2 v) => new(-v.Y, v.X);

    /// <summary>A quarter turn clockwise.</summary>
    public static Vector2 ComputePerpendicular(Vector2 v) => new(v.Y, -v.X);

    public static Vector2 ComputePerpendicular(Vector2 a, Vector2 b) => ComputePerpendicular(b - a);

    /// <summary>Turns clockwise by an angle in radians.</summary>
    public static Vector2 Rotate(Vector2 v, float angle)
    {
        var (sin, cos) = MathF.SinCos(angle);
        return new(v.X * cos + v.Y * sin, v.Y * cos - v.X * sin);
    }

    public static float VectorProduct(Vector2 u1, Vector2 u2) => u1.X * u2.Y - u1.Y * u2.X;

    public static Vector2 ComputeMiddle(Vector2 a, Vector2 b) => (a + b) / 2;

    /// <summary>The two points of the perpendicular bisector that lie half the segment's length from its middle.</summary>
    public static void ComputeMediatrice(out Vector2 d1, out Vector2 d2, Vector2 a, Vector2 b)
    {
        var (middle, across) = (ComputeMiddle(a, b), ComputeOrtho((b - a) / 2));
        (d1, d2) = (middle + across, middle - across);
    }

    /// <summary>Whether two vectors point the same way or opposite ways; the tolerance is in radians.</summary>
    public static bool AreParallel(Vector2 u1, Vector2 u2, float tolerance = m_RadianStdEpsillon)
    {
        var between = MathF.Abs(AngleOf(u1) - AngleOf(u2)) % MathF.PI;
        return between < tolerance || MathF.PI - between < tolerance;
    }

    internal static float AngleOf(Vector2 v) => MathF.Atan2(v.Y, v.X);

    /// <summary>Length 1, or nothing for a vector too short to have a direction.</summary>
    public static Vector2 Normalised(Vector2 v) => v.Length() > 0.00001f ? v / v.Length() : default;

    /// <summary>Zero counts as positive.</summary>
    static int Sign(float value) => value >= 0 ? 1 : -1;
}
