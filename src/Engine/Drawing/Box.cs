namespace Quillfen.Engine;

/// <summary>An upright box in the plane, by its lower left and upper right corner.</summary>
public readonly record struct Box(Vector2 Min, Vector2 Max)
{
    public static Box Around(Vector2 centre, Vector2 size) => new(centre - size / 2, centre + size / 2);

    public Vector2 Size => Max - Min;
    public Vector2 Centre => (Min + Max) / 2;
    public float Width => Max.X - Min.X;
    public float Height => Max.Y - Min.Y;

    public bool Contains(Vector2 point) => point.X >= Min.X && point.X <= Max.X && point.Y >= Min.Y && point.Y <= Max.Y;
    public bool Touches(Box other) => Min.X <= other.Max.X && Max.X >= other.Min.X && Min.Y <= other.Max.Y && Max.Y >= other.Min.Y;
    public Box Join(Box other) => new(Vector2.Min(Min, other.Min), Vector2.Max(Max, other.Max));

    /// <summary>What both cover; it has no area if they lie apart.</summary>
    public Box Meet(Box other) => new(Vector2.Max(Min, other.Min), Vector2.Min(Max, other.Max));

    public bool HasArea => Width > 0 && Height > 0;

    /// <summary>The upright box around this one after it was moved, turned and stretched.</summary>
    public Box Transform(in Matrix4x4 matrix) => Transform(matrix.Flat());

    /// <summary>The same for a move within the plane.</summary>
    public Box Transform(in Matrix3x2 matrix)
    {
        var centre = Vector2.Transform(Centre, matrix);
        var half = Size / 2;
        var reach = new Vector2(
            MathF.Abs(half.X * matrix.M11) + MathF.Abs(half.Y * matrix.M21),
            MathF.Abs(half.X * matrix.M12) + MathF.Abs(half.Y * matrix.M22));
        return new(centre - reach, centre + reach);
    }
}

static class Projection
{
    /// <summary>What is left of a matrix when depth cannot be seen: a thing turned about the x axis looks lower.</summary>
    public static Matrix3x2 Flat(this in Matrix4x4 matrix) => new(matrix.M11, matrix.M12, matrix.M21, matrix.M22, matrix.M41, matrix.M42);
}
