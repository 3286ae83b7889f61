/*
 * Checks the steps by which a handwritten digit is taken apart: strokes are cut into lines and
 * arcs, closed rings are found on a grid, and the relations between the parts are graded. The
 * strokes come from the Sketch helpers as plain vectors and are turned into point objects by
 * Points before the finders see them. Expected pairs of numbers are the first and last point index
 * of a part within its stroke.
 */
using static Quillfen.Tallyvale.NbrRecoRelation;
using static Quillfen.Tallyvale.NbrRecoStrokeLine;
using static Quillfen.Tallyvale.Tests.Sketch;

namespace Quillfen.Tallyvale.Tests;

public class FeatureTests
{
    static List<NbrRecoPnt> Points(List<Vector2> stroke) => NbrRecoPnt.LLPntConverter(stroke);

    static List<NbrRecoStrokeCurve> Curves(List<Vector2> stroke) => NbrRecoStrokeCurve.FindCurves(Points(stroke), Points(stroke));

    /// <summary>
    /// Each leg is drawn in ten steps, so the corner is point 10. It belongs to both lines, as the
    /// end of one and the start of the other.
    /// </summary>
    [Fact]
    public void A_corner_parts_two_lines() =>
        Assert.Equal([(0, 10), (10, 20)], FindLines(Points(Through(0, 1, 0, 0, 1, 0)), 1.4f, []).Select(static line => (line.m_ID1, line.m_ID2)));

    [Theory]
    [InlineData(false, Position.Inside, Position.Outside)]
    [InlineData(true, Position.Outside, Position.Inside)]
    public void A_line_that_leaves_the_loop_is_also_offered_in_halves(bool backwards, Position first, Position second)
    {
        var stem = Points(Through(0, 1, 0, 0));
        // Takes the first six of eleven points, the upper half from y 1 to 0.5. This happens
        // before the reversal, so the loop stays at the top while the line's direction changes,
        // and Inside and Outside swap places.
        var loop = new NbrRecoStrokeLoop(stem[..6]);
        if (backwards)
            stem.Reverse();

        Assert.Equal([Position.InAndOut, first, second], FindLines(stem, 1, [loop]).Select(static line => line.m_PosOnLoop));
        // With two loops the line is neither split nor placed: a single line comes back, marked
        // None.
        Assert.Equal(Position.None, Assert.Single(FindLines(stem, 1, [loop, loop])).m_PosOnLoop);
    }

    [Fact]
    public void An_S_is_two_arcs_that_open_to_opposite_sides()
    {
        // The sine changes sign at point 10, and the cut falls at point 11, which both arcs share.
        // The first arc bulges to the left and so opens to the right, which fits a model of -45 to
        // 45 degrees; the second fits only the opposite range.
        var curves = Curves(Curve(0, MathF.Tau, 21, static t => new(-MathF.Sin(t), -t / 3)));

        Assert.Equal([(0, 11), (11, 20)], curves.Select(static curve => (curve.m_ID1, curve.m_ID2)));
        Assert.Equal([1, 0], curves.Select(static curve => curve.GetLoopCoefForModel(new(0, 0, -45, 45))));
        Assert.Equal([0, 1], curves.Select(static curve => curve.GetLoopCoefForModel(new(0, 0, 135, 225))));
        Assert.Empty(Curves(Through(0, 0, 1, 2)));
    }

    /// <summary>
    /// The curve meets itself at (1, 0), where t is -1 and 1. With steps of 0.18 these lie between
    /// points 4 and 5 and between 15 and 16, which is where the three pieces part.
    /// </summary>
    [Fact]
    public void An_arc_is_cut_where_it_crosses_itself() => Assert.Equal(
        [(0, 5), (4, 16), (16, 20)],
        Curves(Curve(-1.8f, 1.8f, 21, static t => new(t * t, t * t * t - t))).Select(static curve => (curve.m_ID1, curve.m_ID2)));

    [Fact]
    public void An_arc_of_one_point_plays_no_part()
    {
        var stroke = Points(Through(0, 0, 1, 0));
        var line = FindLines(stroke, 1, []);
        // The slice holds a single point. The model asks for an arc and a line, and as the dot
        // cannot stand in for the arc, the result is -1 although the line is there.
        var dot = new NbrRecoStrokeCurve(stroke[5..6]);
        dot.ComputeCenterAndRadius();
        var model = new NbrRecoLetterPto("5", [new NbrRecoStrokeCurve(0.5f, 0, -45, 45), new NbrRecoStrokeLine(0, 0, 1, 0)]);

        Assert.Equal(-1, new NbrRecoOneModel(model, line, [dot], [], [stroke], 1).ComputeRecognition());
    }

