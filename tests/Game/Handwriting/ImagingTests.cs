/*
 * Tries image operators on grids small enough to work out by hand: peaks and ridges, blurs,
 * outlines, distances, plotted lines and circles, and conversion to colours and back. Grid reads
 * the input from rows of digits, and Cells writes cell positions as x followed by y, so 32 means
 * column 3, row 2. Results mostly come back through a ref argument that starts as null.
 */
namespace Quillfen.Tallyvale.Tests;

/// <summary>The operators of the imaging library that the recogniser itself does not need.</summary>
public sealed class ImagingTests
{
    /// <summary>Rows of digits between spaces; a dot is 0.</summary>
    static SgSignal<float> Grid(string rows) => new(rows.Split(' ')[0].Length, rows.Split(' ').Length, [.. rows.Replace(" ", "").Select(static cell => cell == '.' ? 0f : cell - '0')]);

    /// <summary>
    /// Readable only while both coordinates are below 10, since nothing separates x from y.
    /// </summary>
    static string Cells(IEnumerable<P2i> cells) => string.Join(' ', cells.Select(static cell => $"{cell.x}{cell.y}"));

    [Fact]
    public void Summits_plateaus_and_ridges_are_found()
    {
        var (sides, all) = (new SgNeighbor(), new SgNeighbor());
        sides.Create4();
        all.Create8();
        // The ridge result starts full of nines to show which cells get written: the outermost
        // ones keep their 9.
        SgSignal<float>? bySides = null, byAll = null, ridge = Grid("99999 99999 99999 99999 99999");

        SgMinMax.LocalMax(ref bySides, Grid("1332 4..."), sides);
        // The left 3 touches the 4 only by a corner. It is therefore a summit among four
        // neighbours but not among eight, while the right 3 is one in both.
        SgMinMax.LocalMax(ref byAll, Grid("1332 4..."), all);
        SgMinMax.LocalRidge(ref ridge, Grid("..... ..... 55555 ..... ....."));

        Assert.Equal(Grid(".33. 4...").GetData(), bySides.GetData());
        Assert.Equal(Grid("..3. 4...").GetData(), byAll.GetData());
        Assert.Equal(Grid("99999 9...9 95559 9...9 99999").GetData(), ridge.GetData());
        Assert.Equal((2, "10 32"), (SgMinMax.ComputeMax(out var highest, Grid("121. .... 1112")), Cells(highest)));
    }

    [Fact]
    public void A_blur_keeps_the_inside_and_darkens_the_edges()
    {
        SgSignal<float>? plain = new(40, 40), blurred = null, untouched = null;
        plain.SetAll(1);

        SgConvolve.GaussianFuzz(ref blurred, plain, 2);
        SgConvolve.PowerFuzz(ref untouched, plain, 1);

        // What lies outside the grid counts as 0. At the edge half the weights and half of the
        // middle one fall inside, 0.5 + 0.1 = 0.6, and each step inwards adds the next weight
        // until the whole blur fits.
        Assert.All(((int X, float Value)[])[(0, 0.6f), (1, 0.776f), (2, 0.897f), (7, 1)], cell => Assert.Equal(cell.Value, blurred.Get(cell.X, 20), 0.001f));
        // Compares one cell in from the left with one cell in from the far end of the other axis,
        // so both directions and both ends must treat the edge alike.
        Assert.Equal(blurred.Get(1, 20), blurred.Get(20, 38), 0.0001f);
        // Fifteen weights with the middle at index 7; a power of 0.5 halves the weight with the
        // first step away.
        Assert.Equal((15, 2), SgConvolve.CreateTablePower(0.5f) is { } table ? (table.Length, table[7] / table[6]) : default);
        Assert.Null(untouched);
        // The weights are applied along both axes: 198 * 0.5 * 0.5 = 49.5 becomes 50, 24.75
        // becomes 25 and 12.375 becomes 12. The share that falls below the last row is lost.
        Assert.Equal([0, 0, 0, 12, 25, 12, 25, 50, 25], SgConvolve.IsotropicConvolve(new SgSignal<int>(3, 3, [0, 0, 0, 0, 0, 0, 0, 198, 0]), [0.25f, 0.5f, 0.25f]).GetData());
        Assert.Equal(Grid("1122 1122 3344 3344").GetData(), SgTransform.Resize(Grid("12 34"), new(4, 4)).GetData());
    }

