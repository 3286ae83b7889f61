/*
 * Runs the rating dialog from the question to one of four answers. Build lays out two panels, of
 * which the feedback panel starts hidden; OnRequestSubscribed connects the buttons when the dialog
 * is requested. From there a button either answers at once or opens the feedback panel, whose
 * letter goes out through RateAppManager and is answered only when sending has reported no
 * failure. The isSending flag joins the sending to OnFrame, which locks the buttons of the
 * feedback panel meanwhile.
 */
using System.Globalization;
using UserDialogSystem;

namespace Zumlo.Family;

/// <summary>
/// The two skips tell how far the parent came: RateSkipped is the closed question, FeedbackSkipped
/// the closed letter, or a no where no relay is set.
/// </summary>
public enum RateAppDialogResult { RatingRequested = 0, RateSkipped = 1, FeedbackSkipped = 2, FeedbackSubmitted = 3 }

/// <summary>Asks whether the family enjoys the game. A yes leads to the store's review, a no to a letter to us.</summary>
public sealed class RateAppDialog : UserDialog<RateAppDialogResult>
{
    public const string Template = "ZumloFamily/RateAppDialog";

    const string Question = "enjoying_long_question", ShowFeedback = "showFeedbackPanel";

    readonly Button yesButton = new(), noButton = new(), closeButtonRatePanel = new(), submitButton = new(), closeButtonFeedbackPanel = new();
    readonly Button overlayButton = new() { TakesFocus = false };
    readonly TextField inputField = new() { CharacterLimit = 2000 };
    readonly LocalizeText messageLocalizeText = new(Question);

    /// <summary>
    /// The trigger moves the animator from the first state to the second, whose clip hides the
    /// question at once and grows the feedback panel from 0.9 to full size in 0.15 seconds.
    /// "Question" and "Feedback" in the clip must match the names given in Build.
    /// </summary>
    readonly Animator animator = new(
        new("Question", new(), StateChange.On(ShowFeedback, "Feedback")),
        new("Feedback", new Clip().Active("Question", (0, false)).Scale("Feedback", (0, new(0.9f, 0.9f, 1)), (0.15f, Vector3.One))));

    /// <summary>
    /// True only from the start of a sending until its result is known.
    /// </summary>
    bool isSending;
    /// <summary>
    /// Set by Build, which must have run before OpenFeedback.
    /// </summary>
    SceneObject feedbackPanel = null!;
    ZumloFamilyManager? manager;

    IAnalytics? analytics => manager?.Analytics;
    /// <summary>
    /// Looked up at each use; null where no scene holds one.
    /// </summary>
    RateAppManager? rateAppManager => World.Scenes.Find<RateAppManager>();

    public SceneObject Build() => FullScreen(
        Shade(overlayButton),
        PlainDialog(8.4f,
            Standing("rate-friends"),
            Column(Heading(messageLocalizeText), Note(new LocalizeText("rate_subtitle"))).Gap(0.1f).Margin(new(0, 0.2f, 0, 0.45f)),
            Row(
                Button(yesButton, new LocalizeText("rate_yes"), ButtonColour.Green).Named("Yes").Wide(3.35f),
                Button(noButton, new LocalizeText("rate_no")).Named("No").Wide(3.35f)
            ).Gap(0.5f).Margin(new(0, 0, 0, 0.15f)),
            CloseButton(closeButtonRatePanel)
        ).Named("Question").Margin(new(0, 3.1f, 0, 0)),
        feedbackPanel = PlainDialog(9.4f,
            Standing("rate-letter"),
            Heading(new LocalizeText("feedback_title"), 0.42f),
            Field(inputField, new LocalizeText("feedback_placeholder"), lines: 5).Named("Letter"),
            Button(submitButton, new LocalizeText("feedback_send"), ButtonColour.Green, icon: "mail").Named("Send"),
            CloseButton(closeButtonFeedbackPanel)
        ).Named("Feedback").Margin(new(0, 2.2f, 0, 0)).Hidden()
    ).Named(nameof(RateAppDialog)).With(new Modal(), animator).Fading(this);

    protected override void OnRequestSubscribed(IObserver<RateAppDialogResult> observer, Dictionary<string, object?> parameters)
    {
        manager ??= World.Scenes.Find<ZumloFamilyManager>();
        Listen(yesButton.Clicked, RequestReview);
        Listen(noButton.Clicked, OpenFeedback);
        Listen(closeButtonRatePanel.Clicked, () => Skip("Rate Dialog Closed", RateAppDialogResult.RateSkipped));
        Listen(closeButtonFeedbackPanel.Clicked, () => Skip("Rate Dialog Closed Negative Feedback", RateAppDialogResult.FeedbackSkipped));
        Listen(submitButton.Clicked, SubmitFeedback);
        // An app whose bundle id has this prefix asks its own question: the text key is then the
        // common key, an underscore and the id. Other apps keep the common key.
        if (AppInfoUtility.GetBundleId() is var app && app.StartsWith("com.zumlo", StringComparison.Ordinal))
            messageLocalizeText.StringReference = new($"{Question}_{app}");
        analytics?.LogEvent("Rate Dialog Question Shown");
    }

