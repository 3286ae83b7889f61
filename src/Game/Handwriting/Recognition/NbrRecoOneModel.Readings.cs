using Quillfen.Tallyvale.Maths;

namespace Quillfen.Tallyvale;

// What in the drawing could play one stroke of the prototype.
public sealed partial class NbrRecoOneModel
{
    // In degrees: how far a drawn line may lean from that of a prototype, from a level or upright one, and from the line that it continues.
    public const float c_ThresholdAlphaTwoLines = 35, c_ThresholdAlphaTwoVertLines = 25, c_ThresholdAlphaContinueLine = 20;

    /// <summary>Over a smaller gap, at scale 1, a line goes on.</summary>
    public const float c_DistTwoLinesAreSame = 0.05f;

    void ListReadings()
    {
        LLHypot.Clear();
        foreach (var stroke in Model.m_LStroke)
            LLHypot.Add(ComputeLHypotPerFeature_LL(stroke));
        if (!m_Verbose)
            return;
        Log.Info($"Modele has {LLHypot.Count}Stroke");
        for (var i = 0; i < LLHypot.Count; i++)
            Log.Info($"Stroke({i}) has {LLHypot[i].Count}Hypot");
    }

    List<Hypot> ComputeLHypotPerFeature_LL(NbrRecoStrokeBase wanted)
    {
        List<Hypot> readings = [];
        switch (wanted)
        {
            case NbrRecoStrokeLine line:
                for (var id = 0; id < LLine.Count; id++)
                    if (CanPlay(LLine[id], line))
                        AddLineToHypot_LL(readings, line, LLine[id], id);
                break;
            case NbrRecoStrokeCurve curve:
                for (var id = 0; id < LCurve.Count; id++)
                    if (LCurve[id].GetLoopCoefForModel(curve) > 0.5f)
                        readings.Add(new(Hypot.Type.Curve, curve) { m_Center = LCurve[id].m_Center, m_LHCurveID = [id] });
                break;
            case NbrRecoStrokeLoop loop:
                for (var id = 0; id < LLoop.Count; id++)
                    if (LLoop[id].GetLoopCoefForModel(loop) > 0.5f)
                        readings.Add(new(Hypot.Type.Loop, loop) { m_Center = LLoop[id].m_Center, m_LHLoopID = [id] });
                break;
        }
        return readings;
    }

    static bool CanPlay(NbrRecoStrokeLine drawn, NbrRecoStrokeLine wanted)
    {
        var isStrict = wanted.m_AngleTolerance == c_ThresholdAlphaTwoLines && (wanted.IsHorizontal() || wanted.IsVertical());
        return (wanted.m_PosOnLoop == drawn.m_PosOnLoop || wanted.m_PosOnLoop == NbrRecoStrokeLine.Position.InAndOut)
            && wanted.CompareAngle(drawn) < (isStrict ? c_ThresholdAlphaTwoVertLines : wanted.m_AngleTolerance);
    }

    /// <summary>The pieces of one wobbly line become one reading, as long as the pen ran the same way.</summary>
    void AddLineToHypot_LL(List<Hypot> readings, NbrRecoStrokeLine wanted, NbrRecoStrokeLine drawn, int id)
    {
        Hypot? continued = null;
        var smallestGap = c_DistTwoLinesAreSame * m_Scale;
        foreach (var reading in readings)
            if (reading.AngleTo(drawn) < c_ThresholdAlphaContinueLine && reading.GapTo(drawn) is var gap && gap < smallestGap)
                (continued, smallestGap) = (reading, gap);
        if (continued != null)
            continued.Extend(drawn, id);
        else
            readings.Add(new(Hypot.Type.Line, wanted) { m_P1 = drawn.m_P1, m_P2 = drawn.m_P2, m_LHLineID = [id] });
    }

    /// <summary>A reading: a drawn curve, a drawn loop, or drawn lines that continue each other, taken for one stroke of the prototype.</summary>
    public sealed class Hypot(Hypot.Type type, NbrRecoStrokeBase modelStroke)
    {
        public enum Type { Line, Curve, Loop }

        const float LoopRadius = 0.3f;

        public readonly Type m_Type = type;
        public readonly NbrRecoStrokeBase m_ModelStroke = modelStroke;

        /// <summary>The ends of all the lines together.</summary>
        public Vector2 m_P1, m_P2;

        public Vector2 m_Center;

        /// <summary>Places in the lists of drawn features.</summary>
        public int[] m_LHLineID = [], m_LHCurveID = [], m_LHLoopID = [];

        public Vector2 GetCenter() => m_Type == Type.Line ? m_Center = MathUtil.ComputeMiddle(m_P1, m_P2) : m_Center;

        /// <summary>Where the origin of the prototype lies in the drawing, if this reading is right.</summary>
        public Vector2 GetRelativCenter(float scale) => GetCenter() - m_ModelStroke.GetCenter() * scale;

        /// <summary>The same, if the middle of the prototype's line lies at another place along the drawn one.</summary>
        public Vector2 GetRelativCenterPercent(float share, float scale) =>
            m_Type == Type.Line ? m_P1 * share + m_P2 * (1 - share) - m_ModelStroke.GetCenter() * scale : m_Center;

        /// <summary>Enough of a feature to tell how it lies to others.</summary>
        internal NbrRecoStrokeBase ToStroke() => m_Type switch
        {
            Type.Line => new NbrRecoStrokeLine(m_P1, m_P2, m_ModelStroke.m_IsNegated),
            Type.Curve => new NbrRecoStrokeCurve(m_Center.X, m_Center.Y, 0, 0, m_ModelStroke.m_IsNegated),
            _ => new NbrRecoStrokeLoop(m_Center.X, m_Center.Y, LoopRadius, m_ModelStroke.m_IsNegated),
        };

        internal float AngleTo(NbrRecoStrokeLine line) => float.RadiansToDegrees(MathUtil.GetUnsignedAngle(m_P2 - m_P1, line.m_P2 - line.m_P1));

        internal float GapTo(NbrRecoStrokeLine line) => MathF.Min(
            MathF.Min(MathUtil.DistPntSegment(line.m_P1, m_P1, m_P2), MathUtil.DistPntSegment(line.m_P2, m_P1, m_P2)),
            MathF.Min(MathUtil.DistPntSegment(m_P1, line.m_P1, line.m_P2), MathUtil.DistPntSegment(m_P2, line.m_P1, line.m_P2)));

        /// <summary>Takes in a line that runs the same way, and grows where that reaches further.</summary>
        internal void Extend(NbrRecoStrokeLine line, int id)
        {
            var (start, way) = (m_P1, m_P2 - m_P1);
            if (Along(line.m_P1) < 0)
                m_P1 = line.m_P1;
            if (Along(line.m_P2) > 1)
                m_P2 = line.m_P2;
            m_LHLineID = [.. m_LHLineID, id];

            float Along(Vector2 point) => Vector2.Dot(point - start, way) / way.LengthSquared();
        }
    }
}
