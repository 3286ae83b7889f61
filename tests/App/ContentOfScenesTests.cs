namespace Quillfen.Tallyvale.Tests;

public sealed class ContentOfScenesTests
{
    [Fact]
    public void No_picture_or_sound_is_missing_on_the_way_through_the_game()
    {
        var dataFolder = Directory.CreateTempSubdirectory("scenes-");
        using (var run = new GameRun(dataFolder.FullName))
        {
            LookAtAll(run);
            run.Play();
            LookAtAll(run);
            run.GoToMap();

            Assert.DoesNotContain(run.Game.Lines, static line => line.Text.StartsWith("There is no", StringComparison.Ordinal));
        }
        dataFolder.Delete(recursive: true);
    }

    // Also what is still hidden.
    static void LookAtAll(GameRun run)
    {
        var sprites = run.Game.World.Scenes.FindAll<Sprite>(includeInactive: true);
        Assert.NotEmpty(sprites);
        foreach (var sprite in sprites)
            if (sprite.Picture is { } picture)
                run.Game.World.Pictures.Find(picture);
    }
}
