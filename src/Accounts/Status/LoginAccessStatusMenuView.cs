/*
 * Ties each entry of the status menu to what follows it. Most go through Leads and MakeWayFor,
 * which hide the menu, hand its Profile on and show the next view. A change of player and the code
 * of an only class go out as events, which a controller carries out. The menu opens through
 * OnOpen, called by the parts wired to it in OnStarted or directly from outside.
 */
namespace Quillfen.AccountServices;

/// <summary>The menu behind the status button. Most of its entries only make way for a dialog.</summary>
public sealed class LoginAccessStatusMenuView(IUserTypeManager userTypeManager, TeacherMode teacherMode, StatusDialogs dialogs) : View, IProfileView
{
    public readonly Button closeButton = new(), displayClassCodeButton = new(), changeProfileButton = new(), goToClassManagementButton = new(),
        goToAccountManagementButton = new(), goToTeacherGuideButton = new(), joinNewClassButton = new(), settingMenuButton = new(),
        accessibilityMenuButton = new(), applicationQuitButton = new();

    /// <summary>What opens this menu.</summary>
    public LoginAccessButton? loginAccessButton;
    /// <summary>
    /// Has to be set before the view starts, like the other optional fields here, and not exchanged
    /// afterwards: OnStarted subscribes to the object found then, and OnDestroyed unsubscribes from
    /// the one found at the end.
    /// </summary>
    public LoginAccessUserView? loginAccessUserView;

    /// <summary>Without one, the controller of the user line answers the logout button.</summary>
    public LoginAccessSimpleDialogView? logoutDialog;

    public Rect? frame;

    (Vector2 Min, Vector2 Max, float? Width, float? Height) fullFrame;

    public event Action? OnChangeProfile;
    public event Action<ProfileViewData.Group>? OnDisplayClassCode;

    public Button LogoutButton { get; } = new();
    public ProfileViewData Profile { get; set; }

    protected override void OnStarted()
    {
        base.OnStarted();
        loginAccessButton?.onClick += OnOpen;
        loginAccessUserView?.onActioned += OnOpen;
        teacherMode.onTeacherModeChanged += OnTeacherModeChanged;

        displayClassCodeButton.Clicked.Subscribe(this, _ => DisplayClassCode());
        changeProfileButton.Clicked.Subscribe(this, _ => OnChangeProfile?.Invoke());
        Leads(closeButton, null);
        Leads(goToClassManagementButton, dialogs.classManagementDialog);
        Leads(goToAccountManagementButton, dialogs.accountManagementDialog);
        Leads(goToTeacherGuideButton, dialogs.teacherGuideDialog);
        Leads(applicationQuitButton, dialogs.applicationQuitDialog);
        Leads(joinNewClassButton, dialogs.joinANewClassDialog);
        Leads(LogoutButton, logoutDialog);
        Leads(settingMenuButton, dialogs.settingsMenuView);
        Leads(accessibilityMenuButton, dialogs.accessibilityMenuView);

        // Remembers the frame as it is at the start, for Refresh to restore. Before this has run,
        // Refresh would set the frame to empty measures.
        if (frame != null)
            fullFrame = (frame.AnchorMin, frame.AnchorMax, frame.Width, frame.Height);
        if (dialogs.settingsMenuView == null)
            settingMenuButton.Owner.Active = false;
    }

    protected override void OnDestroyed()
    {
        loginAccessButton?.onClick -= OnOpen;
        loginAccessUserView?.onActioned -= OnOpen;
        teacherMode.onTeacherModeChanged -= OnTeacherModeChanged;
    }

    public void OnOpen()
    {
        // A menu that is disabled, or whose owner is inactive in the scene, ignores the call, so
        // opening is a request and not a promise.
        if (Enabled && Owner.IsActiveInScene)
            SetVisible(true);
    }

    public void Refresh()
    {
        // Restores the full frame for a teacher or a parent while the teacher mode is on. For a
        // student, or with the mode off, the frame stays as it is.
        if (frame != null && userTypeManager.UserType != UserType.Student && teacherMode.Active)
            (frame.AnchorMin, frame.AnchorMax, frame.Width, frame.Height) = fullFrame;
    }

    public void DisplayWaitingView(bool display) => dialogs.waitingView.SetVisible(display);

    void OnTeacherModeChanged(bool active) => Refresh();

    void Leads(Button button, IView? next) => button.Clicked.Subscribe(this, _ => MakeWayFor(next));

    /// <summary>
    /// With null the menu only hides, which is all that the close button needs. The profile is
    /// handed over before the next view shows, so that it does not appear with the data of an
    /// earlier player.
    /// </summary>
    void MakeWayFor(IView? next)
    {
        SetVisible(false);
        (next as IProfileView)?.Profile = Profile;
        next?.SetVisible(true);
    }

    void DisplayClassCode()
    {
        // Exactly one class needs no choice: the waiting view comes up over the menu, and the
        // listener hides both when the code is there. No classes, null, or two and more lead to
        // the list.
        if (Profile.groups is [var only])
        {
            DisplayWaitingView(true);
            OnDisplayClassCode?.Invoke(only);
        }
        else
            MakeWayFor(dialogs.classesListDialog);
    }
}

/// <summary>Opens a status menu. Nothing in the game uses this class.</summary>
public sealed class LoginAccessButton(Button button) : View
{
    public event Action? onClick;

    protected override void OnStarted()
    {
        base.OnStarted();
        button.Clicked.Subscribe(this, _ => onClick?.Invoke());
    }
}
