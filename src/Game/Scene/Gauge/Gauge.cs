using System.Globalization;
using Quillfen.Tallyvale.Utilities;
using Vexo.NumberSentenceToSpeech;

namespace Quillfen.Tallyvale.Core.Gauge;

/// <summary>A progress bar that says its number of seconds when it is tapped.</summary>
public sealed class Gauge : Touchable
{
    /// <summary>Seconds after which a number that was asked for will not be heard any more.</summary>
    const float LongestLoading = 2;

    public Animator? animator;
    public TextMesh? text;

    /// <summary>Shows the bar only: no number, no taps.</summary>
    public bool IsFisher = true;

    // All gauges share one voice.
    static int lastNbID = -1;
    static bool isLoading;
    static double askedAt;

    protected override void OnStarted()
    {
        if (!IsFisher)
            return;
        Enabled = false;
        if (Get<Collider>() is { } collider)
            collider.Enabled = false;
        if (text != null)
            text.Owner.Active = false;
    }

    public override void OnTouchUp()
    {
        if (!IsSpeaking())
        {
            animator?.SetTrigger("DoFeedback");
            if (text != null)
                Speak(int.Parse(text.Text, CultureInfo.InvariantCulture));
        }
        if (ScTreasure.Inst is { IsModeEditorOrVexo: true } root)
            root.m_TimeSpanAccelerationDebug = true;
        FireTouchUpEvent();
    }

    static INumberSentenceToSpeechPlayer? Player => ProfileContextManager.Instance?.NumberSentenceToSpeechPlayer;

    // The player says nothing of a sentence whose clips still load, and a second tap must not ask for it again.
    static bool IsSpeaking() =>
        isLoading && Clock.RealTime - askedAt is >= 0 and < LongestLoading || Player is { } player && player.IsPlayingSentence(lastNbID);

    static void Speak(int number)
    {
        if (Player is not { } player)
            return;
        askedAt = Clock.RealTime;
        isLoading = true;
        lastNbID = player.PlayNumber(number, Option.BASE, static _ => isLoading = false);
        if (lastNbID < 0)
            isLoading = false;
    }
}
