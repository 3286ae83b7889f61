using Quillfen.Tallyvale.Maths;

namespace Quillfen.Tallyvale;

/// <summary>A straight piece of a digit.</summary>
public sealed partial class NbrRecoStrokeLine : NbrRecoStrokeBase
{
    /// <summary>Where a line lies to the loop of a drawing. It is None unless there is exactly one loop.</summary>
    public enum Position { Inside, Outside, InAndOut, None }

    const float Level = 0.00001f;

    public Vector2 m_P1, m_P2;

    /// <summary>The places of the first and the last point in the stroke.</summary>
    public int m_ID1, m_ID2;

    /// <summary>In a prototype: by how many degrees a drawn line may lean another way.</summary>
    public float m_AngleTolerance;

    /// <summary>The share of the length that is no part of the loop; -1 until that is known.</summary>
    public float m_OutInRatio = -1;

    public Position m_PosOnLoop;

    public NbrRecoStrokeLine(Vector2 p1, Vector2 p2, bool negate = false, Position posOnLoop = Position.None, float angleTolerance = -1)
    {
        (m_P1, m_P2, m_IsNegated, m_PosOnLoop) = (p1, p2, negate, posOnLoop);
        m_AngleTolerance = angleTolerance == -1 ? NbrRecoOneModel.c_ThresholdAlphaTwoLines : angleTolerance;
    }

    public NbrRecoStrokeLine(float x1, float y1, float x2, float y2, bool negate = false, Position posOnLoop = Position.None, float angleTolerance = -1)
        : this(new(x1, y1), new(x2, y2), negate, posOnLoop, angleTolerance) { }

    public override float GetLength() => Vector2.Distance(m_P1, m_P2);
    public override Vector2 GetCenter() => MathUtil.ComputeMiddle(m_P1, m_P2);
    public override Vector2 GetEnd1() => m_P1;
    public override Vector2 GetEnd2() => m_P2;

    public override NbrRecoStrokeLine CreateInvertHorizontal() => new(-m_P1.X, m_P1.Y, -m_P2.X, m_P2.Y, m_IsNegated, m_PosOnLoop, m_AngleTolerance);

    public bool IsHorizontal() => MathF.Abs(m_P1.Y - m_P2.Y) < Level;
    public bool IsVertical() => MathF.Abs(m_P1.X - m_P2.X) < Level;

    /// <summary>From 0 to 90 degrees, whichever way the two were drawn.</summary>
    public float CompareAngle(NbrRecoStrokeLine other)
    {
        var (mine, theirs) = (m_P2 - m_P1, other.m_P2 - other.m_P1);
        return float.RadiansToDegrees(MathUtil.GetUnsignedAngle(mine, Vector2.Dot(mine, theirs) < 0 ? -theirs : theirs));
    }
}
