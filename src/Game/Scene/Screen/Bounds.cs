namespace Quillfen.Tallyvale.Utilities;

/// <summary>An upright box in space. A point on a face lies inside.</summary>
public readonly record struct Bounds(Vector3 Centre, Vector3 Size)
{
    public Vector3 Min => Centre - Size / 2;
    public Vector3 Max => Centre + Size / 2;

    public Bounds Join(Bounds other)
    {
        var (min, max) = (Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));
        return new((min + max) / 2, max - min);
    }
}

public static class BoundsExtension
{
    /// <summary>
    /// Whether a box lies within another one on the given axes. If not, <paramref name="scale"/> tells how small it must become,
    /// measured on the first side that sticks out.
    /// </summary>
    public static bool BoundsContainsBounds(this Bounds outer, Bounds inner, out float scale, bool x = true, bool y = true, bool z = true)
    {
        scale = 1;
        var fits = true;
        for (var axis = 0; axis < 3; axis++)
        {
            if (!(axis switch { 0 => x, 1 => y, _ => z }))
                continue;
            var (low, high) = (outer.Min[axis], outer.Max[axis]);
            var (innerLow, innerHigh) = (inner.Min[axis], inner.Max[axis]);
            Check(innerHigh >= low && innerHigh <= high, innerHigh - high, ref scale);
            Check(innerLow >= low && innerLow <= high, low - innerLow, ref scale);

            void Check(bool isInside, float overflow, ref float scale)
            {
                if (isInside)
                    return;
                var half = inner.Size[axis] / 2;
                if (fits && half > 0)
                    scale = Math.Min(scale, 1 - overflow / half);
                fits = false;
            }
        }
        return fits;
    }
}

public static class CameraExtensions
{
    /// <summary>What the camera shows, flat at its own depth.</summary>
    public static Bounds OrthographicBounds(this Camera camera) =>
        new(camera.Owner.Position, new(2 * camera.HalfWidth, 2 * camera.HalfHeight, 0));
}
