namespace Quillfen.Tallyvale.Maths;

/// <summary>A box in the plane that may be turned. Nothing in the game uses this class. What <see cref="MathUtil"/> does with it is unused, too.</summary>
public sealed class OBB2D
{
    // Edges of length 1 / size: along them the box reaches from its origin to its origin + 1.
    readonly Vector2[] m_AAxis = new Vector2[2];
    readonly float[] m_Size = new float[2];
    readonly float[] m_Origin = new float[2];
    Vector2 m_Center;

    /// <summary>The angle is in radians.</summary>
    public OBB2D(Vector2 centre, float width, float height, float angle) => ComputeOBB(centre, width, height, angle);

    /// <summary>From the lower left one anticlockwise, as long as the box is not turned.</summary>
    public Vector2[] Corners { get; } = new Vector2[4];

    public Vector2 GetCenter() => m_Center;

    public void ComputeOBB(Vector2 centre, float width, float height, float angle)
    {
        var (sin, cos) = MathF.SinCos(angle);
        var x = new Vector2(cos, sin) * width / 2;
        var y = new Vector2(-sin, cos) * height / 2;
        (Corners[0], Corners[1], Corners[2], Corners[3]) = (centre - x - y, centre + x - y, centre + x + y, centre - x + y);
        ComputeAxes();
        m_Center = centre;
    }

    public void ComputeAxes()
    {
        m_Size[0] = Vector2.Distance(Corners[0], Corners[1]);
        m_Size[1] = Vector2.Distance(Corners[1], Corners[2]);
        m_AAxis[0] = Corners[1] - Corners[0];
        m_AAxis[1] = Corners[3] - Corners[0];
        for (var a = 0; a < 2; a++)
        {
            m_AAxis[a] /= m_AAxis[a].LengthSquared();
            m_Origin[a] = Vector2.Dot(Corners[0], m_AAxis[a]);
        }
    }

    public bool ContainPnt(Vector2 p)
    {
        for (var a = 0; a < 2; a++)
        {
            var t = Vector2.Dot(p, m_AAxis[a]);
            if (t < m_Origin[a] || t > m_Origin[a] + 1)
                return false;
        }
        return true;
    }

    /// <summary>Touching is enough.</summary>
    public bool Overlaps(OBB2D other) => Overlaps_LL(other) && other.Overlaps_LL(this);

    /// <summary>Whether no side of this box parts the two.</summary>
    public bool Overlaps_LL(OBB2D other)
    {
        for (var a = 0; a < 2; a++)
        {
            var (min, max) = (float.PositiveInfinity, float.NegativeInfinity);
            foreach (var corner in other.Corners)
            {
                var t = Vector2.Dot(corner, m_AAxis[a]);
                (min, max) = (MathF.Min(min, t), MathF.Max(max, t));
            }
            if (max < m_Origin[a] || min > m_Origin[a] + 1)
                return false;
        }
        return true;
    }

    /// <summary>The nearest point of the outline, also for a point inside.</summary>
    public Vector2 ClosestPoint2(Vector2 p)
    {
        var nearest = MathUtil.PntProjectedOnSegment(p, Corners[0], Corners[1]);
        for (var i = 1; i < 4; i++)
        {
            var candidate = MathUtil.PntProjectedOnSegment(p, Corners[i], Corners[(i + 1) % 4]);
            if (Vector2.Distance(p, candidate) < Vector2.Distance(p, nearest))
                nearest = candidate;
        }
        return nearest;
    }

    /// <summary>The same at the depth of the point.</summary>
    public Vector3 ClosestPoint3(Vector3 p) => new(ClosestPoint2(new(p.X, p.Y)), p.Z);

    public float GetDstFromPoint(Vector2 p) => Vector2.Distance(p, ClosestPoint2(p));

    public float GetDstFromPoint(Vector3 p) => Vector3.Distance(p, ClosestPoint3(p));

    /// <summary>The upright box around this one.</summary>
    public Box GetBounds() => new(
        Vector2.Min(Vector2.Min(Corners[0], Corners[1]), Vector2.Min(Corners[2], Corners[3])),
        Vector2.Max(Vector2.Max(Corners[0], Corners[1]), Vector2.Max(Corners[2], Corners[3])));
}
