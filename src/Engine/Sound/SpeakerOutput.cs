using Microsoft.Xna.Framework.Audio;

namespace Quillfen.Engine;

/// <summary>
/// Plays through the computer's sound device. Short clips lie in memory, long ones are read while they play.
/// Decoding happens in the background; without a device all of it is silent.
/// </summary>
public sealed class SpeakerOutput : ISoundOutput
{
    /// <summary>Seconds up to which a clip is kept whole.</summary>
    const float LongestInMemory = 5;

    // A second lies ready, so that not even a slow frame tears the music.
    const float PieceLength = 0.25f;
    const int PiecesAhead = 4;

    readonly Dictionary<AudioClip, LoadedClip> loaded = [];
    readonly HashSet<AudioClip> unreadable = [];
    readonly List<SpeakerVoice> voices = [];
    readonly SoundDevice device = new();
    bool isPaused, isSilent;

    public bool HasDevice => device.Opening != 0;

    public async Task Load(AudioClip clip)
    {
        if (CanPlay(clip) && !IsStreamed(clip, 0))
            await Guard(clip, Find(clip).Effect);
    }

    public ISoundVoice Play(AudioClip clip, float position, float volume, bool loop)
    {
        if (!HasDevice && !isSilent)
            Log.Info("There is no sound device: the game goes on silently until there is one.");
        isSilent = !HasDevice;
        var voice = new SpeakerVoice(device, volume);
        if (CanPlay(clip))
            _ = Follow(voice, clip, IsStreamed(clip, position) ? PlayStream(voice, clip, position, loop) : PlayLoaded(voice, clip, loop));
        return voice;
    }

    public ISoundFeed OpenFeed(int rate)
    {
        var voice = new SpeakerVoice(device, 1);
        _ = Follow(voice, new("feed", 0), PlayFeed(voice, rate));
        return voice;
    }

    public void Unload(AudioClip clip)
    {
        if (loaded.Remove(clip, out var memory))
            memory.Leave();
    }

    public void UnloadUnused()
    {
        foreach (var (clip, memory) in loaded)
            if (!memory.IsUsed)
                Unload(clip);
    }

    public void SetPaused(bool paused)
    {
        isPaused = paused;
        foreach (var voice in voices)
            voice.SetPaused(paused);
    }

    public void Dispose()
    {
        foreach (var voice in voices)
            voice.Stop();
        UnloadUnused();
        device.Dispose();
    }

    bool CanPlay(AudioClip clip) => HasDevice && (clip.File != null || clip.Samples != null) && !unreadable.Contains(clip);

    static bool IsStreamed(AudioClip clip, float position) => clip.File != null && (position > 0 || clip.Length > LongestInMemory);

    LoadedClip Find(AudioClip clip)
    {
        if (!loaded.TryGetValue(clip, out var memory))
            loaded[clip] = memory = new(clip);
        return memory;
    }

    async Task Follow(SpeakerVoice voice, AudioClip clip, Task playing)
    {
        voices.Add(voice);
        await Guard(clip, playing);
        voice.Stop();
        voices.Remove(voice);
    }

    /// <summary>A sound that cannot be played costs one line, and nothing else.</summary>
    async Task Guard(AudioClip clip, Task work)
    {
        try
        {
            await work;
        }
        catch (InstancePlayLimitException) { } // so much sounds at once that nobody misses this one
        catch (Exception e)
        {
            if (unreadable.Add(clip))
                Log.Error($"The sound \"{clip.Name}\" cannot be played: {e.Message}");
        }
    }

    async Task PlayLoaded(SpeakerVoice voice, AudioClip clip, bool loop)
    {
        var memory = Find(clip);
        memory.Enter();
        try
        {
            var effect = await memory.Effect;
            if (voice.IsOver)
                return;
            var instance = effect.CreateInstance();
            instance.IsLooped = loop;
            voice.Start(instance, isPaused);
            await After.Until(() => voice.IsOver);
        }
        finally
        {
            memory.Leave();
        }
    }

    async Task PlayFeed(SpeakerVoice voice, int rate)
    {
        if (!HasDevice)
            await After.Until(() => HasDevice || voice.IsOver);
        if (voice.IsOver)
            return;
        voice.Start(new DynamicSoundEffectInstance(rate, AudioChannels.Stereo), isPaused);
        await After.Until(() => voice.IsOver);
    }

    async Task PlayStream(SpeakerVoice voice, AudioClip clip, float position, bool loop)
    {
        using var stream = await Task.Run(() => new VorbisStream(clip.File!, position, loop));
        if (voice.IsOver)
            return;
        var instance = new DynamicSoundEffectInstance(stream.Rate, (AudioChannels)stream.Channels);
        voice.Start(instance, isPaused);
        var piece = new byte[(int)(PieceLength * stream.Rate) * stream.Channels * sizeof(short)];
        var read = () => stream.Read(piece);
        var hasRoom = () => voice.IsOver || instance.PendingBufferCount < PiecesAhead;
        while (await Task.Run(read) is > 0 and var count && !voice.IsOver)
        {
            instance.SubmitBuffer(piece, 0, count);
            await After.Until(hasRoom);
        }
        await After.Until(() => voice.IsOver || instance.PendingBufferCount == 0);
    }
}
