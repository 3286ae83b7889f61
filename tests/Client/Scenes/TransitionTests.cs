/*
 * Checks the covers that hide a change of scene: the wall of nubos, run by a SceneTransitioner,
 * and a plain View, run by a ViewTransitioner. Intro closes the cover, Outro lifts it, and
 * Transition puts work behind it. Screen.Finish steps the game until the returned task ends and
 * rethrows its failure, so the tests can look at the cover right after each phase.
 */
using Quillfen.Transitions;
using Quillfen.Transitions.NuboWall;

namespace Quillfen.Tallyvale.Tests;

public sealed class TransitionTests : IDisposable
{
    readonly ScreenGame screen = new();
    readonly SceneTransitioner wall = new(new() { template = NuboTransitioner.Template, unloadAssets = true });

    static CancellationToken Token => TestContext.Current.CancellationToken;
    World World => screen.Game.World;
    List<NuboTransitioner> Walls => World.Scenes.FindAll<NuboTransitioner>();

    public void Dispose() => screen.Dispose();

    /// <summary>
    /// The view is 10 units high, so 960 by 720 pixels show about 13.3 units of width and 1680 by
    /// 720 about 23.3; the columns must reach past both edges.
    /// </summary>
    [Theory]
    [InlineData(960, 16)]
    [InlineData(1280, 20)]
    [InlineData(1680, 26)]
    public void The_wall_closes_the_whole_screen_with_pairs_that_make_ten(int width, int columns)
    {
        World.Screen.Resize(width, 720);
        var start = Clock.Time;

        screen.Finish(wall.Intro(Token));

        // Columns start 0.0375 seconds apart and the last needs 0.15 to close: 16 columns take
        // 0.5625 + 0.15 = 0.7125 seconds. The tolerance leaves room for whole frames.
        Assert.Equal(0.0375 * (columns - 1) + 0.15, Clock.Time - start, 0.06);
        // Relies on the order of the sprites: column by column from the left, the lower one before
        // the upper.
        var pairs = Walls.Single().Owner.GetAllBelow<Sprite>().Select(nubo => nubo.Bounds).Chunk(2).ToArray();
        Assert.Equal(columns, pairs.Length);
        // The lower nubo stands on -5, the upper one hangs from 5, and the gap between them is 0,
        // so their heights add up to ten.
        Assert.All(pairs, pair => Assert.Equal([-5, 0, 5], new[] { pair[0].Min.Y, pair[0].Max.Y - pair[1].Min.Y, pair[1].Max.Y }.Select(y => MathF.Round(y, 2))));
        Assert.All(pairs.Zip(pairs.Skip(1)), beside => Assert.Equal(1, Math.Abs(beside.First[0].Height - beside.Second[0].Height), 0.01));
        Assert.True(pairs[0][0].Min.X <= -Camera.Main.HalfWidth && pairs[^1][0].Max.X >= Camera.Main.HalfWidth);

        // A closed wall must still cover the screen one frame after it has doubled in width.
        World.Screen.Resize(2 * width, 720);
        screen.Game.Step();
        var widened = Walls.Single().Owner.GetAllBelow<Sprite>();
        Assert.True(widened[0].Bounds.Min.X <= -Camera.Main.HalfWidth && widened[^1].Bounds.Max.X >= Camera.Main.HalfWidth - 0.01f);
    }

    [Fact]
    public void The_cover_outlives_a_load_keeps_hands_off_and_is_never_the_main_camera()
    {
        // Next brings a camera of its own, and this one must not be there to compete with it.
        World.Scenes.FindObject("Camera")!.DestroyNow();
        var fill = new FillScreen();
        World.Scenes.Define(new("Next", _ => [new("Quad") { fill }, new("Camera") { new Camera { HalfHeight = 9 } }]));

        screen.Finish(wall.Transition(async _ =>
        {
            await World.Scenes.Load("Next");
            Assert.True(World.Input.IsPointerBlocked && Walls.Count == 1);
        }, Token));

        screen.Game.Step();
        // Half a height of 9 makes 18 units, and at 16 to 9 a width of 32. Another size would mean
        // that the quad was fitted to some other camera.
        Assert.Equal(new(32, 18, 1), fill.Owner.LocalScale);
        Assert.False(World.Input.IsPointerBlocked || Walls.Count > 0);
    }

    [Fact]
    public void A_failure_leaves_the_cover_which_the_next_attempt_replaces_and_the_caller_lifts()
    {
        // The second attempt finds the wall left by the first and must replace it, not add
        // another.
        for (var attempt = 0; attempt < 2; attempt++)
        {
            Assert.Throws<IOException>(() => screen.Finish(wall.Transition(_ => throw new IOException(), Token)));
            Assert.Single(Walls);
        }

        screen.Finish(wall.Outro(Token));
        // With no wall left, another outro simply ends.
        screen.Finish(wall.Outro(Token));
        Assert.Empty(Walls);
        Assert.Throws<InvalidOperationException>(() => screen.Finish(new SceneTransitioner(new() { resourcePath = "None" }).Intro(Token)));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Only_the_awaited_disposal_uncovers_and_a_view_ignores_the_callers_token(bool awaited)
    {
        var view = new View();
        var transitioner = new ViewTransitioner(view);
        screen.Show(new SceneObject("Cover") { transitioner }.Fading(view));

        // The token is cancelled beforehand, yet the view must close and the call must not throw.
        var cover = screen.Finish(transitioner.Transition(new CancellationToken(canceled: true)));
        if (awaited)
            screen.Finish(cover.DisposeAsync().AsTask());
        // Runs in both cases: alone it leaves the view up, and after the awaited disposal it
        // changes nothing.
        cover.Dispose();

        Assert.Equal(!awaited, view.Visible);
    }

    [Fact]
    public void All_cries_of_the_wall_are_the_games_own()
    {
        var paths = NuboTransitioner.NuboReactionSounds.Values.SelectMany(cries => cries).ToList();

        Assert.Equal(54, paths.Count);
        Assert.All(paths, path => Assert.NotNull(World.Resources.Clip(path)));
    }
}
