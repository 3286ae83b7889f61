using System.Collections;

/// <summary>The cells along a segment, for one foreach.</summary>
public sealed class SgParser : IEnumerable
{
    readonly P2iEnumerator m_Enumerator;

    public SgParser(P2i start, P2i end) => m_Enumerator = new(start, end);

    /// <summary>Only what lies within the rectangle of a grid.</summary>
    public SgParser(P2i start, P2i end, Rect2i grid) =>
        m_Enumerator = SgGeometry.ConstrainSegmentByRect(ref start, ref end, grid) ? new(start, end) : new();

    public P2iEnumerator GetEnumerator() => m_Enumerator;

    IEnumerator IEnumerable.GetEnumerator() => m_Enumerator;
}

/// <summary>Walks from one cell to another, a whole cell at a time along the axis on which they lie further apart.</summary>
public sealed class P2iEnumerator : IEnumerator
{
    // Exact halves go up, whichever way the walk runs.
    const float Bias = 0.001f;

    readonly P2i m_PStart;
    readonly int m_Nb;
    readonly float m_dx, m_dy;
    int m_Current = -1;

    /// <summary>A walk without a cell.</summary>
    public P2iEnumerator() { }

    public P2iEnumerator(P2i start, P2i end)
    {
        var (dx, dy) = (end.x - start.x, end.y - start.y);
        var steps = Math.Max(Math.Abs(dx), Math.Abs(dy));
        (m_PStart, m_Nb) = (start, steps + 1);
        if (steps > 0)
            (m_dx, m_dy) = ((float)dx / steps, (float)dy / steps);
    }

    public P2i Current => new((int)MathF.Round(m_dx * m_Current + m_PStart.x + Bias), (int)MathF.Round(m_dy * m_Current + m_PStart.y + Bias));

    object IEnumerator.Current => Current;

    public bool MoveNext() => ++m_Current < m_Nb;

    public void Reset() => m_Current = -1;
}