    protected override void OnRequestDisposed() => RemoveListeners();

    protected override void OnRequestEscaped()
    {
        if (Cancellable)
            OpenFeedback();
        else
            RequestReview();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        animator.SetBool("inputFieldFocused", inputField.IsFocused);
        // Checked each frame, so the button follows the typing and comes back by itself after a
        // failed sending.
        submitButton.Interactable = inputField.Text != "" && !isSending;
        closeButtonFeedbackPanel.Interactable = !isSending; // whoever leaves now would not hear of a failure
    }

    // The picture's own origin lies at its feet.
    static SceneObject Standing(string picture) => Stack(new SceneObject(picture) { new Sprite($"family/rate/{picture}") }).Pin(0.5f, 1, new(0, -0.16f));

    void OpenFeedback()
    {
        // Without a relay a letter could go nowhere, so a no ends the dialog here, with the same
        // event and answer as closing the letter. If no manager was found, the pattern does not
        // match and the panel opens.
        if (manager is { BackendSettings.feedbackRelay: "" })
        {
            Skip("Rate Dialog Closed Negative Feedback", RateAppDialogResult.FeedbackSkipped);
            return;
        }
        analytics?.LogEvent("Rate Dialog Negative Feedback Input Box Shown");
        // The panel was built hidden, so it is made active before its animation starts and its
        // field takes the focus.
        feedbackPanel.Active = true;
        animator.SetTrigger(ShowFeedback);
        inputField.Focus();
    }

    void RequestReview()
    {
        analytics?.LogEvent("Rate Dialog Request Review");
        // Only begins the store's prompt. The answer follows without waiting for it, so
        // RatingRequested does not say that a review was written or even that the prompt appeared.
        rateAppManager?.RequestInAppRateDialog();
        Answer(RateAppDialogResult.RatingRequested);
    }

    void Skip(string eventName, RateAppDialogResult answer)
    {
        analytics?.LogEvent(eventName);
        Answer(answer);
    }

    void SubmitFeedback()
    {
        analytics?.LogEvent("Rate Dialog Submit Negative Feedback");
        // Takes the text and the device's data at the moment of the click. The memory sizes are
        // written in the invariant culture, so their form does not depend on the device's
        // language.
        OrderedDictionary<string, string> form = new()
        {
            ["review"] = inputField.Text,
            ["app"] = AppInfoUtility.GetBundleId(),
            ["appVersion"] = World.Application.Version,
            ["os"] = Device.OperatingSystem,
            ["deviceModel"] = Device.Model,
            ["deviceName"] = Device.Name,
            ["processorType"] = Device.Processor,
            ["systemMemorySize"] = Device.MemoryMegabytes.ToString(CultureInfo.InvariantCulture),
            ["graphicsMemorySize"] = Device.Graphics.MemoryMegabytes.ToString(CultureInfo.InvariantCulture),
            ["graphicsDeviceName"] = Device.Graphics.Name,
            ["graphicsDeviceVendor"] = Device.Graphics.Vendor,
            ["graphicsDeviceVersion"] = Device.Graphics.Version,
            ["graphicsDeviceType"] = Device.Graphics.Type,
        };
        // The field is left out entirely when there is no user id or an empty one.
        if (manager?.LoginAccessController.CurrentUserID is { Length: > 0 } user)
            form["zUserID"] = user;
        this.Run(token => Send(form, token));
    }

    /// <summary>A letter that does not arrive stays in its field.</summary>
    async Task Send(IEnumerable<KeyValuePair<string, string>> form, CancellationToken token)
    {
        isSending = true;
        // The manager hands back a failed sending as a value instead of throwing it, so null
        // stands for success.
        var failure = rateAppManager is { } sender ? await sender.SendUserFeedbackToSlackChannel(form).Within(token) : null;
        // Cleared before the outcome is told, so that after a failure the next frame unlocks both
        // buttons and the letter can be sent again.
        isSending = false;
        if (failure == null)
            Answer(RateAppDialogResult.FeedbackSubmitted);
        else
            TellOf(failure, manager!);
    }

    void TellOf(Exception failure, ZumloFamilyManager manager)
    {
        var (dialogs, ok) = (manager.UserDialogManager, manager.LocalizeText("ok"));
        // A request that got no answer is put down to the connection, in an alert with one text;
        // other failures get a general title and message.
        var alert = failure.IsUnanswered()
            ? dialogs.RequestAlert(manager.LocalizeText("not_connected_to_internet"), ok)
            : dialogs.RequestAlert(manager.LocalizeText("generic_error_unexpected_title"), manager.LocalizeText("generic_error_unexpected_message"), ok);
        alert.Subscribe(this, static _ => { });
    }
}

/// <summary>
/// Joins the result type to the template. RequestRateApp names only that type, so a second dialog
/// needs a result type of its own.
/// </summary>
public sealed class RateAppDialogProvider() : UserDialogProvider<RateAppDialogResult>(RateAppDialog.Template);

public static class RateAppeDialogExtension
{
    public static IObservable<RateAppDialogResult> RequestRateApp(this IUserDialogManager manager) =>
        manager.Request<RateAppDialogResult>(new() { [UserDialog.CancelKey] = "X" });
}
