using Quillfen.Tallyvale.Localization;
using Quillfen.Tallyvale.Sound;
using Vexo.Persistence;

namespace Quillfen.Tallyvale.Tests;

public sealed class SoundTests : IDisposable
{
    const string Music = "Musique/Mirth - POMME 13";

    readonly HeadlessGame game = new(contentFolder: ContentFolder.Find());

    public SoundTests()
    {
        SoundTemplates.Define(game.World.Resources);
        game.Add(new("Main Camera", z: -20) { new Camera() });
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_sound_object_goes_a_little_after_its_sound_but_a_loop_stays()
    {
        var once = SoundMgr.CreateSound(new("bell", 2), volume: 1, loop: false, time: 0);
        var loop = SoundMgr.CreateSound(new("rain", 2), volume: 1, loop: true, time: 5);
        Assert.Equal("Invalid time seek position", game.Lines.Single().Text);

        game.Run(2.3);
        Assert.True(once.IsAlive);
        game.Run(0.2);

        Assert.False(once.IsAlive);
        Assert.True(loop.Get<AudioSource>()!.IsPlaying);
    }

    [Fact]
    public void New_music_takes_the_place_of_the_old()
    {
        var old = SoundMgr.PlayMusic(Music, 1)!;
        var next = SoundMgr.PlayMusic(Music, 0.5f)!;
        Assert.False(old.IsAlive);

        SoundMgr.ChangeSpecificMusicVolume(0.25f);
        Assert.Equal(0.1f, next.Volume);

        Assert.Null(SoundMgr.PlayMusic("Musique/none", 1));
        Assert.False(next.IsAlive);
        Assert.Contains(game.Lines, static line => line.Text == "Musique/none : does not exist");
    }

    [Fact]
    public void Music_can_be_read_before_it_starts()
    {
        var later = new SoundObject();
        game.Add(new("Later") { later });
        var sound = SoundMgr.GetSoundBase().Copy();

        later.PlayMusique_Async(sound, Music, 0.3f);
        game.Run(1);

        Assert.True(sound.Get<AudioSource>() is { IsPlaying: true, Loop: true, Volume: 0.3f });
        Assert.Equal("Sound : Mirth - POMME 13", sound.Name);
    }

    [Fact]
    public void The_sound_of_a_new_place_takes_over_softly()
    {
        var preferences = new AppPrefManager(new MemoryDataStorage(), new TextManager(game.World.Resources)) { musicVolume = 1 };
        SoundAmbiance Place(string name) => new(preferences) { m_Sound = new(name, 10) };
        var forest = game.Add(new("Forest") { Place("birds") });
        game.Run(1);
        var birds = forest.GetAllBelow<AudioSource>().Single();
        Assert.InRange(birds.Volume, 0.45f, 0.55f);

        var mine = game.Add(new("Mine") { Place("drops") });
        game.Run(1);
        Assert.InRange(birds.Volume, 0.2f, 0.3f);
        game.Run(1.2);

        Assert.False(forest.IsAlive);
        Assert.Equal(1, mine.GetAllBelow<AudioSource>().Single().Volume);
    }
}
