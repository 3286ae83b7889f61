using Quillfen.Tallyvale.Maths;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale;

/// <summary>Lets the ink of a digit that was read spring into its clean shape, where the child wrote it, and holds that for a while.</summary>
public sealed class NbrMorphMgr
{
    public readonly NbrMorphLetterBk m_LetterBk = new();

    /// <summary>Each drawn stroke with the clean one that it becomes, point for point.</summary>
    public List<KeyValuePair<NbrRecoStrokeBase, NbrRecoStrokeBase>> m_LMatch = [];

    /// <summary>The strokes to draw now.</summary>
    public List<NbrRecoStrokeBase> m_MorphedFeatures = [];

    double m_timer, m_afterTimer;
    float m_duration, m_durationAfter;
    bool m_IsMorphing, m_LastStepWasMorphing, m_IsAfterMorphing;

    /// <summary>A recogniser must have been made before.</summary>
    public NbrMorphMgr() =>
        m_LetterBk.Start(NbrRecoLetterBk.Inst ?? throw new InvalidOperationException($"Create an {nameof(NbrRecoMgr)} before the first morph."));

    public IReadOnlyList<NbrRecoStrokeBase> MorphedFeatures => m_MorphedFeatures;

    /// <summary>From the start until the clean digit has been held long enough.</summary>
    public bool IsMorphing => m_IsMorphing || m_LastStepWasMorphing || m_IsAfterMorphing;

    /// <summary>The box is the one round the child's strokes before they were resized for reading; x and y are its lower left corner.</summary>
    public void StartMorph(NbrRecoOneModel? result, float x, float y, float width, float height, float duration, float durationAfter = 0)
    {
        m_durationAfter = durationAfter;
        Init_LL(result, new(new(x, y), new(x + width, y + height)));
        StartMorph_LL(duration);
    }

    /// <summary>Plays the same morph again.</summary>
    public void StartMorph_LL(float duration) => (m_timer, m_duration, m_IsMorphing, m_IsAfterMorphing) = (Clock.Time, duration, true, false);

    /// <summary>Takes the whole morph to another place while it plays.</summary>
    public void Move(Func<Vector2, Vector2> newPlace)
    {
        var strokes = m_LMatch.SelectMany(static pair => (NbrRecoStrokeBase[])[pair.Key, pair.Value]).Concat(m_MorphedFeatures);
        foreach (var point in strokes.SelectMany(static stroke => stroke.m_LPnt))
            point.m_Pnt = newPlace(point.m_Pnt);
    }

    /// <summary>One frame. True once, when all is over.</summary>
    public bool ManualUpdate()
    {
        if (m_IsMorphing)
        {
            var progress = m_duration > 0 ? (float)(Clock.Time - m_timer) / m_duration : 1;
            (m_IsMorphing, m_LastStepWasMorphing) = (progress < 1, true);
            for (var i = 0; i < m_LMatch.Count; i++)
                InterpStrokeBase(m_LMatch[i].Key, m_LMatch[i].Value, progress, Equations.ElasticEaseOut, m_MorphedFeatures[i]);
            return false;
        }
        if (m_LastStepWasMorphing)
        {
            m_MorphedFeatures = m_LMatch.ConvertAll(static pair => Copy(pair.Value));
            (m_LastStepWasMorphing, m_IsAfterMorphing, m_afterTimer) = (false, m_durationAfter > 0, Clock.Time);
            return !m_IsAfterMorphing;
        }
        if (!m_IsAfterMorphing || Clock.Time - m_afterTimer <= m_durationAfter)
            return false;
        m_IsAfterMorphing = false;
        return true;
    }

    void Init_LL(NbrRecoOneModel? result, Box box)
    {
        m_LMatch = GetPairList_LL(result, box);
        m_MorphedFeatures = m_LMatch.ConvertAll(static pair => Copy(pair.Key));
    }

    // PERF: moves the points that are shown, so that a frame makes no new ones.
    static void InterpStrokeBase(NbrRecoStrokeBase from, NbrRecoStrokeBase to, float progress, Equations equation, NbrRecoStrokeBase shown)
    {
        for (var i = 0; i < shown.m_LPnt.Count; i++)
            shown.m_LPnt[i].m_Pnt = Interp_LL(equation, from.m_LPnt[i], to.m_LPnt[i], MathUtil.AsPercent(progress));
    }

    static Vector2 Interp_LL(Equations equation, Vector2 a, Vector2 b, float t) =>
        new(Interpol(equation, t, a.X, b.X - a.X, 1), Interpol(equation, t, a.Y, b.Y - a.Y, 1));

    static NbrRecoStrokeBase Copy(NbrRecoStrokeBase stroke) => new() { m_LPnt = stroke.m_LPnt.ConvertAll(static point => new NbrRecoPnt(point.m_Pnt)) };

    // Which point of the ink goes to which point of the clean digit.

    const float MostUnevenInk = 10000; // the whole stroke over its shortest step
    const float LongestStep = NbrRecoMgr.DrawingSize / 15;
    const float MostSamples = 1000; // along one clean stroke

    static List<KeyValuePair<NbrRecoStrokeBase, NbrRecoStrokeBase>> GetPairList_LL(NbrRecoOneModel? result, Box box)
    {
        if (result?.MaxHypothesisOfLastReco is not { } best || NbrMorphLetterBk.Inst!.TargetOf(result.Model) is not { m_LStroke: [_, ..] clean })
            return [];
        var drawn = clean
            .Select((_, i) => GetLFeatureMatching_LL(result, result.LLHypot[i][best.m_LNumHypot[i]]))
            .Select(MergeNbrRecoStrokeBase)
            .Select(InShortSteps)
            .ToList();
        var (drawnBox, cleanBox) = (GetInputBoundingBoxes_LL(drawn), GetModelBoundingBox_LL(clean));
        return [.. drawn.Select((input, i) => ScalePairAndReverseConditional_LL(input, GetTarget_LL(input, clean[i]), drawnBox, cleanBox, box))];
    }

