using System.Globalization;
using UserDialogSystem;

namespace Zumlo.Family;

public enum ParentsGateDialogResult { AgeVerified = 0, CloseWithoutVerifyingAge = 1 }

/// <summary>Lets through whoever types the year of birth of a grown-up.</summary>
public sealed class ParentsGateDialog : UserDialog<ParentsGateDialogResult>
{
    public const string Template = "ZumloFamily/ParentsGateDialog";

    const int Digits = 4, Youngest = 18, Oldest = 149;

    readonly Button okButton = new(), closeButton = new(), overlayButton = new() { TakesFocus = false };
    readonly TextField inputField = new() { CharacterLimit = Digits, Accepts = static sign => sign.Value is >= '0' and <= '9' };
    readonly YearBoxes boxes = new(Digits);
    readonly Modal modal = new();
    IAnalytics? analytics;

    public SceneObject Build() => FullScreen(
        Shade(overlayButton),
        GardenGate.Build(new LocalizeText("gate_year"), 0.32f, closeButton,
            new SceneObject("Cake", -1.95f, -0.56f, scale: 0.84f) { new Sprite("family/gates/year-cake") },
            boxes.Build(inputField).Named("Year").At(-1.95f, -1.28f),
            Button(okButton, new LocalizeText("ok"), ButtonColour.Green).Named("Ok").Wide(2.9f).At(-1.95f, -2.46f),
            // A tablet may have no other keyboard.
            Keypad(digit => Key(text => text + digit, $"{digit}"), Key(static text => text[..Math.Max(0, text.Length - 1)], null)).Gap(0.08f, 0.07f).At(2, -0.8f))
    ).Named(nameof(ParentsGateDialog)).With(modal).Fading(this);

    SceneObject Key(Func<string, string> change, Caption? caption) => KeypadKey(new(() => inputField.Text = change(inputField.Text)) { TakesFocus = false }, caption);

    protected override void OnStarted()
    {
        base.OnStarted();
        analytics = World.Scenes.Find<ZumloFamilyManager>()?.Analytics;
    }

    protected override void OnRequestSubscribed(IObserver<ParentsGateDialogResult> observer, Dictionary<string, object?> parameters)
    {
        closeButton.Owner.Active = overlayButton.Interactable = parameters.ContainsKey(CloseButtonKey);
        Listen(okButton.Clicked, Check);
        Listen(inputField.Submitted, OnEnter);
        Listen(inputField.EditEnded, OnEditEnded);
        Listen(closeButton.Clicked, Close);
        Listen(overlayButton.Clicked, Close);
    }

    protected override void OnRequestDisposed() => RemoveListeners();

    /// <summary>A child finds that key too.</summary>
    protected override void OnRequestEscaped() { }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!IsWaitingForUser)
            return;
        if (modal.IsOnTop && World.Controls.Focused == null)
            inputField.Focus();
        if (inputField.Text.Length == Digits)
            Check();
        okButton.Interactable = inputField.Text != "";
    }

    void OnEnter()
    {
        inputField.Focus();
        if (inputField.Text != "")
            Check();
    }

    // Only a keyboard on the screen has a key that says "done".
    void OnEditEnded()
    {
        Log.Info($"CheckEditStatus status:{inputField.Text}");
        Log.Info("null keyboard");
    }

    void Check()
    {
        var isGrownUp = int.TryParse(inputField.Text, CultureInfo.InvariantCulture, out var year) && Clock.LocalNow.Year - year is >= Youngest and <= Oldest;
        inputField.Text = "";
        analytics?.LogEvent(isGrownUp ? "Parent Gate Passed Age Validation" : "Parent Gate Failed Age Validation");
        if (isGrownUp)
        {
            Answer(ParentsGateDialogResult.AgeVerified);
            return;
        }
        boxes.Shake();
        inputField.Focus();
    }

    void Close()
    {
        analytics?.LogEvent("Parent Gate Closed Without Verifying Age");
        Answer(ParentsGateDialogResult.CloseWithoutVerifyingAge);
    }
}

public sealed class ParentsGateDialogProvider() : UserDialogProvider<ParentsGateDialogResult>(ParentsGateDialog.Template);

public static class ParentsGateDialogProviderExtension
{
    public static IObservable<ParentsGateDialogResult> RequestParentsGateDialog(this IUserDialogManager manager) => manager.Request<ParentsGateDialogResult>();

    public static IObservable<ParentsGateDialogResult> RequestCancellableParentsGateDialog(this IUserDialogManager manager) =>
        manager.Request<ParentsGateDialogResult>(new() { [UserDialog.CloseButtonKey] = true });
}
