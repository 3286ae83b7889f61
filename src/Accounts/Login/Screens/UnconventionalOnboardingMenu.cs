/*
 * Opens the web page for classes and asks the backend for the user's groups until there is one. A
 * press in the view shows the spinner and raises the event; the controller then runs a wait dialog
 * and a polling loop side by side, both tied to the token of loopRequest. A found class, a failure
 * or the dialog's button ends the wait through StopWaiting, which cancels that token and hides the
 * spinner. Only a found class completes the screen.
 */
using static Quillfen.AccountServices.Station;

namespace Quillfen.AccountServices;

/// <summary>Sends a grown-up without a class to the web page on which one is made, and ends when the backend has it.</summary>
public sealed class UnconventionalOnboardingMenuController(
    IAnalytics analytics, UnconventionalOnboardingMenuView view, BackendSettings backendSettings, IUserDialogManager userDialog, IGroupService groupService)
    : ScreenController<UnconventionalOnboardingMenuView>(analytics, view)
{
    public float delayBetweenLoopIterations = 4;

    /// <summary>There while the backend is asked again and again.</summary>
    CancellationTokenSource? loopRequest;

    protected override void OnCreated() => Screen.OnGoToQuillfenAccount += OnGoToQuillfenAccount;
    protected override void OnDestroyed() => Screen.OnGoToQuillfenAccount -= OnGoToQuillfenAccount;

    void OnGoToQuillfenAccount()
    {
        World.Application.OpenPage(backendSettings.host + "/classes");
        // An earlier loop is cancelled directly and not through StopWaiting, which would hide the
        // spinner that this press has just shown.
        loopRequest?.Cancel();
        loopRequest = CancellationTokenSource.CreateLinkedTokenSource(LifeToken);
        // Kept in a local, since StopWaiting sets the field to null while the dialog and the loop
        // still need their token.
        var waiting = loopRequest.Token;
        this.Run(_ => ShowWaitDialog(waiting));
        this.Run(async _ =>
        {
            while (await UserGroupCountVerification())
                await After.Seconds(delayBetweenLoopIterations, waiting);
        });
    }

    async Task ShowWaitDialog(CancellationToken waiting)
    {
        var dialog = userDialog.RequestChoice(Text("ClassesButton"), Text("WaitMessage"), LoginAccessControllerExtensions.Cancel, null, progress: true);
        // Only a press on the dialog's button leads to the last look. When StopWaiting cancels the
        // token, the loop has already reached its result.
        if (await dialog.Answer(waiting) is (cancelled: false, _))
            await CancelVerification();

        static string Text(string key) => LegacyLocalizationManager.Text("Quillfen.UnconventionalOnboardingMenu." + key);
    }

    /// <summary>One last look: the class may have come since the one before.</summary>
    Task<bool> CancelVerification()
    {
        StopWaiting();
        return UserGroupCountVerification();
    }

    /// <summary>Whether it is worth asking again.</summary>
    async Task<bool> UserGroupCountVerification()
    {
        try
        {
            // Asks under LifeToken and not under the loop's token, so that a request already on
            // its way still counts when the waiting stops. An empty list means true: the loop
            // sleeps for delayBetweenLoopIterations and asks again.
            if (await groupService.GetGroupsInfo(LifeToken).Within(LifeToken) is [])
                return true;
            StopWaiting();
            Complete();
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            Log.Failure(e, $"The classes could not be read: {e.Message}", LogLevel.Error);
            // The dialog must not go on saying that we wait.
            if (StopWaiting())
                await userDialog.DisplayLoginAccessErrorMessage(LoginAccessControllerExtensions.LogIn, e, token: LifeToken);
        }
        return false;
    }

    /// <summary>
    /// Returns whether a wait was still on, which decides if a failure gets a dialog: one that
    /// comes in the last look after a cancel is only logged. The field is cleared before Cancel,
    /// because cancelling may run waiting code at once.
    /// </summary>
    bool StopWaiting()
    {
        var loop = loopRequest;
        loopRequest = null;
        loop?.Cancel();
        Screen.Refresh();
        return loop != null;
    }
}

/// <summary>The teacher's carriage, and behind it a waggon whose seats are still empty.</summary>
public sealed class UnconventionalOnboardingMenuView : View, IProfileView
{
    const float CarriageX = 1.9f, Scale = 1.1f;

    readonly LocalizedText onboardingMessage = new("Quillfen.UnconventionalOnboardingMenu.Message", "");
    readonly Label name = new();
    readonly Button goToQuillfenAccountButton = new();
    readonly View spinner = new();
    readonly Animator nuboAnimator = Mascot(-5.9f).Get<Animator>()!;

    public event Action? OnGoToQuillfenAccount;

    /// <summary>
    /// One assignment fills three things: the stored profile, the name on the plate and the name
    /// within the message. The initial value goes straight to the field and does not run the
    /// setter.
    /// </summary>
    public ProfileViewData Profile
    {
        get;
        set => (field, onboardingMessage.Arguments) = (value, [name.Text = value.name]);
    } = new();

    public SceneObject Build() => FullScreen(
        new SceneObject("Train")
        {
            OnRail("coupling", -0.42f), OnRail("coupling", 4.3f),
            OnRail("seats", -3.2f, 1.12f), Station.Engine(7, 1.02f), OnRail("car-teacher", CarriageX, Scale),
        },
        Sign(onboardingMessage, 10.8f, new LocalizedText("Quillfen.UnconventionalOnboardingMenu.Hint")),
        Plate(name, Scale).At(CarriageX, Rail + PlateHeight * Scale),
        nuboAnimator.Owner,
        Button(goToQuillfenAccountButton, new LocalizedText("Quillfen.UnconventionalOnboardingMenu.ClassesButton"), ButtonColour.Gold).AtLeast(5).At(0, ButtonY),
        Stack(Busy(0.9f)).At(3.4f, ButtonY).Fading(spinner)
    ).Named("UnconventionalOnboardingMenu").Fading(this);

    protected override void OnStarted()
    {
        base.OnStarted();
        goToQuillfenAccountButton.Clicked.Subscribe(this, _ => OnQuillfenAccountButtonClicked());
        OnVisibleChange += view =>
        {
            if (view.Visible)
                nuboAnimator.SetTrigger(Bounce);
        };
    }

    public void Refresh() => spinner.SetVisible(false);

    void OnQuillfenAccountButtonClicked()
    {
        spinner.SetVisible(true);
        OnGoToQuillfenAccount?.Invoke();
    }
}
