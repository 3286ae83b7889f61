/*
 * Greets a student who is still signed in and offers two ways out. A press on the window reaches
 * the controller through the avatar view's onLaunched and completes the step after a short hop;
 * the other button hides the screen and cancels the step's own token, so that Play ends as
 * cancelled. WasWrongUser then tells the caller which cancellation it was.
 */
using static Quillfen.AccountServices.Station;

namespace Quillfen.AccountServices;

/// <summary>Ends when the student who is still signed in wants to play, and is cancelled when somebody else sits there.</summary>
public sealed class WelcomeBackMenuController(IAnalytics analytics, WelcomeBackMenuView view) : ScreenController<WelcomeBackMenuView>(analytics, view)
{
    /// <summary>For the face to finish its hop.</summary>
    const float LaunchSeconds = 0.3f;

    public bool WasWrongUser { get; private set; }

    protected override void OnCreated()
    {
        Screen.OnWrongUserClick += OnWrongUserSelected;
        Screen.ProfileAvatarView.onLaunched += OnProfileLaunched;
    }

    protected override void OnDestroyed()
    {
        Screen.OnWrongUserClick -= OnWrongUserSelected;
        Screen.ProfileAvatarView.onLaunched -= OnProfileLaunched;
    }

    void OnProfileLaunched(ProfileViewData profile) => this.Run(async token =>
    {
        AccountSounds.Play(AccountSounds.Launch);
        await After.Seconds(LaunchSeconds, token);
        Complete();
    });

    /// <summary>
    /// The flag is set before the cancel, because whoever waits on Play may go on at once and read
    /// it. The token source is made only once, so a later Play on this controller is cancelled too.
    /// </summary>
    void OnWrongUserSelected()
    {
        (WasWrongUser, complete) = (true, false);
        Screen.SetVisible(false);
        cancellationTokenSource.Cancel();
    }
}

/// <summary>The student's face in the window of a pumpkin, ready to leave.</summary>
public sealed class WelcomeBackMenuView : View, IProfileView
{
    /// <summary>
    /// Heights above the rail grow with the carriage: the window lies at -3.7 + 2.74 * 1.2 = -0.412
    /// and the plate at -3.7 + 1.28 * 1.2 = -2.164.
    /// </summary>
    const float Scale = 1.2f;

    readonly LocalizedText welcomeBackMessage = new("Quillfen.WelcomeBackMenu.WelcomeBackMessage", ""), wrongUserButtonText = new("Quillfen.WelcomeBackMenu.WrongUserButton", "");
    readonly Button wrongUserButton = new(), launch = new();
    readonly Image face = new();
    readonly Label name = new();

    /// <summary>
    /// Made in the constructor, since a field or property initializer cannot use face and launch.
    /// </summary>
    public WelcomeBackMenuView() => ProfileAvatarView = new(face, launch);

    public event Action? OnWrongUserClick;

    public ProfileAvatarView ProfileAvatarView { get; }

    public ProfileViewData Profile
    {
        get;
        set
        {
            field = ProfileAvatarView.Profile = value;
            TranslateUI();
        }
    } = new();

    public SceneObject Build()
    {
        // The whole window is the button; the sign on it only says so.
        var window = PictureButton(launch, "ui/ui-play", 0.46f).Named("Play").Spoken("Quillfen.Spoken.Play").With(ProfileAvatarView).Sized(4, 3.4f).At(0, Rail + WindowHeight * Scale);
        // Content is read only after PictureButton has been given the button.
        var sign = launch.Content!.Owner.Children[0];
        sign.At(1.62f, -0.72f).With(Beckoning());
        return FullScreen(
            Sign(welcomeBackMessage),
            ShortTrain("car", Scale),
            Picture(face).Named("Avatar").Sized(2.95f, 2.95f).At(0, Rail + WindowHeight * Scale),
            Plate(name, Scale).At(0, Rail + PlateHeight * Scale),
            window,
            Mascot(),
            Row(Button(wrongUserButton, wrongUserButtonText).AtLeast(3.6f)).Wide(8.4f).At(0, ButtonY)
        ).Named("WelcomeBackMenu").Fading(this);
    }

    static Animator Beckoning()
    {
        // The loop ends at the size it began with, so it repeats without a jump.
        var (small, large) = (new Vector3(1), new Vector3(1.12f));
        return new(new AnimatorState("Beckon", new Clip(loops: true).Scale("", (0, small), (0.6f, large), (1.2f, small))));
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        wrongUserButton.Clicked.Subscribe(this, _ => OnWrongUserButtonClicked());
        OnVisibleChange += _ => TranslateUI();
        TranslateUI();
    }

    void OnWrongUserButtonClicked() => OnWrongUserClick?.Invoke();

    void TranslateUI()
    {
        // A profile set while the screen is hidden is only stored; OnVisibleChange calls this
        // again and writes the name then.
        if (Visible)
            welcomeBackMessage.Arguments = wrongUserButtonText.Arguments = [name.Text = Profile.name];
    }
}
