/*
 * Looks for content that is missing or broken: pictures, sounds, the table of a stage and the
 * scenes that the game can begin with. Missing pictures and trouble in a scene are found by
 * reading the game's log afterwards, while the named sounds and the stage table are asked for
 * directly.
 */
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

    [Fact]
    public void Every_sound_that_has_a_name_exists()
    {
        var resources = new Engine.Resources(ContentFolder.Find());
        // Taken by reflection, so a new name is covered without a change here; a field must hold a
        // string or an array of strings.
        var paths = typeof(Sounds).GetFields().Select(static field => field.GetValue(null)).SelectMany(static value => value as string[] ?? [(string)value!]);

        Assert.All(paths, path => Assert.NotNull(resources.Clip(path)));
    }

    [Fact]
    public void A_place_is_not_built_without_its_table()
    {
        // No content folder is given, so the table cannot be found.
        using var game = new HeadlessGame();

        Assert.Contains("stages/forest", Assert.Throws<InvalidDataException>(() => Scenes.ForestScene.Build(game.World.Resources)).Message);
    }

    [Fact]
    public void Every_scene_that_is_offered_to_begin_with_starts_without_a_warning()
    {
        string[] names;
        // The names are copied before this game closes, as the loop below starts another game for
        // each.
        using (var game = Begin(SceneNames.MainMenu))
            names = [.. game.World.Scenes.FirstScenes];

        // An empty list would pass the check of all names below.
        Assert.Contains(SceneNames.Treasure, names);
        Assert.All(names, static name =>
        {
            using var game = Begin(name);
            game.Load(name);
            game.Run(2);

            Assert.Equal(name, game.World.Scenes.Active.Name);
            Assert.DoesNotContain(game.Lines, static line => line.Level != LogLevel.Info);
        });

        static HeadlessGame Begin(string first)
        {
            var game = new HeadlessGame(builder => new AppContextScriptableInstaller().InstallBindings(builder, first), ContentFolder.Find());
            GameScenes.Define(game.World);
            foreach (var scene in DevelopmentScenes.All)
                game.World.Scenes.Define(scene);
            return game;
        }
    }

    // Also what is still hidden.
    static void LookAtAll(GameRun run)
    {
        var sprites = run.Game.World.Scenes.FindAll<Sprite>(includeInactive: true);
        // Without sprites the loop would have nothing to check and would pass.
        Assert.NotEmpty(sprites);
        // The result of Find is not used: what matters is the line it leaves in the log when a
        // picture is missing.
        foreach (var sprite in sprites)
            if (sprite.Picture is { } picture)
                run.Game.World.Pictures.Find(picture);
    }
}
