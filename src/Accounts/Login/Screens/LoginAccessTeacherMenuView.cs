/*
 * Shows a teacher the login button and, after a press, a spinner that gives way to a cancel button
 * once the wait has lasted two seconds. Each change goes through ShowOnly, which also drops the
 * pending deadline. StartLogin and HandleError set the view from outside, and the two events
 * report the presses.
 */
using static Quillfen.AccountServices.Station;

namespace Quillfen.AccountServices;

/// <summary>The teacher's carriage, with one thing on its plate at a time: the login button, the spinner, or the way to give up.</summary>
public sealed class LoginAccessTeacherMenuView : View
{
    const float SecondsUntilCancel = 2;

    readonly Button loginButton = new(), cancelButton = new();
    readonly SceneObject spinner = Busy(1.1f);
    double? cancelComesAt;

    public event Action? onLoginClicked, onCancelClicked;

    public SceneObject Build(IComponentContext scope) => FullScreen(
        GameTitle(scope).At(0, 3.45f), // clear of the pear's stalk
        ShortTrain("car-teacher", 1.1f),
        Stack(
            Button(loginButton, new LocalizedText("Quillfen.Login.LogIn"), ButtonColour.Green).AtLeast(3.5f).Hidden(),
            Button(cancelButton, new LocalizedText("Quillfen.Cancel")).AtLeast(3.5f).Hidden(),
            spinner
        ).At(0, Rail + PlateHeight * 1.1f),
        Mascot(),
        TermsAndPrivacyController.Build(scope).At(0, -4.55f)
    ).Named("LoginAccessTeacherMenu").Fading(this);

    protected override void OnStarted()
    {
        base.OnStarted();
        loginButton.Clicked.Subscribe(this, _ => OnLoginClicked());
        cancelButton.Clicked.Subscribe(this, _ => OnCancelClicked());
    }

    protected override void OnFrame()
    {
        // Without a deadline the comparison with null is false. A press at time 10 sets it to 12;
        // the first frame from then on shows the button, and ShowOnly clears the deadline, so this
        // happens once.
        if (Clock.Time >= cancelComesAt)
            ShowOnly(cancelButton.Owner);
    }

    public void StartLogin() => ShowOnly(loginButton.Owner);
    public void HandleError() => ShowOnly(null);

    void OnLoginClicked()
    {
        StartLoginWaitingResponse();
        onLoginClicked?.Invoke();
    }

    void StartLoginWaitingResponse()
    {
        ShowOnly(spinner);
        // Set after ShowOnly, which would clear it.
        cancelComesAt = Clock.Time + SecondsUntilCancel;
    }

    void OnCancelClicked()
    {
        // Comes first, so that whatever a subscriber shows in answer to the event stands.
        StartLogin();
        onCancelClicked?.Invoke();
    }

    void ShowOnly(SceneObject? shown)
    {
        cancelComesAt = null;
        foreach (var thing in (SceneObject[])[loginButton.Owner, cancelButton.Owner, spinner])
            thing.Active = thing == shown;
    }
}
