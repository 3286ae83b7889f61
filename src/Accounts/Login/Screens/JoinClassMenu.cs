/*
 * Turns a typed class code into membership of that class for the current profile. The view raises
 * its overlay and hands the code on through OnJoin; the controller pauses, asks the group service,
 * records the class in the profile and completes the screen. On failure it resets the view,
 * explains the trouble in a dialog and leaves the screen up, so that the next press starts over.
 * The press raises the overlay, and ReInitializeView, called by the controller or by a change of
 * visibility, lowers it.
 */
using Quillfen.AccountServices.InputCode;
using Vexo.Backend;
using static Quillfen.AccountServices.LoginAccessControllerExtensions;
using static Quillfen.AccountServices.Station;

namespace Quillfen.AccountServices;

/// <summary>Asks for a class code until the current profile has joined a class.</summary>
public sealed class JoinClassMenuController(
    IAnalytics analytics, JoinClassMenuView view, IGroupService groupService, IProfileManager profileManager, IUserDialogManager userDialog, IUserTypeManager userTypeManager)
    : ScreenController<JoinClassMenuView>(analytics, view)
{
    /// <summary>
    /// Its message is the bare code. ClassCodeValidation throws it when Join yields null and
    /// catches it itself, so that an unknown code and a 404 from the backend end in the same
    /// dialog.
    /// </summary>
    public sealed class InvalidClassCodeException(string classCode, Exception? innerException = null) : Exception(classCode, innerException);

    static string ClassCodeMessage => LegacyLocalizationManager.Text("Quillfen.ClassCodeMenu.ClassCodeMessage");
    static string InvalidCodeMessage(string classCode) => LegacyLocalizationManager.Text("Quillfen.ErrorMessage.InvalidClassCode", classCode);

    protected override void OnCreated() => Screen.OnJoin += OnJoin;
    protected override void OnDestroyed() => Screen.OnJoin -= OnJoin;

    void OnJoin(string classCode) => this.Run(async token =>
    {
        await After.Seconds(ClassCodeDialogController.Pause, token);
        await ClassCodeValidation(classCode, token);
    });

    async Task ClassCodeValidation(string classCode, CancellationToken token)
    {
        try
        {
            var profile = profileManager.Current!;
            Enter(profile, await Join(profile, classCode, token) ?? throw new InvalidClassCodeException(classCode));
            Complete();
        }
        catch (Exception e) when (!token.IsCancellationRequested)
        {
            // The invalid code is tested first: a 404 gives the invalid-code text and a new try, a
            // network failure the no-connexion text and Ok, and the rest the general text. Only
            // that last kind is logged.
            var isInvalid = e is InvalidClassCodeException or BackendException { StatusCode: HttpStatusCode.NotFound };
            var (message, button) = isInvalid ? (InvalidCodeMessage(classCode), TryAgain) : e.IsNetwork() ? (NoConnexion_Message, Ok) : (SomethingWrong_Message, TryAgain);
            // Lowers the overlay that the press raised; without this the screen would stay blocked
            // after the dialog has closed.
            Screen.ReInitializeView();
            await userDialog.RequestChoice(ClassCodeMessage, message, button, null).Answer(token).Within(token);
            if (!isInvalid && !e.IsNetwork())
                Log.Fault(new InvalidOperationException("Unexpected exception", e), "the joining of a class");
        }
    }

    /// <summary>A student joins any class; a grown-up can only add the profile to one of their own.</summary>
    async Task<GroupInfo?> Join(IProfile profile, string classCode, CancellationToken token)
    {
        if (userTypeManager.UserType == UserType.Student)
            return await groupService.JoinGroup(classCode, token);
        // Codes must match exactly, case included. No match gives null, so a grown-up who types
        // the real code of somebody else's class is told that it is invalid.
        var own = Array.Find(await groupService.GetGroupsInfo(token), group => group.Code == classCode);
        return own == null ? null : await groupService.AddStudentToGroup(profile.Id, own.Id!, token);
    }

    void Enter(IProfile profile, ProfileViewData.Group group)
    {
        // Joining a class twice is no error: nothing is added or saved, and ClassCodeValidation
        // still completes the screen.
        if (profile.GetGroupViewDatas().Contains(group))
        {
            Log.Info("Is already a member of this group");
            return;
        }
        profile.AddGroup(new() { Id = group.id, Name = group.name, Code = group.code });
        profileManager.Update(profile);
    }
}

/// <summary>The ticket on which the class code is written.</summary>
public sealed class JoinClassMenuView : View
{
    readonly SceneObject overlay = Blocker();
    readonly CodeInputView codeInputView = new() { useSpinner = true };

    public event Action<string>? OnJoin;

    public SceneObject Build() => FullScreen(
        new SceneObject("Train") { OnRail("truck", -6.2f, 1.02f), Station.Engine(6.9f, 1.02f) },
        Stack().Named("Dusk").With(new Sprite("screens/gate/gate-backdrop") { Alpha = 0.4f }),
        Sign(new LocalizedText("Quillfen.ClassCodeMenu.ClassCodeMessage"), 8.4f),
        Stack(
            new SceneObject("Ticket", 0, 0.3f, scale: 1.16f) { new Sprite(LoginArt + "ticket") },
            Stack().Named("Focus Area").With(new Hitbox(), codeInputView.focusArea).Sized(10.8f, 3.9f).At(0, 0.3f),
            codeInputView.codeItemContainer.Spoken("Quillfen.ClassCodeMenu.ClassCodeMessage").At(1.09f, 0.3f),
            Button(codeInputView.validateButton, new LocalizedText("Quillfen.ClassCodeMenu.ValidateButton"), ButtonColour.Green, ButtonSize.Large).AtLeast(4).At(0, -2.68f),
            Stack(Busy(1.4f)).At(0, -2.68f).Fading(codeInputView.spinner)
        ).Named("Code Input").With(codeInputView),
        Mascot(),
        overlay
    ).Named("JoinClassMenu").Fading(this);

    protected override void OnStarted()
    {
        base.OnStarted();
        codeInputView.OnValidateInputCode += OnJoinButtonClicked;
        OnVisibleChange += _ => ReInitializeView();
    }

    public void ReInitializeView()
    {
        if (Visible)
            codeInputView.Reinitialize();
        overlay.Active = false;
    }

    void OnJoinButtonClicked(string code)
    {
        // Raised before the event, so that a second press cannot start another join during the
        // controller's pause.
        overlay.Active = true;
        OnJoin?.Invoke(code);
    }
}
