using Microsoft.Xna.Framework.Audio;

namespace Quillfen.Engine;

/// <summary>One sound on its way to the speakers. It may still wait for its samples.</summary>
sealed class SpeakerVoice(SoundDevice device, float volume) : ISoundFeed
{
    readonly int opening = device.Opening;
    SoundEffectInstance? instance;
    bool isStopped;

    public float Volume
    {
        set
        {
            volume = value;
            if (!isStopped && instance != null)
                instance.Volume = value;
        }
    }

    public bool IsLost => device.Opening != opening;
    public bool IsSounding => !isStopped && instance is { State: SoundState.Playing };
    public bool IsOver => isStopped || instance is { State: SoundState.Stopped };

    public void Start(SoundEffectInstance made, bool paused)
    {
        instance = made;
        made.Volume = volume;
        made.Play();
        SetPaused(paused);
    }

    public void Add(byte[] piece)
    {
        if (!isStopped)
            (instance as DynamicSoundEffectInstance)?.SubmitBuffer(piece);
    }

    public void SetPaused(bool paused)
    {
        if (IsOver)
            return;
        if (paused)
            instance?.Pause();
        else
            instance?.Resume();
    }

    public void Stop()
    {
        isStopped = true;
        instance?.Dispose();
    }
}
