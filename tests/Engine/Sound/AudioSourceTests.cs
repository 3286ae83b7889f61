namespace Quillfen.Engine.Tests;

public sealed class AudioSourceTests : IDisposable
{
    readonly HeadlessGame game = new();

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

    public void Dispose() => game.Dispose();
}
