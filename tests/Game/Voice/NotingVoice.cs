using System.Globalization;
using Vexo.NumberSentenceToSpeech;

namespace Quillfen.Tallyvale.Tests;

/// <summary>Notes the numbers that it should say, and loads its clips until it is told that they are there.</summary>
sealed class NotingVoice : INumberSentenceToSpeechPlayer
{
    public readonly List<int> Spoken = [];
    public readonly List<string> Sentences = [];
    public int Playing;
    Action<int>? start;

    public void Begin()
    {
        Playing = Spoken.Count;
        start?.Invoke(0);
    }

    public int PlayNumber(int numberToPlay, Option option, Action<int>? startPlayCallback = null)
    {
        Spoken.Add(numberToPlay);
        start = startPlayCallback;
        return Spoken.Count;
    }

    public int PlayAfterOthers(List<string> numberSentence, Option endingStyle, Action<int>? startPlayCallback = null) => numberSentence is [var word] && int.TryParse(word, CultureInfo.InvariantCulture, out var number)
        ? PlayNumber(number, endingStyle, startPlayCallback)
        : PlayNumberSentence(numberSentence, endingStyle, startPlayCallback);

    public bool IsPlayingSentence(int sentenceID) => Playing > 0 && sentenceID == Playing;

    public int PlayNumberSentence(List<string> numberSentence, Option endingStyle, Action<int>? startPlayCallback = null)
    {
        Sentences.Add(string.Join(' ', numberSentence));
        start = startPlayCallback;
        return Sentences.Count;
    }

    public int CountRemainingWordsToPlayInSentence(int sentenceID) => 0;
    public void AbortAllSentencesPlayback() => Playing = 0;
    public void AbortWaitingSentences() { }
    public void ReplaceEndWithNewSequence(int sentenceID, int howManyWordsToCut, List<string> newSequence) { }

    public int PlayNumberSentence(NumberSentencePlaybackData sentencePlaybackData, Action<int>? startPlayCallback = null) => throw new NotSupportedException();
    public Task<NumberSentencePlaybackData?> CreateSentence(List<string> numberSentence, Option endingStyle) => throw new NotSupportedException();
    public Task<string> InitializeLanguage(CultureInfo culture) => throw new NotSupportedException();
    public void AbortSentencePlayback(int sentenceID) => throw new NotSupportedException();
    public INumberSentenceAudioClipProvider AudioClipProvider => throw new NotSupportedException();
}
