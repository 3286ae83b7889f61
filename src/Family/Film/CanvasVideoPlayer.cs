namespace Zumlo.Family;

/// <summary>Joins a player to the image that shows its film, and keeps that image in the film's shape.</summary>
public sealed class CanvasVideoPlayer(VideoPlayer videoPlayer, RawImage videoRenderer, AspectFitter videoRendererAspectRatioFitter) : Component, IVideoPlayerComponent
{
    public VideoPlayer VideoPlayer => videoPlayer;

    /// <summary>In pixels. Set it before the film begins.</summary>
    public (int Width, int Height) Size
    {
        get => videoPlayer.TargetTexture is { } texture ? (texture.Width, texture.Height) : default;
        set
        {
            videoPlayer.TargetTexture?.Dispose();
            videoRenderer.Texture = videoPlayer.TargetTexture = new(value.Width, value.Height);
            videoRendererAspectRatioFitter.Shape = (float)value.Width / value.Height;
        }
    }

    public VideoClip? Clip
    {
        get => videoPlayer.Clip;
        set
        {
            if (value != null)
                Size = (value.Width, value.Height);
            videoPlayer.Clip = value;
        }
    }

    protected override void OnDestroyed() => videoPlayer.TargetTexture?.Dispose();
}

/// <summary>Keeps the film unseen until it has begun, and then fades it in.</summary>
public sealed class CanvasVideoFader(VideoPlayer videoPlayer, RawImage renderTexture) : Component, IVideoPlayerComponent
{
    public float duration = 0.3f;

    public event Action? onFadeInStart;

    public VideoPlayer VideoPlayer => videoPlayer;

    protected override void OnStarted()
    {
        videoPlayer.Started += FadeIn;
        renderTexture.Alpha = 0;
    }

    protected override void OnDestroyed() => videoPlayer.Started -= FadeIn;

    void FadeIn(VideoPlayer player)
    {
        onFadeInStart?.Invoke();
        renderTexture.TintTo(renderTexture.Colour.WithAlpha(1), duration);
    }
}
