using System.Globalization;

namespace Vexo.NumberSentenceToSpeech;

/// <summary>
/// Speaks numbers and short sentences. A call returns at once with the sentence's id, or -1 while no language is ready.
/// The callback gets the index of each word as it starts.
/// </summary>
public interface INumberSentenceToSpeechPlayer
{
    int PlayNumber(int numberToPlay, Option option, Action<int>? startPlayCallback = null);

    /// <summary>Words are whole numbers, keys such as "PLUS", and pauses: "WAIT0.25".</summary>
    int PlayNumberSentence(List<string> numberSentence, Option endingStyle, Action<int>? startPlayCallback = null);

    /// <summary>Lets everything end that is being said, takes a breath, and only then speaks. At once when nothing is heard.</summary>
    int PlayAfterOthers(List<string> numberSentence, Option endingStyle, Action<int>? startPlayCallback = null);

    /// <summary>The same for one number.</summary>
    int PlayAfterOthers(int numberToPlay, Option option, Action<int>? startPlayCallback = null) =>
        PlayAfterOthers([numberToPlay.ToString(CultureInfo.InvariantCulture)], option, startPlayCallback);

    /// <summary>Plays a sentence that <see cref="CreateSentence"/> has prepared.</summary>
    int PlayNumberSentence(NumberSentencePlaybackData sentencePlaybackData, Action<int>? startPlayCallback = null);

    /// <summary>A sentence with its clips loaded, or none while no language is ready.</summary>
    Task<NumberSentencePlaybackData?> CreateSentence(List<string> numberSentence, Option endingStyle);

    /// <summary>Makes ready to speak this language, and returns the code of the one that is spoken.</summary>
    Task<string> InitializeLanguage(CultureInfo culture);

    bool IsPlayingSentence(int sentenceID);
    int CountRemainingWordsToPlayInSentence(int sentenceID);
    void ReplaceEndWithNewSequence(int sentenceID, int howManyWordsToCut, List<string> newSequence);
    void AbortSentencePlayback(int sentenceID);
    void AbortAllSentencesPlayback();

    /// <summary>Those that still let others end are never said.</summary>
    void AbortWaitingSentences();

    /// <summary>Knows all clips of the language, also the voices of the small creatures.</summary>
    INumberSentenceAudioClipProvider AudioClipProvider { get; }
}