    /// <summary>
    /// The ring has radius 1, so a gap of 0.2 is about a tenth of its diameter and still closes. At
    /// 0.6 the ends are too far apart.
    /// </summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(0.2f, 1)]
    [InlineData(0.6f, 0)]
    public void A_ring_may_be_left_a_little_open(float gap, int loops) =>
        Assert.Equal(loops, NbrRecoStrokeLoop2D.FindAllLoop([Points(Curve(gap, MathF.Tau, 30, static t => new(MathF.Cos(t), MathF.Sin(t))))]).Count);

    [Fact]
    public void Loops_come_from_below_and_a_speck_is_none()
    {
        List<List<NbrRecoPnt>> drawing = [Points(Eight()), Points(Through(0.8f, 0, 1.06f, 0, 1.06f, 0.26f, 0.8f, 0.26f, 0.8f, 0))];

        var loops = NbrRecoStrokeLoop2D.FindAllLoop(drawing);
        NbrRecoStrokeLoop2D.FindAllLoopDisplayer(drawing, out _, out var reached);

        Assert.Equal([false, true], loops.Select(static loop => loop.m_Center.Y > 0.75f));
        Assert.Contains(drawing[0][0], loops[1].m_LPnt);
        // Integer division makes this the pixel in row 90, column 352.
        Assert.NotEqual(Colour.Black, reached.Pixels[reached.Width * (8 * 443 / 39) + 31 * 443 / 39]); // the speck is a hole all the same
    }

    [Fact]
    public void A_segment_is_lengthened_before_it_is_cut_to_cells()
    {
        // At this width a unit is a cell. The segment runs from 10.9 to 11.7, and lengthened from 9.7 to 12.9.
        var grid = NbrRecoStrokeLoop2D.LLPntsToSignal([[new(10.9f, 20.5f), new(11.7f, 20.5f)]], 800 / 28f, new(20, 20));
        // A covered cell holds 0 in this grid, so the row is searched for zeros.
        Assert.Equal([8, 9, 10, 11, 12, 13], Enumerable.Range(0, 40).Where(x => grid.Get(x, 20) == 0));
    }

    [Theory]
    [InlineData(0.5f, PntPos.Inside, NbrRecoDir.None)]
    [InlineData(0.85f, PntPos.InsideNearEnd, NbrRecoDir.N)]
    [InlineData(-0.05f, PntPos.AtEnd, NbrRecoDir.S)]
    [InlineData(1.15f, PntPos.OutSideNearEnd, NbrRecoDir.N)]
    [InlineData(1.3f, PntPos.OutSide, NbrRecoDir.N)]
    public void A_bar_meets_a_stem_somewhere(float height, PntPos onStem, NbrRecoDir direction)
    {
        // This static setting decides what counts as the same place, so it must be set before the
        // link is computed. At 0.1 a bar 0.05 past the end is still AtEnd, while one 0.15 away on
        // either side is only near it.
        NbrRecoRelationFunc.SetDistEquality(0.1f);
        var link = NbrRecoRelationFunc.ComputeLink_LL([new NbrRecoStrokeLine(0, 0, 0, 1), new NbrRecoStrokeLine(-1, height, 1, height)], 0, 1)!;
        Assert.Equal((onStem, PntPos.Inside, direction), (link.m_PPos1, link.m_PPos2, link.m_Dir2From1));
    }

    [Fact]
    public void Relations_that_are_nearly_alike_count_nearly_as_much()
    {
        // The order of the arguments matters: the same two positions give 0.9 one way and 0 the
        // other.
        Assert.Equal((0.9f, 0f), (GetPosCompCoef_LL(PntPos.Inside, PntPos.InsideNearEnd), GetPosCompCoef_LL(PntPos.InsideNearEnd, PntPos.Inside)));
        Assert.Equal([0.95f, 0.95f, 0, 0.9f], new[] { NbrRecoDir.NO, NbrRecoDir.NE, NbrRecoDir.E, NbrRecoDir.None }.Select(static other => GetDirCompCoef_LL(NbrRecoDir.N, other)));
    }
}
