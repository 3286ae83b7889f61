namespace Quillfen.Tallyvale.Maths;

/// <summary>
/// Compares drawn things, which are never exactly equal.
/// Nothing in the game uses this class. What <see cref="MathUtil"/> does with it is unused, too.
/// </summary>
public static class EqualUtil
{
    public const float m_RadianStdEpsillon = 0.001f;
    public const float m_LengthStdEpsillon = 0.001f;
    public const float m_PntStdEpsillon = 0.001f;

    public static bool AreSameDirection(Vector2 u1, Vector2 u2, float tolerance = m_RadianStdEpsillon) => MathUtil.GetUnsignedAngle(u1, u2) < tolerance;

    public static bool AreSameLength(float l1, float l2, float tolerance = m_LengthStdEpsillon) => MathF.Abs(l1 - l2) < tolerance;

    public static bool AreSamePoint(Vector2 p1, Vector2 p2, float tolerance = m_PntStdEpsillon) => Vector2.Distance(p1, p2) < tolerance;
}
