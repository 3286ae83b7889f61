using Quillfen.Tallyvale.Maths;

namespace Quillfen.Tallyvale;

/// <summary>Finds loops the way an eye does: it paints the drawing with a thick brush into a small grid, and looks for blank areas that are shut in.</summary>
public static partial class NbrRecoStrokeLoop2D
{
    /// <summary>The radius of the brush, in cells.</summary>
    public const float m_thickness = 1.1f;

    public const int m_imgSize = 40;

    const float Ink = 0, Blank = 1;
    const int SmallestLoop = 11; // cells
    const int FirstHole = 2; // the first two regions are the ink and the blank round it

    // Every segment is painted a little longer than it is, so that ends which nearly meet do.
    const float Overshoot = 1.5f, LongestOvershoot = 2;

    // From the edge of a hole through the ink: so many cells away lie the points round it.
    const int Reach = 1 + 2 * (int)m_thickness;

    /// <summary>The lowest loop comes first.</summary>
    public static List<NbrRecoStrokeLoop> FindAllLoop(List<List<NbrRecoPnt>> drawing)
    {
        var labels = LabelBlanks(drawing, out var centre, out var maxWidth);
        List<NbrRecoStrokeLoop> loops = [];
        foreach (var hole in SgRegionMap.AnalyseRegionMap(labels)[FirstHole..])
        {
            if (hole.m_Nb < SmallestLoop)
                continue;
            var loop = new NbrRecoStrokeLoop(GetLoopPnts(drawing, centre, maxWidth, labels, hole.m_ID, out _));
            loop.ComputeCenter();
            loops.Add(loop);
        }
        return loops;
    }

    public static SgSignal<float> LLPntsToSignal(List<List<Vector2>> drawing, float maxWidth, Vector2 centre)
    {
        var grid = new SgSignal<float>(m_imgSize, m_imgSize);
        grid.SetAll(Blank);
        foreach (var stroke in drawing)
            for (var i = 1; i < stroke.Count; i++)
            {
                var (a, b) = (ToGrid(stroke[i - 1], centre, maxWidth), ToGrid(stroke[i], centre, maxWidth));
                // Longer first, and only then cut to whole cells: the other way round, other gaps would close.
                var beyond = MathF.Min(Overshoot * Vector2.Distance(a, b), LongestOvershoot) * MathUtil.Normalised(b - a);
                grid.SetCapsule((P2i)(a - beyond), (P2i)(b + beyond), m_thickness, Ink);
            }
        grid.SetBorder(Blank); // all that lies outside is one area
        return grid;
    }

    /// <summary>The points of the drawing that lie round a blank area.</summary>
    public static List<NbrRecoPnt> GetLoopPnts(List<List<NbrRecoPnt>> drawing, Vector2 centre, float maxWidth, SgSignal<int> labels, int label, out SgSignal<int> dilated)
    {
        SgSignal<int>? mask = null, spare = null;
        SgCalcul.EqualValue(ref mask, labels, label);
        for (var i = 0; i < Reach; i++)
        {
            SgMorpho.DilateOnce8C(ref spare, mask);
            (mask, spare) = (spare, mask);
        }
        dilated = mask;

        List<NbrRecoPnt> points = [];
        foreach (var stroke in drawing)
            foreach (var point in stroke)
            {
                var cell = (P2i)ToGrid(point, centre, maxWidth);
                if (mask.GetRect2i().Contains(cell) && mask.Get(cell) > 0)
                    points.Add(point);
            }
        return points;
    }

    static SgSignal<int> LabelBlanks(List<List<NbrRecoPnt>> drawing, out Vector2 centre, out float maxWidth)
    {
        var places = drawing.ConvertAll(NbrRecoPnt.GetLLPntToV2());
        centre = LLPntUtil.CenterAndSizeOfLLPoints(places, out maxWidth);
        SgSignal<int>? labels = null;
        SgRegionMap.ConnexRegions(ref labels, out _, LLPntsToSignal(places, maxWidth, centre));
        return labels;
    }

    // The drawing takes 20 parts in 28 of the grid; the rest is room for the brush.
    static Vector2 ToGrid(Vector2 point, Vector2 centre, float maxWidth) =>
        LLPntUtil.TranslateAndRescaleCoordinateSystem(point, centre, new(m_imgSize / 2), m_imgSize * 20 / (28 * maxWidth));
}
