using Quillfen.Tallyvale.Localization;

namespace Quillfen.Tallyvale.Tests;

public sealed class AppFileTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("app-file-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory]
    [InlineData("""{"dataKeys":["CurrentLanguage"],"dataValues":["French"]}""")]
    [InlineData("""{"dataKeys":["CurrentLanguage"],"dataValues":[{"wrapped":"French"}]}""")]
    [InlineData("""{"dataKeys":["CurrentLanguage"],"dataValuez":[]}""")]
    [InlineData("{}")]
    public void Damaged_settings_make_way_for_their_copy(string damaged)
    {
        var file = Path.Combine(Directory.CreateDirectory(Path.Combine(folder, "data")).FullName, "app.json");
        File.WriteAllText(file, damaged);
        File.WriteAllText(file + ".copy", RichGame.Kept("app.json"));

        using var run = new GameRun(folder);

        var preferences = ProfileContextManager.Instance!.AppPrefManager;
        Assert.Equal((TextManager.Language.French, 0.1f), (preferences.CurrentLanguage, preferences.musicVolume));
        Assert.Equal(damaged, File.ReadAllText(file + ".damaged"));
    }
}
