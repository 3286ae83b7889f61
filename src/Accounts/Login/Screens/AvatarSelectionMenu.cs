/*
 * Shows a new student a random face to start with, lets the arrows change it, and saves the choice
 * to the profile. Play prepares the screen, and the editor's onValidate event starts the
 * asynchronous save. Complete is called only after the synchronization has succeeded; after a
 * failure the screen stays open for another try. The editor's Waiting flag links the two classes:
 * it blocks a second confirmation while a save is running.
 */
using static Quillfen.AccountServices.Station;

namespace Quillfen.AccountServices;

/// <summary>Lets a new student choose a face, and ends once the cloud knows it.</summary>
public sealed class AvatarSelectionMenuController(
    IAnalytics analytics, AvatarSelectionMenuView view, ISyncProfileManager profileManager, ProfileAvatarBundle profileAvatarBundle, IUserDialogManager userDialog)
    : ScreenController<AvatarSelectionMenuView>(analytics, view)
{
    protected override void OnCreated() => Screen.ProfileEditorView.onValidate += OnAvatarSelectionValidate;
    protected override void OnDestroyed() => Screen.ProfileEditorView.onValidate -= OnAvatarSelectionValidate;

    public override Task Play(CancellationToken token)
    {
        Screen.Refresh();
        var profile = profileManager.Current!;
        // A face is set before the screen appears, so confirming at once, without touching the
        // arrows, also gives a valid choice. A current profile must exist by now.
        profile.SetAvatar(profileAvatarBundle.GetRandomAvatar(profileManager).Name);
        Screen.ProfileEditorView.Profile = profile.ToViewData(profileAvatarBundle, interactable: false);
        return base.Play(token);
    }

    void OnAvatarSelectionValidate(IProfileView editor)
    {
        // A second press during a running save is ignored, so the same choice is not sent twice.
        if (!Screen.ProfileEditorView.Waiting)
            this.Run(token => OnAvatarSelectionValidateAsync(editor.Profile, token));
    }

    async Task OnAvatarSelectionValidateAsync(ProfileViewData record, CancellationToken token)
    {
        var profile = profileManager.Get(record.id) ?? profileManager.Current!;
        // The face is looked for in three steps: the one in the editor, then the one stored in the
        // profile, then a random one. After that, chosen is expected to hold a face.
        var chosen = record.avatar ?? profileAvatarBundle.GetAvatar(profile.GetAvatar());
        if (chosen == null)
        {
            Log.Error($"BugFix: empty avatar selected {profile}");
            chosen = profileAvatarBundle.GetRandomAvatar(profileManager);
        }
        profile.SetAvatar(chosen.Name);

        Screen.ProfileEditorView.Waiting = true;
        try
        {
            // The token ends the wait, not the synchronization: if the screen is left, the upload
            // goes on and is not cut off halfway.
            profile = await profileManager.SynchronizedUpdate(profile, CancellationToken.None).Within(token);
        }
        catch (Exception e) when (!token.IsCancellationRequested) // also when a newer request has taken over
        {
            Screen.ProfileEditorView.Waiting = false;
            // Waiting is already false here, so the student can confirm again after the message.
            // Returning without Complete keeps the screen open.
            await userDialog.DisplayLoginAccessErrorMessage(LoginAccessControllerExtensions.LogIn, e, token: token);
            return;
        }
        // The synchronization hands back a profile that may carry no known avatar. The chosen face
        // is then put back and the profile made current, so the game does not go on without one.
        if (profileAvatarBundle.GetAvatar(profile.GetAvatar()) == null)
        {
            Log.Error($"====> Avatar selected, profile {profile}, avatar should not be null");
            profile.SetAvatar(chosen.Name);
            profileManager.Current = profile;
            profileManager.Update(profile);
        }
        Screen.ProfileEditorView.Waiting = false;
        Complete();
    }
}

/// <summary>The pumpkin between two arrows: one face after the other looks out of its window.</summary>
public sealed class AvatarSelectionMenuView(ProfileAvatarBundle avatarBundle) : View, IProfileView
{
    /// <summary>
    /// Height of the window's centre above the rail, enlarged by the same factor as the car, so
    /// that face and arrows stay in line with it.
    /// </summary>
    const float Scale = 1.2f, WindowY = Rail + WindowHeight * Scale;

    readonly LocalizedText welcomeMessage = new("Quillfen.WelcomeMessage", "");
    readonly Label name = new();

    public ProfileEditorView ProfileEditorView { get; } = new(avatarBundle) { NameInputEnabled = false };

    public ProfileViewData Profile
    {
        get;
        // The initial value below goes straight into the backing field, so this setter, and with
        // it TranslateUI, does not run during construction.
        set
        {
            field = value;
            TranslateUI();
        }
    } = new();

    public SceneObject Build()
    {
        var (editor, faces) = (ProfileEditorView, ProfileEditorView.avatarEditor);
        return FullScreen(
            Sign(welcomeMessage, 8.4f),
            new SceneObject("Train") { OnRail("truck", -5.9f, 1.02f), Station.Engine(6.3f, 1.02f), OnRail("car", 0, Scale) },
            Stack(
                Picture(faces.avatar).Named("Avatar").Sized(2.95f, 2.95f).At(0, WindowY).With(faces),
                Plate(name, Scale).At(0, Rail + PlateHeight * Scale),
                PictureButton(faces.previous, "ui/ui-arrow-left", 1.3f).Named("Previous").Spoken("Quillfen.Spoken.Previous").At(-3.2f, WindowY),
                PictureButton(faces.next, "ui/ui-arrow-right", 1.3f).Named("Next").Spoken("Quillfen.Spoken.Next").At(3.2f, WindowY),
                Button(editor.validate, new LocalizedText("Quillfen.AvatarSelectionMenu.ValidateButton"), ButtonColour.Green, icon: "tick").AtLeast(3.4f).At(0, ButtonY)
            ).Named("Editor").Fading(editor),
            FullScreen(Busy(1.3f).At(1.5f, WindowY - 0.9f)).Named("Busy").With(new Modal()).Fading(editor.spinner)
        ).Named("AvatarSelectionMenu").Fading(this);
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        OnVisibleChange += _ => TranslateUI();
        // The editor is a view of its own and does not follow this one by itself, so each change
        // of visibility is passed on.
        OnVisibleChange += SetCompositeViewsVisible;
    }

    public void Refresh() => ProfileEditorView.Refresh();

    void SetCompositeViewsVisible(IView view) => ProfileEditorView.SetVisible(view.Visible);

    void TranslateUI()
    {
        // While hidden, nothing is written. A profile set earlier gets its text when the view
        // appears, since OnVisibleChange calls this again.
        if (Visible)
            welcomeMessage.Arguments = [name.Text = Profile.name];
    }
}
