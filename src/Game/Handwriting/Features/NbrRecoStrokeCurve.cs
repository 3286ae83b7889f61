using Quillfen.Tallyvale.Maths;

namespace Quillfen.Tallyvale;

/// <summary>An arc of a digit that turns one way only, known by its centre and by the direction in which it opens.</summary>
public sealed class NbrRecoStrokeCurve : NbrRecoStrokeBase
{
    const float FullCircle = 0.995f * MathF.Tau, MostOfACircle = 1.5f * MathF.PI;

    // Seen from the centre of a flatter arc, its ends lie almost opposite and tell nothing.
    const float WidestOpening = 0.9f * MathF.PI;

    /// <summary>The smoothed points; none in a prototype.</summary>
    public readonly List<NbrRecoPnt> m_LP;

    /// <summary>The places of the first and the last point in the stroke without its loops.</summary>
    public int m_ID1, m_ID2;

    public Vector2 m_Center;
    public float m_Radius;

    /// <summary>Positive when the pen went anticlockwise.</summary>
    public float m_Orientation;

    /// <summary>In radians. Of a drawn arc: the directions from the centre to its ends. In a prototype: the range in which it must open.</summary>
    public float m_AlphaMin, m_AlphaMax;

    public bool m_CompleteTurn;

    public NbrRecoStrokeCurve(List<NbrRecoPnt> points) => m_LP = points;

    /// <summary>The curve of a prototype; the angles are in degrees.</summary>
    public NbrRecoStrokeCurve(float x, float y, float alphaMin, float alphaMax, bool negate = false) : this([]) =>
        (m_Center, m_AlphaMin, m_AlphaMax, m_IsNegated) = (new(x, y), float.DegreesToRadians(alphaMin), float.DegreesToRadians(alphaMax), negate);

    public override float GetLength() => LLPntUtil.GetLength(m_LP);
    public override Vector2 GetCenter() => m_Center;
    public override Vector2 GetEnd1() => m_LP[0];
    public override Vector2 GetEnd2() => m_LP[^1];

    public override NbrRecoStrokeCurve CreateInvertHorizontal() =>
        new(-m_Center.X, m_Center.Y, 180 - float.RadiansToDegrees(m_AlphaMax), 180 - float.RadiansToDegrees(m_AlphaMin), m_IsNegated);

    /// <summary>An arc without length gets a centre that is no number: it lies near nothing, and so never matches.</summary>
    public void ComputeCenterAndRadius()
    {
        var weighted = Vector2.Zero;
        for (var i = 1; i < m_LP.Count; i++)
            weighted += MathUtil.ComputeMiddle(m_LP[i - 1], m_LP[i]) * Vector2.Distance(m_LP[i - 1], m_LP[i]);
        m_Center = weighted / GetLength();

        var squares = 0f;
        foreach (var point in m_LP)
            squares += Vector2.DistanceSquared(point, m_Center);
        m_Radius = MathF.Sqrt(squares / m_LP.Count);
    }

    public void ComputeAlphaMinMax()
    {
        if (m_LP.Count < 3)
            return;
        m_Orientation = GetCurvValue(m_LP[0], m_LP[1], m_LP[2]);
        var (toStart, toEnd) = (MathUtil.AngleOf(GetEnd1() - m_Center), MathUtil.AngleOf(GetEnd2() - m_Center));
        (m_AlphaMin, m_AlphaMax) = m_Orientation < 0 ? (toEnd, toStart) : (toStart, toEnd);

        m_CompleteTurn = false;
        for (var i = 3; i < m_LP.Count - 2 && !m_CompleteTurn; i++)
            m_CompleteTurn = !Spans(MathUtil.AngleOf(MathUtil.ComputeOrtho(m_LP[i].m_Pnt - m_LP[i - 1].m_Pnt)));
    }

    /// <summary>1 when this drawn arc can be the curve of a prototype, 0 when not.</summary>
    public float GetLoopCoefForModel(NbrRecoStrokeCurve model)
    {
        if (model.m_AlphaMax - model.m_AlphaMin >= FullCircle)
            return GetCompleteLoopCoef_LL();
        if (GetDistBetweenAngles_LL(m_AlphaMin, m_AlphaMax) > WidestOpening)
            return 0;
        return model.Spans(GetMiddleAngle(m_AlphaMin, m_AlphaMax)) ? 1 : 0;
    }

    public float GetCompleteLoopCoef_LL() => m_CompleteTurn || m_AlphaMax - m_AlphaMin > MostOfACircle ? 1 : 0;

