using System.Runtime.InteropServices;
using Quillfen.Tallyvale.Core;

namespace Quillfen.Tallyvale.Tests;

/// <summary>The folder that is handed on to those who play.</summary>
public sealed class PublishedTests(VirtualScreen screen) : IClassFixture<VirtualScreen>, IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("published-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact(Explicit = true)]
    public void It_holds_all_that_the_game_needs_on_a_computer_without_source_runtime_and_fonts()
    {
        var (game, noFonts) = (Path.Combine(folder, "Spiele #1, 100%20ä"), Path.Combine(folder, "fonts.conf"));
        Publish(Path.Combine(folder, "game"));
        Directory.Move(Path.Combine(folder, "game"), game);
        File.WriteAllText(noFonts, "<fontconfig/>");
        string[] program = [$"FONTCONFIG_FILE={noFonts}", "DOTNET_ROOT=", Path.Combine(game, "Tallyvale")];

        Assert.Equal(FilesIn(ContentFolder.Find()), FilesIn(Path.Combine(game, "content")));
        Assert.All(["SkiaSharp-notices.txt", "DotNet-notices.txt"], notices => Assert.True(File.Exists(Path.Combine(game, notices))));
        Assert.True(Directory.GetFileSystemEntries(game).Length < 10, "The program hides among other files.");
        Assert.True(Directory.GetFiles(game).Sum(static file => new FileInfo(file).Length) < 150_000_000);
        using (new PlayedGame(screen, "Window", program: program))
            Assert.NotEqual("", PlayedGame.WaitFor(WrittenAtTheFoot, static colours => colours != ""));
        using var forest = new PlayedGame(screen, SceneNames.Treasure, program: program);
        Thread.Sleep(3000);
        forest.Close();

        Assert.Equal(0, forest.End());
        Assert.DoesNotMatch("Warning:|Error:|Fault:", forest.Saved("log.txt"));
    }

    /// <summary>As the README tells it, but apart from this checkout, in which somebody may be building.</summary>
    void Publish(string target)
    {
        using var publish = screen.Start("dotnet", "publish", Path.Combine(ContentFolder.Find(), "../src/App"), "-c", "Release", "-r", RuntimeInformation.RuntimeIdentifier,
            "-o", target, "--artifacts-path", Path.Combine(folder, "build"), "-v", "q", "--nologo");
        var output = publish.StandardOutput.ReadToEnd();
        publish.WaitForExit();
        Assert.True(publish.ExitCode == 0, output);
    }

    static IEnumerable<string> FilesIn(string folder) =>
        Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories).Select(file => Path.GetRelativePath(folder, file)).Order(StringComparer.Ordinal);

    /// <summary>The colours beside the background where the scene explains itself.</summary>
    string WrittenAtTheFoot() => string.Join(' ', Enumerable.Range(300, 600).Select(x => screen.PixelAt(x, 690)).Distinct().Where(static colour => colour != "00FF00"));
}
