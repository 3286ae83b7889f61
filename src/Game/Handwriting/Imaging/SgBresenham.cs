/// <summary>Tells the cells of lines and circles, reckoning with whole numbers only. Nothing in the game uses this class.</summary>
public static class SgBresenham
{
    /// <summary>Takes one cell; false ends the shape at once.</summary>
    public delegate bool PlotFunction(int x, int y);

    public static void Swap<T>(ref T a, ref T b) => (a, b) = (b, a);

    /// <summary>The same cells in the same order, whichever end is named first.</summary>
    public static void Line(int xStart, int yStart, int xEnd, int yEnd, PlotFunction plot)
    {
        var isSteep = Math.Abs(yEnd - yStart) > Math.Abs(xEnd - xStart);
        if (isSteep)
        {
            Swap(ref xStart, ref yStart);
            Swap(ref xEnd, ref yEnd);
        }
        if (xStart > xEnd)
        {
            Swap(ref xStart, ref xEnd);
            Swap(ref yStart, ref yEnd);
        }
        var (run, rise) = (xEnd - xStart, Math.Abs(yEnd - yStart));
        for (int x = xStart, y = yStart, error = run / 2; x <= xEnd && (isSteep ? plot(y, x) : plot(x, y)); x++)
        {
            error -= rise;
            if (error < 0)
                (y, error) = (y + Math.Sign(yEnd - yStart), error + run);
        }
    }

    /// <summary>Cells on the axes and the diagonals come more than once.</summary>
    public static void Circle(int rayon, int xCentre, int yCentre, PlotFunction Plot)
    {
        for (int x = 0, y = rayon, error = 5 - 4 * rayon; x <= y; x++)
        {
            foreach (var (dx, dy) in (ReadOnlySpan<(int, int)>)[(x, y), (y, x), (-x, y), (-y, x), (x, -y), (y, -x), (-x, -y), (-y, -x)])
                if (!Plot(xCentre + dx, yCentre + dy))
                    return;
            if (error > 0)
                error -= 8 * --y;
            error += 8 * x + 12;
        }
    }

    /// <summary>A test picture: a circle, and lines of every slope.</summary>
    public static void Debug(int maxX, int maxY, PlotFunction Plot)
    {
        var (x, y, right, bottom) = (maxX / 2, maxY / 2, maxX - 1, maxY - 1);
        Circle(maxX / 4, x, y, Plot);
        (int, int, int, int)[] lines =
        [
            (0, y, right, bottom), (0, y, right, 0), (x, bottom, right, 0), (x, bottom, 0, 0),
            (right, y, 0, 0), (right, y, 0, bottom), (x, 0, 0, bottom), (x, 0, right, bottom),
            (maxX / 4, 0, maxX / 4, bottom), (3 * maxX / 4, bottom, 3 * maxX / 4, 0),
            (0, maxY / 4, right, maxY / 4), (right, 3 * maxY / 4, 0, 3 * maxY / 4),
            .. Enumerable.Range(0, 10).Select(static row => (0, row, 10, row)),
        ];
        foreach (var (xStart, yStart, xEnd, yEnd) in lines)
            Line(xStart, yStart, xEnd, yEnd, Plot);
    }
}
