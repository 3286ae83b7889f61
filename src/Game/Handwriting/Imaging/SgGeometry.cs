/// <summary>Cuts segments to the size of a grid.</summary>
public static class SgGeometry
{
    // Where the line through two cells meets the first or the last column or row.
    public static P2i To0onX(P2i p1, P2i p2) => AtColumn(p1, p2, 0);
    public static P2i ToWonX(P2i p1, P2i p2, int width) => AtColumn(p1, p2, width - 1);
    public static P2i To0onY(P2i p1, P2i p2) => AtRow(p1, p2, 0);
    public static P2i ToHonY(P2i p1, P2i p2, int height) => AtRow(p1, p2, height - 1);

    /// <summary>Moves the ends that lie outside a grid onto its edge; false when the segment misses the grid. Only the size of the rectangle counts.</summary>
    public static bool ConstrainSegmentByRect(ref P2i p1, ref P2i p2, Rect2i grid) =>
        Cut(ref p1, ref p2, grid.w, static cell => cell.x, AtColumn) && Cut(ref p1, ref p2, grid.h, static cell => cell.y, AtRow);

    /// <summary>On one axis. The higher end is moved after the lower one, along the line that this has left.</summary>
    static bool Cut(ref P2i p1, ref P2i p2, int size, Func<P2i, int> placeOf, Func<P2i, P2i, int, P2i> cellAt)
    {
        var rises = placeOf(p1) < placeOf(p2);
        ref var low = ref rises ? ref p1 : ref p2;
        ref var high = ref rises ? ref p2 : ref p1;
        if (placeOf(high) < 0 || placeOf(low) >= size)
            return false;
        if (placeOf(low) < 0)
            low = cellAt(p1, p2, 0);
        if (placeOf(high) >= size)
            high = cellAt(p1, p2, size - 1);
        return true;
    }

    static P2i AtColumn(P2i p1, P2i p2, int x) => new(x, p1.y + (int)MathF.Round((float)(p2.y - p1.y) * (x - p1.x) / (p2.x - p1.x)));

    static P2i AtRow(P2i p1, P2i p2, int y) => new(p1.x + (int)MathF.Round((float)(p2.x - p1.x) * (y - p1.y) / (p2.y - p1.y)), y);
}
