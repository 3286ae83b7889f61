namespace Quillfen.Engine;

/// <summary>Remembers for each part of the window which run of a batch drew there last.</summary>
sealed class RunMap
{
    const int CellSize = 32, Side = 128;

    readonly int[] runs = new int[Side * Side];

    /// <summary>The earliest run that may draw in a box: all that lies below it was drawn before or in it.</summary>
    public int Highest(Box box)
    {
        var highest = 0;
        var (left, top, right, bottom) = Cells(box);
        for (var row = top; row <= bottom; row++)
            foreach (var run in runs.AsSpan(row * Side + left, right - left + 1))
                highest = Math.Max(highest, run);
        return highest;
    }

    public void Put(Box box, int run)
    {
        var (left, top, right, bottom) = Cells(box);
        for (var row = top; row <= bottom; row++)
            runs.AsSpan(row * Side + left, right - left + 1).Fill(run);
    }

    public void Clear() => Array.Clear(runs);

    // What lies outside shares the cells at the edge.
    static (int Left, int Top, int Right, int Bottom) Cells(Box box) =>
        (Cell(box.Min.X), Cell(box.Min.Y), Cell(box.Max.X), Cell(box.Max.Y));

    static int Cell(float place) => Math.Clamp((int)(place / CellSize), 0, Side - 1);
}
