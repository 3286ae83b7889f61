using System.Globalization;

namespace Vexo.NumberSentenceToSpeech;

/// <summary>The voice of the game: speaks the words of a sentence one after the other, without a gap.</summary>
public sealed class NumberSentenceToSpeechPlayer : INumberSentenceToSpeechPlayer
{
    const string ConfigPath = "NumberSentenceToSpeechConfig";

    /// <summary>Seconds of silence before a sentence that has let others end.</summary>
    const float Breath = 0.2f;

    /// <summary>All sentences that have not ended, also those whose clips are still being loaded.</summary>
    readonly List<NumberSentencePlaybackData> sentencesCurrentlyPlaying = [];

    readonly INumberSentenceToSpeechAudioPlayerBridge audioPlayerBridge;

    double lastWordEnd = double.NegativeInfinity;

    public NumberSentenceToSpeechPlayer(INumberSentenceToSpeechAudioPlayerBridge audioPlayerBridge, Resources resources)
    {
        this.audioPlayerBridge = audioPlayerBridge ?? throw new ArgumentNullException(nameof(audioPlayerBridge), "AudioPlayerBridge is null");
        var config = resources.Settings<NumberSentenceToSpeechConfig>(ConfigPath)
            ?? throw new InvalidOperationException($"Missing {ConfigPath}. Create one on the Resources folder");
        AudioClipProvider = new NumberSentenceAudioClipProvider(resources, config.webAddress);
        Decomposer = new(config, AudioClipProvider);
    }

    public INumberSentenceAudioClipProvider AudioClipProvider { get; }
    public NumberSentenceDecomposer Decomposer { get; }

    public Task<string> InitializeLanguage(CultureInfo culture) => Decomposer.InitializeLanguage(culture);

    public int PlayNumber(int numberToPlay, Option option, Action<int>? startPlayCallback = null) =>
        PlayNumberSentence([numberToPlay.ToString(CultureInfo.InvariantCulture)], option, startPlayCallback);

    public int PlayNumberSentence(List<string> numberSentence, Option endingStyle, Action<int>? startPlayCallback = null) =>
        Decompose(numberSentence, endingStyle) is { } sentence ? PlayNumberSentence(sentence, startPlayCallback) : -1;

    public int PlayAfterOthers(List<string> numberSentence, Option endingStyle, Action<int>? startPlayCallback = null)
    {
        if (Decompose(numberSentence, endingStyle) is not { } sentence)
            return -1;
        sentence.WaitsForOthers = true;
        return PlayNumberSentence(sentence, startPlayCallback);
    }

    public int PlayNumberSentence(NumberSentencePlaybackData sentencePlaybackData, Action<int>? startPlayCallback = null)
    {
        if (!IsReady() || sentencePlaybackData.Words.Count == 0)
            return -1;
        sentencesCurrentlyPlaying.Add(sentencePlaybackData);
        Speak(sentencePlaybackData, startPlayCallback).Forget("spoken sentence");
        return sentencePlaybackData.Id;
    }

    public async Task<NumberSentencePlaybackData?> CreateSentence(List<string> numberSentence, Option endingStyle)
    {
        if (Decompose(numberSentence, endingStyle) is not { } sentence)
            return null;
        try
        {
            return await AudioClipProvider.LoadAudioClipsForSentence(sentence);
        }
        catch
        {
            AudioClipProvider.UnloadSentenceAudioClips(sentence);
            throw;
        }
    }

    /// <summary>Only while a word is heard: false as long as the clips are being loaded.</summary>
    public bool IsPlayingSentence(int sentenceID) => IsReady() && Find(sentenceID) is { IsCurrentWordPlaybackComplete: false };

    public int CountRemainingWordsToPlayInSentence(int sentenceID) =>
        IsReady() && Find(sentenceID) is { } sentence
        ? sentence.Words.Count - sentence.CurrentWordToPlay - (sentence.WaitsForOthers ? 0 : 1) : 0;

