using Microsoft.Xna.Framework.Audio;

namespace Quillfen.Engine;

/// <summary>A clip in the device's memory. It is freed when it was given back and its last user has left.</summary>
sealed class LoadedClip
{
    int users = 1;

    public LoadedClip(AudioClip clip) => Effect = Read(clip);

    public Task<SoundEffect> Effect { get; }
    public bool IsUsed => users > 1;

    public void Enter() => users++;

    public void Leave()
    {
        if (--users == 0)
            _ = Free();
    }

    static async Task<SoundEffect> Read(AudioClip clip)
    {
        var (bytes, rate, channels) = clip.Samples ?? await Task.Run(() => VorbisStream.ReadAll(clip.File!));
        return new(bytes, rate, (AudioChannels)channels);
    }

    async Task Free()
    {
        await ((Task)Effect).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
        if (Effect.IsCompletedSuccessfully)
            Effect.Result.Dispose();
    }
}
