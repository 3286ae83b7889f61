using Quillfen.Tallyvale.Maths;

namespace Quillfen.Tallyvale;

/// <summary>A straight piece of a digit.</summary>
public sealed class NbrRecoStrokeLine : NbrRecoStrokeBase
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

    // Cutting a stroke into straight pieces.

    public const float c_MinPercentageOfOutsideLoopForOutsideLineAcceptation = 0.9f;
    public const float c_MaxPercentageOfOutsideLoopForInsideLineAcceptation = 0.35875f;

    const float ShortestLine = 0.25f; // of the stroke's diameter
    const float Wobble = 0.2f; // of the shortest line

    /// <summary>The longest line from each point of a stroke, unless an earlier one holds it already. Lines may overlap.</summary>
    public static List<NbrRecoStrokeLine> FindLines(List<NbrRecoPnt> stroke, float diameter, List<NbrRecoStrokeLoop> loops)
    {
        List<NbrRecoStrokeLine> lines = [];
        var minLength = diameter * ShortestLine;
        for (var start = 0; start < stroke.Count - 1; start++)
        {
            if (FindOneLine_LL(stroke, start, minLength) is not { } line || lines.Exists(line.IsPartOf))
                continue;
            var startsInside = ComputePosOnLoop_LL(line, loops, out var separation);
            lines.Add(line);
            if (line.m_PosOnLoop != Position.InAndOut)
                continue;

            // The stem of a 9 is also a side of its head: offer the two halves as well.
            var cut = start + separation;
            if (Vector2.Distance(line.m_P1, stroke[cut]) > minLength)
            {
                var firstHalf = Between(stroke, start, cut, startsInside ? Position.Inside : Position.Outside);
                firstHalf.m_LPnt.RemoveAt(separation);
                lines.Add(firstHalf);
            }
            if (Vector2.Distance(stroke[cut + 1], line.m_P2) > minLength)
                lines.Add(Between(stroke, cut + 1, line.m_ID2, startsInside ? Position.Outside : Position.Inside));
        }
        return lines;
    }

    /// <summary>The line to the last point of the stroke that the pen reached on a straight way.</summary>
    public static NbrRecoStrokeLine? FindOneLine_LL(List<NbrRecoPnt> stroke, int start, float minLength)
    {
        for (var end = stroke.Count - 1; end > start; end--)
            if (Vector2.Distance(stroke[start], stroke[end]) > minLength && IsStraight(stroke, start, end, Wobble * minLength))
                return Between(stroke, start, end, Position.None);
        return null;
    }

    /// <summary>
    /// Tells a line where it lies to the only loop, and answers whether it starts there.
    /// The separation is its last point before it enters or leaves the loop for the last time.
    /// </summary>
    public static bool ComputePosOnLoop_LL(NbrRecoStrokeLine line, List<NbrRecoStrokeLoop> loops, out int separation)
    {
        separation = 0;
        if (loops is not [var loop])
            return true;

        var points = line.m_LPnt;
        var isOnLoop = points.ConvertAll(loop.Holds);
        var (inside, outside, anchorSum, anchors) = (0f, 0f, Vector2.Zero, 0);
        for (var i = 1; i < points.Count; i++)
        {
            var length = Vector2.Distance(points[i - 1], points[i]);
            if (!isOnLoop[i - 1] && !isOnLoop[i])
            {
                outside += length;
                continue;
            }
            anchorSum += points[isOnLoop[i - 1] ? i - 1 : i].m_Pnt;
            anchors++;
            if (isOnLoop[i - 1] && isOnLoop[i])
                inside += length;
            else
                (separation, inside, outside) = (i - 1, inside + length / 2, outside + length / 2);
        }

        line.m_OutInRatio = outside / (outside + inside);
        line.m_PosOnLoop = line.m_OutInRatio switch
        {
            > c_MinPercentageOfOutsideLoopForOutsideLineAcceptation => Position.Outside,
            < c_MaxPercentageOfOutsideLoopForInsideLineAcceptation => Position.Inside,
            _ => Position.InAndOut,
        };
        return anchors > 0 && Vector2.DistanceSquared(anchorSum / anchors, line.m_P1) < Vector2.DistanceSquared(anchorSum / anchors, line.m_P2);
    }

    static bool IsStraight(List<NbrRecoPnt> stroke, int start, int end, float tolerance)
    {
        for (var i = start + 1; i < end; i++)
            if (MathUtil.DistPntLine(stroke[i], stroke[start], stroke[end]) > tolerance)
                return false;
        return true;
    }

    static NbrRecoStrokeLine Between(List<NbrRecoPnt> stroke, int first, int last, Position position) =>
        new(stroke[first], stroke[last], posOnLoop: position) { m_ID1 = first, m_ID2 = last, m_LPnt = stroke[first..(last + 1)] };

    bool IsPartOf(NbrRecoStrokeLine other) => other.m_ID1 <= m_ID1 && other.m_ID2 >= m_ID2;
}
