namespace Quillfen.Tallyvale;

/// <summary>Points of the compass, clockwise; O is the west. Places too close together have none.</summary>
public enum NbrRecoDir { None = -50, N = 1, NE, E, SE, S, SO, O, NO }

/// <summary>How one feature lies to another: that is all that tells a 7 from a 1 with a flag.</summary>
public sealed class NbrRecoRelation
{
    /// <summary>Where on a line another one would cross it.</summary>
    public enum PntPos { Inside, InsideNearEnd, AtEnd, OutSideNearEnd, OutSide }

    public static bool m_Verbose;

    public readonly int m_Stroke1, m_Stroke2;
    public readonly PntPos m_PPos1, m_PPos2;
    public readonly NbrRecoDir m_Dir2From1;

    /// <summary>One of the two features must not be there.</summary>
    public readonly bool m_ToNegated;

    public bool m_Ignore;

    public NbrRecoRelation(PntPos pos1, PntPos pos2, NbrRecoDir direction, int stroke1, int stroke2, bool toNegated = false)
    {
        (m_PPos1, m_PPos2, m_Dir2From1, m_Stroke1, m_Stroke2, m_ToNegated) = (pos1, pos2, direction, stroke1, stroke2, toNegated);
        if (m_Verbose)
            Log.Info($"Line {stroke1},{stroke2} = {pos1} , {pos2}");
    }

    /// <summary>From 0 to 1: how much a drawn relation is like this one of a prototype.</summary>
    public float GetCompCoef(NbrRecoRelation drawn)
    {
        var crossingIsNoMatter = m_Ignore || drawn.m_Ignore
            || (m_PPos1, drawn.m_PPos1) is (PntPos.OutSide, PntPos.OutSide)
            || (m_PPos2, drawn.m_PPos2) is (PntPos.OutSide, PntPos.OutSide);
        var crossing = crossingIsNoMatter ? 1 : GetPosCompCoef_LL(m_PPos1, drawn.m_PPos1) * GetPosCompCoef_LL(m_PPos2, drawn.m_PPos2);
        return crossing * GetDirCompCoef_LL(m_Dir2From1, drawn.m_Dir2From1);
    }

    /// <summary>The ink may stray to near an end. A prototype that asks for near an end gets no such grace.</summary>
    public static float GetPosCompCoef_LL(PntPos model, PntPos drawn) => (model, drawn) switch
    {
        _ when model == drawn => 1,
        (PntPos.Inside or PntPos.AtEnd, PntPos.InsideNearEnd) => 0.9f,
        (PntPos.OutSide or PntPos.AtEnd, PntPos.OutSideNearEnd) => 0.9f,
        _ => 0,
    };

    public static float GetDirCompCoef_LL(NbrRecoDir a, NbrRecoDir b) => Math.Abs(a - b) switch
    {
        0 => 1,
        1 or 7 => 0.95f, // neighbours on the compass
        _ => a == NbrRecoDir.None || b == NbrRecoDir.None ? 0.9f : 0,
    };
}
