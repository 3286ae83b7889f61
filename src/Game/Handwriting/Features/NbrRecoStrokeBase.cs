namespace Quillfen.Tallyvale;

/// <summary>A feature of a digit: a line, a curve or a loop, found in the ink or asked for by a prototype. As it stands, just a row of points.</summary>
public class NbrRecoStrokeBase
{
    /// <summary>In a prototype: the feature must not be there.</summary>
    public bool m_IsNegated;

    /// <summary>In a prototype: false when it does not matter how the feature lies to the others.</summary>
    public bool m_TestTheRelations = true;

    /// <summary>The very points of the drawing that the feature explains; none in a prototype.</summary>
    public List<NbrRecoPnt> m_LPnt = [];

    public virtual float GetLength() => LLPntUtil.GetLength(m_LPnt);
    public virtual Vector2 GetCenter() => default;
    public virtual Vector2 GetEnd1() => default;
    public virtual Vector2 GetEnd2() => default;
    public virtual Vector2 GetEnd(int i) => i == 1 ? GetEnd1() : GetEnd2();

    /// <summary>The feature as the prototype of a mirrored digit asks for it.</summary>
    public virtual NbrRecoStrokeBase? CreateInvertHorizontal() => null;

    /// <summary>Marks the points as explained.</summary>
    public void Validate()
    {
        foreach (var point in m_LPnt)
            point.m_Used = true;
    }
}
