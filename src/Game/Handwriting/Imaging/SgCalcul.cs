/*
 * Applies a rule to every cell of one grid, or to each pair of cells of two. The public methods
 * only supply the rule; Map and Combine walk the cells. Methods without a ref result pass their
 * grid as its own result, which works because a cell is read before it is written and no rule
 * looks at its neighbours.
 */
using System.Diagnostics.CodeAnalysis;

/// <summary>Arithmetic on grids, cell by cell. A result grid that is missing or of another size is made anew.</summary>
public static class SgCalcul
{
    /// <summary>
    /// NaN fails both tests and stays NaN.
    /// </summary>
    public static void Clamp(SgSignal<float> grid, float min, float max) => Map(grid, grid, v => v < min ? min : v > max ? max : v);

    public static void AddEqual(SgSignal<float> grid, float addend) => Map(grid, grid, v => v + addend);

    /// <summary>
    /// With both factors 0.5 and an addend of 1, cells 2 and 4 give 4.
    /// </summary>
    public static void AddEqual(SgSignal<float> grid1, float factor1, SgSignal<float> grid2, float factor2, float addend) =>
        Combine(grid1, grid1, grid2, (a, b) => a * factor1 + b * factor2 + addend);

    public static void AddEqual(SgSignal<int> grid1, SgSignal<int> grid2) => Combine(grid1, grid1, grid2, static (a, b) => a + b);

    public static void Add([NotNull] ref SgSignal<float>? result, SgSignal<float> grid, float addend) => result = Map(result, grid, v => v + addend);

    /// <summary>
    /// Without NotNull, since a missing result stays null when the sizes differ.
    /// </summary>
    public static void Add(ref SgSignal<float>? result, SgSignal<float> grid1, SgSignal<float> grid2) =>
        result = Combine(result, grid1, grid2, static (a, b) => a + b);

    public static void Add(ref SgSignal<float>? result, SgSignal<float> grid1, float factor1, SgSignal<float> grid2, float factor2, float addend) =>
        result = Combine(result, grid1, grid2, (a, b) => a * factor1 + b * factor2 + addend);

    /// <summary>1 where the grid holds the value, 0 elsewhere.</summary>
    public static void EqualValue([NotNull] ref SgSignal<int>? result, SgSignal<int> grid, int value) => result = Map(result, grid, v => v == value ? 1 : 0);

    /// <summary>
    /// Callers must keep the returned grid unless they passed one of the right size, as a new one
    /// reaches them no other way.
    /// </summary>
    internal static SgSignal<TResult> Map<T, TResult>(SgSignal<TResult>? result, SgSignal<T> grid, Func<T, TResult> rule)
    {
        result = SgSignal<TResult>.OfSize(grid.GetSize(), result);
        for (var i = 0; i < grid.GetNb(); i++)
            result.Set(i, rule(grid.Get(i)));
        return result;
    }

    /// <summary>Grids of two sizes leave the result as it was.</summary>
    static SgSignal<T>? Combine<T>(SgSignal<T>? result, SgSignal<T> grid1, SgSignal<T> grid2, Func<T, T, T> rule)
    {
        // Tested before OfSize, so a mismatch cannot replace the caller's grid.
        if (grid1.GetSize() != grid2.GetSize())
        {
            Log.Error("Signal of different size in ScOperator.Add");
            return result;
        }
        result = SgSignal<T>.OfSize(grid1.GetSize(), result);
        for (var i = 0; i < grid1.GetNb(); i++)
            result.Set(i, rule(grid1.Get(i), grid2.Get(i)));
        return result;
    }
}
