namespace Quillfen.Tallyvale;

// Readings of single strokes become readings of the whole prototype, if they agree on where it stands.
public sealed partial class NbrRecoOneModel
{
    // How far, at scale 1, a line and a curve or loop may be from where the other readings expect them.
    public const float c_DistHypotAcceptable = 0.25f, c_DistHypotCurveAcceptable = 0.5f;

    List<GlobalHypot> StartGlobalHypot(List<Hypot> readings)
    {
        List<GlobalHypot> combinations = [];
        for (var i = 0; i < readings.Count; i++)
            combinations.Add(GlobalHypot.Empty.With(readings[i], i, m_Scale, isForbidden: false));
        return combinations;
    }

    /// <summary>Every combination goes on with every reading of the next stroke that agrees. A forbidden stroke may also stay unread.</summary>
    List<GlobalHypot> AddToGlobalHypot(List<GlobalHypot> combinations, int stroke)
    {
        var (readings, isForbidden) = (LLHypot[stroke], Model.m_LStroke[stroke].m_IsNegated);
        List<GlobalHypot> longer = [];
        foreach (var combination in combinations)
        {
            for (var i = 0; i < readings.Count; i++)
                if (IsCompatibleHypot(combination, readings[i]))
                    longer.Add(combination.With(readings[i], i, m_Scale, isForbidden));
                else if (isForbidden)
                    longer.Add(combination.WithUnread());
            if (isForbidden && readings.Count == 0)
                longer.Add(combination.WithUnread());
        }
        if (m_Verbose)
            Log.Info($"AddToGlobalHypot: {longer.Count} hypots");
        return longer;
    }

    bool IsCompatibleHypot(GlobalHypot combination, Hypot reading)
    {
        if (reading.m_Type != Hypot.Type.Line)
            return IsWithin(c_DistHypotCurveAcceptable, reading.GetRelativCenter(m_Scale));
        // A line that was drawn too long has its middle in the wrong place.
        return IsWithin(c_DistHypotAcceptable, reading.GetRelativCenter(m_Scale))
            || IsWithin(c_DistHypotAcceptable, reading.GetRelativCenterPercent(0.25f, m_Scale))
            || IsWithin(c_DistHypotAcceptable, reading.GetRelativCenterPercent(0.75f, m_Scale));

        bool IsWithin(float distance, Vector2 origin) => Vector2.Distance(combination.m_RelativCenter, origin) < distance * m_Scale;
    }

    /// <summary>A combination: one reading for each stroke of the prototype so far. It never changes, so longer ones share its lists.</summary>
    public sealed record GlobalHypot
    {
        public const int Unread = -1;

        internal static readonly GlobalHypot Empty = new();

        /// <summary>Where the readings, on average, put the origin of the prototype.</summary>
        public Vector2 m_RelativCenter { get; init; }

        // The drawn features that speak for the prototype, and those that speak against it.
        public int[] m_LGHLineID { get; init; } = [];
        public int[] m_LGHCurveID { get; init; } = [];
        public int[] m_LGHLoopID { get; init; } = [];
        public int[] m_LGHNegLineID { get; init; } = [];
        public int[] m_LGHNegCurveID { get; init; } = [];

        /// <summary>For each stroke, which of its readings was chosen, or <see cref="Unread"/>.</summary>
        public int[] m_LNumHypot { get; init; } = [];

        internal GlobalHypot WithUnread() => this with { m_LNumHypot = [.. m_LNumHypot, Unread] };

        internal GlobalHypot With(Hypot reading, int number, float scale, bool isForbidden)
        {
            var weight = m_LGHLineID.Length + m_LGHCurveID.Length + m_LGHLoopID.Length;
            return new()
            {
                m_RelativCenter = (m_RelativCenter * weight + reading.GetRelativCenter(scale)) / (weight + 1),
                m_LGHLineID = isForbidden ? m_LGHLineID : Join(m_LGHLineID, reading.m_LHLineID),
                m_LGHCurveID = isForbidden ? m_LGHCurveID : Join(m_LGHCurveID, reading.m_LHCurveID),
                m_LGHLoopID = Join(m_LGHLoopID, reading.m_LHLoopID),
                m_LGHNegLineID = isForbidden ? Join(m_LGHNegLineID, reading.m_LHLineID) : m_LGHNegLineID,
                m_LGHNegCurveID = isForbidden ? Join(m_LGHNegCurveID, reading.m_LHCurveID) : m_LGHNegCurveID,
                m_LNumHypot = [.. m_LNumHypot, number],
            };
        }

        static int[] Join(int[] first, int[] second) => second.Length == 0 ? first : first.Length == 0 ? second : [.. first, .. second];
    }
}
