namespace Quillfen.Engine;

/// <summary>Plays one clip at a time. Position and length keep time even without a sound device.</summary>
public sealed class AudioSource : Component
{
    ISoundVoice? voice;
    AudioClip? clip;
    float volume = 1, position;
    double startTime;
    bool loop, plays;

    public AudioClip? Clip
    {
        get => clip;
        set
        {
            if (clip == value)
                return;
            Stop();
            clip = value;
        }
    }

    /// <summary>From 0 to 1, also while it plays.</summary>
    public float Volume
    {
        get => volume;
        set
        {
            volume = Math.Clamp(value, 0, 1);
            voice?.Volume = volume;
        }
    }

    public bool Loop
    {
        get => loop;
        set
        {
            if (loop == value)
                return;
            GoTo(Position);
            loop = value;
        }
    }

    public bool PlaysWhenEnabled { get; set; }

    /// <summary>Seconds from the start of the clip; can be set before and while it plays.</summary>
    public float Position
    {
        get
        {
            if (!plays || clip == null)
                return position;
            var now = position + Clock.RealTime - startTime;
            return (float)(loop ? now % clip.Length : Math.Min(now, clip.Length));
        }
        set => GoTo(value);
    }

    public bool IsPlaying => plays && (loop || Position < clip!.Length);

    /// <summary>Plays from the position on, or again from the start. A source that is not active stays silent.</summary>
    public void Play()
    {
        if (clip == null || !IsRunning)
            return;
        GoTo(plays ? 0 : position);
        plays = true;
        World.Sound.Add(this);
    }

    public void Stop()
    {
        Silence();
        plays = false;
        position = 0;
    }

    private protected override void OnEntered()
    {
        if (PlaysWhenEnabled)
            Play();
    }

    private protected override void OnLeft() => Stop();

    /// <summary>Makes itself heard; false when there is nothing more to hear.</summary>
    internal bool MakeHeard(ISoundOutput output)
    {
        if (!IsPlaying)
        {
            // What is over by the clock rings out on the device.
            voice = null;
            plays = false;
            position = 0;
            return false;
        }
        if (voice is { IsLost: true })
            Silence();
        voice ??= output.Play(clip!, Position, volume, loop);
        return true;
    }

    // The voice starts anew at the end of the frame.
    void GoTo(float seconds)
    {
        position = seconds;
        startTime = Clock.RealTime;
        Silence();
    }

    void Silence()
    {
        voice?.Stop();
        voice = null;
    }
}
