using System.Diagnostics.CodeAnalysis;

/// <summary>Makes masks of grids, and lets them grow. A result grid that is missing or of another size is made anew.</summary>
public static class SgMorpho
{
    /// <summary>1 from the threshold upwards, 0 below.</summary>
    public static void ThresholdMax([NotNull] ref SgSignal<float>? result, SgSignal<float> grid, float threshold) =>
        ThresholdMinMax(ref result, grid, threshold, float.PositiveInfinity);

    /// <summary>1 up to the threshold, 0 above.</summary>
    public static void ThresholdMin([NotNull] ref SgSignal<float>? result, SgSignal<float> grid, float threshold) =>
        ThresholdMinMax(ref result, grid, float.NegativeInfinity, threshold);

    public static void ThresholdMinMax([NotNull] ref SgSignal<float>? result, SgSignal<float> grid, float min, float max) =>
        result = SgCalcul.Map(result, grid, v => v >= min && v <= max ? 1 : 0);

    /// <summary>0 below the range, 1 above it, and steps in between. They are as wide as if the range began at 0.</summary>
    public static void MultiThreshold([NotNull] ref SgSignal<float>? result, SgSignal<float> grid, float min, float max, int steps) =>
        result = SgCalcul.Map(result, grid, v => v < min ? 0 : v > max ? 1 : MathF.Ceiling((v - min) * steps / max) / steps);

    /// <summary>Each cell takes the largest value among itself and those beside, above and below it. The result must be another grid.</summary>
    public static void DilateOnce4C([NotNull] ref SgSignal<int>? result, SgSignal<int> grid) => Dilate(ref result, grid, withCorners: false);

    /// <summary>The same with the cells at its corners too.</summary>
    public static void DilateOnce8C([NotNull] ref SgSignal<int>? result, SgSignal<int> grid) => Dilate(ref result, grid, withCorners: true);

    public static int Max(params ReadOnlySpan<int> values)
    {
        var max = values[0];
        foreach (var value in values)
            max = Math.Max(max, value);
        return max;
    }

    static void Dilate([NotNull] ref SgSignal<int>? result, SgSignal<int> grid, bool withCorners)
    {
        result = SgSignal<int>.OfSize(grid.GetSize(), result);
        var (width, height) = grid.GetSize();
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                // At the edge a cell stands in for the neighbour that it lacks.
                var (left, right) = (Math.Max(x - 1, 0), Math.Min(x + 1, width - 1));
                var (above, below) = (Math.Max(y - 1, 0), Math.Min(y + 1, height - 1));
                var max = Max(grid.Get(x, y), grid.Get(left, y), grid.Get(right, y), grid.Get(x, above), grid.Get(x, below));
                if (withCorners)
                    max = Max(max, grid.Get(left, above), grid.Get(right, above), grid.Get(left, below), grid.Get(right, below));
                result.Set(x, y, max);
            }
    }
}
