using System.Globalization;

namespace Zumlo.Family;

public delegate void VideoPlayerEventHandler(VideoPlayer player);

public delegate void VideoPlayerErrorEventHandler(VideoPlayer player, string message);

/// <summary>A part of the film's screen.</summary>
public interface IVideoPlayerComponent
{
    VideoPlayer VideoPlayer { get; }
}

/// <summary>A cinema under the stars: the film on a sheet between the trees, its subtitles, and a hidden button to skip it.</summary>
public sealed class VideoScreenView : View, IVideoPlayerComponent
{
    const string Pictures = "family/video/";

    public bool playOnStart;
    public VideoClip? videoClip;

    /// <summary>Shows the skip button from the start.</summary>
    public bool offersSkipping;

    readonly RawImage picture = new();
    readonly AspectFitter frame = new(16f / 9);
    readonly VideoSkipCheatDetector skipCheatDetector;

    public VideoScreenView() => (CanvasVideoPlayer, SkipButton, skipCheatDetector) = (new(VideoPlayer, picture, frame), new(VideoPlayer), new(VideoPlayer));

    public event VideoPlayerEventHandler? OnVideoComplete;
    public event VideoPlayerErrorEventHandler? OnVideoError;

    public VideoPlayer VideoPlayer { get; } = new();
    public CanvasVideoPlayer CanvasVideoPlayer { get; }
    public VideoSkipButton SkipButton { get; }
    public SubtitleDisplayer SubtitleDisplayer { get; } = new();
    public IAnalytics? Analytics { get; set; }
    public VideoClip? Clip { get => CanvasVideoPlayer.Clip; set => CanvasVideoPlayer.Clip = value; }

    public SceneObject Build() => FullScreen(
        new SceneObject("Night") { new Sprite(Pictures + "video-night") },
        new SceneObject("Film") { frame }.Margin(new(0.6f, 0.77f, 0.6f, 1.22f)).Holding(
            Stack().Named("Sheet").With(new Panel(Pictures + "video-sheet", 92)).Pin(0.5f, 0.5f).Fill().Margin(new(-0.8f, -0.58f)),
            Stack().Named("Picture").With(VideoPlayer, picture, CanvasVideoPlayer, new CanvasVideoFader(VideoPlayer, picture)),
            SubtitleDisplayer.Build().Pin(0.5f, 0, new(0, 0.84f))),
        new SceneObject("Audience", 0, -4.1f) { new Sprite(Pictures + "video-audience"), new Swaying() },
        SkipButton.Build().Align(1, 1).Margin(0.14f)
    ).Named("Cinema").With(skipCheatDetector, new VideoAnalyticsHandler(this)).Fading(this);

    protected override void OnEnabled()
    {
        SkipButton.OnSkipped += Skip;
        skipCheatDetector.OnVideoSkipCheatTriggered += RevealSkipButton;
        VideoPlayer.Ended += TellComplete;
        VideoPlayer.ErrorReceived += TellError;
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        Analytics = World.Scenes.Find<ZumloFamilyManager>()?.Analytics;
        if (playOnStart && videoClip != null)
        {
            Clip = videoClip;
            VideoPlayer.Play();
        }
        SkipButton.SetVisible(offersSkipping || World.Application.IsEditor);
    }

    protected override void OnFrame()
    {
        if (VideoPlayer.IsPlaying)
            SubtitleDisplayer.UpdateForTime(VideoPlayer.Time);
    }

    protected override void OnDisabled()
    {
        SkipButton.OnSkipped -= Skip;
        skipCheatDetector.OnVideoSkipCheatTriggered -= RevealSkipButton;
        DetachPlayer();
    }

    public void DestroyVideoPlayer()
    {
        DetachPlayer();
        if (VideoPlayer.IsAlive)
            VideoPlayer.Destroy();
    }

    void DetachPlayer()
    {
        VideoPlayer.Ended -= TellComplete;
        VideoPlayer.ErrorReceived -= TellError;
    }

    void TellComplete(VideoPlayer player) => OnVideoComplete?.Invoke(player);

    void TellError(VideoPlayer player, string message) => OnVideoError?.Invoke(player, message);

    void RevealSkipButton(VideoPlayer player) => SkipButton.SetVisible(true);

    void Skip(VideoPlayer player)
    {
        player.StepForward();
        Analytics?.LogEvent("Video Skipped", new()
        {
            ["video_duration"] = player.Length.ToString("0.00", CultureInfo.InvariantCulture),
            ["video_skipped_at_time"] = player.Time.ToString("0.00", CultureInfo.InvariantCulture),
        });
        TellComplete(player);
    }

    sealed class Swaying : Component
    {
        protected override void OnFrame() => Owner.LocalPosition = Owner.LocalPosition with { X = 0.06f * (float)Math.Sin(1.3 * Clock.Time) };
    }
}

/// <summary>Counts a film as viewed when it has ended or was skipped.</summary>
public sealed class VideoAnalyticsHandler(VideoScreenView VideoScreenView) : Component
{
    protected override void OnStarted() => VideoScreenView.OnVideoComplete += LogView;

    protected override void OnDestroyed() => VideoScreenView.OnVideoComplete -= LogView;

    // The query of an address can be a secret.
    void LogView(VideoPlayer player) => VideoScreenView.Analytics?.LogEvent("View Video", new() { ["video_url"] = UrlPath.WithoutQuery(player.Url) });
}
