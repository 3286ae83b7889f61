using Quillfen.Tallyvale.Maths;
using static Quillfen.Tallyvale.Maths.MathUtil;

namespace Quillfen.Tallyvale.Tests;

public class GeometryTests
{
    static Vector2 P(float x, float y) => new(x, y);

    static void AssertNear(Vector2 expected, Vector2 actual) => Assert.True(Vector2.Distance(expected, actual) < 0.001f, $"{actual} instead of {expected}");

    [Fact]
    public void Numbers_and_angles()
    {
        Assert.Equal((0, 0), (Within(5, 10, 0), Within(-1, 0, 10)));
        Assert.Equal([5, 0, 3], GetArrayFromNumber(305));
        Assert.Equal(90, GetAngle(P(1, 0), P(0, 1)), 0.001f);
        AssertNear(P(0, -1), Rotate(P(1, 0), MathF.PI / 2));
        Assert.True(AreParallel(P(1, 1), P(-2, -2)));
        Assert.False(AreParallel(P(1, 1), P(-2, -2.1f)));
    }

    [Theory]
    [InlineData(5, 3, 3)]
    [InlineData(13, 4, 5)] // beyond an end
    public void Distance_to_a_segment(float x, float y, float distance)
    {
        Assert.Equal(distance, DistPntSegment(P(x, y), P(0, 0), P(10, 0)), 0.001f);
        Assert.Equal(P(x, y).Length(), DistPntSegment(P(x, y), default, P(0.000001f, 0)), 0.001f); // shorter than anything drawn
    }

    [Fact]
    public void Segments_that_touch_meet_and_parallel_ones_leave_the_point_alone()
    {
        var point = P(7, 7);
        Assert.False(IntersectSegmentSegment(ref point, P(0, 0), P(4, 0), P(2, 0), P(6, 0)));
        Assert.False(IntersectLineLine(ref point, P(0, 0), P(0.01f, 0), P(0, 0), P(0, 0.01f)));
        Assert.Equal(P(7, 7), point);
        Assert.True(IntersectSegmentSegment(ref point, P(0, 0), P(4, 0), P(4, 0), P(4, 3)));
        AssertNear(P(4, 0), point);
        Assert.False(IntersectSegmentSegment(ref point, P(0, 0), P(4, 0), P(6, 1), P(6, 3)));
        AssertNear(P(6, 0), point); // where the lines meet
    }

    [Fact]
    public void A_shape_knows_what_lies_inside_it()
    {
        Vector2[] square = [P(0, 0), P(2, 0), P(2, 2), P(0, 2)];
        Assert.True(PntIsInsideConvexPolygon(P(0.5f, 1.5f), square));
        Assert.False(PntIsInsideConvexPolygon(P(2.5f, 1), square));
        Assert.False(PntIsInsideConvexPolygon(P(1, 0), square[..2]));
        Assert.True(PntIsInsideTriangle(P(2, 0), square[0], square[1], square[2]));
        Assert.False(PntIsInsideTriangle(P(3, 0), square[0], square[1], square[2]));
        Assert.True(PntIsInsideAngle(P(5, 5), default, P(1, 0), P(0, 1)));
        Assert.False(PntIsInsideAngle(P(-5, -5), default, P(1, 0), P(0, 1)));
    }

    [Theory]
    [InlineData(2, 1, 1, 1)] // touch outside
    [InlineData(1, 2, 1, 1)] // touch inside
    [InlineData(1, 1, 1, 2)]
    [InlineData(5, 1, 1, 0)]
    [InlineData(0.5f, 3, 1, 0)]
    [InlineData(0.01f, 1, 1, 0)]
    public void Circles_meet(float distance, float radius1, float radius2, int count)
    {
        var (i1, i2) = (P(9, 9), P(9, 9));
        Assert.Equal(count, IntersectCircleCircle(ref i1, ref i2, default, radius1, P(distance, 0), radius2));
        if (count > 0)
            Assert.Equal((radius1, radius2), (i1.Length(), Vector2.Distance(i1, P(distance, 0))));
        Assert.Equal(count < 2, i2 == P(9, 9));
    }

    [Fact]
    public void Lists_and_triangles()
    {
        Vector2[] line = [P(0, 0), P(2, 0), P(4, 0)];
        Assert.Equal([P(2, 0), P(2, 0), P(4, 0), default], [GetAverage(line, 0, 2), GetAverage(line, 1, 1), GetAverage(line, 2, 5), GetAverage(line, 2, 1)]);
        Assert.Equal((4, 0.5f), (GetLength(line), GetTriSurface(P(0, 1), P(1, 0), P(2, 0))));
        CalculTriCercleInscrit(P(0, 0), P(4, 0), P(0, 3), out var centre, out var radius);
        AssertNear(P(1, 1), centre);
        Assert.Equal(1, radius, 0.001f);
    }

    [Fact]
    public void Upright_boxes()
    {
        var box = new Box(P(1, 1), P(3, 2));
        Assert.Equal((true, false, true), (RectUtil.RectContainsPnt(box, P(1, 1), 0), RectUtil.RectContainsPnt(box, P(3, 1), 0), RectUtil.RectContainsPnt(box, P(3, 1), 1)));
        Assert.Equal(4, RectUtil.DistToRect(box, P(6, 6)));
        Assert.Equal(default, RectUtil.Intersection(box, new(P(3.5f, 5), P(4, 6))).Size);
        Assert.False(RectUtil.RctCrossRct(box, new(P(3, 1), P(5, 2))));
        Assert.Equal(new Box(P(0, 0.5f), P(4, 2.5f)), RectUtil.ZoomRect(box, 2));
    }

    [Fact]
    public void Turned_boxes()
    {
        var box = new OBB2D(default, 2, 1, 0);
        Assert.Equal([P(-1, -0.5f), P(1, -0.5f), P(1, 0.5f), P(-1, 0.5f)], box.Corners);
        Assert.True(box.ContainPnt(P(1, 0.5f)));
        Assert.Equal((0.5f, 1), (box.GetDstFromPoint(P(0, 0)), box.GetDstFromPoint(P(2, 0))));
        // Their upright bounds overlap, they do not.
        Assert.False(RectIntersectRect(default, P(2, 2), MathF.PI / 4, P(1.6f, 1.6f), P(2, 2), MathF.PI / 4));
        Assert.True(RectIntersectRect(default, P(2, 2), MathF.PI / 4, P(1.3f, 1.3f), P(2, 2), MathF.PI / 4));
    }

    [Fact]
    public void Splines_pass_every_point_once_and_bend_as_they_are_told()
    {
        var line = SplineUtil.CreateSpline([P(0, 0), P(2, 0), P(4, 0)], 1);
        Assert.Equal(5, line.Count);
        for (var i = 0; i < 5; i++)
            AssertNear(P(i, 0), line[i]);
        Assert.Equal(11, SplineUtil.CreateSpline(P(0, 0), P(1, 0), P(10, 0), P(1, 0), 1).Count);
        Assert.Equal([P(0, 0), P(10, 0)], SplineUtil.CreateSpline(P(0, 0), P(1, 0), P(10, 0), P(1, 0), 20));
        var bow = SplineUtil.CreateSpline(P(0, 0), P(1, 1), P(10, 0), P(1, -1), 5);
        AssertNear(P(5, 2.5f), bow[1]);
        AssertNear(P(2, 0), SplineUtil.CalcTangent(P(0, 0), P(1, 0.5f), P(2, 0)));
        AssertNear(P(0, -1), SplineUtil.CalcTangent(P(0, 0), P(1, 2), P(2, 0))); // a sharp corner is cut across
    }
}
