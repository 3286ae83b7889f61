namespace Quillfen.Engine;

/// <summary>Where sound goes: the speakers, or nowhere when there are none. It makes the noise; the time is counted elsewhere.</summary>
public interface ISoundOutput : IDisposable
{
    /// <summary>Done when the clip can start at once.</summary>
    Task Load(AudioClip clip);

    /// <summary>Gives back the clip's memory as soon as nothing plays it any more.</summary>
    void Unload(AudioClip clip);

    /// <summary>Gives back the memory of all clips that nothing plays.</summary>
    void UnloadUnused();

    /// <summary>Starts a clip inside or at its beginning; one that is still being read starts when it can.</summary>
    ISoundVoice Play(AudioClip clip, float position, float volume, bool loop);

    /// <summary>Starts a sound that is still being made, such as that of a film.</summary>
    ISoundFeed OpenFeed(int rate);

    void SetPaused(bool paused);
}

/// <summary>One sounding clip. Nobody has to stop it: it ends by itself when it is over.</summary>
public interface ISoundVoice
{
    float Volume { set; }

    /// <summary>The sound device has come or gone since it began. To be heard it must be played again, from where it would be now.</summary>
    bool IsLost { get; }

    void Stop();
}

/// <summary>Plays pieces one after the other, and waits for more until it is stopped.</summary>
public interface ISoundFeed : ISoundVoice
{
    /// <param name="piece">Samples of 16 bits in two channels.</param>
    void Add(byte[] piece);
}

/// <summary>Plays nothing; every sound still keeps its length and its position.</summary>
public sealed class SilentOutput : ISoundOutput, ISoundFeed
{
    float ISoundVoice.Volume { set { } }
    bool ISoundVoice.IsLost => false;

    public Task Load(AudioClip clip) => Task.CompletedTask;
    public void Unload(AudioClip clip) { }
    public void UnloadUnused() { }
    public ISoundVoice Play(AudioClip clip, float position, float volume, bool loop) => this;
    public ISoundFeed OpenFeed(int rate) => this;
    public void SetPaused(bool paused) { }
    public void Dispose() { }
    void ISoundVoice.Stop() { }
    void ISoundFeed.Add(byte[] piece) { }
}
