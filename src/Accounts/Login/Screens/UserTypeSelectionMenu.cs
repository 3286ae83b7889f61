/*
 * Asks whether a student, a teacher or a parent is coming, and offers the legal pages beside the
 * question. A press on a carriage puts the spinner in its window, raises the overlay and reports
 * the type; the controller stores it and lets Flow return it. The screen stays up and blocked
 * until Refresh or hiding clears it. The links to the legal pages work apart from this, through a
 * component that Build attaches to their row.
 */
using static Quillfen.AccountServices.Station;

namespace Quillfen.AccountServices;

/// <summary>Finds out who is coming. Its screen stays, busy, while that person signs in.</summary>
public sealed class UserTypeSelectionMenuController(IAnalytics analytics, UserTypeSelectionMenuView view, IUserTypeManager userTypeManager)
    : ScreenController<UserTypeSelectionMenuView>(analytics, view)
{
    protected override void OnCreated() => Screen.OnUserTypeSelection += OnUserTypeSelection;
    protected override void OnDestroyed() => Screen.OnUserTypeSelection -= OnUserTypeSelection;

    /// <summary>
    /// Can be called round after round: Refresh takes away the spinner and overlay left by the last
    /// choice, and Play resets the complete flag before it waits for the next one.
    /// </summary>
    public async Task<UserType> Flow(CancellationToken token)
    {
        Refresh(); // a press between two rounds was heard by nobody
        await Play(token);
        return userTypeManager.UserType;
    }

    public void Refresh() => Screen.Refresh();
    public void SetVisible(bool visible) => Screen.SetVisible(visible);

    /// <summary>
    /// Sets the flag itself instead of calling Complete, which would hide the screen. The type is
    /// stored first, for Flow reads it as soon as the wait is over.
    /// </summary>
    void OnUserTypeSelection(UserType type) => (userTypeManager.UserType, complete) = (type, true);
}

/// <summary>Three carriages: for students, teachers and parents.</summary>
public sealed class UserTypeSelectionMenuView : View
{
    const float Apart = 4.28f;

    readonly Button studentButton = new(), teacherButton = new(), parentButton = new();
    /// <summary>
    /// Indexed by the number of the type in Carriage, so the values of UserType must run from 0
    /// without gaps.
    /// </summary>
    readonly LocalizedText[] plates = [.. Enum.GetValues<UserType>().Select(static type => new LocalizedText($"Quillfen.UserTypeSelectionMenu.{type}Button"))];
    readonly View spinner = new();
    readonly SceneObject overlay = Blocker();

    public event Action<UserType>? OnUserTypeSelection;

    public SceneObject Build(IComponentContext scope) => FullScreen(
        GameTitle(scope),
        new SceneObject("Train")
        {
            OnRail("coupling", -6.45f), OnRail("coupling", -2.14f), OnRail("coupling", 2.14f), OnRail("coupling", 6.45f),
            OnRail("truck", -8.62f, 0.94f), Station.Engine(8.9f),
        },
        Carriage(studentButton, UserType.Student, middle: 2.36f),
        Carriage(teacherButton, UserType.Teacher, middle: 2.625f),
        Carriage(parentButton, UserType.Parent, middle: 2.425f),
        Stack(Busy(1.8f)).Fading(spinner),
        Mascot(-7.8f),
        TermsAndPrivacyController.Build(scope).At(0, -4.55f),
        overlay
    ).Named("UserTypeSelectionMenu").With(new UITextCoordinatedScaler([.. plates.Select(static plate => plate.Label)])).Fading(this);

    /// <param name="middle">Of its picture, above the rail.</param>
    SceneObject Carriage(Button button, UserType type, float middle)
    {
        // The picture's name comes from the type, so Teacher looks for "car-teacher" in lower
        // case; a new type needs a picture named in this way.
        var carriage = PictureButton(button, $"{LoginArt}car-{type}".ToLowerInvariant()).At(PlaceOf(type), Rail + middle);
        // Subtracting middle undoes the different heights of the pictures. For the student the
        // picture stands at -3.7 + 2.36 = -1.34 and the plate 1.28 - 2.36 = -1.08 from there, at
        // -2.42, which is Rail + PlateHeight as for the others.
        button.Content!.Owner.Add(Plate(plates[(int)type]).At(0, PlateHeight - middle));
        return carriage;
    }

    /// <summary>
    /// The order of the enum is the order on the rail: Teacher stands at 0, a type one below it at
    /// -4.28 and one above it at 4.28.
    /// </summary>
    static float PlaceOf(UserType type) => Apart * (type - UserType.Teacher);

    protected override void OnStarted()
    {
        base.OnStarted();
        studentButton.Clicked.Subscribe(this, _ => OnStudentButtonClicked());
        teacherButton.Clicked.Subscribe(this, _ => OnTeacherButtonClicked());
        parentButton.Clicked.Subscribe(this, _ => OnParentButtonClicked());
    }

    public void Refresh()
    {
        overlay.Active = false;
        spinner.SetVisible(false);
    }

    public override IEnumerator<Wait?> SetVisibleAnimation(bool visible)
    {
        // Runs at the call and not at the first step of the animation, because this method is no
        // iterator itself but hands on the one from the base.
        if (!visible)
            Refresh();
        return base.SetVisibleAnimation(visible);
    }

    void OnStudentButtonClicked() => Choose(UserType.Student);
    void OnTeacherButtonClicked() => Choose(UserType.Teacher);
    void OnParentButtonClicked() => Choose(UserType.Parent);

    void Choose(UserType type)
    {
        AccountSounds.Play(AccountSounds.Launch);
        // Moved to the chosen window before it is shown, as one spinner serves the three
        // carriages.
        spinner.Owner.At(PlaceOf(type), Rail + WindowHeight);
        spinner.SetVisible(true);
        overlay.Active = true;
        OnUserTypeSelection?.Invoke(type);
    }
}

/// <summary>The two links that a grown-up may want to read before anybody signs in.</summary>
public sealed class TermsAndPrivacyController(string webSite) : Component
{
    public string privacyPolicyUrl = webSite + "/privacy-policy", termsAndConditionsUrl = webSite + "/terms-and-conditions";

    readonly Button privacyPolicyButton = new(), termsAndConditionsButton = new();

    /// <summary>An edition that names no web site keeps these pages on its backend.</summary>
    public static SceneObject Build(IComponentContext scope)
    {
        // A missing setting, or a home that is null or empty, falls through to the backend's host,
        // which is resolved only then.
        var links = new TermsAndPrivacyController(scope.ResolveOptional<TeacherWeb.Settings>()?.home is { Length: > 0 } home ? home : scope.Resolve<BackendSettings>().host);
        return Row(
            Link(links.privacyPolicyButton, new LocalizedText("Quillfen.TermsAndPrivacy.PrivacyPolicyButton"), 0.26f),
            Link(links.termsAndConditionsButton, new LocalizedText("Quillfen.TermsAndPrivacy.TermsAndConditionsButton"), 0.26f)
        ).Named("Terms").With(new Panel(Art + "card", 42, air: 0.2f), links).Pad(new(0.15f, 0));
    }

    protected override void OnCreated()
    {
        privacyPolicyButton.Clicked.Subscribe(this, _ => OnPrivacyPolicyButtonClick());
        termsAndConditionsButton.Clicked.Subscribe(this, _ => OnTermsAndConditionsButtonClick());
    }

    void OnPrivacyPolicyButtonClick() => World.Application.OpenPage(privacyPolicyUrl);
    void OnTermsAndConditionsButtonClick() => World.Application.OpenPage(termsAndConditionsUrl);
}
