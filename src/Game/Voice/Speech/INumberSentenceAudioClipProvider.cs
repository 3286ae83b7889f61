using System.Globalization;

namespace Vexo.NumberSentenceToSpeech;

/// <summary>Knows which words are recorded in the present language, and loads them.</summary>
public interface INumberSentenceAudioClipProvider
{
    /// <summary>Reads the lists of a language's words. Fails with <see cref="InitializeLanguageException"/> when it has to fall back to English.</summary>
    string InitializeLanguage(CultureInfo culture);

    /// <summary>Whether the word can be spoken; if so, it knows its clip afterwards.</summary>
    bool HasAudioClipForNumber(NumberInfo word);

    /// <summary>Paths of what the creature of a number, 0 to 10, says.</summary>
    IReadOnlyList<string> GetNubosReactionsResoucePaths(int number);

    Task LoadAudioClipsForSentence(NumberSentencePlaybackData sentence);
    void UnloadSentenceAudioClips(NumberSentencePlaybackData sentence);
}
