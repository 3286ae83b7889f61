using Quillfen.Engine;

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
    public float CurrentWordEndTime { get; set; }

    /// <summary>What plays the present word; none during a pause.</summary>
    public AudioSource? ClipSource { get; set; }

    public Dictionary<string, AudioClip> LoadedCatalogAudio { get; } = [];
    public CancellationTokenSource PlaybackCancellationTokenSource { get; } = new();

    public bool IsSentencePlaybackInProgress => CurrentWordToPlay < Words.Count;
    public bool IsCurrentWordPlaybackComplete => Clock.RealTime >= CurrentWordEndTime - Overlap;
}
