using SkiaSharp;

namespace Quillfen.Engine.Tests;

public sealed class PictureTests : IDisposable
{
    readonly DirectoryInfo content = Directory.CreateTempSubdirectory("pictures-");
    readonly HeadlessGame game;

    public PictureTests()
    {
        content.CreateSubdirectory("art");
        game = new(contentFolder: content.FullName);
    }

    public void Dispose()
    {
        game.Dispose();
        content.Delete(recursive: true);
    }

    void Write(string name, string text) => File.WriteAllText(Path.Combine(content.FullName, "art", name + ".svg"), text);

    static string Svg(string viewBox, string inner) => $"""<svg xmlns="http://www.w3.org/2000/svg" viewBox="{viewBox}">{inner}</svg>""";

    /// <summary>The colour at a point of a picture, in its own space.</summary>
    static SKColor ColourAt(Picture picture, float x, float y)
    {
        const int scale = 50;
        using var bitmap = new SKBitmap(400, 400);
        bitmap.Erase(SKColors.Transparent);
        using var canvas = new SKCanvas(bitmap);
        canvas.Translate(200, 200);
        canvas.Scale(scale);
        picture.Draw(canvas);
        return bitmap.GetPixel(200 + (int)(x * scale), 200 - (int)(y * scale));
    }

    const string Halves = """<g id="left"><path fill="red" d="M-100-50H0V50H-100Z"/></g><g id="right"><path fill="blue" d="M0-50H100V50H0Z"/></g>""";

    [Fact]
    public void A_picture_has_its_size_and_its_origin_from_the_head_of_its_file()
    {
        Write("flag", Svg("-100 -50 200 100", Halves));
        var flag = game.World.Pictures.Find("flag");

        Assert.Equal(new(new(-1, -0.5f), new(1, 0.5f)), flag.Bounds);
        Assert.Equal((SKColors.Red, SKColors.Blue), (ColourAt(flag, -0.9f, 0.4f), ColourAt(flag, 0.9f, -0.4f)));
    }

    [Fact]
    public void A_group_of_a_file_is_a_picture_of_its_own()
    {
        Write("flag", Svg("-100 -50 200 100", Halves));
        var right = game.World.Pictures.Find("flag#right");

        Assert.Equal((SKColor.Empty, SKColors.Blue), (ColourAt(right, -0.5f, 0), ColourAt(right, 0.5f, 0)));
    }

    [Theory]
    [InlineData("C#")]
    [InlineData("Spiele #1/ä%20b;{1,2}")]
    public void The_game_may_lie_in_a_folder_of_any_name(string name)
    {
        var folder = Path.Combine(content.FullName, name);
        Directory.CreateDirectory(Path.Combine(folder, "art"));
        Directory.CreateDirectory(Path.Combine(folder, "tables"));
        File.WriteAllText(Path.Combine(folder, "art/flag.svg"), Svg("-100 -50 200 100", Halves));
        File.WriteAllText(Path.Combine(folder, "art/looks.svg"), Svg("0 0 1 1", """<filter id="green"><feFlood flood-color="lime"/></filter>"""));
        File.WriteAllText(Path.Combine(folder, "tables/resources.tsv"), "Right\tpicture\tart/flag.svg#right\nGreen\tpicture\tart/flag.svg; filter art/looks.svg#green");
        var pictures = new Quillfen.Engine.Pictures(new(folder));

        Assert.Equal(SKColors.Red, ColourAt(pictures.Find("flag"), -0.5f, 0));
        Assert.Equal(SKColors.Blue, ColourAt(pictures.Find("Right"), 0.5f, 0));
        Assert.Equal(SKColors.Lime, ColourAt(pictures.Find("Green"), -0.5f, 0));
    }

