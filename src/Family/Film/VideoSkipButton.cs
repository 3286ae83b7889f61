namespace Zumlo.Family;

/// <summary>Ends the film early.</summary>
public sealed class VideoSkipButton(VideoPlayer videoPlayer) : Component, IVideoPlayerComponent
{
    readonly Button skipButton = new();

    public event VideoPlayerEventHandler? OnSkipped;

    public VideoPlayer VideoPlayer => videoPlayer;

    public SceneObject Build() => Stack(RoundButton(skipButton, "skip", ButtonColour.Plum, 1.36f).Named("Skip").Hidden()).With(this);

    public void SetVisible(bool visible) => skipButton.Owner.Active = visible;

    protected override void OnCreated() => skipButton.Clicked.Where(_ => Enabled).Subscribe(this, _ => OnSkipped?.Invoke(videoPlayer));
}

/// <summary>Waits for the sign of those who have seen the film too often: a whole hand on the screen, twice.</summary>
public sealed class VideoSkipCheatDetector(VideoPlayer videoPlayer) : Component, IVideoPlayerComponent
{
    const int simultaneousTouches = 4, eventThreshold = 2;

    int repetitions;

    public event VideoPlayerEventHandler? OnVideoSkipCheatTriggered;

    public VideoPlayer VideoPlayer => videoPlayer;

    protected override void OnFrame()
    {
        var (touches, begun) = (World.Input.Touches, 0);
        for (var i = 0; i < touches.Count; i++)
            begun += touches[i].Phase == TouchPhase.Began ? 1 : 0;
        if (!videoPlayer.IsPlaying || begun < simultaneousTouches || ++repetitions != eventThreshold)
            return;
        OnVideoSkipCheatTriggered?.Invoke(videoPlayer);
        Enabled = false;
    }
}
