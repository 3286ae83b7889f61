using Quillfen.Tallyvale.Maths;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

// Which point of the ink goes to which point of the clean digit.
public sealed partial class NbrMorphMgr
{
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
        if (shortest == 0)
            BugFix.ReportOnce("NbMorphMgr_MemoryLeak_MinDistZero", "MinDist is zero");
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
