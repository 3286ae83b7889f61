/*
 * Puts a question with yes, no and perhaps a third answer, and tells the outcome through events. A
 * controller can subscribe to these for as long as it lives, or a caller can await Confirmation
 * for a single answer. Setting Profile writes the player's name into the question. A yes leaves
 * the dialog open in either case, so whoever acts on it also decides when it goes.
 */
namespace Quillfen.AccountServices;

/// <summary>Asks once more before an entry of the status menu is carried out. A controller beside it does what was confirmed.</summary>
public sealed class LoginAccessSimpleDialogView(string dialogMessageTranslationKey = "Quillfen.StatusMenu.ChangeClassDialogMessage") : View, IProfileView
{
    public enum ViewState { Interactive = 0, Waiting = 1 }

    readonly LocalizedText dialogMessage = new(dialogMessageTranslationKey, "");
    readonly Button closeButton = new(), overlayButton = new() { TakesFocus = false }, yesButton = new(), noButton = new(), maybeButton = new();
    readonly SceneObject spinner = Busy(0.92f).Hidden();

    public event Action? OnValidate, OnClose, OnCancel, OnHesitate;

    public ProfileViewData Profile
    {
        get;
        set
        {
            field = value;
            TranslateUI();
        }
    }

    public ViewState State
    {
        get;
        set
        {
            field = value;
            // The spinner stands in for yes and no while something is under way. The close button
            // goes as well, but the overlay button stays, so a click beside the dialog still hides
            // it.
            spinner.Active = value == ViewState.Waiting;
            closeButton.Owner.Active = noButton.Owner.Active = yesButton.Owner.Active = value == ViewState.Interactive;
        }
    }

    /// <param name="mayHesitate">Whether there is a third answer.</param>
    public SceneObject Build(string titleKey, string icon, ButtonColour colour, bool mayHesitate = false)
    {
        var modal = new Modal();
        var maybe = Button(maybeButton, new LocalizedText("Quillfen.Maybe"), ButtonColour.Gold);
        maybe.Active = mayHesitate;
        // Escape counts as closing: it raises OnClose, not OnCancel.
        modal.Escaped.Subscribe(_ => Close());
        return FullScreen(
            Shade(overlayButton),
            Dialog(new LocalizedText(titleKey), mayHesitate ? 10.4f : 8.6f,
                Row(Disc(icon, colour, 1.5f), Paragraph(dialogMessage, 0.4f, alignment: TextAlignment.Left).Grow()).Gap(0.35f).Margin(new(0.2f, 0.15f)),
                Row(Button(noButton, new LocalizedText("Quillfen.No")), maybe, spinner, Button(yesButton, new LocalizedText("Quillfen.Yes"), ButtonColour.Green)).Gap(0.4f),
                CloseButton(closeButton).Spoken("Quillfen.Spoken.Close"))
        ).Named("Confirmation").With(modal).Fading(this);
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        closeButton.Clicked.Subscribe(this, _ => Close());
        overlayButton.Clicked.Subscribe(this, _ => Close());
        yesButton.Clicked.Subscribe(this, _ => OnValidate?.Invoke());
        maybeButton.Clicked.Subscribe(this, _ => OnHesitate?.Invoke());
        // Only a no raises OnCancel. As in Close, the dialog is hidden before the event, so
        // listeners find it gone already.
        noButton.Clicked.Subscribe(this, _ =>
        {
            SetVisible(false);
            OnCancel?.Invoke();
        });
    }

    public void TranslateUI() => dialogMessage.Arguments = [Profile.name ?? ""];

    /// <summary>Shows the question and waits for a yes. Every way in which the view goes cancels the wait.</summary>
    public async Task Confirmation(CancellationToken token)
    {
        var confirmTask = new TaskCompletionSource();
        State = ViewState.Interactive;
        SetVisible(true);
        OnValidate += Confirm;
        // Subscribed only after the dialog is shown, because becoming visible raises this event
        // too and would refuse the question at once.
        OnVisibleChange += Refuse;
        try
        {
            await confirmTask.Task.WaitAsync(token);
        }
        finally
        {
            // Taken back however the wait ends. After a yes the caller can therefore hide the
            // dialog without that being a refusal, and a later yes does not reach a question that
            // is over.
            OnValidate -= Confirm;
            OnVisibleChange -= Refuse;
        }

        void Confirm() => confirmTask.TrySetResult();
        // The first answer wins, as the Try methods ignore a second one. A refusal reaches the
        // caller as an OperationCanceledException, just as a cancelled token does.
        void Refuse(IView view) => confirmTask.TrySetCanceled(CancellationToken.None);
    }

    void Close()
    {
        SetVisible(false);
        OnClose?.Invoke();
    }
}