    /// <summary>
    /// An outline ends on the cell where it began, and a strip one cell wide is walked out and
    /// back. Areas go clockwise as the rows are written, and the hole in the last case goes the
    /// other way, along the cells beside it. The small ring has no second outline; the cells round
    /// its hole all lie on the outer one.
    /// </summary>
    [Theory]
    [InlineData("1", "00")]
    [InlineData("1111", "00 10 20 30 20 10 00")]
    [InlineData("... .11 .11", "11 21 22 12 11")]
    [InlineData("111 1.1 111", "00 10 20 21 22 12 02 01 00")]
    [InlineData(".... 1... ...1 1...", "01|32|03")]
    [InlineData("11111 11111 11.11 11111 11111", "00 10 20 30 40 41 42 43 44 34 24 14 04 03 02 01 00|32 21 12 23 32")]
    public void Areas_and_holes_are_walked_round(string mask, string outlines)
    {
        Assert.Equal(outlines, string.Join('|', SgFollowEdge.FindAllEdges(Grid(mask)).Select(static outline => Cells(outline.m_LP))));
        Assert.Equal(outlines.Split('|')[0], Cells(SgFollowEdge.FollowOneEdge(Grid(mask)).m_LP));
    }

    [Fact]
    public void Rays_and_cheapest_ways_measure_a_grid()
    {
        var (wall, compass, ways) = (new SgSignal<float>(40, 40), new SgCompass(), default(SgSignal<float>));
        wall.SetLine(new(25, 0), new(25, 39), 1);

        compass.ComputeCompass(wall, new(20, 20), 30);
        // A step costs its length times the value of the cell it leaves. Entering the 9 from the
        // start costs 1, but going on through it would cost 9 more, so the far corner is reached
        // by two diagonals, 2 * 1.4143 = 2.8286.
        new SgDijkstra().ComputeDistMap(ref ways, Grid("191 111"), new P2i(0, 0), 2.9f);

        // Direction 0 meets the wall 5 cells away, direction 4 meets it along the diagonal, and 16
        // looks the opposite way and finds nothing, shown as MaxValue.
        Assert.Equal((5, MathF.Sqrt(50), float.MaxValue), (compass.GetDist(0), compass.GetDist(4), compass.GetDist(16)));
        Assert.Equal([0, 1, 2.8286f, 1, 1.4143f, 2.4143f], ways.GetData(), static (a, b) => Math.Abs(a - b) < 1e-4);
    }

    [Fact]
    public void Lines_and_circles_are_plotted_until_the_taker_has_enough()
    {
        // The ends are given from right to left, yet the cells come out from the left.
        Assert.Equal("00 10 21 31 42 52", Cells(Plotted(static plot => SgBresenham.Line(5, 2, 0, 0, plot))));
        Assert.Equal("20 21 12", Cells(Plotted(static plot => SgBresenham.Line(2, 0, 0, 5, plot), most: 3)));
        Assert.Empty(Plotted(static plot => SgBresenham.Circle(-1, 5, 5, plot)));
        var circle = Plotted(static plot => SgBresenham.Circle(10, 0, 0, plot));
        Assert.All(circle, static cell => Assert.InRange(P2i.Distance(cell, default), 9.5f, 10.5f));
        // Duplicates are removed first, so the count does not depend on a cell being plotted just
        // once.
        Assert.Equal(56, circle.Distinct().Count());

        static List<P2i> Plotted(Action<SgBresenham.PlotFunction> draw, int most = 999)
        {
            var cells = new List<P2i>();
            draw((x, y) =>
            {
                cells.Add(new(x, y));
                // False stops the plotting. The cell is added before the test, so exactly the
                // wanted number is kept.
                return cells.Count < most;
            });
            return cells;
        }
    }

    [Fact]
    public void Grids_become_pictures_and_pictures_grids()
    {
        SgSignal<Colour>? shades = null, labels = null, byTable = null;
        var (picture, blue, map) = (default(PixelPicture), default(SgSignal<float>), new SgSignal<int>(3, 1, [0, 1, 9]));

        // The range 2 to 7 is mapped onto black to blue: 0 is held at 0, 3 gives 1 / 5 = 0.2, and
        // 9 is held at 1. As 0.2 * 255 is exactly 51, the value survives the trip through the
        // picture's bytes.
        SgColor.ColorFromFloat(ref shades, Grid("039"), 2, 7, Colour.Black, new(0, 0, 1));
        SgColor.TextureFromColor(ref picture, shades);
        SgColor.ColorFromTexture(out var read, picture);
        SgColor.FloatFromColor(ref blue, read, 0, 1, 0, 0);
        SgColor.ColorFromRegion(ref labels, map);
        SgColor.ColorFromRegion(ref byTable, map, 9);

        Assert.Equal([0, 0.2f, 1], blue.GetData());
        Assert.Equal((Colour.Black, 23 / 255f * 0.75f + 0.25f), (labels.Get(0), labels.Get(2).R));
        Assert.Equal(labels.GetData(), byTable.GetData());
    }
}