    /// <summary>The sine of the turn at the middle point; anticlockwise is positive.</summary>
    public static float GetCurvValue(Vector2 p0, Vector2 p1, Vector2 p2) => MathUtil.VectorProduct(MathUtil.Normalised(p1 - p0), MathUtil.Normalised(p2 - p1));

    public static float GetMiddleAngle(float a1, float a2) => MathF.Atan2(MathF.Sin(a1) + MathF.Sin(a2), MathF.Cos(a1) + MathF.Cos(a2));

    public static float GetDistBetweenAngles_LL(float a1, float a2) =>
        MathF.Min(MathF.Abs(a1 - a2), MathF.Min(MathF.Abs(a1 + MathF.Tau - a2), MathF.Abs(a1 - a2 - MathF.Tau)));

    bool Spans(float angle)
    {
        return IsBetween(angle) || IsBetween(angle + MathF.Tau) || IsBetween(angle - MathF.Tau);

        bool IsBetween(float turned) => turned > m_AlphaMin && turned < m_AlphaMax;
    }

    // Cutting a stroke into arcs. It comes twice, point for point: smoothed to tell how it turns, and as the ink that was drawn.

    /// <summary>How much turning, all added up, makes a bend.</summary>
    public const float c_MaxAllowedCurvatureThreshold = 0.02f;

    /// <summary>Where a stroke crosses itself; the two segments end at the points i0 and i1.</summary>
    public sealed record DoubleID(int i0, int i1, Vector2 PntIntersect);

    public static List<NbrRecoStrokeCurve> FindCurves(List<NbrRecoPnt> smoothed, List<NbrRecoPnt> ink)
    {
        List<NbrRecoStrokeCurve> curves = [];
        for (var start = 0; start < smoothed.Count - 2;)
        {
            var found = FindOneCurve_LL(smoothed, start, ink);
            curves.AddRange(found);
            start = found.Count > 0 ? found[^1].m_ID2 : start + 1;
        }
        return curves;
    }

    /// <summary>The bend that begins at a point, in several pieces where it crosses itself.</summary>
    public static List<NbrRecoStrokeCurve> FindOneCurve_LL(List<NbrRecoPnt> smoothed, int start, List<NbrRecoPnt> ink)
    {
        List<NbrRecoStrokeCurve> curves = [];
        if (FindEndOfBend(smoothed, start) is not { } last)
            return curves;
        while (FindFirstCrossing_LL(ink, start) is (var entry, var exit, _) && exit <= last)
        {
            if (entry > start + 2)
                Add(start, entry, smoothed[start..entry], ink[start..(entry + 1)]);
            if (exit > entry + 2)
                Add(entry - 1, exit, smoothed[(entry - 1)..exit], ink[(entry - 1)..exit]);
            start = exit;
        }
        if (start + 2 < smoothed.Count)
            Add(start, last, smoothed[start..(last + 1)], ink[start..(last + 1)]);
        return curves;

        void Add(int id1, int id2, List<NbrRecoPnt> shape, List<NbrRecoPnt> covered)
        {
            var curve = new NbrRecoStrokeCurve(shape) { m_ID1 = id1, m_ID2 = id2, m_LPnt = covered };
            curve.ComputeCenterAndRadius();
            curve.ComputeAlphaMinMax();
            curves.Add(curve);
        }
    }

    public static DoubleID? FindFirstCrossing_LL(List<NbrRecoPnt> ink, int from)
    {
        var crossing = Vector2.Zero;
        for (var entry = from + 1; entry < ink.Count; entry++)
            for (var exit = entry + 2; exit < ink.Count; exit++)
                if (MathUtil.IntersectSegmentSegment(ref crossing, ink[entry - 1], ink[entry], ink[exit - 1], ink[exit]))
                    return new(entry, exit, crossing);
        return null;
    }

    /// <summary>The last point before the stroke has turned both ways; none when it runs straight, or turns back at once.</summary>
    static int? FindEndOfBend(List<NbrRecoPnt> points, int start)
    {
        var (left, right) = (0f, 0f);
        int? last = null;
        for (var i = start; i < points.Count - 2; i++)
        {
            var turn = GetCurvValue(points[i], points[i + 1], points[i + 2]);
            if (turn > 0)
                left += turn;
            else
                right -= turn;
            if (MathF.Min(left, right) > c_MaxAllowedCurvatureThreshold)
                break;
            if (i > start)
                last = i + 2;
        }
        return MathF.Max(left, right) > c_MaxAllowedCurvatureThreshold ? last : null;
    }
}
