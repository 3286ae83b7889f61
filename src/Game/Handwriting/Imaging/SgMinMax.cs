using System.Diagnostics.CodeAnalysis;

/// <summary>The cells round a cell, clockwise from above. Nothing in the game uses this file.</summary>
public sealed class SgNeighbor
{
    public Neighbor[] m_ANbr = [];

    public void Create4() => m_ANbr = [new(0, -1), new(1, 0), new(0, 1), new(-1, 0)];

    public void Create8() => m_ANbr = [new(-1, -1), new(0, -1), new(1, -1), new(1, 0), new(1, 1), new(0, 1), new(-1, 1), new(-1, 0)];

    public sealed record Neighbor(int dx, int dy)
    {
        public float dist { get; } = MathF.Sqrt(dx * dx + dy * dy);
    }
}

/// <summary>Finds the summits and ridges of a grid. A result grid that is missing or of another size is made anew.</summary>
public static class SgMinMax
{
    /// <summary>Of a grid without cells, the lowest number there is.</summary>
    public static float ComputeMax(SgSignal<float> _Sig) => _Sig.GetData().Aggregate(float.MinValue, static (max, value) => value > max ? value : max);

    /// <summary>The same, and every cell that reaches it.</summary>
    public static float ComputeMax(out List<P2i> _LPnt, SgSignal<float> _Sig)
    {
        var max = ComputeMax(_Sig);
        _LPnt = [.. _Sig.Cells().Where(cell => _Sig.Get(cell) == max)];
        return max;
    }

    /// <summary>A cell keeps its value unless a neighbour is higher, and is 0 otherwise: a plateau stays.</summary>
    public static void LocalMax([NotNull] ref SgSignal<float>? result, SgSignal<float> Src, SgNeighbor _Neighbor)
    {
        result = SgSignal<float>.OfSize(Src.GetSize(), result);
        foreach (var cell in Src.Cells())
        {
            var around = _Neighbor.m_ANbr.Select(step => cell + new P2i(step.dx, step.dy)).Where(Src.GetRect2i().Contains);
            result.Set(cell, around.Any(other => Src.Get(other) > Src.Get(cell)) ? 0 : Src.Get(cell));
        }
    }

    /// <summary>
    /// A cell keeps its value where both its neighbours along one line lie below both along the line across it.
    /// The outermost ring is left as it was.
    /// </summary>
    public static void LocalRidge([NotNull] ref SgSignal<float>? result, SgSignal<float> Src)
    {
        result = SgSignal<float>.OfSize(Src.GetSize(), result);
        for (var y = 1; y < Src.GetHeight() - 1; y++)
            for (var x = 1; x < Src.GetWidth() - 1; x++)
            {
                var isRidge = AreApart(Src.Get(x - 1, y - 1), Src.Get(x + 1, y + 1), Src.Get(x + 1, y - 1), Src.Get(x - 1, y + 1))
                    || AreApart(Src.Get(x, y - 1), Src.Get(x, y + 1), Src.Get(x + 1, y), Src.Get(x - 1, y));
                result.Set(x, y, isRidge ? Src.Get(x, y) : 0);
            }

        static bool AreApart(float a, float b, float c, float d) => Math.Max(a, b) < Math.Min(c, d) || Math.Min(a, b) > Math.Max(c, d);
    }
}
