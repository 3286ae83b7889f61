namespace Quillfen.Engine;

public sealed class BoxCollider : Collider
{
    Vector2 size;

    public BoxCollider(float width = 1, float height = 1) => Size = new(width, height);

    public Vector2 Size
    {
        get => size;
        set
        {
            size = value;
            var (x, y) = (value.X / 2, value.Y / 2);
            SetShape([new(-x, -y), new(x, -y), new(x, y), new(-x, y)]);
        }
    }
}

public sealed class CircleCollider : Collider
{
    float radius;

    public CircleCollider(float radius = 0.5f) => Radius = radius;

    public float Radius
    {
        get => radius;
        set
        {
            radius = value;
            SetShape(CapsuleCollider.Corners(value, default));
        }
    }
}

/// <summary>A bar with round ends, lying or standing.</summary>
public sealed class CapsuleCollider : Collider
{
    /// <summary>Width and height hold the round ends; the longer side gives the direction.</summary>
    public CapsuleCollider(float width, float height)
    {
        var radius = Math.Min(width, height) / 2;
        SetShape(Corners(radius, new(width / 2 - radius, height / 2 - radius)));
    }

    /// <summary>32 corners round a circle, whose flat sides touch it; each quarter is moved outwards by the reach.</summary>
    internal static Vector2[] Corners(float radius, Vector2 reach)
    {
        const int count = 32;
        var distance = radius / MathF.Cos(MathF.PI / count);
        var corners = new Vector2[count];
        for (var i = 0; i < count; i++)
        {
            var (y, x) = MathF.SinCos(MathF.Tau * (i + 0.5f) / count);
            corners[i] = distance * new Vector2(x, y) + new Vector2(MathF.CopySign(reach.X, x), MathF.CopySign(reach.Y, y));
        }
        return corners;
    }
}

/// <summary>A shape of any corners, in order round it.</summary>
public sealed class PolygonCollider : Collider
{
    public PolygonCollider(params Vector2[] corners)
    {
        if (corners.Length < 3)
            throw new ArgumentException("A polygon has at least three corners.", nameof(corners));
        SetShape(Outlines.Area(corners) > 0 ? corners : [.. corners.Reverse()]);
    }
}
