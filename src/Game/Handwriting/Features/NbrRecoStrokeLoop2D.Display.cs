namespace Quillfen.Tallyvale;

// For developers: what the loop finder sees.
public static partial class NbrRecoStrokeLoop2D
{
    /// <summary>
    /// Every hole, however small. One picture shows the blank areas and the points round each hole,
    /// the other how many holes reach each cell.
    /// </summary>
    public static void FindAllLoopDisplayer(List<List<NbrRecoPnt>> drawing, out PixelPicture texture, out PixelPicture segmentation)
    {
        var labels = LabelBlanks(drawing, out var centre, out var maxWidth);
        var regions = SgRegionMap.AnalyseRegionMap(labels);
        var (shown, reached) = (labels.Clone(), new SgSignal<int>(labels.GetSize()));
        var loops = 0;
        foreach (var hole in regions[FirstHole..])
        {
            DrawLLPntsInSignal(shown, GetLoopPnts(drawing, centre, maxWidth, labels, hole.m_ID, out var dilated), maxWidth, centre, ++loops);
            SgCalcul.AddEqual(reached, dilated);
        }
        Log.Info($"Found {regions.Count} regions. And {loops} loops.");
        (texture, segmentation) = (ToPicture(shown), ToPicture(reached));
    }

    public static void DrawLLPntsInSignal(SgSignal<int> grid, List<NbrRecoPnt> points, float maxWidth, Vector2 centre, int value) =>
        grid.SetLPnt(points.Select(point => (P2i)ToGrid(point, centre, maxWidth)), value);

    /// <summary>Black for 0, and for each other number a colour unlike that of the next.</summary>
    static PixelPicture ToPicture(SgSignal<int> grid) => new(grid.GetWidth(), grid.GetHeight())
    {
        Pixels = Array.ConvertAll(grid.GetData(), static n => n == 0 ? Colour.Black : new(0.3f + n * 0.31f % 0.7f, 0.3f + n * 0.47f % 0.7f, 0.3f + n * 0.59f % 0.7f)),
    };
}
