/*
 * Checks how build settings come out of a JSON table in a game's content folder. The first game
 * gets a folder with such a table and the second is started without it, so BuildEnv.instance has
 * to answer for the game that runs at the moment.
 */
namespace Quillfen.Tallyvale.Tests;

public sealed class BuildEnvTests : IDisposable
{
    readonly string content = Directory.CreateTempSubdirectory("content-").FullName;

    public void Dispose() => Directory.Delete(content, recursive: true);

    [Fact]
    public void Every_setting_is_a_text_and_each_game_reads_its_own()
    {
        var tables = Directory.CreateDirectory(Path.Combine(content, "tables")).FullName;
        // The number has to come back as the text "42", and the JSON null as a null under a known
        // key, unlike a missing key, which throws.
        File.WriteAllText(Path.Combine(tables, "BuildEnv.json"), """{"BUILD_VERSION":"1.2","number":42,"nothing":null}""");
        using (new HeadlessGame(contentFolder: content))
        {
            var settings = BuildEnv.instance;
            Assert.Equal(("1.2", "42", null), (settings.GetBuildVersion(), settings.GetPref("number"), settings.GetPref("nothing")));
            Assert.False(settings.ContainsPref("ANDROID_STORE"));
            Assert.Throws<KeyNotFoundException>(() => settings.GetPref("ANDROID_STORE"));
        }

        using var game = new HeadlessGame();
        Assert.False(BuildEnv.instance.ContainsPref("BUILD_VERSION"));
        Assert.Contains(game.Lines, static line => line.Text == "Build env asset not found at 'BuildEnv'. Run Pre-Process at least once!");
    }
}
