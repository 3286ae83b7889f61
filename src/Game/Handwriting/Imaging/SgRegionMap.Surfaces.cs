using System.Diagnostics.CodeAnalysis;

// Labelling in one pass, which also lists the cells of each area.
public static partial class SgRegionMap
{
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
