using Vexo.NumberSentenceToSpeech;

namespace Quillfen.Tallyvale.Sound;

/// <summary>Says the number of what a child taps. However fast it taps, and whatever, no number is spoken over another.</summary>
public sealed class TappedNumber(INumberSentenceToSpeechPlayer voice)
{
    /// <summary>Seconds after which a number that was asked for will not be heard any more.</summary>
    const float LongestLoading = 2;

    int lastNbID = -1;
    bool isLoading;
    double askedAt;

    // Between two words nothing is played, and the player says nothing of a sentence whose clips still load.
    bool IsSpeaking => voice.IsPlayingSentence(lastNbID) || voice.CountRemainingWordsToPlayInSentence(lastNbID) > 0
        || isLoading && Clock.RealTime < askedAt + LongestLoading;

    /// <summary>False while another one is being said.</summary>
    public bool Say(int number)
    {
        if (IsSpeaking)
            return false;
        (isLoading, askedAt) = (true, Clock.RealTime);
        lastNbID = voice.PlayAfterOthers(number, Option.BASE, _ => isLoading = false);
        isLoading &= lastNbID >= 0;
        return true;
    }
}
