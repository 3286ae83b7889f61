using System.Diagnostics.CodeAnalysis;

/// <summary>
/// Finds the cheapest way to every cell of a grid. A step costs its length times the value of the cell that it leaves.
/// Nothing in the game uses this class.
/// </summary>
public sealed class SgDijkstra
{
    const float SQ2 = 1.4143f;

    /// <summary>The search ends after so many visits for each cell, with the best ways found until then.</summary>
    const int MostVisits = 10;

    readonly int[] VoisinX = [-1, 0, 1, -1, 1, -1, 0, 1], VoisinY = [-1, -1, -1, 0, 0, 1, 1, 1];
    readonly float[] VoisinDist = [SQ2, 1, SQ2, 1, 1, SQ2, 1, SQ2];

    public void ComputeDistMap([NotNull] ref SgSignal<float>? DistMap, SgSignal<float> CostMap, P2i _StartPnt, float _DistMax) =>
        ComputeDistMap(ref DistMap, CostMap, [_StartPnt], _DistMax);

    /// <summary>From the nearest of several starts. No cell gets more than the given most.</summary>
    public void ComputeDistMap([NotNull] ref SgSignal<float>? DistMap, SgSignal<float> CostMap, List<P2i> starts, float _DistMax)
    {
        DistMap = SgSignal<float>.OfSize(CostMap.GetSize(), DistMap);
        DistMap.SetAll(_DistMax);
        DistMap.SetLPnt(starts, 0);
        var (waiting, visits) = (new Queue<P2i>(starts), 0);
        for (; visits < MostVisits * CostMap.GetNb() && waiting.TryDequeue(out var cell); visits++)
            for (var k = 0; k < VoisinDist.Length; k++)
            {
                var (next, cost) = (cell + new P2i(VoisinX[k], VoisinY[k]), DistMap.Get(cell) + CostMap.Get(cell) * VoisinDist[k]);
                if (!CostMap.GetRect2i().Contains(next) || cost >= DistMap.Get(next))
                    continue;
                DistMap.Set(next, cost);
                waiting.Enqueue(next);
            }
        Log.Info($"WSgDijkstra Count = {visits}");
    }
}
