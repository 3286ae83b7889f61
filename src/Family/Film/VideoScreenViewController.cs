namespace Zumlo.Family;

/// <summary>The film as a step of a flow: it completes when the film ends or is skipped, and fails when it cannot be played.</summary>
public sealed class VideoScreenViewController : ScreenController<VideoScreenView>
{
    VideoSettings productVideoSettings = new();
    VideoSetting? settingForCurrentScreen;

    VideoScreenView View => Screen ?? throw new InvalidOperationException($"{this} needs a {nameof(VideoScreenView)} as its screen.");

    public override void Complete(ScreenCompletionDefault? completion = null)
    {
        View.DestroyVideoPlayer();
        base.Complete(completion);
    }

    protected override void Launch(ScreenLaunchData? launchData)
    {
        productVideoSettings = Manager.Settings.video;
        settingForCurrentScreen = productVideoSettings.GetClosestVideoSettingToRatio(World.Screen.Shape);
        if (settingForCurrentScreen is { } setting)
            View.CanvasVideoPlayer.Size = (setting.Width, setting.Height);
        View.OnVideoComplete += OnVideoComplete;
        View.OnVideoError += OnVideoError;
        if (Manager.IsInternetReachable)
            LoadSubtitles();
        else
            Manager.InternetGate.ShowNoConnectionPopup(LoadSubtitles).EndWith(this);
    }

    protected override void OnDestroyed()
    {
        View.OnVideoComplete -= OnVideoComplete;
        View.OnVideoError -= OnVideoError;
        World.Screen.NeverSleeps = false;
    }

    // Whatever is wrong with the subtitles costs only them.
    void LoadSubtitles()
    {
        var language = LocalizationUtility.GetApplicationLanguageCode();
        if (language == "en" || string.IsNullOrEmpty(productVideoSettings.HttpLiveStreamingLink))
        {
            PlayVideo();
            return;
        }
        Manager.Service.LoadSubtitles(productVideoSettings.HttpLiveStreamingLink, language).Do(View.SubtitleDisplayer.LoadFromString).Subscribe(this, _ => PlayVideo(), e =>
        {
            Log.Error($"The film has no subtitles: {e.Summary()}");
            PlayVideo();
        });
    }

    void PlayVideo()
    {
        var address = !productVideoSettings.UseEmbeddedVideo ? settingForCurrentScreen?.GetURLForLanguageCode(LocalizationUtility.GetApplicationLanguageCode())
            : settingForCurrentScreen?.EmbeddedVideoPath is { Length: > 0 } path ? Path.GetFullPath(Path.Combine(World.Resources.ContentFolder!, path))
            : null;
        if (string.IsNullOrEmpty(address))
        {
            Complete();
            return;
        }
        (View.VideoPlayer.Url, World.Screen.NeverSleeps) = (address, true);
        View.VideoPlayer.LongestSilence = TimeSpan.FromSeconds(productVideoSettings.silenceSeconds);
        View.VideoPlayer.Play();
    }

    void OnVideoComplete(VideoPlayer player)
    {
        World.Screen.NeverSleeps = false;
        player.Stop();
        Complete();
    }

    void OnVideoError(VideoPlayer player, string message)
    {
        if (message.StartsWith(VideoPlayer.Stalling, StringComparison.Ordinal))
            return;
        World.Screen.NeverSleeps = false;
        Error(new IOException($"video player error:{message}"));
    }
}
