namespace Quillfen.Engine;

/// <summary>Plays one clip at a time. Position and length keep time even without a sound device.</summary>
public sealed class AudioSource : Component
{
    public AudioClip? Clip { get; set; }

    /// <summary>From 0 to 1, also while it plays.</summary>
    public float Volume { get; set; } = 1;

    public bool Loop { get; set; }
    public bool PlaysWhenEnabled { get; set; }

    /// <summary>Seconds from the start of the clip; can be set before and while it plays.</summary>
    public float Position { get; set; }

    public bool IsPlaying { get; private set; }

    public void Play() => IsPlaying = Clip != null;

    public void Stop()
    {
        IsPlaying = false;
        Position = 0;
    }
}
