using System.Diagnostics.CodeAnalysis;
using System.Globalization;

/// <summary>
/// Blurs grids with a table of weights, first along the rows and then along the columns.
/// Weights that fall outside the grid are dropped, so a picture darkens towards its edges.
/// </summary>
public static class SgConvolve
{
    /// <summary>The logarithm of a hundredth: that small is a power table at its ends.</summary>
    const float LogOfEnds = -4.6051702f;

    public static float[] CreateTableGauss(float _sigma) => Table((int)MathF.Ceiling(3.5f * _sigma), k => MathF.Exp(-0.5f * (k / _sigma) * (k / _sigma)));

    /// <summary>Each weight is this share of the one before it. None for a share that would never fade.</summary>
    public static float[]? CreateTablePower(float _sigma)
    {
        if (_sigma < 1)
            return Table((int)MathF.Round(LogOfEnds / MathF.Log(_sigma)), k => MathF.Pow(_sigma, Math.Abs(k)));
        Log.Error("_sigma must be <1.0f in SgConvolve.CreateTablePower");
        return null;
    }

    public static void GaussianFuzz([NotNull] ref SgSignal<float>? result, SgSignal<float> Src, float _sigma) => Blur(ref result, Src, CreateTableGauss(_sigma));

    public static void PowerFuzz(ref SgSignal<float>? result, SgSignal<float> Src, float _sigma)
    {
        if (CreateTablePower(_sigma) is { } table)
            Blur(ref result, Src, table);
    }

    public static void ConvolveX([NotNull] ref SgSignal<float>? result, SgSignal<float> Src, float[] table) => result = Convolve(result, Src, table, new(1, 0));
    public static void ConvolveY([NotNull] ref SgSignal<float>? result, SgSignal<float> Src, float[] table) => result = Convolve(result, Src, table, new(0, 1));

    /// <summary>The same for cells of any kind of number. The result must be there, and of the source's size.</summary>
    public static void ConvolveX<TResult, TSource>(ref SgSignal<TResult> result, SgSignal<TSource> source, float[] kernel)
        where TResult : IConvertible where TSource : IConvertible => FromFloats(result, Convolve(null, ToFloats(source), kernel, new(1, 0)));

    public static void ConvolveY<TResult, TSource>(ref SgSignal<TResult> result, SgSignal<TSource> source, float[] kernel)
        where TResult : IConvertible where TSource : IConvertible => FromFloats(result, Convolve(null, ToFloats(source), kernel, new(0, 1)));

    /// <summary>Both ways, into a new grid. Nothing is rounded in between.</summary>
    public static SgSignal<T> IsotropicConvolve<T>(SgSignal<T> source, float[] kernel) where T : IConvertible
    {
        var (rows, result) = (new SgSignal<float>(source.GetSize()), new SgSignal<T>(source.GetSize()));
        ConvolveX<float, T>(ref rows, source, kernel);
        ConvolveY<T, float>(ref result, rows, kernel);
        return result;
    }

    static float[] Table(int reach, Func<int, float> weight)
    {
        var weights = Enumerable.Range(-reach, 2 * reach + 1).Select(weight).ToArray();
        var sum = weights.Sum();
        return Array.ConvertAll(weights, one => one / sum);
    }

    static void Blur([NotNull] ref SgSignal<float>? result, SgSignal<float> source, float[] table) =>
        ConvolveY(ref result, Convolve(null, source, table, new(1, 0)), table);

    static SgSignal<float> Convolve(SgSignal<float>? result, SgSignal<float> source, float[] table, P2i along)
    {
        result = SgSignal<float>.OfSize(source.GetSize(), result);
        var (grid, middle) = (source.GetRect2i(), table.Length / 2);
        foreach (var cell in source.Cells())
        {
            var sum = 0f;
            for (var i = 0; i < table.Length; i++)
                if (cell + new P2i((i - middle) * along.x, (i - middle) * along.y) is var tap && grid.Contains(tap))
                    sum += source.Get(tap) * table[i];
            result.Set(cell, sum);
        }
        return result;
    }

    static SgSignal<float> ToFloats<T>(SgSignal<T> grid) where T : IConvertible =>
        SgCalcul.Map<T, float>(null, grid, static value => value.ToSingle(CultureInfo.InvariantCulture));

    static void FromFloats<T>(SgSignal<T> result, SgSignal<float> grid) =>
        SgCalcul.Map(result, grid, static value => (T)Convert.ChangeType(value, typeof(T), CultureInfo.InvariantCulture));
}

/// <summary>Gives a grid another size. Nothing in the game uses this class. What NbrRecoStrokeLoop2D does with it is unused, too.</summary>
public static class SgTransform
{
    /// <summary>Each cell takes the nearest one of the source, and corners stay corners.</summary>
    public static SgSignal<T> Resize<T>(SgSignal<T> _Src, P2i _newSize)
    {
        var result = new SgSignal<T>(_newSize);
        var step = ((Vector2)_Src.GetSize() - Vector2.One) / Vector2.Max((Vector2)_newSize - Vector2.One, Vector2.One);
        foreach (var cell in result.Cells())
            result.Set(cell, _Src.Get((P2i)Vector2.Round(step * cell)));
        return result;
    }
}
