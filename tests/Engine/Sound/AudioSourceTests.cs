namespace Quillfen.Engine.Tests;

public sealed class AudioSourceTests : IDisposable
{
    readonly Headset headset = new();
    readonly HeadlessGame game;

    public AudioSourceTests() => game = new(soundOutput: headset);

    AudioSource Add(Action<AudioSource>? change = null)
    {
        var source = new AudioSource { Clip = new("word", 0.5f) };
        change?.Invoke(source);
        game.Add(new("Sound") { source });
        return source;
    }

    [Fact]
    public void A_sound_lasts_as_long_as_its_clip_whatever_the_game_time_does()
    {
        var source = Add();
        Clock.Scale = 0;

        source.Play();
        game.Run(0.4);
        Assert.True(source.IsPlaying);
        Assert.Equal(0.4f, source.Position, 0.001f);
        game.Run(0.12);

        Assert.False(source.IsPlaying);
        Assert.Equal(0, source.Position);
    }

    [Fact]
    public void A_sound_starts_inside_its_clip_and_a_loop_goes_round()
    {
        var once = Add(static source => source.Position = 0.3f);
        var loop = Add(static source => (source.Position, source.Loop) = (0.3f, true));

        once.Play();
        loop.Play();
        game.Run(0.3);

        Assert.False(once.IsPlaying);
        Assert.True(loop.IsPlaying);
        Assert.Equal(0.1f, loop.Position, 0.001f);

        loop.Loop = false;
        game.Run(0.45);
        Assert.False(loop.IsPlaying);
    }

    [Fact]
    public void A_sound_can_play_whenever_its_object_is_shown_and_ends_when_it_is_hidden()
    {
        var source = Add(static source => source.PlaysWhenEnabled = true);
        Assert.True(source.IsPlaying);

        source.Owner.Active = false;
        Assert.False(source.IsPlaying);
        source.Play();
        Assert.False(source.IsPlaying);

        game.Run(1);
        source.Owner.Active = true;
        Assert.True(source.IsPlaying);
        Assert.Equal(0, source.Position);
    }

    [Fact]
    public void A_sound_that_a_headset_takes_along_plays_on_from_where_it_would_be()
    {
        var music = Add(static source => source.Clip = new("music", 60));
        music.Play();
        game.Run(2);
        headset.IsLost = true;
        game.Step();
        headset.IsLost = false;
        game.Run(2);

        Assert.Equal([0, 2], headset.Starts);
    }

    public void Dispose() => game.Dispose();

    /// <summary>Writes down from which second on it was to play.</summary>
    sealed class Headset : ISoundOutput, ISoundVoice
    {
        public readonly List<double> Starts = [];

        public bool IsLost { get; set; }
        public float Volume { set { } }

        public ISoundVoice Play(AudioClip clip, float position, float volume, bool loop)
        {
            Starts.Add(Math.Round(position, 1));
            return this;
        }

        public void Stop() { }
        public Task Load(AudioClip clip) => Task.CompletedTask;
        public void Unload(AudioClip clip) { }
        public void UnloadUnused() { }
        public ISoundFeed OpenFeed(int rate) => throw new NotSupportedException();
        public void SetPaused(bool paused) { }
        public void Dispose() { }
    }
}
