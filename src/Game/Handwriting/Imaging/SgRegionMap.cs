using System.Diagnostics.CodeAnalysis;

/// <summary>Finds the areas of a grid that hang together. A label map holds for each cell the label of its area, or 0 for none.</summary>
public static class SgRegionMap
{
    /// <summary>
    /// Labels the areas of one positive value; to touch at a corner is enough. Labels grow in the order in which the rows meet the areas,
    /// but with gaps: <paramref name="count"/> is only a number that none exceeds.
    /// </summary>
    public static void ConnexRegions([NotNull] ref SgSignal<int>? map, out int count, SgSignal<float> mask)
    {
        CreateZeroRegion(ref map, mask);
        var smallest = new int[mask.GetNb() + 1];
        count = ParseConnexLines_LL(map, smallest, mask);
        RenumberRegion(map, smallest);
    }

    public static void CreateZeroRegion<T, TMask>([NotNull] ref SgSignal<T>? grid, SgSignal<TMask> mask)
    {
        grid = SgSignal<T>.OfSize(mask.GetSize(), grid);
        Array.Clear(grid.GetData());
    }

    public static void RenumberRegion(SgSignal<int> map, int[] newLabels) => SgCalcul.Map(map, map, label => newLabels[label]);

    /// <summary>First the cells without a label, then each area in the order in which the rows meet it.</summary>
    public static List<Info> AnalyseRegionMap(SgSignal<int> map)
    {
        var region = new Info(0, default);
        List<Info> regions = [region];
        var byLabel = new Dictionary<int, Info> { [0] = region };
        for (var y = 0; y < map.GetHeight(); y++)
            for (var x = 0; x < map.GetWidth(); x++)
            {
                var label = map.Get(x, y);
                if (label != region.m_ID && !byLabel.TryGetValue(label, out region))
                    regions.Add(region = byLabel[label] = new(label, new(x, y)));
                region.Add(x, y);
            }
        return regions;
    }

    /// <summary>Gives every run of equal cells in a row a label, and notes for each the smallest label that it hangs together with.</summary>
    static int ParseConnexLines_LL(SgSignal<int> map, int[] smallest, SgSignal<float> mask)
    {
        var (width, height) = mask.GetSize();
        var run = 0;
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                var value = mask.Get(x, y);
                if (value is not > 0)
                    continue;
                if (x == 0 || mask.Get(x - 1, y) != value)
                {
                    run++;
                    smallest[run] = run;
                }
                map.Set(x, y, run);
                if (y == 0)
                    continue;
                for (var near = Math.Max(x - 1, 0); near <= Math.Min(x + 1, width - 1); near++)
                    if (mask.Get(near, y - 1) == value)
                        ParseConnexLines_LL_ConnectSegment(smallest, run, map.Get(near, y - 1));
            }
        return run;
    }

    static void ParseConnexLines_LL_ConnectSegment(int[] smallest, int run, int earlierRun)
    {
        var (kept, dropped) = (Math.Min(smallest[run], smallest[earlierRun]), Math.Max(smallest[run], smallest[earlierRun]));
        if (kept == dropped)
            return;
        for (var label = dropped; label <= run; label++)
            if (smallest[label] == dropped)
                smallest[label] = kept;
    }

    /// <summary>How large an area is and where it lies.</summary>
    public sealed class Info(int label, P2i firstCell)
    {
        public readonly int m_ID = label;
        public readonly List<int> m_LNeighbour = [];
        public int m_Nb;
        public float m_SumX, m_SumY;
        public P2i m_PMin = firstCell, m_PMax = firstCell;

        public Vector2 GetMeanPnt() => m_Nb == 0 ? default : new(m_SumX / m_Nb, m_SumY / m_Nb);

        public Rect2i GetRect() => new(m_PMin.x, m_PMin.y, m_PMax.x - m_PMin.x + 1, m_PMax.y - m_PMin.y + 1);

        internal void Add(int x, int y)
        {
            m_Nb++;
            m_SumX += x;
            m_SumY += y;
            m_PMin = new(Math.Min(m_PMin.x, x), Math.Min(m_PMin.y, y));
            m_PMax = new(Math.Max(m_PMax.x, x), Math.Max(m_PMax.y, y));
        }
    }

    // Labelling in one pass, which also lists the cells of each area.

    /// <summary>
    /// Labels the areas of cells other than 0 with 1, 2, 3 and so on; cells must touch with a side. The result holds the indices
    /// of each area's cells, in the order of the labels. More than 255 areas at once overflow.
    /// </summary>
    public static List<List<int>> ConnexRegionsWithSurfaceInfo([NotNull] ref SgSignal<byte>? map, out byte count, SgSignal<byte> mask)
    {
        CreateZeroRegion(ref map, mask);
        var regions = ParseConnexLines_LL_Clean(map, mask);
        count = (byte)regions.Count;
        return regions;
    }

    static List<List<int>> ParseConnexLines_LL_Clean(SgSignal<byte> map, SgSignal<byte> mask)
    {
        List<List<int>> regions = [];
        var width = mask.GetWidth();
        for (var cell = 0; cell < mask.GetNb(); cell++)
        {
            var value = mask.Get(cell);
            if (value == 0)
                continue;
            var hasLeft = cell % width > 0;
            var left = hasLeft && mask.Get(cell - 1) == value ? map.Get(cell - 1) : 0;
            // A run that begins within a row joins the area above it, whatever value that has.
            var above = cell >= width && (mask.Get(cell - width) == value || hasLeft && left == 0) ? map.Get(cell - width) : 0;
            var label = Math.Max(left, above);
            if (label == 0)
            {
                regions.Add([]);
                label = regions.Count;
            }
            else if (left != 0 && above != 0 && left != above)
                label = Merge(map, regions, Math.Min(left, above), label);
            map.Set(cell, checked((byte)label));
            regions[label - 1].Add(cell);
        }
        return regions;
    }

    /// <summary>One area joins an earlier one, and all later ones move up into the gap.</summary>
    static int Merge(SgSignal<byte> map, List<List<int>> regions, int kept, int dropped)
    {
        for (var label = dropped; label <= regions.Count; label++)
            foreach (var cell in regions[label - 1])
                map.Set(cell, (byte)(label == dropped ? kept : label - 1));
        regions[kept - 1].AddRange(regions[dropped - 1]);
        regions.RemoveAt(dropped - 1);
        return kept;
    }
}
