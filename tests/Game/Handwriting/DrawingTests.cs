/*
 * Checks two helpers on known numbers: one centres and scales a drawing in place, the other fits a
 * line to points and tells by its result whether they stand upright.
 */
using static Quillfen.Tallyvale.LLPntUtil;

namespace Quillfen.Tallyvale.Tests;

public class DrawingTests
{
    [Fact]
    public void A_drawing_is_resized_round_the_origin_and_point_objects_stay_the_same()
    {
        List<List<Vector2>> drawing = [[new(0, 0), new(2, 0)], [new(1, -1), new(1, 3)]];
        var points = drawing.ConvertAll(NbrRecoPnt.GetLLV2ToPnt());
        var last = points[1][1];

        ResizeAndCenterLLP(drawing, 1.5f);
        ResizeAndCenterLLP(points, 1.5f);

        // The box runs from (0, -1) to (2, 3), so its centre is (1, 1) and its longer side 4. The
        // scale is 1.5 / 4 = 0.375, which takes (1, 3) to (0, 0.75).
        Assert.Equal([[new(-0.375f, -0.375f), new(0.375f, -0.375f)], [new(0, -0.75f), new(0, 0.75f)]], drawing);
        Assert.Equal(drawing, points.ConvertAll(NbrRecoPnt.GetLLPntToV2()));
        Assert.Same(last, points[1][1]);
    }

    [Fact]
    public void A_dot_is_moved_onto_the_origin()
    {
        // The box has no size to divide by, so the dot is moved without scaling.
        List<List<Vector2>> dot = [[new(3, 4), new(3, 4)]];
        ResizeAndCenterLLP(dot, 1.5f);
        Assert.Equal([Vector2.Zero, Vector2.Zero], dot[0]);
    }

    [Fact]
    public void A_line_is_fitted_unless_the_points_stand_above_each_other()
    {
        Assert.False(LeastSquare([new(0, 1), new(1, 0), new(2, 3), new(3, 2)], out var slope, out var offset, out var projected));
        Assert.Equal(0.6f, slope, 0.0001f);
        Assert.Equal(0.6f, offset, 0.0001f);
        Assert.All(projected, point => Assert.Equal(0.6f * point.X + 0.6f, point.Y, 0.0001f));

        // True means upright: no slope exists, and each point is projected onto the mean, (0.7,
        // 1).
        Assert.True(LeastSquare([new(0.7f, 0), new(0.7f, 1), new(0.7f, 2)], out _, out _, out projected));
        Assert.All(projected, point => Assert.Equal(new(0.7f, 1), point));
    }
}
