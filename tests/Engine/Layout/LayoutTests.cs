using static Quillfen.Engine.Layouts;

namespace Quillfen.Engine.Tests;

public sealed class LayoutTests : IDisposable
{
    readonly HeadlessGame game = new(contentFolder: ContentFolder.Find());
    readonly Camera camera = new();

    public LayoutTests() => game.Add(new("Camera", z: -20) { camera });

    public void Dispose() => game.Dispose();

    static SceneObject Wanting(float width, float height) => Stack().AtLeast(width, height);

    /// <summary>Left, bottom, right and top of each child, in the world.</summary>
    string Places(SceneObject parent)
    {
        game.Step();
        return string.Join(" | ", parent.Children.Where(static child => child.Active).Select(static child => child.Get<Rect>()!.Bounds)
            .Select(static box => string.Join(' ', new[] { box.Min.X, box.Min.Y, box.Max.X, box.Max.Y }.Select(static edge => FormattableString.Invariant($"{MathF.Round(edge, 2) + 0}")))));
    }

    [Theory]
    [InlineData(10, 0, "-3.5 -1 -1.5 1 | -1.5 -1 2.5 1 | 2.5 -1 3.5 1")]
    [InlineData(10, 1, "-5 -1 -3 1 | -3 -1 4 1 | 4 -1 5 1")]
    [InlineData(4.5f, 0, "-2.25 -1 -0.25 1 | -0.25 -1 1.75 1 | 1.75 -1 2.25 1")]
    public void A_row_gives_spare_room_to_what_grows_and_takes_missing_room_from_what_has_no_size(float width, float grow, string places) =>
        Assert.Equal(places, Places(game.Add(Row(Stack().Wide(2), Wanting(4, 2).Grow(grow), Wanting(1, 1)).Gap(0).Wide(width))));

    [Fact]
    public void Anchors_margins_and_pins_place_a_child_and_a_fitter_keeps_its_shape() => Assert.Equal(
        "-3 -1 3 1 | 1 0 3 1 | -3 -1 0 1 | 3 1 5 3 | -2 -1 2 1",
        Places(game.Add(Stack(Stack(), Wanting(2, 1).Align(1, 1), Stack().Anchor(default, new(0.5f, 1)), Wanting(2, 2).Pin(1, 1), new("Aspect") { new AspectFitter(2) }).Pad(1).Sized(8, 4))));

    [Fact]
    public void A_grid_shares_its_width_and_is_as_high_as_its_lines() => Assert.Equal(
        "-2.5 0.5 -0.5 2.5 | 0.5 0.5 2.5 2.5 | -2.5 -2.5 -0.5 -0.5",
        Places(game.Add(Grid(2, Wanting(1, 1), Wanting(1, 2), Stack()).Gap(1).Wide(5))));

    [Fact]
    public void A_column_follows_children_that_come_go_hide_and_change_places()
    {
        var (one, two, three) = (Wanting(2, 1), Wanting(2, 2), Wanting(2, 3));
        var column = game.Add(Column(one, two).Gap(0));
        Assert.Equal("-1 0.5 1 1.5 | -1 -1.5 1 0.5", Places(column));
        one.MoveAmongSiblings();
        Assert.Equal("-1 -0.5 1 1.5 | -1 -1.5 1 -0.5", Places(column));
        two.Active = false;
        column.Add(three);
        Assert.Equal("-1 1 1 2 | -1 -2 1 1", Places(column));
        one.Destroy();
        two.High(1).Active = true;
        Assert.Equal("-1 1 1 2 | -1 -2 1 1", Places(column));
    }

    [Fact]
    public void A_screen_follows_the_window_and_a_camera_that_moves_and_zooms()
    {
        var screen = game.Add(FullScreen(Wanting(2, 2).Align(1, 1)));
        game.World.Screen.Resize(1000, 500);
        Assert.Equal("8 3 10 5", Places(screen));
        (camera.Owner.LocalPosition, camera.HalfHeight) = (new(100, 0, -20), 2.5f);
        Assert.Equal("104 1.5 105 2.5", Places(screen));
    }

    [Fact]
    public void Only_what_has_changed_is_laid_out_again()
    {
        var (near, far, label) = (new Counter(), new Counter(), new Label("a"));
        game.Add(Column(Row(Stack().With(label)).With(near), Wanting(1, 1).With(far)).Wide(5));
        game.Step(3);
        game.Add(new("Elsewhere"));
        game.Step();
        label.Text = "abc";
        game.Step(3);
        Assert.Equal((2, 1), (near.Fits, far.Fits));
    }

    [Theory]
    [InlineData("Hello", false, 1, false)]
    [InlineData("Hello dear little world", false, 1, true)]
    [InlineData("Hello dear little world", true, 2, false)]
    [InlineData("Kissankellojen", true, 1, true)]
    [InlineData("Lentokonesuihkuturbiinimoottoriapumekaanikko", true, 3, true)]
    public void A_label_wraps_then_shrinks_and_breaks_only_a_word_that_is_far_too_long(string text, bool wraps, int lines, bool shrinks)
    {
        var label = new Label(text) { Wraps = wraps };
        var rect = game.Add(Stack().With(label).Wide(3)).Get<Rect>()!;
        game.Step();
        Assert.Equal((lines, shrinks), (label.LineCount, label.FittedSize < label.CharacterSize));
        Assert.True(label.TextSize.X <= 3.01f && label.TextSize.Y <= rect.Size.Y + 0.01f);
    }

    [Fact]
    public void A_label_that_shortens_gets_no_smaller()
    {
        var label = new Label("Hello dear little world") { Shortens = true };
        game.Add(Stack().With(label).Wide(3));
        game.Step();
        Assert.Equal((1, label.CharacterSize), (label.LineCount, label.FittedSize));
        Assert.InRange(label.TextSize.X, 2, 3.01f);
    }

    [Fact]
    public void What_does_not_fit_is_named()
    {
        game.Add(Row(Stack().Named("Wide").Wide(3), Stack().With(new Label("Squeezed"))).Gather(0).Wide(2));
        Assert.Equal(["Row/Wide sticks out", "Row/Stack sticks out", "\"Squeezed\" is too small"], game.Misfits());
    }

    sealed class Counter : Component, IRectContent
    {
        public int Fits;

        public void Fit(Vector2 size) => Fits++;
    }
}
