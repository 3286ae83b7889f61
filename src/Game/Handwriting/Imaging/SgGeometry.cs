/// <summary>Cuts segments to the size of a grid.</summary>
public static class SgGeometry
{
    // Where the line through two cells meets the first or the last column or row.
    public static P2i To0onX(P2i p1, P2i p2) => AtColumn(p1, p2, 0);
    public static P2i ToWonX(P2i p1, P2i p2, int width) => AtColumn(p1, p2, width - 1);
    public static P2i To0onY(P2i p1, P2i p2) => AtRow(p1, p2, 0);
    public static P2i ToHonY(P2i p1, P2i p2, int height) => AtRow(p1, p2, height - 1);

    /// <summary>Moves the ends that lie outside a grid onto its edge; false when the segment misses the grid. Only the size of the rectangle counts.</summary>
    public static bool ConstrainSegmentByRect(ref P2i p1, ref P2i p2, Rect2i grid)
    {
        ref var left = ref p1.x < p2.x ? ref p1 : ref p2;
        ref var right = ref p1.x < p2.x ? ref p2 : ref p1;
        if (right.x < 0 || left.x >= grid.w)
            return false;
        if (left.x < 0)
            left = To0onX(p1, p2);
        if (right.x >= grid.w)
            right = ToWonX(p1, p2, grid.w);

        ref var first = ref p1.y < p2.y ? ref p1 : ref p2;
        ref var last = ref p1.y < p2.y ? ref p2 : ref p1;
        if (last.y < 0 || first.y >= grid.h)
            return false;
        if (first.y < 0)
            first = To0onY(p1, p2);
        if (last.y >= grid.h)
            last = ToHonY(p1, p2, grid.h);
        return true;
    }

    static P2i AtColumn(P2i p1, P2i p2, int x) => new(x, p1.y + (int)MathF.Round((float)(p2.y - p1.y) * (x - p1.x) / (p2.x - p1.x)));

    static P2i AtRow(P2i p1, P2i p2, int y) => new(p1.x + (int)MathF.Round((float)(p2.x - p1.x) * (y - p1.y) / (p2.y - p1.y)), y);
}
