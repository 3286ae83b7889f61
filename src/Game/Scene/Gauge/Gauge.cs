using System.Globalization;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Core.Gauge;

/// <summary>A progress bar that says its number of seconds when it is tapped.</summary>
public sealed class Gauge : Touchable
{
    public Animator? animator;
    public TextMesh? text;

    /// <summary>Shows the bar only: no number, no taps.</summary>
    public bool IsFisher = true;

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
        if (text != null && ProfileContextManager.Instance?.TappedNumber.Say(int.Parse(text.Text, CultureInfo.InvariantCulture)) == true)
            animator?.SetTrigger("DoFeedback");
        if (ScTreasure.Inst is { IsModeEditorOrVexo: true } root)
            root.m_TimeSpanAccelerationDebug = true;
        FireTouchUpEvent();
    }
}
