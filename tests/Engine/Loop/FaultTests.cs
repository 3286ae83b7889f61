using Autofac;

namespace Quillfen.Engine.Tests;

public class FaultTests
{
    sealed class BrokenButton : Button
    {
        protected override void OnClick(Vector2 point) => throw new InvalidOperationException("broken");
    }

    sealed class BrokenService : IInitializable
    {
        public void Initialize() => throw new InvalidOperationException("broken");
    }

    static PolygonCollider Square() => new(new(-1, -1), new(1, -1), new(1, 1), new(-1, 1));

    [Theory]
    [InlineData("text")]
    [InlineData("visual")]
    [InlineData("button")]
    public void A_fault_in_the_work_of_the_engine_is_logged_with_its_path_and_the_frame_goes_on(string kind)
    {
        using var game = new HeadlessGame();
        game.ExpectFault($"Form/{kind}");
        game.Add(new("Camera", z: -20) { new Camera() });
        var thing = new SceneObject(kind) { Square() };
        thing.Add(kind switch
        {
            "text" => new TextMesh(null!),
            "visual" => new BrokenVisual(),
            _ => (Component)new BrokenButton(),
        });
        game.Add(new("Form") { thing });

        game.Tap(thing);

        Assert.Contains(game.Lines, line => line.Level == LogLevel.Fault && line.Text.Contains($"Form/{kind}"));
    }

    sealed class BrokenVisual : Visual
    {
        public override Box LocalBounds => throw new InvalidOperationException("broken");
    }

    [Fact]
    public void A_world_that_fails_to_begin_makes_way_for_the_next()
    {
        var context = SynchronizationContext.Current;

        Assert.Throws<InvalidOperationException>(static () => new HeadlessGame(static builder => builder.RegisterType<BrokenService>().SingleInstance()));

        Assert.Same(context, SynchronizationContext.Current);
        using var next = new HeadlessGame();
    }
}