    static IEnumerable<NbrRecoStrokeBase> GetLFeatureMatching_LL(NbrRecoOneModel result, NbrRecoOneModel.Hypot reading) =>
    [
        .. reading.m_LHLineID.Select(id => result.LLine[id]),
        .. reading.m_LHCurveID.Select(id => result.LCurve[id]),
        .. reading.m_LHLoopID.Select(id => result.LLoop[id]),
    ];

    /// <summary>Lines overlap; a point that several of them hold comes once.</summary>
    static NbrRecoStrokeBase MergeNbrRecoStrokeBase(IEnumerable<NbrRecoStrokeBase> features) =>
        new() { m_LPnt = [.. features.SelectMany(static feature => feature.m_LPnt).Distinct()] };

    /// <summary>The same ink with joints in its long steps. Where the pen hurried or was lifted, the clean digit would be left with a short cut across it.</summary>
    static NbrRecoStrokeBase InShortSteps(NbrRecoStrokeBase stroke)
    {
        var jointed = new NbrRecoStrokeBase();
        foreach (var point in stroke.m_LPnt)
        {
            if (jointed.m_LPnt is [.., var before])
            {
                var steps = MathF.Ceiling(Vector2.Distance(before, point) / LongestStep);
                for (var step = 1; step < steps; step++)
                    jointed.m_LPnt.Add(Vector2.Lerp(before, point, step / steps));
            }
            jointed.m_LPnt.Add(point);
        }
        return jointed;
    }

    // A loop can be without points.
    static Box GetInputBoundingBoxes_LL(List<NbrRecoStrokeBase> drawn) => GetModelBoundingBox_LL(drawn.FindAll(static stroke => stroke.m_LPnt.Count > 0));

    static Box GetModelBoundingBox_LL(List<NbrRecoStrokeBase> strokes) => LLPntUtil.GetBoundingBox(strokes.ConvertAll(static stroke => stroke.m_LPnt));

    /// <summary>A point of the clean stroke for each drawn one, just as far along the way.</summary>
    static NbrRecoStrokeBase GetTarget_LL(NbrRecoStrokeBase input, NbrRecoStrokeBase clean)
    {
        var (points, length) = (input.m_LPnt, input.GetLength());
        // Ink and clean digit are measured in different units, and dense ink would ask for samples without end.
        var spacing = MathF.Max(SpacingOf(points, length), clean.GetLength() / MostSamples);
        var samples = SplineUtil.CreateSpline(NbrRecoPnt.LLPntConverter(clean.m_LPnt), spacing);

        var target = new NbrRecoStrokeBase();
        var covered = 0f;
        for (var i = 0; i < points.Count; i++)
        {
            if (i > 0)
                covered += Vector2.Distance(points[i - 1], points[i]);
            target.m_LPnt.Add(samples[length > 0 ? (int)MathF.Round(covered / length * (samples.Count - 1)) : 0]);
        }
        return target;
    }

    static float SpacingOf(List<NbrRecoPnt> points, float length)
    {
        var shortest = float.MaxValue;
        if (points.Count < 2)
            return shortest;
        for (var i = 1; i < points.Count; i++)
            shortest = MathF.Min(shortest, Vector2.Distance(points[i - 1], points[i]));
        if (shortest == 0) // no fault of ours: a child's strokes may well meet in one point
            Log.Info("NbMorphMgr_MemoryLeak_MinDistZero : MinDist is zero");
        else if (length / shortest > MostUnevenInk)
            BugFix.ReportOnce("NbMorphMgr_MemoryLeak_LengthMinDistTooBig", $"Length is {length} and minDist is {shortest}");
        return MathF.Max(shortest, length / (2 * points.Count));
    }

    /// <summary>Puts both into the child's box. The clean stroke runs the way the child wrote, so that the ink does not turn over.</summary>
    static KeyValuePair<NbrRecoStrokeBase, NbrRecoStrokeBase> ScalePairAndReverseConditional_LL(
        NbrRecoStrokeBase input, NbrRecoStrokeBase target, Box inputBox, Box targetBox, Box box)
    {
        var (from, to) = (Scale(input, inputBox, box, invertY: false), Scale(target, targetBox, box, invertY: true));
        var (forwards, backwards) = (0f, 0f);
        for (var i = 0; i < from.m_LPnt.Count; i++)
        {
            forwards += Vector2.Distance(from.m_LPnt[i], to.m_LPnt[i]);
            backwards += Vector2.Distance(from.m_LPnt[^(i + 1)], to.m_LPnt[i]);
        }
        if (forwards > backwards)
            to.m_LPnt.Reverse();
        return new(from, to);
    }

    static NbrRecoStrokeBase Scale(NbrRecoStrokeBase stroke, Box actual, Box available, bool invertY)
    {
        var factor = MathF.Min(Room(actual.Width, available.Width), Room(actual.Height, available.Height));
        if (float.IsInfinity(factor))
            factor = 1;
        var scaled = new NbrRecoStrokeBase();
        foreach (var point in stroke.m_LPnt)
        {
            var place = LLPntUtil.TranslateAndRescaleCoordinateSystem(point, actual.Centre, available.Centre, factor);
            scaled.m_LPnt.Add(new(place.X, invertY ? 2 * available.Centre.Y - place.Y : place.Y));
        }
        return scaled;

        // An upright 1 has no width: its height alone decides.
        static float Room(float needed, float offered) => needed > 0 && offered > 0 ? offered / needed : float.PositiveInfinity;
    }
}
