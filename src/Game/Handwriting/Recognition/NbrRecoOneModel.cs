namespace Quillfen.Tallyvale;

/// <summary>
/// Tries to read a drawing as one prototype at one scale. It lists what could play each stroke of the prototype,
/// combines the readings that agree on where the digit stands, and scores each combination.
/// </summary>
public sealed partial class NbrRecoOneModel(NbrRecoLetterPto model, List<NbrRecoStrokeLine> lines, List<NbrRecoStrokeCurve> curves,
    List<NbrRecoStrokeLoop> loops, List<List<NbrRecoPnt>> drawing, float scale)
{
    /// <summary>What ink on a forbidden feature costs.</summary>
    public const float c_NegativeFeatureAttenuationFactor = 1;

    /// <summary>So close, at scale 1, drawn lines have met.</summary>
    public const float SameDistance = 0.2f;

    /// <summary>The prototype times this is as large as the drawing.</summary>
    public readonly float m_Scale = scale;

    readonly List<List<NbrRecoPnt>> m_LLPnt = drawing;
    bool m_Verbose;

    public NbrRecoLetterPto Model { get; } = model;
    public List<NbrRecoStrokeLine> LLine { get; } = lines;
    public List<NbrRecoStrokeCurve> LCurve { get; } = curves;
    public List<NbrRecoStrokeLoop> LLoop { get; } = loops;

    /// <summary>For each stroke of the prototype, all that could play it.</summary>
    public List<List<Hypot>> LLHypot { get; } = [];

    /// <summary>The combination that scored best, if any scored.</summary>
    public GlobalHypot? MaxHypothesisOfLastReco { get; private set; }

    /// <summary>The best score, from 0 to 1; -1 when the strokes of the prototype are not all there.</summary>
    public float ComputeRecognition(bool verbose = false)
    {
        m_Verbose = verbose;
        ListReadings();
        var combinations = StartGlobalHypot(LLHypot[0]);
        for (var stroke = 1; stroke < LLHypot.Count; stroke++)
            combinations = AddToGlobalHypot(combinations, stroke);
        if (combinations.Count == 0)
            return -1;

        // Not before this point: the next search for curves takes the distance that was set last.
        NbrRecoRelationFunc.SetDistEquality(SameDistance * m_Scale);
        var best = 0f;
        foreach (var combination in combinations)
            if (combination.m_LGHLoopID.Length == LLoop.Count && Score(combination) is var score && score > best)
                (best, MaxHypothesisOfLastReco) = (score, combination);
        return best;
    }

    /// <summary>A combination is as good as the worse of two things: how much ink it explains, and how its features lie to each other.</summary>
    float Score(GlobalHypot combination)
    {
        var drawnLinks = NbrRecoRelationFunc.ComputeStrokeRelation(CreateLStrokeFromGlobalHypot_LL(combination));
        return MathF.Min(ComputePercentLetterUsedByPnt(combination), GetLinkCompCoef_LL(Model.m_LLStrokeLink, drawnLinks))
            - c_NegativeFeatureAttenuationFactor * ComputeNegativePercent(combination);
    }

    NbrRecoStrokeBase?[] CreateLStrokeFromGlobalHypot_LL(GlobalHypot combination)
    {
        var strokes = new NbrRecoStrokeBase?[combination.m_LNumHypot.Length];
        for (var i = 0; i < strokes.Length; i++)
            if (combination.m_LNumHypot[i] is var chosen and not GlobalHypot.Unread)
                strokes[i] = LLHypot[i][chosen].ToStroke();
        return strokes;
    }

    static float GetLinkCompCoef_LL(List<List<NbrRecoRelation?>> wantedLinks, List<List<NbrRecoRelation?>> drawnLinks)
    {
        var likeness = 1f;
        for (var row = 0; row < wantedLinks.Count; row++)
            for (var i = 0; i < wantedLinks[row].Count; i++)
                if (wantedLinks[row][i] is { m_Ignore: false } wanted && drawnLinks[row][i] is { } drawn)
                    likeness *= wanted.GetCompCoef(drawn);
        return likeness;
    }

    float ComputePercentLetterUsedByPnt(GlobalHypot combination) => ShareOfInk(combination.m_LGHLineID, combination.m_LGHCurveID, combination.m_LGHLoopID);

    float ComputeNegativePercent(GlobalHypot combination) => ShareOfInk(combination.m_LGHNegLineID, combination.m_LGHNegCurveID, []);

    /// <summary>How much of the pen's way these features cover together. No point stays marked.</summary>
    float ShareOfInk(int[] lineIds, int[] curveIds, int[] loopIds)
    {
        foreach (var id in lineIds)
            LLine[id].Validate();
        foreach (var id in curveIds)
            LCurve[id].Validate();
        foreach (var id in loopIds)
            LLoop[id].Validate();

        var (covered, total) = (0f, 0f);
        foreach (var stroke in m_LLPnt)
        {
            for (var i = 1; i < stroke.Count; i++)
            {
                var length = Vector2.Distance(stroke[i - 1], stroke[i]);
                total += length;
                if (stroke[i - 1].m_Used && stroke[i].m_Used)
                    covered += length;
            }
            foreach (var point in stroke)
                point.m_Used = false;
        }
        return covered / total;
    }
}
