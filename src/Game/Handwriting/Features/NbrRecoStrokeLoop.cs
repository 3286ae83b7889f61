namespace Quillfen.Tallyvale;

/// <summary>The ink round a closed area of a digit: the hole of a 0, the head of a 9.</summary>
public sealed class NbrRecoStrokeLoop : NbrRecoStrokeBase
{
    const float SamePlaceSquared = 1e-10f;

    public Vector2 m_Center;
    public float m_Radius;

    public NbrRecoStrokeLoop(List<NbrRecoPnt> points) => m_LPnt = points;

    /// <summary>The loop of a prototype.</summary>
    public NbrRecoStrokeLoop(float x, float y, float radius, bool negate = false) => (m_Center, m_Radius, m_IsNegated) = (new(x, y), radius, negate);

    public override Vector2 GetCenter() => m_Center;
    public override Vector2 GetEnd1() => m_LPnt[0];
    public override Vector2 GetEnd2() => m_LPnt[^1];

    public override NbrRecoStrokeLoop CreateInvertHorizontal() => new(-m_Center.X, m_Center.Y, m_Radius, m_IsNegated);

    /// <summary>Long strokes can enclose an area without having a point near it; then the centre stays.</summary>
    public void ComputeCenter()
    {
        if (m_LPnt.Count > 0)
            m_Center = LLPntUtil.CenterOfLPoints(m_LPnt);
    }

    /// <summary>Any drawn loop can be any loop of a prototype.</summary>
    public float GetLoopCoefForModel(NbrRecoStrokeLoop model) => 1;

    /// <summary>Whether one of the loop's points lies at this place.</summary>
    public bool Holds(NbrRecoPnt place)
    {
        foreach (var point in m_LPnt)
            if (Vector2.DistanceSquared(point, place) < SamePlaceSquared)
                return true;
        return false;
    }

    /// <summary>Whether one of the loop's points lies nearer to a place than this.</summary>
    public bool IsNear(Vector2 place, float distance)
    {
        foreach (var point in m_LPnt)
            if (Vector2.Distance(point, place) < distance)
                return true;
        return false;
    }
}
