using Newtonsoft.Json;

namespace Zumlo.Family;

/// <summary>The film about the game, in one variant for each shape of screen.</summary>
/// <param name="useEmbeddedVideo">Whether it comes with the game, rather than from a server.</param>
/// <param name="httpLiveStreamingLink">Leads to the subtitles; empty: there are none.</param>
public sealed record VideoSettings(bool useEmbeddedVideo = false, string httpLiveStreamingLink = "")
{
    public List<VideoSetting> settings { get; init; } = [];

    /// <summary>How long the film's server may send nothing.</summary>
    public int silenceSeconds { get; init; } = VideoPlayer.DefaultSilenceSeconds;

    [JsonIgnore] public bool UseEmbeddedVideo => useEmbeddedVideo;
    [JsonIgnore] public string HttpLiveStreamingLink => httpLiveStreamingLink;

    /// <summary>Null when there is no variant at all.</summary>
    public VideoSetting? GetClosestVideoSettingToRatio(float ratio) => settings.MinBy(setting => Math.Abs(ratio - setting.Ratio));

    internal void Check(Edition edition, string section)
    {
        const int mostPixels = 4096;
        if (settings.Exists(static setting => setting is not { width: > 0 and <= mostPixels, height: > 0 and <= mostPixels }))
            throw edition.Wrong($"{section}.{nameof(settings)}", $"must each have a width and a height from 1 to {mostPixels}");
        if (silenceSeconds < 1)
            throw edition.Wrong($"{section}.{nameof(silenceSeconds)}", "must be at least 1");
    }
}

/// <param name="embeddedVideoPath">Below the folder of the game's content.</param>
public sealed record VideoSetting(int width, int height, string name = "", string externalVideoUrl = "", string embeddedVideoPath = "")
{
    public List<VideoLocalization> localizations { get; init; } = [];

    [JsonIgnore] public string Name => name;
    [JsonIgnore] public int Width => width;
    [JsonIgnore] public int Height => height;
    [JsonIgnore] public string ExternalVideoUrl => externalVideoUrl;
    [JsonIgnore] public string EmbeddedVideoPath => embeddedVideoPath;
    [JsonIgnore] public float Ratio => height == 0 ? 0 : (float)width / height;

    public string GetURLForLanguageCode(string code) => localizations.Find(spoken => spoken.LanguageCode == code)?.Url ?? ExternalVideoUrl;
}

/// <summary>The film as it is spoken in one language.</summary>
public sealed record VideoLocalization(string languageCode, string url)
{
    [JsonIgnore] public string LanguageCode => languageCode;
    [JsonIgnore] public string Url => url;
}