    public void ReplaceEndWithNewSequence(int sentenceID, int howManyWordsToCut, List<string> newSequence)
    {
        if (!IsReady() || Find(sentenceID) is not { } sentence)
            return;
        var words = sentence.Words;
        if (howManyWordsToCut > 0 && howManyWordsToCut <= words.Count)
            words.RemoveRange(words.Count - howManyWordsToCut, howManyWordsToCut);
        words.AddRange(Decomposer.DecomposeSentenceIntoNumberInfos(newSequence, Option.LIAISON));
        AudioClipProvider.LoadAudioClipsForSentence(sentence).Forget("new end of a sentence");
    }

    public void AbortSentencePlayback(int sentenceID)
    {
        if (IsReady() && Find(sentenceID) is { } sentence)
            Abort(sentence);
    }

    public void AbortAllSentencesPlayback()
    {
        if (IsReady())
            foreach (var sentence in sentencesCurrentlyPlaying.ToArray())
                Abort(sentence);
    }

    public void AbortWaitingSentences()
    {
        foreach (var sentence in sentencesCurrentlyPlaying.FindAll(static sentence => sentence.WaitsForOthers))
            Abort(sentence);
    }

    bool IsReady()
    {
        if (!Decomposer.IsInitialized)
            Log.Warning("not initialized or initialization in progress (downloading remote language pack)");
        return Decomposer.IsInitialized;
    }

    NumberSentencePlaybackData? Find(int id) => sentencesCurrentlyPlaying.Find(sentence => sentence.Id == id);

    NumberSentencePlaybackData? Decompose(List<string> words, Option ending) =>
        IsReady() ? new(Decomposer.DecomposeSentenceIntoNumberInfos(words, ending)) : null;

    void Abort(NumberSentencePlaybackData sentence)
    {
        sentencesCurrentlyPlaying.Remove(sentence);
        sentence.ClipSource?.Stop();
        sentence.PlaybackCancellationTokenSource.Cancel();
    }

    async Task Speak(NumberSentencePlaybackData sentence, Action<int>? onWord)
    {
        try
        {
            await AudioClipProvider.LoadAudioClipsForSentence(sentence);
            var cancellation = sentence.PlaybackCancellationTokenSource.Token;
            if (sentence.WaitsForOthers)
                await After.Until(() => sentencesCurrentlyPlaying[0] == sentence && Clock.RealTime >= lastWordEnd + Breath, cancellation);
            sentence.WaitsForOthers = false;
            for (; sentence.IsSentencePlaybackInProgress; sentence.CurrentWordToPlay++)
            {
                cancellation.ThrowIfCancellationRequested();
                onWord?.Invoke(sentence.CurrentWordToPlay);
                if (PlayNextWord(sentence))
                    await After.Until(() => sentence.IsCurrentWordPlaybackComplete, cancellation);
            }
        }
        finally
        {
            sentencesCurrentlyPlaying.Remove(sentence);
            AudioClipProvider.UnloadSentenceAudioClips(sentence);
        }
    }

    /// <summary>False when the word cannot be heard, so that the next one follows at once.</summary>
    bool PlayNextWord(NumberSentencePlaybackData sentence)
    {
        var word = sentence.Words[sentence.CurrentWordToPlay];
        var clip = word.IsWait ? null : sentence.GetAudioClipForNumber(word);
        sentence.ClipSource = clip == null ? null : audioPlayerBridge.PlaySound(clip);
        if (sentence.ClipSource == null && !word.IsWait)
        {
            Log.Error($"PlayNextWord : Can't play sound => {word.Path}");
            return false;
        }
        sentence.StartWord(clip?.Length ?? word.WaitLength);
        if (clip != null)
            lastWordEnd = Math.Max(lastWordEnd, sentence.CurrentWordEndTime);
        return true;
    }
}
