using System.Diagnostics.CodeAnalysis;

namespace Quillfen.Engine;

/// <summary>A film among the game's own files.</summary>
public sealed record VideoClip(string Path, int Width, int Height);

/// <summary>Plays a film into a texture, with its sound. It goes by the game's frames, and so stands still in a pause.</summary>
[SuppressMessage("Design", "CA1001", Justification = "It stops when it leaves the scene.")]
public sealed class VideoPlayer : Component
{
    /// <summary>The one error after which the film goes on.</summary>
    public const string Stalling = "Player having difficulty streaming video";

    public const int DefaultSilenceSeconds = 3;

    /// <summary>Seconds that a film may be shorter than it said.</summary>
    const float Shortfall = 1.5f;

    /// <summary>For a server that never falls silent, yet sends no picture.</summary>
    static readonly TimeSpan longestWait = TimeSpan.FromSeconds(15);

    FilmDecoder? decoder;
    ISoundFeed? sound;
    TimeLimit? waiting;
    int framesShown;

    public event Action<VideoPlayer>? Started, Ended;
    public event Action<VideoPlayer, string>? ErrorReceived;

    /// <summary>An address that begins with https or leads to this computer, or the whole path of a file.</summary>
    public string Url { get; set; } = "";

    /// <summary>Setting it sets the <see cref="Url"/>.</summary>
    public VideoClip? Clip { get; set => (field, Url) = (value, value?.Path ?? ""); }

    public RenderTexture? TargetTexture { get; set; }

    /// <summary>How long a server may send nothing. The decoder measures it in real time, whatever clock the game has.</summary>
    public TimeSpan LongestSilence { get; set; } = TimeSpan.FromSeconds(DefaultSilenceSeconds);

    /// <summary>From the first frame on.</summary>
    public bool IsPlaying => sound != null;

    /// <summary>In seconds, as the length is.</summary>
    public double Time { get; private set; }
    public double Length { get; private set; }

    /// <summary>From the beginning. Whatever fails is told by <see cref="ErrorReceived"/>.</summary>
    public void Play()
    {
        var screen = TargetTexture ?? throw new InvalidOperationException($"{this} needs a {nameof(TargetTexture)}.");
        Stop();
        (Time, Length, framesShown) = (0, 0, 0);
        try
        {
            decoder = new(Url, screen.Width, screen.Height, LongestSilence);
        }
        catch (IOException e)
        {
            Fail(e.Message);
        }
    }

    public void StepForward()
    {
        if (IsPlaying && decoder!.ShowNext(TargetTexture!))
            Time = (double)framesShown++ / FilmDecoder.FramesPerSecond;
    }

    public void Stop()
    {
        decoder?.Dispose();
        sound?.Stop();
        waiting?.Dispose();
        (decoder, sound, waiting) = (null, null, null);
    }

    private protected override void OnLeft() => Stop();

    private protected override void OnMotion()
    {
        if (decoder is not { } film)
            return;
        // Asked first: once it has ended, no frame is on its way any more.
        var isRead = film.Ended.IsCompleted;
        Length = film.Length;
        if (isRead && film.FramesReady == 0)
            Finish(film.Ended.Result);
        // After a gap the queue fills before the film goes on: the sound needs that lead.
        else if (isRead || film.FramesReady >= (IsPlaying && waiting == null ? 1 : FilmDecoder.FramesAhead))
            Advance(film);
        else
            WaitForFrames();
    }

    void Advance(FilmDecoder film)
    {
        waiting?.Dispose();
        waiting = null;
        var begins = !IsPlaying;
        sound ??= World.Sound.OpenFeed(FilmDecoder.SoundRate);
        while (film.Sound.TryDequeue(out var piece))
            sound.Add(piece);
        Time += begins ? 0 : Clock.Delta;
        while (framesShown <= Time * FilmDecoder.FramesPerSecond && film.ShowNext(TargetTexture!))
            framesShown++;
        if (begins)
            Started?.Invoke(this);
    }

    void WaitForFrames()
    {
        if (waiting is { HasExpired: true })
            Fail("The film does not arrive.");
        else if (waiting == null)
        {
            waiting = TimeLimit.OnWallClock(longestWait);
            if (IsPlaying)
                ErrorReceived?.Invoke(this, Stalling);
        }
    }

    // Pieces of a stream that cannot be had are passed over without a failure.
    void Finish(string? failure)
    {
        if ((failure ?? (framesShown == 0 || Time < Length - Shortfall ? "The film breaks off." : null)) is { } message)
        {
            Fail(message);
            return;
        }
        Stop();
        Ended?.Invoke(this);
    }

    void Fail(string message)
    {
        Stop();
        ErrorReceived?.Invoke(this, message);
    }
}
