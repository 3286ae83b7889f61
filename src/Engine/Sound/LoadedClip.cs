using Microsoft.Xna.Framework.Audio;

namespace Quillfen.Engine;

/// <summary>A clip in the device's memory. It is freed when it was given back and its last user has left.</summary>
sealed class LoadedClip
{
    int users = 1;

    public LoadedClip(string file) => Effect = Read(file);

    public Task<SoundEffect> Effect { get; }
    public bool IsUsed => users > 1;

    public void Enter() => users++;

    public void Leave()
    {
        if (--users == 0)
            _ = Free();
    }

    static async Task<SoundEffect> Read(string file)
    {
        var (bytes, rate, channels) = await Task.Run(() => VorbisStream.ReadAll(file));
        return new(bytes, rate, (AudioChannels)channels);
    }

    async Task Free()
    {
        await ((Task)Effect).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
        if (Effect.IsCompletedSuccessfully)
            Effect.Result.Dispose();
    }
}
