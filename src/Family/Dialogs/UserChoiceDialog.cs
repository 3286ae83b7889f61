/*
 * Shows a question with an OK button and, as the parameters ask, a cancel button, a close button
 * and a busy sign. Build lays the window out and creates the title and message labels, which the
 * base class fills. For each request the base class calls OnRequestSubscribed, which sets the
 * buttons up; a press goes to the base's Answer, which ends the request.
 */
using static Quillfen.Engine.Layouts;
using static Quillfen.Tallyvale.Widgets;

namespace UserDialogSystem;

/// <summary>An alert, or a question of yes and no.</summary>
public sealed class UserChoiceDialog : UserDialog<bool>
{
    public const string Template = "ZumloFamily/UserChoiceDialog", OkKey = "ok", ProgressKey = "progress";

    readonly Button okButton = new(), cancelButton = new(), closeButton = new(), overlayButton = new() { TakesFocus = false };

    public SceneObject Build() => FullScreen(
        Shade(overlayButton),
        PlainDialog(9.2f,
            Heading(title = new(), 0.46f),
            Paragraph(message = new()),
            Busy().Named("Progress").Hidden(),
            Row(Button(cancelButton, "").Named("Cancel"), Button(okButton, "", ButtonColour.Green).Named("Ok")).Gap(0.4f).Margin(new(0, 0.15f, 0, 0)),
            CloseButton(closeButton)
        ).Named("Panel")
    ).Named(nameof(UserChoiceDialog)).With(new Modal()).Fading(this);

    protected override void OnRequestSubscribed(IObserver<bool> observer, Dictionary<string, object?> parameters)
    {
        // The key alone counts here, whatever its value, while a cancel button needs words that
        // are not null.
        var closes = parameters.ContainsKey(CloseButtonKey);
        (cancelButton.Owner.Active, closeButton.Owner.Active, overlayButton.Interactable) = (Cancellable, closes, Cancellable || closes);
        // The OK key must be there, or the lookup throws; a null value only leaves the button
        // without words.
        Offer(okButton, parameters[OkKey], true);
        if (Cancellable)
            Offer(cancelButton, parameters[CancelKey], false);
        if (closes)
        {
            Listen(closeButton.Clicked, () => Answer(false));
            Listen(overlayButton.Clicked, () => Answer(false));
        }
        Owner.Child("Panel/Progress").Active = parameters.GetValueOrDefault(ProgressKey) is true;
    }

    protected override void OnRequestDisposed() => RemoveListeners();

    /// <summary>
    /// Escape stands for the cancel button if there is one, so false; without one it answers true,
    /// as OK does.
    /// </summary>
    protected override void OnRequestEscaped() => Answer(!Cancellable);

    void Offer(Button button, object? words, bool answer)
    {
        button.Owner.GetBelow<Label>(includeInactive: true)!.Text = (string?)words ?? "";
        Listen(button.Clicked, () => Answer(answer));
    }
}

public sealed class UserChoiceDialogProvider() : UserDialogProvider<bool>(UserChoiceDialog.Template);
