/*
 * Checks the grid operations beneath the recogniser: drawing shapes, labelling connected areas,
 * growing masks and arithmetic. Grid turns a string of digit rows into a grid and Rows turns it
 * back, so input and expected result can be read as small pictures. Operations that take a ref
 * result create it when it is null and may be handed an earlier one again.
 */
namespace Quillfen.Tallyvale.Tests;

/// <summary>Grids are written as their rows, a digit for each cell.</summary>
public class GridTests
{
    /// <summary>
    /// The width is taken from the first row, so the rows must be equally long, and each cell is a
    /// single digit.
    /// </summary>
    static SgSignal<T> Grid<T>(string rows) where T : INumber<T> =>
        new(rows.Split(' ')[0].Length, rows.Split(' ').Length, [.. rows.Replace(" ", "").Select(static cell => T.CreateChecked(cell - '0'))]);

    /// <summary>
    /// Relies on the data lying row after row. Values must stay below 10, or a cell would take up
    /// two characters.
    /// </summary>
    static string Rows<T>(SgSignal<T> grid) => string.Join(' ', grid.GetData().Chunk(grid.GetWidth()).Select(static row => string.Concat(row)));

    static string Painted(Action<SgSignal<int>> paint)
    {
        var grid = new SgSignal<int>(6, 4);
        paint(grid);
        return Rows(grid);
    }

    /// <summary>
    /// Ends may lie outside the grid. From (-2, -3) to (8, 7) the line follows y = x - 1, so it
    /// enters at cell (1, 0) and leaves at (4, 3); a line wholly outside paints nothing.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 5, 2, "110000 001100 000011 000000")]
    [InlineData(0, 0, 2, 1, "100000 011000 000000 000000")] // an exact half goes up,
    [InlineData(2, 1, 0, 0, "100000 011000 000000 000000")] // in both directions
    [InlineData(3, 3, 3, 3, "000000 000000 000000 000100")]
    [InlineData(9, 1, -5, 1, "000000 111111 000000 000000")]
    [InlineData(-1, 0, 1, 1, "100000 010000 000000 000000")] // cut at a half: to the even row
    [InlineData(-2, -3, 8, 7, "010000 001000 000100 000010")]
    [InlineData(-5, -5, -1, 3, "000000 000000 000000 000000")]
    public void A_line_is_walked_cell_by_cell_within_the_grid(int x1, int y1, int x2, int y2, string rows) =>
        Assert.Equal(rows, Painted(grid => grid.SetLine(new(x1, y1), new(x2, y2), 1)));

    [Fact]
    public void Shapes_cover_exactly_their_cells()
    {
        Assert.Equal("000000 001100 001100 000000", Painted(static grid => grid.SetRect(new(new(2.5f, 1.2f), new(3.5f, 2.2f)), 1)));
        // Starts beyond column 5, the last one, so nothing is painted instead of the edge being
        // filled.
        Assert.Equal("000000 000000 000000 000000", Painted(static grid => grid.SetRect(new(new(6.5f, 1), new(8, 2)), 1)));
        Assert.Equal("001000 011100 001000 000000", Painted(static grid => grid.SetDisk(new(2, 1), 1.1f, 1)));
        Assert.Equal("001000 011000 000000 000000", Painted(static grid => grid.SetDisk(new(2, 1), 1, 1))); // the far edges are not included
        Assert.Equal("011000 111110 011111 000110", Painted(static grid => grid.SetCapsule(new(1, 1), new(4, 2), 1.1f, 1)));
        Assert.Equal("111111 100001 100001 111111", Painted(static grid => grid.SetBorder(1)));
    }

