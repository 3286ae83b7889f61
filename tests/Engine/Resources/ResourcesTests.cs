namespace Quillfen.Engine.Tests;

public sealed class ResourcesTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("content-").FullName;
    readonly HeadlessGame game;

    public ResourcesTests()
    {
        Write("tables/resources.tsv", """
            # a comment
            Icon/{Red,Green}{1..2}	picture	art/{apple,pear}-{1..2}.svg	remark
            Bee	flip-book	art/bee-{left,right,up}.svg
            Ghost	picture	-
            Cracked	picture	art/pear-1.svg; art/crack.svg; filter art/looks.svg#neg
            Spoken/	folder	speech/
            Lines/{7,7bis}	text	strokes/{7,7bis}.json
            """);
        Write("art/forest/sky.svg", "<svg/>");
        Write("speech/en/List.txt", "1\n2\n");
        Write("strokes/7bis.json", "[]");
        Write("text/credits.txt", "thanks");
        Write("tables/Tuning.json", """{ "Speed": 3 }""");
        Write("tables/Broken.json", "{ Speed");
        Write("sound/broken.ogg", "no sound at all, but long enough to hold a head");
        game = new(contentFolder: folder);
    }

    Quillfen.Engine.Resources Resources => game.World.Resources;

    [Theory]
    [InlineData("Icon/Green2", "art/pear-2.svg")]
    [InlineData("Bee", "art/bee-left.svg art/bee-right.svg art/bee-up.svg")]
    [InlineData("Ghost", "")]
    [InlineData("Cracked", "art/pear-1.svg art/crack.svg")]
    [InlineData("forest/sky", "art/forest/sky.svg")]
    public void A_picture_is_found_by_its_name_or_by_its_own_path(string name, string files)
    {
        var picture = Resources.Picture(name)!;

        Assert.Equal(files, string.Join(' ', picture.Files.Select(file => Path.GetRelativePath(folder, file.Path))));
        Assert.Equal(name == "Bee", picture.IsFlipBook);
        Assert.All(picture.Files, file => Assert.Equal(name == "Cracked" ? new(Path.Combine(folder, "art/looks.svg"), "neg") : null, file.Filter));
    }

    [Fact]
    public void Texts_and_settings_are_read()
    {
        Assert.Equal("thanks", Resources.Text("credits"));
        Assert.Equal("1\n2\n", Resources.Text("Spoken/en/List"));
        Assert.Equal("[]", Resources.Text("Lines/7bis"));
        Assert.Equal(3, Resources.Settings<Tuning>("Tuning")!.Speed);
    }

    [Fact]
    public void What_is_missing_or_broken_gives_nothing_and_one_line()
    {
        for (var i = 0; i < 2; i++)
        {
            Assert.Null(Resources.Picture("forest/Sky"));
            Assert.False(Resources.HasText("nothing"));
            Assert.Null(Resources.Text("nothing"));
            Assert.Null(Resources.Clip("nothing"));
            Assert.Null(Resources.Template("nothing"));
            Assert.Null(Resources.Settings<Tuning>("nothing"));
            Assert.Null(Resources.Settings<Tuning>("Broken"));
            Assert.Null(Resources.Clip("broken"));
        }

        Assert.Equal(7, game.Lines.Count);
        Assert.Equal("Error: There is no picture \"forest/Sky\".", game.Lines[0].ToString());
        Assert.StartsWith("Error: The sound \"broken\" cannot be read: ", game.Lines[6].ToString(), StringComparison.Ordinal);
    }

    [Fact]
    public void A_catalog_adds_files_of_its_own_folder_only()
    {
        Write("bundle/ko/List.txt", "1\n");
        Write("bundle/catalog.json", """{ "Spoken/ko/List": "ko/List.txt", "credits": "ko/List.txt" }""");
        Write("bundle/thief.json", """{ "Spoken/fi/List": "ko/List.txt", "secret": "../text/credits.txt" }""");

        Assert.True(Resources.AddCatalog(Path.Combine(folder, "bundle/catalog.json")));
        Assert.False(Resources.AddCatalog(Path.Combine(folder, "bundle/thief.json")));
        Assert.False(Resources.AddCatalog(Path.Combine(folder, "bundle/missing.json")));

        Assert.Equal("1\n", Resources.Text("Spoken/ko/List"));
        Assert.Equal("thanks", Resources.Text("credits"));
        Assert.Null(Resources.Text("Spoken/fi/List"));
    }

    public void Dispose()
    {
        game.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    void Write(string path, string text)
    {
        var file = Path.Combine(folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    sealed record Tuning(int Speed);
}
