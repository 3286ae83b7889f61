namespace Quillfen.Engine;

/// <summary>All sounds that play now.</summary>
public sealed class Sound(ISoundOutput output) : IDisposable
{
    readonly List<AudioSource> playing = [];

    internal Task Load(AudioClip clip) => output.Load(clip);
    internal void Unload(AudioClip clip) => output.Unload(clip);
    internal void UnloadUnused() => output.UnloadUnused();
    internal ISoundFeed OpenFeed(int rate) => output.OpenFeed(rate);

    internal void Add(AudioSource source)
    {
        if (!playing.Contains(source))
            playing.Add(source);
    }

    /// <summary>At the end of the frame, so that whatever was set after the start counts, and every sound waits equally long.</summary>
    internal void Step()
    {
        for (var i = playing.Count - 1; i >= 0; i--)
            if (!Component.Try(playing[i], "Playing", output, static (source, output) => source.MakeHeard(output)))
                playing.RemoveAt(i);
    }

    /// <summary>While paused every sound stands still and goes on afterwards where it was.</summary>
    internal void SetPaused(bool paused) => output.SetPaused(paused);

    public void Dispose() => output.Dispose();
}
