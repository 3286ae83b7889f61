using System.Globalization;

namespace Vexo.NumberSentenceToSpeech;

/// <summary>Knows which words are recorded in the present language, and loads them.</summary>
public interface INumberSentenceAudioClipProvider
{
    /// <summary>Reads the lists of a language's words. Fails with <see cref="InitializeLanguageException"/> when it has to fall back to English.</summary>
    Task<string> InitializeLanguage(CultureInfo culture);

    /// <summary>Whether the word can be spoken; if so, it knows its clip afterwards.</summary>
    bool HasAudioClipForNumber(NumberInfo word, NumberSentenceToSpeechConfig.SupportedLanguage language);

    /// <summary>Paths of what the creature of a number, 0 to 10, says.</summary>
    IReadOnlyList<string> GetNubosReactionsResoucePaths(int number);

    /// <summary>Paths of the spoken hints for slicing and trading.</summary>
    List<string> GetTutorialVoiceoverResourcePaths();

    /// <summary>Gives the sentence back when all its clips are loaded.</summary>
    Task<NumberSentencePlaybackData> LoadAudioClipsForSentence(NumberSentencePlaybackData sentence);

    /// <summary>The sentence is over: it holds nothing any more.</summary>
    void UnloadSentenceAudioClips(NumberSentencePlaybackData sentence);

    Task<AudioClip> LoadAudioClip(string path);
    void UnloadAudioClip(AudioClip clip);
}
