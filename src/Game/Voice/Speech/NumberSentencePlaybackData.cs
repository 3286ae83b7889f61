namespace Vexo.NumberSentenceToSpeech;

/// <summary>One sentence that is prepared or spoken.</summary>
public sealed class NumberSentencePlaybackData(List<NumberInfo> words)
{
    // The next word starts a little before the end of this one, so that the ear hears no gap.
    const float Overlap = 0.05f;

    static int TotalSentencesCreated;

    public int Id { get; } = ++TotalSentencesCreated;
    public List<NumberInfo> Words { get; } = words;

    /// <summary>Index of the word that is spoken now.</summary>
    public int CurrentWordToPlay { get; set; }

    /// <summary>In seconds since the start of the game.</summary>
    public double CurrentWordStartTime { get; private set; }
    public double CurrentWordEndTime { get; private set; }

    /// <summary>What plays the present word; none during a pause.</summary>
    public AudioSource? ClipSource { get; set; }

    // By path; none as long as a clip is being loaded.
    public Dictionary<string, AudioClip?> LoadedWebAudio { get; } = [];
    public Dictionary<string, AudioClip?> LoadedCatalogAudio { get; } = [];
    public CancellationTokenSource PlaybackCancellationTokenSource { get; } = new();

    /// <summary>Whether it has not begun, and lets all sentences before it end.</summary>
    public bool WaitsForOthers { get; set; }

    public bool IsSentencePlaybackInProgress => CurrentWordToPlay < Words.Count;
    public bool IsCurrentWordPlaybackComplete => Clock.RealTime >= CurrentWordEndTime - Overlap;

    public AudioClip? GetAudioClipForNumber(NumberInfo word)
    {
        if (LoadedWebAudio.TryGetValue(word.Path, out var clip) || LoadedCatalogAudio.TryGetValue(word.Path, out clip))
            return clip;
        Log.Error($"not preloaded loaded:{word.Path}");
        return null;
    }

    /// <summary>The current word, or pause, starts now and lasts this many seconds.</summary>
    public void StartWord(float length)
    {
        CurrentWordStartTime = Clock.RealTime;
        CurrentWordEndTime = CurrentWordStartTime + length;
    }
}
