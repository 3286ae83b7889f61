namespace Quillfen.Engine.Tests;

public class BodyTests
{
    sealed class Ear : Component
    {
        public readonly List<string> Heard = [];
        protected override void OnTriggerEntered(Collider other) => Heard.Add($"+{other.Owner.Name}");
        protected override void OnTriggerLeft(Collider other) => Heard.Add($"-{other.Owner.Name}");
    }

    static SceneObject Ball(float x, float y, Vector3 velocity = default) => new("ball", x, y)
    {
        new CircleCollider(),
        new Body { Velocity = velocity },
    };

    [Fact]
    public void What_is_thrown_flies_under_the_one_gravity_and_moves_in_every_frame()
    {
        using var game = new HeadlessGame();
        var ball = game.Add(Ball(0, 0, new(2, 10, 0)));
        var still = game.Add(new("kinematic") { new Body { IsKinematic = true, Velocity = new(1, 0, 0) } });
        var heights = new List<float> { 0 };
        for (var i = 0; i < 60; i++)
        {
            game.Step();
            heights.Add(ball.Position.Y);
        }

        Assert.Equal(2, ball.Position.X, 0.001f);
        Assert.Equal(0, ball.Position.Y, 0.001f);
        Assert.Equal(2.5f, heights[30], 0.001f);
        Assert.All(heights.Zip(heights.Skip(1)).Take(30), pair => Assert.True(pair.Second > pair.First));
        Assert.Equal(default, still.Position);
    }

    public static TheoryData<string, Func<SceneObject>> Grounds => new()
    {
        { "a thin box", () => new("ground", 0, -1.05f) { new BoxCollider(20, 0.1f) { IsSolid = true } } },
        { "a box mirrored and stretched", () => new("ground", 0, -2) { new BoxCollider { IsSolid = true } } },
        { "a polygon", () => new("ground", 0, -1) { new PolygonCollider(new(-9, 0), new(-9, -1), new(9, -1), new(9, 0), new(2, 0), new(0, -0.5f), new(-2, 0)) { IsSolid = true } } },
    };

    [Theory, MemberData(nameof(Grounds))]
    public void A_fast_body_stops_at_the_ground_and_rests_without_a_tremble(string name, Func<SceneObject> make)
    {
        _ = name;
        using var game = new HeadlessGame();
        var ground = game.Add(make());
        if (name.Contains("mirrored"))
            ground.LocalScale = new(-20, 2, 1);
        var ball = game.Add(Ball(5, 30, new(0, -40, 0)));

        game.Run(2);
        var place = ball.Position;
        Assert.Equal(-0.5f, place.Y, 0.01f);
        for (var i = 0; i < 60; i++)
        {
            game.Step();
            Assert.Equal(place, ball.Position);
        }
    }

    [Fact]
    public void Bodies_slide_down_slopes_stop_in_corners_and_pass_each_other_and_what_is_not_solid()
    {
        using var game = new HeadlessGame();
        game.Add(new("slope", -5, 0) { new BoxCollider(12, 1) { IsSolid = true } }).LocalAngles = new(0, 0, -40);
        game.Add(new("floor", 0, -5) { new BoxCollider(20, 1) { IsSolid = true } });
        game.Add(new("more floor", 20, -5) { new BoxCollider(20, 1) { IsSolid = true } });
        game.Add(new("wall", 15, 0) { new BoxCollider(1, 20) { IsSolid = true } });
        game.Add(new("button", 5, -4) { new BoxCollider(3, 3) });
        var sliding = game.Add(Ball(-7, 5));
        var thrown = game.Add(Ball(3, -3.9f, new(20, 0, 0)));

        game.Run(6);
        Assert.True(sliding.Position.X > -1, "did not slide");
        Assert.Equal(-4, sliding.Position.Y, 0.01f);
        Assert.Equal(14, thrown.Position.X, 0.01f);
        Assert.Equal(-4, thrown.Position.Y, 0.01f);
    }

    [Fact]
    public void A_trigger_hears_of_bodies_that_come_and_go_also_of_those_that_code_moves()
    {
        using var game = new HeadlessGame();
        var ear = new Ear();
        game.Add(new("zone") { new BoxCollider(2, 2) { IsTrigger = true }, ear });
        game.Add(new("scenery") { new BoxCollider() });
        var carried = game.Add(new("carried", 5) { new CircleCollider(), new Body { IsKinematic = true } });
        game.Add(Ball(0, 5));

        game.Step();
        Assert.Empty(ear.Heard);
        carried.Position = new(1.2f, 0, 0);
        game.Step(2);
        Assert.Equal(["+carried"], ear.Heard);
        game.Run(2);
        Assert.Equal(["+carried", "+ball", "-ball"], ear.Heard);
        carried.Destroy();
        game.Step(2);
        Assert.Equal("-carried", ear.Heard[^1]);
    }
}
