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
            new SceneObject("Cake", 0, -0.7f, scale: 0.98f) { new Sprite("family/gates/year-cake") },
            boxes.Build(inputField).Named("Year").At(0, -1.66f),
            Button(okButton, new LocalizeText("ok"), ButtonColour.Green).Named("Ok").Wide(2.9f).At(0, -2.88f))
    ).Named(nameof(ParentsGateDialog)).With(modal).Fading(this);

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
