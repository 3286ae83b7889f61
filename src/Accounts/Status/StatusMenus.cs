using static Quillfen.Tallyvale.ButtonColour;

namespace Quillfen.AccountServices;

/// <summary>The look of a scene's status menus: which entries each has, and what opens it.</summary>
public sealed class StatusMenus(IComponentContext scope)
{
    [Flags]
    enum Menus { None = 0, Small = 1, Medium = 2, Big = 4, Main = 8, InGame = Small | Medium | Big, All = InGame | Main }

    /// <summary>Below the map's button and before the places, but just behind the board of the basket, whose counters come to this corner.</summary>
    static readonly Vector3 buttonInPlay = new(-0.78f, -2.15f, -9.4f);

    /// <summary>Clear of the title, and behind the shade of the menu's windows, whose clicks it must not take.</summary>
    static readonly Vector3 buttonInMenu = new(-0.78f, -0.78f, -6);

    readonly TeacherMode teacherMode = scope.Resolve<TeacherMode>();
    readonly IUserTypeManager userTypes = scope.Resolve<IUserTypeManager>();
    readonly LoginAccessMode mode = scope.Resolve<LoginAccessMode>();

    public StatusDialogs Dialogs { get; } = new(scope);

    bool HasAccounts => !mode.IsOffline;

    /// <summary>The button at the upper right corner, and all that it opens.</summary>
    public SceneObject InGame(bool isGamesMenu)
    {
        var place = isGamesMenu ? buttonInMenu : buttonInPlay;
        var (big, medium, small) = (Menu(Menus.Big), Menu(Menus.Medium), Menu(Menus.Small));
        var selector = new LoginAccessStatusMenuSelector(big, medium, small, teacherMode, userTypes, scope.Resolve<IProfileSessionManager>());
        var light = new LoginAccessStatusView();
        var button = PictureButton(new(selector.DisplayStatusMenu), "family/status/status-button").Spoken("Quillfen.Spoken.Menu")
            .Holding(light.Build().Sized(0.6f, 0.6f).At(0.42f, -0.46f).With(new Mirror(LineOf(small).Status, light)).OnlyWithAccount(scope));
        return new("Status")
        {
            selector,
            FullScreen(button.Named("Status Button").Pin(1, 1, new(place.X, place.Y))).AtDepth(place.Z),
            big.Owner, medium.Owner, small.Owner, Dialogs.Root,
        };
    }

    /// <summary>The menu of the main menu, where nobody plays, and the user line that opens it.</summary>
    public (SceneObject Line, SceneObject Root) InMainMenu()
    {
        var menu = Menu(Menus.Main);
        var line = menu.loginAccessUserView = new();
        return (line.Build(GrownUp(), opensMenu: true).With(new LineMirror(LineOf(menu), line)).OnlyWithAccount(scope), new("Status") { menu.Owner, Dialogs.Root });
    }

