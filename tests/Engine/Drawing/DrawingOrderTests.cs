namespace Quillfen.Engine.Tests;

public class DrawingOrderTests
{
    /// <summary>Something of one unit to look at, which notes when it comes into view.</summary>
    sealed class Spot : Visual
    {
        public readonly List<string> News = [];

        public override Box LocalBounds => Box.Around(default, new(1));

        protected override void OnBecameVisible() => News.Add("visible");
        protected override void OnBecameInvisible() => News.Add("invisible");
    }

    static SceneObject CameraAt(float x, Camera camera) => new("Camera", x, 0, -20) { camera };

    static string Seen(World world, Camera camera)
    {
        var seen = new List<Visual>();
        world.Visuals.CollectSeen(camera, seen);
        return string.Join(' ', seen.Select(visual => visual.Owner.Name));
    }

    [Fact]
    public void The_far_is_drawn_first_then_the_lower_order_then_the_earlier_in_the_tree()
    {
        using var game = new HeadlessGame();
        var camera = new Camera();
        game.Add(CameraAt(0, camera));
        game.Add(new("near", 0, 0, -1) { new Spot() });
        game.Add(new("group", 0, 0, 2)
        {
            new SceneObject("second", 0, 0, 1) { new Spot() },
            new SceneObject("third", 0, 0, 1) { new Spot() },
            new SceneObject("first", 0, 0, 1) { new Spot { SortingOrder = -1 } },
        });
        game.Add(new("far", 0, 0, 9) { new Spot() });
        game.Add(new("outside", 20) { new Spot() });
        game.Step();

        Assert.Equal("far first second third near", Seen(game.World, camera));
    }

    [Fact]
    public void A_camera_with_a_layer_of_its_own_takes_it_from_the_others()
    {
        using var game = new HeadlessGame();
        var (main, front) = (new Camera(), new Camera { Number = 1, OnlyLayer = "front" });
        game.Add(CameraAt(0, main));
        game.Add(CameraAt(0, front));
        game.Add(new("map") { new Spot() });
        game.Add(new("button") { new Spot() }).Layer = "front";
        game.Step();

        Assert.Equal("map", Seen(game.World, main));
        Assert.Equal("button", Seen(game.World, front));
    }

    [Fact]
    public void A_modal_layer_lies_over_the_windows_of_a_front_camera_and_below_a_cover()
    {
        using var game = new HeadlessGame();
        Camera[] cameras = [new(), new() { Number = 1, OnlyLayer = "front", DrawsModals = true }, new() { Number = 2, OnlyLayer = "cover" }];
        foreach (var camera in cameras)
            game.Add(CameraAt(0, camera));
        game.Add(new("dialog") { new Spot(), new Modal() });
        game.Add(new("curtain") { new Spot() }).Layer = "cover";
        game.Add(new("gate") { new Spot() }).Layer = "front";
        game.Add(new("map") { new Spot() });
        game.Step();

        Assert.Equal(["map", "gate dialog", "curtain"], cameras.Select(camera => Seen(game.World, camera)));
    }

    [Fact]
    public void What_comes_into_view_or_leaves_it_is_told_once()
    {
        using var game = new HeadlessGame();
        var eye = game.Add(CameraAt(0, new()));
        var spot = new Spot();
        var thing = game.Add(new("thing") { spot });
        game.Step(3);
        eye.LocalPosition = new(30, 0, -20);
        game.Step(3);
        eye.LocalPosition = new(0, 0, -20);
        game.Step();
        thing.SetDrawn(false);
        thing.SetDrawn(true);
        game.Step(2);
        thing.Active = false;
        thing.Active = true;
        thing.Active = false;
        game.Step(2);

        Assert.Equal(["visible", "invisible", "visible", "invisible"], spot.News);
    }
}
