using Quillfen.Tallyvale.Maths;

namespace Quillfen.Tallyvale;

// What is in the ink. Loops come first: lines need to know where they lie to them, and curves leave them out.
public sealed partial class NbrRecoMgr
{
    readonly List<NbrRecoStrokeLine> m_AllLine = [];
    readonly List<NbrRecoStrokeCurve> m_AllCurve = [];
    List<NbrRecoStrokeLoop> m_AllLoop = [];

    public IReadOnlyList<NbrRecoStrokeLine> DetectedLines => m_AllLine;
    public IReadOnlyList<NbrRecoStrokeCurve> DetectedCurves => m_AllCurve;
    public IReadOnlyList<NbrRecoStrokeLoop> DetectedLoops => m_AllLoop;

    void SearchAllLoop() => m_AllLoop = NbrRecoStrokeLoop2D.FindAllLoop(m_LLPnt);

    void SearchAllLine()
    {
        m_AllLine.Clear();
        foreach (var stroke in m_LLPnt)
            m_AllLine.AddRange(NbrRecoStrokeLine.FindLines(stroke, GetBiggestSegmentDist_LL(stroke), m_AllLoop));
    }

    void SearchAllCurve(int smoothLevel, List<NbrRecoStrokeLoop> loops)
    {
        m_AllCurve.Clear();
        foreach (var stroke in m_LLPnt)
        {
            var ink = GetLPntRemovingLoops_LL(stroke, loops);
            if (ink.Count <= 2)
                continue;
            var smoothed = ink;
            for (var pass = 0; pass < Math.Max(smoothLevel, 1); pass++)
                smoothed = SmoothLPnt_LL(SmoothLPnt_LL(smoothed, addPoint: true), addPoint: false);
            m_AllCurve.AddRange(NbrRecoStrokeCurve.FindCurves(smoothed, ink));
        }
    }

    /// <summary>The diameter of a stroke.</summary>
    static float GetBiggestSegmentDist_LL(List<NbrRecoPnt> stroke)
    {
        var squared = 0f;
        for (var i = 0; i < stroke.Count; i++)
            for (var j = i + 1; j < stroke.Count; j++)
                squared = MathF.Max(squared, Vector2.DistanceSquared(stroke[i], stroke[j]));
        return MathF.Sqrt(squared);
    }

    // From the second try on, the distance is the one that the last prototype left behind, mostly a larger one. That is meant.
    static List<NbrRecoPnt> GetLPntRemovingLoops_LL(List<NbrRecoPnt> stroke, List<NbrRecoStrokeLoop> loops) =>
        stroke.FindAll(point => !loops.Exists(loop => loop.IsNear(point, NbrRecoRelationFunc.m_DistSame)));

    /// <summary>The ends stay, and between them come the middles of the segments: of all for one point more, of the inner ones for one fewer.</summary>
    static List<NbrRecoPnt> SmoothLPnt_LL(List<NbrRecoPnt> points, bool addPoint)
    {
        var skipped = addPoint ? 0 : 1;
        var smoothed = new List<NbrRecoPnt>(points.Count + 1) { points[0] };
        for (var i = 1 + skipped; i < points.Count - skipped; i++)
            smoothed.Add(new(MathUtil.ComputeMiddle(points[i - 1], points[i])));
        smoothed.Add(points[^1]);
        return smoothed;
    }
}
