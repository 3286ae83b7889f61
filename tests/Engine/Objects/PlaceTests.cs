namespace Quillfen.Engine.Tests;

public class PlaceTests
{
    static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.001f, $"expected {expected}, got {actual}");

    [Fact]
    public void Places_add_up_and_survive_a_change_of_parent()
    {
        var child = new SceneObject("child", x: 2);
        var turned = new SceneObject("turned", x: 1) { child };
        turned.LocalAngles = new(0, 0, 90);
        turned.LocalScale = new(3, 3, 1);
        AssertNear(new(1, 6, 0), child.Position);

        var mirrored = new SceneObject("mirrored", x: 5) { LocalScale = new(-1, 1, 1) };
        child.SetParent(mirrored);
        AssertNear(new(1, 6, 0), child.Position);
        AssertNear(new(4, 6, 0), child.LocalPosition);
        AssertNear(new(0, 0, 90), child.Angles);

        child.SetParent(turned, Keep.Nothing);
        AssertNear(turned.Position, child.Position);
        AssertNear(new(3, 3, 1), child.Scale);

        child.Position = new(7, 8, 9);
        AssertNear(new(7, 8, 9), child.Position);
    }

    [Fact]
    public void What_hangs_below_a_mirrored_object_looks_the_same_as_before()
    {
        var (mirrored, fish) = (new SceneObject("mirrored") { LocalScale = new(-2, 2, 1) }, new SceneObject("fish", x: 1, scale: 3));
        new SceneObject("turned") { LocalAngles = new(0, 0, 25) }.Add(mirrored);
        fish.LocalAngles = new(0, 0, 30);
        var mouth = fish.ToWorld(new(1, 0.2f, 0));

        fish.SetParent(mirrored);
        AssertNear(mouth, fish.ToWorld(new(1, 0.2f, 0)));
        AssertNear(new(0, 0, 30), fish.Angles);
    }

    [Fact]
    public void An_object_turned_about_the_x_axis_looks_lower()
    {
        var top = new SceneObject("top", y: 2);
        var tilted = new SceneObject("tilted") { top };
        tilted.LocalAngles = new(60, 0, 0);
        Assert.Equal(1, top.Position.Y, 0.001);
    }

    [Theory]
    [InlineData(0, 0, 30)]
    [InlineData(20, 0, 350)]
    [InlineData(10, 40, 70)]
    public void Angles_survive_the_way_through_a_rotation(float x, float y, float z) =>
        AssertNear(new(x, y, z), Angles3.FromRotation(Angles3.ToRotation(new(x, y, z))));
}
