using System.Globalization;

namespace Vexo.NumberSentenceToSpeech;

/// <summary>How the last word of a sentence is spoken.</summary>
public enum Option { BASE, WIN, LIAISON, MATH, TIME }

/// <summary>Speaks numbers and short sentences. A call returns at once with the sentence's id, or -1.</summary>
public interface INumberSentenceToSpeechPlayer
{
    int PlayNumber(int numberToPlay, Option option, Action<int>? startPlayCallback = null);
    int PlayNumberSentence(List<string> numberSentence, Option endingStyle, Action<int>? startPlayCallback = null);

    /// <summary>Makes ready to speak this language, and returns the code of the one that is spoken.</summary>
    Task<string> InitializeLanguage(CultureInfo culture);

    bool IsPlayingSentence(int sentenceID);
    int CountRemainingWordsToPlayInSentence(int sentenceID);
    void AbortSentencePlayback(int sentenceID);
    void AbortAllSentencesPlayback();
}
