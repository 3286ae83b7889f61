using Quillfen.Tallyvale.Scenes;
using Quillfen.Tallyvale.Sound;
using static Quillfen.Tallyvale.Core.ScTreasure.StageChoice;
using StageChoice = Quillfen.Tallyvale.Core.ScTreasure.StageChoice;

namespace Quillfen.Tallyvale.Tests;

public sealed class MusicTests : IDisposable
{
    const float Full = AppPrefManager.MusicDefaultVolume, OnMap = 0.55f * Full;

    readonly HeadlessGame game = new(contentFolder: ContentFolder.Find());
    readonly MapMusicManager music = new(null);

    public MusicTests()
    {
        SoundTemplates.Define(game.World.Resources);
        game.Add(GameScreen.MainCamera(new SceneObject("Music") { music }));
    }

    public void Dispose() => game.Dispose();

    List<AudioSource> Sources => game.World.Scenes.FindAll<AudioSource>();
    List<AudioSource> Tracks => Sources.FindAll(static source => source.Clip!.Name.StartsWith("Mirth", StringComparison.Ordinal));
    AudioSource Track => Assert.Single(Tracks);

    void Enter(StageChoice stage, double seconds)
    {
        music.OnEnterStage(stage);
        game.Run(seconds);
    }

    [Theory]
    [InlineData(Apple)]
    [InlineData(Market)]
    public void A_track_goes_on_quietly_over_the_map_and_comes_up_where_it_belongs(StageChoice next)
    {
        Enter(Apple, 8);
        Assert.Equal(Full, Track.Volume);

        Enter(Map, 1);
        Assert.Equal((OnMap, "atmo_map"), (Track.Volume, Assert.Single(Sources, static source => source.Loop).Clip!.Name));

        Enter(next, 1);
        Assert.Equal((Full, "atmo_forest"), (Track.Volume, Assert.Single(Sources, static source => source.Loop).Clip!.Name));
        Assert.Equal(10, Track.Position, 0.1);
    }

    [Fact]
    public void Another_track_comes_after_a_silence_and_the_first_later_goes_on_where_it_was()
    {
        Enter(Apple, 8);
        Enter(Map, 2);

        Enter(Fish, 6.4);
        Assert.Equal(("Mirth - PECHE 12", 0), (Track.Clip!.Name, Track.Volume));
        game.Run(0.7);
        Assert.Equal(Full, Track.Volume);

        Enter(Apple, 1);
        Assert.Equal(11, Track.Position, 0.1);
        Enter(Casino, 1);
        Assert.Empty(Sources);
    }

    [Fact]
    public void A_child_who_hurries_from_place_to_place_hears_one_track_and_never_a_loud_one_on_the_map()
    {
        foreach (var stage in (StageChoice[])[Apple, Fish, Apple, Map, Gold, Stone])
            Enter(stage, 0.2);
        Enter(Map, 8);

        Assert.Equal(("Mirth - PIERRE 04", OnMap), (Track.Clip!.Name, Track.Volume));
    }

    [Theory]
    [InlineData(false, 6, 18)]
    [InlineData(true, 3, 9)]
    public void A_track_that_is_over_begins_again_after_a_rest(bool endsOnMap, double least, double most)
    {
        Enter(Apple, 30);
        if (endsOnMap)
            Enter(Map, 10);
        game.RunUntil(() => Tracks.Count == 0, atMost: 120);
        if (endsOnMap)
            Enter(Apple, 0);

        var end = Clock.Time;
        game.RunUntil(() => Tracks is [{ Volume: > 0 }], atMost: 20);

        Assert.InRange(Clock.Time - end, least, most + 0.1);
        Assert.InRange(Track.Position, 0, endsOnMap ? most + 0.1 : 0.1);
    }

    [Fact]
    public void Music_that_was_silenced_stays_so_wherever_the_child_goes_and_then_comes_back()
    {
        Enter(StageChoice.Diamond, 8);
        music.shutDownMusic = true;
        game.Run(1.1);
        Assert.Equal(0, Track.Volume);
        Enter(Apple, 8);
        Assert.Equal(0, Track.Volume);
        Enter(Map, 30); // the track runs out meanwhile

        music.shutDownMusic = false;
        game.Run(1.1);

        Assert.Equal(OnMap, Track.Volume);
    }

    [Fact]
    public void The_map_has_no_track_of_its_own_but_its_noises_now_and_then()
    {
        Enter(Map, 15);
        Assert.Single(Sources);

        var heard = new HashSet<AudioSource>();
        for (var second = 0; second < 200; second++, game.Run(1))
            heard.UnionWith(Sources.Where(static source => !source.Loop));

        Assert.InRange(heard.Count, 7, 14);
        Assert.Equal(["RND00_map", "RND01_map"], heard.Select(static source => source.Clip!.Name).Distinct().Order());
    }
}
