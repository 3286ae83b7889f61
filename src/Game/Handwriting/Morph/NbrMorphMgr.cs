using Quillfen.Tallyvale.Maths;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale;

/// <summary>Lets the ink of a digit that was read spring into its clean shape, where the child wrote it, and holds that for a while.</summary>
public sealed partial class NbrMorphMgr
{
    public readonly NbrMorphLetterBk m_LetterBk = new();

    /// <summary>Each drawn stroke with the clean one that it becomes, point for point.</summary>
    public List<KeyValuePair<NbrRecoStrokeBase, NbrRecoStrokeBase>> m_LMatch = [];

    /// <summary>The strokes to draw now.</summary>
    public List<NbrRecoStrokeBase> m_MorphedFeatures = [];

    float m_timer, m_duration, m_afterTimer, m_durationAfter;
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

    /// <summary>One frame. True once, when all is over.</summary>
    public bool ManualUpdate()
    {
        if (m_IsMorphing)
        {
            var progress = m_duration > 0 ? (Clock.Time - m_timer) / m_duration : 1;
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
}
