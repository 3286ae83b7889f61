using Quillfen.Tallyvale.Maths;

namespace Quillfen.Tallyvale;

/// <summary>
/// Reads one handwritten digit, by geometry alone: it finds the loops, lines and curves in the ink, and tries every prototype at every size on them.
/// The drawing must have been brought to <see cref="DrawingSize"/> round the origin, y upwards.
/// </summary>
public sealed class NbrRecoMgr
{
    /// <summary>The larger side of a drawing, as all distances of the recogniser expect it.</summary>
    public const float DrawingSize = 1.5f;

    const float ScoreToBeat = 0.75f;
    const float SmallestScale = 0.5f, ScaleStep = 0.2f, LargestScale = 2;
    const float LongestInk = 10; // times the size of the drawing: more is a scribble

    // A shaky hand gets two more tries.
    static readonly int[] smoothLevels = [1, 3, 5];

    public readonly NbrRecoLetterBk m_LetterBk = new();
    public readonly List<List<NbrRecoPnt>> m_LLPnt = [];
    public float m_LengthOfDrawing;
    public Box m_RectOfDrawing;

    /// <summary>Ask this first: a dot or a scribble leaves the other results as they were.</summary>
    public bool m_LetterFound;

    /// <summary>The place of the winning prototype in the bank.</summary>
    public int m_NumLetterFound = -1;

    public float m_ScaleLetterFound = -1;
    public float m_PercentLetterFound;

    /// <summary>How the winner was read; the morph starts from it.</summary>
    public NbrRecoOneModel? m_MaxHypoKRM;

    public NbrRecoMgr() => m_LetterBk.Init();

    /// <summary>The prototype that the last drawing was read as, if any.</summary>
    public NbrRecoLetterPto? Winner => m_LetterFound && m_NumLetterFound >= 0 ? Bank[m_NumLetterFound] : null;

    // Not this recogniser's own: only the first one has anything in it.
    static List<NbrRecoLetterPto> Bank => NbrRecoLetterBk.Inst!.m_LLetter;

    public void AnalyseLLPnt(List<List<Vector2>> drawing, int whichLetter = 0, float whichScale = 1, int smoothLevel = 3) =>
        AnalyseLLPnt(drawing.ConvertAll(NbrRecoPnt.GetLLV2ToPnt()), whichLetter, whichScale, smoothLevel);

    /// <summary>
    /// Letter 0 asks which digit this is. Any other is for tuning: it scores only that prototype, counted from 1,
    /// at the given scale and smoothing, and logs each step.
    /// </summary>
    public void AnalyseLLPnt(List<List<NbrRecoPnt>> drawing, int whichLetter = 0, float whichScale = 1, int smoothLevel = 3)
    {
        NbrRecoRelationFunc.SetDistEquality(NbrRecoOneModel.SameDistance);
        var strokes = drawing.FindAll(static stroke => stroke.Count > 0);
        m_LLPnt.Clear();
        foreach (var stroke in strokes)
            m_LLPnt.Add([.. stroke]);
        ComputeLength();
        ComputeRect();
        m_LetterFound = false;
        if (m_LengthOfDrawing == 0 || m_LengthOfDrawing > LongestInk * MathF.Max(m_RectOfDrawing.Width, m_RectOfDrawing.Height))
            return;

        SearchAllLoop();
        SearchAllLine();
        foreach (var level in whichLetter > 0 ? [smoothLevel] : smoothLevels)
        {
            SearchAllCurve(level, m_AllLoop);
            CompareShapeToModels(whichLetter, whichScale);
            if (m_LetterFound)
                return;
        }
    }

    public void Reset()
    {
        Clear_LL();
        m_NumLetterFound = -1;
    }

    public void Clear_LL()
    {
        m_AllLine.Clear();
        m_AllCurve.Clear();
        m_LLPnt.Clear();
    }

    void ComputeLength()
    {
        m_LengthOfDrawing = 0;
        foreach (var stroke in m_LLPnt)
            m_LengthOfDrawing += LLPntUtil.GetLength(stroke);
    }

    void ComputeRect() => m_RectOfDrawing = m_LLPnt.Count > 0 ? LLPntUtil.GetBoundingBox(m_LLPnt) : default;

    void CompareShapeToModels(int whichLetter, float whichScale)
    {
        (m_MaxHypoKRM, m_NumLetterFound, m_ScaleLetterFound) = (null, -1, -1);
        if (whichLetter > 0)
            ExplainOne(whichLetter - 1, whichScale);
        else
            FindBest();
        m_LetterFound = m_NumLetterFound != -1;
    }

    /// <summary>A tie goes to the earlier prototype and the smaller scale.</summary>
    void FindBest()
    {
        var best = ScoreToBeat;
        for (var letter = 0; letter < Bank.Count; letter++)
            for (var scale = SmallestScale; scale <= LargestScale; scale += ScaleStep)
            {
                var match = Match(letter, scale);
                var score = match.ComputeRecognition();
                if (score > best)
                    (best, m_PercentLetterFound, m_NumLetterFound, m_ScaleLetterFound, m_MaxHypoKRM) = (score, score, letter, scale, match);
            }
    }

    void ExplainOne(int letter, float scale)
    {
        var match = Match(letter, scale);
        Log.Info("AllLine " + string.Concat(m_AllLine.Select(static line => $" : {line.m_P1} {line.m_P2}")));
        (m_PercentLetterFound, m_NumLetterFound, m_ScaleLetterFound) = (match.ComputeRecognition(verbose: true), letter, scale);
    }

    NbrRecoOneModel Match(int letter, float scale) => new(Bank[letter], m_AllLine, m_AllCurve, m_AllLoop, m_LLPnt, scale);

    // What is in the ink. Loops come first: lines need to know where they lie to them, and curves leave them out.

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
