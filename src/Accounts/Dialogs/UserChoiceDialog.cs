/*
 * Asks a question that is answered once, with true or false. The base class fills in title and
 * message and calls OnRequestSubscribed, which keeps the observer and picks the buttons. Clicks,
 * Escape and Enter all end in Answer, which passes the value on and completes the request.
 */
namespace Quillfen.AccountServices;

/// <summary>Yes or no; or only yes, when it merely tells something or waits.</summary>
public sealed class UserChoiceDialog : UserDialog<bool>
{
    readonly Button okButton, stopButton, cancelButton, closeButton, overlayButton;
    readonly Label okText = new(), stopText = new(), cancelText = new();
    readonly SceneObject progress = Row(Busy(1.1f), Picture("family/login/login-waiting", 0.8f)).Gap(0.4f).Named("Progress");
    IObserver<bool>? observer;

    UserChoiceDialog() => (okButton, stopButton, cancelButton, closeButton, overlayButton) =
        (new(Confirm), new(Confirm), new(Cancel), new(Cancel), new(Cancel) { TakesFocus = false });

    public static Template Template => new(nameof(UserChoiceDialog), static _ => new UserChoiceDialog().Build());

    SceneObject Build() => FullScreen(
        Shade(overlayButton),
        Dialog(title, 9.4f,
            progress,
            Paragraph(message).Margin(new(0, 0.15f)),
            Row(Button(cancelButton, cancelText), Button(okButton, okText, ButtonColour.Green), Button(stopButton, stopText)).Gap(0.4f),
            CloseButton(closeButton).Spoken("Quillfen.Spoken.Close"))
    ).Named("Question").With(new Modal()).Fading(this);

    protected override void OnRequestSubscribed(IObserver<bool> observer, string title, string message, string ok, string? cancel, object[] args)
    {
        this.observer = observer;
        (okText.Text, stopText.Text, cancelText.Text) = (ok, ok, cancel ?? "");
        // The base class has set Cancellable by now; without a cancel text, the ways to answer
        // false are hidden or switched off.
        cancelButton.Owner.Active = closeButton.Owner.Active = overlayButton.Interactable = Cancellable;
        // A first extra argument of true means waiting: it shows the progress row and the stop
        // button, while no argument or false shows ok.
        progress.Active = stopButton.Owner.Active = args is [true, ..];
        okButton.Owner.Active = !progress.Active; // green says go on, and a child would press it while it only had to wait
    }

    protected override void OnRequestDisposed() => observer = null;
    /// <summary>
    /// Escape means false where cancelling is allowed, and otherwise true, the one answer left.
    /// </summary>
    protected override void OnRequestEscaped() => Answer(!Cancellable);

    protected override void OnRequestEntered()
    {
        if (!Cancellable && okButton.Owner.Active)
            Confirm();
    }

    void Confirm() => Answer(true);
    void Cancel() => Answer(false);

    void Answer(bool answer)
    {
        var asker = observer;
        // Cleared before the call, so a second click, or one made during the callback, finds
        // nobody to answer.
        observer = null;
        asker?.OnNext(answer);
        asker?.OnCompleted();
    }
}