    LoginAccessStatusMenuView Menu(Menus kind)
    {
        var menu = new LoginAccessStatusMenuView(userTypes, teacherMode, Dialogs);
        var columns = HasAccounts && kind != Menus.Small ? 2 : 1;
        var entries = Grid(columns,
            Entry(Menus.Medium | Menus.Big, menu.displayClassCodeButton, "StatusMenu.ClassCodeButton", "ticket", Gold).OnlyWithAccount(scope)
                .With(scope.ResolveOptional<IProfile>() is { } profile ? [new OnlineProfileModeComponent(profile)] : []),
            Entry(Menus.InGame, menu.changeProfileButton, "StatusMenu.ChangeProfileButton", "swap", Green),
            Entry(Menus.Big | Menus.Main, menu.goToClassManagementButton, "StatusMenu.ClassManagementButton", "slate", ButtonColour.Teal).OnlyWithAccount(scope),
            Entry(Menus.Big | Menus.Main, menu.goToAccountManagementButton, "StatusMenu.AccountManagementButton", "card", ButtonColour.Teal).OnlyWithAccount(scope),
            Entry(Menus.Big | Menus.Main, menu.goToTeacherGuideButton, "StatusMenu.TeacherGuideButton", "book", ButtonColour.Teal).OnlyWithAccount(scope)
                .With(new TeacherGuideModeComponent(scope.ResolveOptional<TeacherWeb.Settings>())),
            Entry(Menus.None, menu.joinNewClassButton, "StatusMenu.JoinNewClassButton", "join", Green).OnlyWithAccount(scope), // until a yes there does something
            Entry(Menus.All & ~Menus.Small, menu.settingMenuButton, "StatusMenu.SettingsButton", "gear", Plum),
            Entry(Menus.All, menu.accessibilityMenuButton, "StatusMenu.AccessibilityButton", "access", Plum).OnlyWithReader(scope),
            Entry(Menus.All, menu.LogoutButton, "Login.LogOut", "exit", Red).OnlyWithAccount(scope),
            Entry(Menus.All, menu.applicationQuitButton, "StatusMenu.ApplicationQuitButton", "power", Red)
        ).Gap(0.2f, 0.18f).Margin(new(0, 0.15f, 0, 0));

        var (line, face, name) = (new LoginAccessUserView(), new Image(null), new Label { Wraps = true });
        var (avatarView, nameView) = (new ProfileAvatarView(face), new ProfileNameView(name));
        var (player, isStudent) = (Picture(face).With(avatarView), HasAccounts && userTypes.UserType == UserType.Student);
        var head = Stack(line.Build(isStudent ? player : GrownUp()).OnlyWithAccount(scope));
        if (!HasAccounts) // the band names the child who plays
            head.Add(Player());

        var frame = Dialog("", columns == 2 ? 10.1f : 5.9f, head.Pin(0.5f, 1, new(-0.1f, -0.4f)).Sized(columns == 2 ? 5.6f : 3.7f, 0.84f), entries);
        if (HasAccounts && !isStudent && kind != Menus.Main) // the band names the grown-up: whose game it is hangs below
            frame.Holding(Player().Sized(3.7f, 0.84f).Pin(0.5f, 0));
        if (kind != Menus.Main) // there it has a place of its own
            frame.Holding(new TeacherModeToggle(scope.Resolve<TeacherModeViewController>(), teacherMode, scope.Resolve<IAnalytics>()).Build().Pin(0, 1, new(0.14f, -0.3f)));
        menu.frame = frame.Get<Rect>();
        Sheet.Around(menu, frame, menu.closeButton).Named($"{kind} Status Menu")
            .With(new LoginAccessStatusMenuController(menu, Dialogs.classCodeDialogController, scope.Resolve<IProfileSessionManager>()))
            .With(new LoginAccessUserViewControllerInstaller(scope, line, Dialogs.logoutConfirmation, menu) { checksSession = kind == Menus.Small })
            .With(kind == Menus.Main ? [] : [new ProfileViewRefresherInstaller(scope, menu, avatarView, nameView)]);
        return menu;

        SceneObject Player() => LoginAccessUserView.Plate(player, Text(name, 0.34f).With(nameView)).Named("Player");

        SceneObject Entry(Menus menus, Button button, string key, string icon, ButtonColour colour)
        {
            var entry = Widgets.Entry(button, new LocalizedText("Quillfen." + key), icon, colour);
            entry.Active = menus.HasFlag(kind);
            return entry;
        }
    }

    static SceneObject GrownUp() => Picture(Art + "avatar-hedgehog");

    static LoginAccessUserView LineOf(LoginAccessStatusMenuView menu) => menu.Owner.GetBelow<LoginAccessUserView>(includeInactive: true)!;

    /// <summary>Shows outside the menu what its light shows.</summary>
    sealed class Mirror(LoginAccessStatusView original, LoginAccessStatusView light) : Component
    {
        protected override void OnFrame()
        {
            if (light.State != original.State)
                light.State = original.State;
        }
    }

    /// <summary>The same for the whole line.</summary>
    sealed class LineMirror(LoginAccessUserView original, LoginAccessUserView line) : Component
    {
        protected override void OnCreated() => Owner.Add(new Mirror(original.Status, line.Status));
        protected override void OnFrame() => (line.UserName, line.ExplanationEnabled) = (original.UserName, original.ExplanationEnabled);
    }
}
