namespace Quillfen.Engine.Tests;

public class PickingTests
{
    static readonly Vector2[] arrow = [new(0, 0), new(2, -1), new(1, 0), new(2, 1)];

    public static TheoryData<string, Func<Collider>, float, float, bool> Shapes => new()
    {
        { "box: inside", () => new BoxCollider(2, 1), 0.9f, 0.4f, true },
        { "box: outside", () => new BoxCollider(2, 1), 0.9f, 0.6f, false },
        { "circle: inside", () => new CircleCollider(1), 0.7f, 0.7f, true },
        { "circle: its corner", () => new CircleCollider(1), 0.8f, 0.8f, false },
        { "capsule: in the round end", () => new CapsuleCollider(4, 2), 1.6f, 0.7f, true },
        { "capsule: its corner", () => new CapsuleCollider(4, 2), 1.9f, 0.8f, false },
        { "standing capsule", () => new CapsuleCollider(2, 4), 0.7f, 1.6f, true },
        { "polygon: inside", () => new PolygonCollider(arrow), 1.2f, -0.5f, true },
        { "polygon: its notch", () => new PolygonCollider(arrow), 1.5f, 0, false },
        { "centre moved away", () => new BoxCollider { Centre = new(3, 0, 0) }, 0, 0, false },
        { "centre moved here", () => new BoxCollider { Centre = new(3, 0, 0) }, 3, 0, true },
    };

    [Theory, MemberData(nameof(Shapes))]
    public void A_shape_covers_what_lies_inside_it(string name, Func<Collider> shape, float x, float y, bool covered)
    {
        _ = name;
        using var game = new HeadlessGame();
        // However the object lies, the point moves with it.
        var parent = game.Add(new("parent", 5, 1) { LocalScale = new(-2, 1.5f, 1) });
        var thing = new SceneObject("thing", 1, 2) { LocalAngles = new(40, 0, 30) };
        parent.Add(thing);
        thing.Add(shape());

        var point = thing.ToWorld(new(x, y, 0));
        Assert.Equal(covered, game.World.Physics.Hit(new(point.X, point.Y)) != null);
    }

    [Fact]
    public void The_nearest_shape_is_hit_unless_it_is_off_or_on_a_layer_left_out()
    {
        using var game = new HeadlessGame();
        SceneObject Add(string name, float z, float centreZ = 0) =>
            game.Add(new(name, z: z) { new BoxCollider { Centre = new(0, 0, centreZ) } });
        string? Hit(params string[] except) => game.World.Physics.Hit(default, except)?.Owner.Name;

        Add("far", 5);
        var near = Add("near", -1);
        Add("middle", 0);
        Add("near, but its shape lies back", -9, centreZ: 12);
        Assert.Equal("near", Hit());

        near.Layer = "Ground";
        Assert.Equal("middle", Hit("Ground"));
        near.SetHittable(false);
        Assert.Equal("middle", Hit());
        near.SetHittable(true);
        near.Position = new(3, 0, -1);
        Assert.Equal("middle", Hit());
        near.Position = new(0.4f, 0, -1);
        Assert.Equal("near", Hit());
        near.LocalScale = default;
        Assert.Equal("middle", Hit());
    }
}