    /// <summary>
    /// The count is of runs within rows, not of areas. In the third case the rows hold 3, 2, 1 and
    /// 2 runs, so the count is 8 for three areas. Runs 2 and 3 meet through the row below and keep
    /// the lower label, and the last run stays 8, so labels can have gaps.
    /// </summary>
    [Theory]
    [InlineData("101 101 111", "101 101 111", 5)]
    [InlineData("100 010 002", "100 010 003", 3)] // a corner is enough, another value is not
    [InlineData("10101 10111 10000 10010", "10202 10222 10000 10080", 8)]
    [InlineData("00 00", "00 00", 0)]
    public void An_area_takes_the_label_of_its_first_run(string mask, string labels, int runs)
    {
        SgSignal<int>? map = null;
        SgRegionMap.ConnexRegions(ref map, out var count, Grid<float>(mask));
        Assert.Equal((labels, runs), (Rows(map), count));
    }

    [Fact]
    public void Areas_are_listed_as_the_rows_meet_them_after_the_unlabelled_cells()
    {
        // Cells are grouped by label alone, so the 7 in the last row joins the two at the top
        // although they do not touch. Label 0 comes first, then 7 before 3, because the rows meet
        // it earlier.
        var regions = SgRegionMap.AnalyseRegionMap(Grid<int>("7700 0033 7033"));
        Assert.Equal([(0, 5), (7, 3), (3, 4)], regions.Select(static region => (region.m_ID, region.m_Nb)));
        Assert.Equal((new Rect2i(2, 1, 2, 2), new Vector2(2.5f, 1.5f)), (regions[2].GetRect(), regions[2].GetMeanPnt()));
    }

    [Fact]
    public void Labels_of_one_pass_close_up_when_two_areas_meet()
    {
        SgSignal<byte>? map = null;
        // The second row joins labels 1 and 2, so the former 3 moves down to 2. Corners do not
        // connect here: the cell in the last row stays an area of its own.
        var regions = SgRegionMap.ConnexRegionsWithSurfaceInfo(ref map, out var count, Grid<byte>("10101 11101 00010"));
        Assert.Equal(("10102 11102 00030", 3), (Rows(map), (int)count));
        // Cells are numbered row * 5 + column, and list 0 belongs to label 1. The cells of the
        // absorbed area, 2 and 7, follow those of the area that took it in.
        Assert.Equal([[0, 5, 6, 2, 7], [4, 9], [13]], regions);
    }

    [Fact]
    public void A_mask_grows_by_one_cell()
    {
        SgSignal<int>? grown = null;
        SgMorpho.DilateOnce4C(ref grown, Grid<int>("20000 00010 00000"));
        Assert.Equal("22010 20111 00010", Rows(grown));
        // Reuses the earlier result, which must be overwritten, not added to. New cells take the
        // value of the neighbour they grew from.
        SgMorpho.DilateOnce8C(ref grown, Grid<int>("20000 00010 00000"));
        Assert.Equal("22111 22111 00111", Rows(grown));
    }

    [Fact]
    public void Grids_are_reckoned_with_cell_by_cell_if_their_sizes_agree()
    {
        SgSignal<float>? result = null;
        // Two by two against four by one: the same number of cells, but not the same shape, so no
        // result is made.
        SgCalcul.Add(ref result, Grid<float>("12 34"), Grid<float>("1234"));
        Assert.Null(result);
        // Computes 2 * first - second + 1, for instance 2 * 1 - 1 + 1 = 2 in the first cell.
        SgCalcul.Add(ref result, Grid<float>("12 34"), 2, Grid<float>("10 01"), -1, 1);
        Assert.Equal("25 78", Rows(result!));
        // Cells up to and including 4 become 1. The result also changes from two by two to three
        // by one.
        SgMorpho.ThresholdMin(ref result, Grid<float>("345"), 4);
        Assert.Equal("110", Rows(result));
        // Below 2 gives 0 and above 8 gives 1; 5, halfway between them, gives 0.5.
        SgMorpho.MultiThreshold(ref result, Grid<float>("159"), 2, 8, 4);
        Assert.Equal([0, 0.5f, 1], result.GetData());
    }
}
