namespace Quillfen.Tallyvale;

// For developers: what the loop finder sees. Nothing in the game uses this file.
public static partial class NbrRecoStrokeLoop2D
{
    const int ShownSize = 444;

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

    static PixelPicture ToPicture(SgSignal<int> labels)
    {
        var (colours, picture) = (default(SgSignal<Colour>), default(PixelPicture));
        SgColor.ColorFromRegion(ref colours, labels);
        SgColor.TextureFromColor(ref picture, SgTransform.Resize(colours, new(ShownSize, ShownSize)));
        return picture;
    }
}
