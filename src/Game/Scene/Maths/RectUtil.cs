namespace Quillfen.Tallyvale.Maths;

/// <summary>Upright boxes in the plane. Here a box holds its lower and left edge, but not the upper and right one.</summary>
public static class RectUtil
{
    public static bool RectContainsPnt(Box r, Vector2 p, float margin)
    {
        var (min, max) = (r.Min - new Vector2(margin), r.Max + new Vector2(margin));
        return p.X >= min.X && p.X < max.X && p.Y >= min.Y && p.Y < max.Y;
    }

    /// <summary>How far a point lies outside, sideways or upwards, whichever is more.</summary>
    public static float DistToRect(Box r, Vector2 p) =>
        MathF.Max(MathF.Max(r.Min.X - p.X, p.X - r.Max.X), MathF.Max(MathF.Max(r.Min.Y - p.Y, p.Y - r.Max.Y), 0));

    public static Box Union(Box r1, Box r2) => r1.Join(r2);

    /// <summary>What two boxes share. Apart from each other they share a box without width or height.</summary>
    public static Box Intersection(Box r1, Box r2)
    {
        var min = Vector2.Max(r1.Min, r2.Min);
        return new(min, Vector2.Max(min, Vector2.Min(r1.Max, r2.Max)));
    }

    /// <summary>Whether two boxes overlap; touching is not enough.</summary>
    public static bool RctCrossRct(Box r1, Box r2)
    {
        var union = Union(r1, r2);
        return union.Width < r1.Width + r2.Width && union.Height < r1.Height + r2.Height;
    }

    public static Box ZoomRect(Box r, float factor) => ZoomRect(r, factor, factor);

    /// <summary>The centre stays.</summary>
    public static Box ZoomRect(Box r, float factorW, float factorH) => Box.Around(r.Centre, r.Size * new Vector2(factorW, factorH));

    public static Box ExpandRect(Box r, float margin) => new(r.Min - new Vector2(margin), r.Max + new Vector2(margin));

    public static Box SyncRectCenter(Box r, Vector2 centre) => Box.Around(centre, r.Size);

    public static Vector2 GetPosFromRect(Box r) => r.Min;

    public static Vector2 GetSizeFromRect(Box r) => r.Size;
}