    [Fact]
    public void A_cut_picture_shows_only_where_the_other_one_is_solid()
    {
        Write("flag", Svg("-100 -50 200 100", Halves));
        Write("rock", Svg("-50 -50 100 100", """<path d="M-50-50H50V50H-50Z"/>"""));
        var cut = new CutPicture(game.World.Pictures.Find("flag"), game.World.Pictures.Find("rock"), Matrix3x2.CreateTranslation(0.5f, 0.3f));

        Assert.Equal((SKColors.Blue, SKColor.Empty), (ColourAt(cut, 0.9f, 0.4f), ColourAt(cut, -0.2f, 0.4f)));
        Assert.Equal(SKColor.Empty, ColourAt(cut, 0.5f, -0.4f));
    }

    [Fact]
    public void A_thing_that_has_no_size_yet_is_not_cut()
    {
        Write("flag", Svg("-100 -50 200 100", Halves));
        var (crack, rock) = (new Sprite("flag"), new Sprite("flag"));
        crack.CutTo = rock;
        game.Add(new("Rock") { rock });
        game.Add(new("Crack", scale: 0) { crack });
        var painter = new Witness();

        crack.Draw(painter);

        Assert.True(Assert.Single(painter.Seen).IsEmpty);
    }

    [Theory]
    [InlineData(false, 2)]
    [InlineData(true, 1)]
    public void The_old_picture_stays_until_the_new_one_has_its_pixels_unless_the_thing_was_hidden_in_between(bool isHidden, int pictures)
    {
        Write("flag", Svg("-100 -50 200 100", Halves));
        var sprite = new Sprite("flag#left");
        var thing = game.Add(new("Thing") { sprite });
        sprite.Draw(new Witness());
        thing.Active = !isHidden;
        sprite.Picture = "flag#right";
        thing.Active = true;
        var painter = new Witness { HasPixels = false };

        sprite.Draw(painter);

        Assert.Equal(pictures, painter.Seen.Count);
    }

    sealed class Witness : Painter
    {
        public readonly List<Picture> Seen = [];
        public bool HasPixels = true;

        public override bool Draw(Picture picture, in Matrix3x2 place, Colour tint)
        {
            Seen.Add(picture);
            return HasPixels;
        }
    }

    [Fact]
    public void Pixels_that_code_sets_are_read_back_and_seen_from_the_lower_left_corner_on()
    {
        var (red, blue, glass) = (new Colour(1, 0, 0), new Colour(0, 0, 1), new Colour(0.2f, 0.4f, 0.6f, 0.2f));
        var picture = new PixelPicture(200, 2);
        Colour[] pixels = [.. Enumerable.Repeat(red, 200), .. Enumerable.Repeat(blue, 199), glass];
        picture.Pixels = pixels;

        Assert.Equal(pixels, picture.Pixels);
        Assert.Equal(new(new(-1, -0.01f), new(1, 0.01f)), picture.Bounds);
        var tile = new Raster(picture, 100).Tiles[0];
        using var seen = Rasterizer.Draw(tile)!;
        Assert.Equal((SKColors.Blue, SKColors.Red), (seen.Sheet.GetPixel(100, 1), seen.Sheet.GetPixel(100, 2)));
        Assert.Throws<ArgumentException>(() => picture.Pixels = [red]);
    }

    [Theory]
    [InlineData("gone", null, "There is no picture \"gone\".")]
    [InlineData("torn", "<svg viewBox=", "The picture \"torn\" cannot be shown")]
    [InlineData("bare", "<svg xmlns=\"http://www.w3.org/2000/svg\"/>", "has no viewBox")]
    public void A_bad_picture_shows_nothing_and_says_so_once(string name, string? text, string line)
    {
        if (text != null)
            Write(name, text);
        game.Add(new("thing") { new Sprite(name) });
        game.Add(new("again") { new Sprite(name) });
        game.Add(new("Camera", z: -20) { new Camera() });
        game.Step(2);

        Assert.Contains(line, Assert.Single(game.Lines).Text);
    }
}
