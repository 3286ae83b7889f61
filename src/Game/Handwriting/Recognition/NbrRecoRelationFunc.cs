using Quillfen.Tallyvale.Maths;
using static Quillfen.Tallyvale.NbrRecoRelation;

namespace Quillfen.Tallyvale;

/// <summary>Works out how the features of a digit lie to each other.</summary>
public static class NbrRecoRelationFunc
{
    public const float c_TooNearSquaredThreshold = 0.02f;

    /// <summary>So close to the end of a line a point is at it, or near it. Whoever asks for relations sets both first.</summary>
    public static float m_DistSame, m_DistNear;

    public static void SetDistEquality(float distance) => (m_DistSame, m_DistNear) = (distance, 2 * distance);

    /// <summary>A row for each feature, with its relations to all later ones. A feature that is missing has none.</summary>
    public static List<List<NbrRecoRelation?>> ComputeStrokeRelation(IReadOnlyList<NbrRecoStrokeBase?> strokes)
    {
        var rows = new List<List<NbrRecoRelation?>>(strokes.Count);
        for (var i = 0; i < strokes.Count; i++)
        {
            rows.Add(new(strokes.Count - 1 - i));
            for (var j = i + 1; j < strokes.Count; j++)
                rows[i].Add(ComputeLink_LL(strokes, i, j));
        }
        return rows;
    }

    public static NbrRecoRelation? ComputeLink_LL(IReadOnlyList<NbrRecoStrokeBase?> strokes, int i, int j)
    {
        if (strokes[i] is not { } first || strokes[j] is not { } second)
            return null;
        var (onFirst, onSecond) = (PntPos.OutSide, PntPos.OutSide);
        var crossing = Vector2.Zero;
        if (first is NbrRecoStrokeLine a && second is NbrRecoStrokeLine b && MathUtil.IntersectLineLine(ref crossing, a.m_P1, a.m_P2, b.m_P1, b.m_P2))
            (onFirst, onSecond) = (WhereIsPntInLine_LL(crossing, a.m_P1, a.m_P2), WhereIsPntInLine_LL(crossing, b.m_P1, b.m_P2));
        return new(onFirst, onSecond, GetDir_LL(first.GetCenter(), second.GetCenter()), i, j, first.m_IsNegated || second.m_IsNegated)
        {
            m_Ignore = !first.m_TestTheRelations || !second.m_TestTheRelations,
        };
    }

    /// <summary>The point lies on the line through the two ends.</summary>
    public static PntPos WhereIsPntInLine_LL(Vector2 point, Vector2 end1, Vector2 end2)
    {
        var (to1, to2, length) = (Vector2.Distance(point, end1), Vector2.Distance(point, end2), Vector2.Distance(end1, end2));
        if (to1 <= m_DistSame || to2 <= m_DistSame)
            return PntPos.AtEnd;
        if (to1 <= m_DistNear)
            return to2 < length ? PntPos.InsideNearEnd : PntPos.OutSideNearEnd;
        if (to2 <= m_DistNear)
            return to1 < length ? PntPos.InsideNearEnd : PntPos.OutSideNearEnd;
        return to1 > length || to2 > length ? PntPos.OutSide : PntPos.Inside;
    }

    public static NbrRecoDir GetDir_LL(Vector2 from, Vector2 to)
    {
        var way = to - from;
        if (way.LengthSquared() < c_TooNearSquaredThreshold)
            return NbrRecoDir.None;
        if (MathF.Abs(way.Y) >= 2 * MathF.Abs(way.X))
            return way.Y > 0 ? NbrRecoDir.N : NbrRecoDir.S;
        if (MathF.Abs(way.X) >= 2 * MathF.Abs(way.Y))
            return way.X > 0 ? NbrRecoDir.E : NbrRecoDir.O;
        if (way.X > 0)
            return way.Y > 0 ? NbrRecoDir.NE : NbrRecoDir.SE;
        return way.Y > 0 ? NbrRecoDir.NO : NbrRecoDir.SO;
    }
}
