using Quillfen.Tallyvale.Core.UI;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Tests;

public sealed class FittingTests : IDisposable
{
    readonly HeadlessGame game = new();
    readonly Camera camera = new();

    public FittingTests() => game.Add(new("Camera", z: -20) { camera });

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(1, 4, false, 0.5f)] // 1 unit beyond the right side
    [InlineData(-1, 4, false, 0.5f)]
    [InlineData(0, 6, false, 2 / 3f)] // beyond both: the right side decides
    [InlineData(0.5f, 3, true, 1)]
    public void Does_it_fit_and_how_small_must_it_be(float x, float width, bool fits, float scale)
    {
        var (outer, inner) = (new Bounds(default, new(4, 4, 0)), new Bounds(new(x, 0, 0), new(width, 1, 0)));
        Assert.Equal(fits, outer.BoundsContainsBounds(inner, out var found));
        Assert.Equal(scale, found, 0.001f);
    }

    [Fact]
    public void Things_keep_their_size_on_the_screen_while_the_camera_zooms()
    {
        var thing = game.Add(new("Thing") { new CamOrthoSync() });
        game.Step();
        camera.HalfHeight = 10;
        game.Step();
        Assert.Equal(new(2, 2, 1), thing.LocalScale);
    }

    [Fact]
    public void What_is_too_wide_shrinks_and_grows_again_with_the_window()
    {
        var thing = game.Add(new("Thing") { new BoxCollider(16, 2), new CamOrthoSync { m_AdapToScreen = true } });
        game.Step(5);
        Assert.Equal(1, thing.LocalScale.X);
        game.World.Screen.Resize(960, 720);
        game.Step(10);
        Assert.Equal(13.333f / 16, thing.LocalScale.X, 0.001f);
        game.World.Screen.Resize(1280, 720);
        game.Step(10);
        Assert.Equal(1, thing.LocalScale.X);
    }

    [Fact]
    public void An_anchored_thing_stays_in_its_corner_and_follows_what_it_shall()
    {
        var thing = game.Add(new("Thing") { new GUIAnchor { m_ViewportPosition = new(1, 1, 5) } });
        game.Step();
        Assert.Equal(5 * 16 / 9f, thing.Position.X, 0.001f);
        Assert.Equal((5, -15), (thing.Position.Y, thing.Position.Z));
        game.World.Screen.Resize(960, 720);
        camera.Owner.Position += Vector3.UnitX;
        game.Step();
        Assert.Equal(1 + 5 * 4 / 3f, thing.Position.X, 0.001f);

        var target = game.Add(new("Target", -2, 1, 3));
        thing.Add(new GUIAnchorForceFollowTransform { m_ToFollow = target });
        game.Step();
        Assert.Equal((-2, 1, -15), (MathF.Round(thing.Position.X, 3), MathF.Round(thing.Position.Y, 3), thing.Position.Z));
    }

    [Theory]
    [InlineData(2340, 1080, 1.21875f)]
    [InlineData(1920, 1080, 1)]
    [InlineData(1024, 768, 1)]
    public void Pictures_for_16_to_9_stretch_over_wider_screens_only(int width, int height, float scale)
    {
        var picture = game.Add(new("Picture") { new StretchImageOnWideScreens() });
        game.World.Screen.Resize(width, height);
        game.Step();
        Assert.Equal(scale, picture.LocalScale.X, 0.001f);
    }

    [Theory]
    [InlineData("12345678901234567890", 0.7f)]
    [InlineData("12345\r\n123456789012", 10 / 12f)]
    [InlineData("12345", 1)]
    public void Long_lines_are_written_smaller(string text, float size)
    {
        var mesh = new TextMesh { CharacterSize = 1 };
        game.Add(new("Text") { mesh, new AdaptFontSize { m_NbrBase = 10 } });
        game.Step();
        mesh.Text = text;
        game.Step();
        Assert.Equal(size, mesh.CharacterSize, 0.001f);
    }

    [Fact]
    public void A_thing_stands_below_the_first_child_of_another_one_whenever_it_is_shown()
    {
        var parent = game.Add(new("Parent"));
        var thing = game.Add(new("Thing", 9, 2) { new XAlignWithTransform { m_ParentToFollowOnEnable = parent } });
        Assert.Equal(9, thing.Position.X); // there is nobody yet
        parent.Add(new SceneObject("First", x: 3));
        parent.Add(new SceneObject("Second", x: 5));
        thing.Active = false;
        thing.Active = true;
        Assert.Equal((3, 2), (thing.Position.X, thing.Position.Y));
    }
}
