namespace Quillfen.Tallyvale.Tests;

public sealed class GalleryTests
{
    [Theory]
    [InlineData("de", 960)]
    [InlineData("fi", 960)]
    [InlineData("ja", 960)]
    [InlineData("fr", 1680)]
    public void Every_page_and_the_dialog_over_them_fit(string language, int width)
    {
        using var game = new HeadlessGame(contentFolder: ContentFolder.Find(), language: language);
        game.World.Screen.Resize(width, 720);
        game.World.Scenes.Define(GalleryScene.Definition);
        game.Load(GalleryScene.Name);

        foreach (var button in new[] { "Settings", "Buttons", "Keypad", "Profiles", "Language", "Close", "bin" })
        {
            game.Click(button);
            game.Run(0.3);
            Assert.Empty(game.Misfits());
        }

        Assert.Throws<InvalidOperationException>(() => game.Click("Settings"));
        game.Click("Close");
        game.Run(0.3);
        game.Click("Settings");
        Assert.DoesNotContain(game.Lines, static line => line.Level != LogLevel.Info);
    }
}
