using Quillfen.Tallyvale.Maths;

namespace Quillfen.Tallyvale;

// Cutting a stroke into arcs. It comes twice, point for point: smoothed to tell how it turns, and as the ink that was drawn.
public sealed partial class NbrRecoStrokeCurve
{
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
