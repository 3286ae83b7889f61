namespace Quillfen.AccountServices;

/// <summary>Carries out the two entries of a status menu that ask for no confirmation.</summary>
public sealed class LoginAccessStatusMenuController(
    LoginAccessStatusMenuView loginAccessStatusMenuView, ClassCodeDialogController classCodeDialogController, IProfileSessionManager profileSession) : Component
{
    protected override void OnStarted()
    {
        loginAccessStatusMenuView.OnChangeProfile += ChangeProfile;
        loginAccessStatusMenuView.OnDisplayClassCode += DisplayClassCode;
    }

    protected override void OnDestroyed()
    {
        loginAccessStatusMenuView.OnChangeProfile -= ChangeProfile;
        loginAccessStatusMenuView.OnDisplayClassCode -= DisplayClassCode;
    }

    void ChangeProfile() => profileSession.GetCurrent()?.Quit().Forget("the change of the player");

    void DisplayClassCode(ProfileViewData.Group group) => this.Run(async token =>
    {
        await After.Seconds(ClassCodeDialogController.Pause, token);
        await classCodeDialogController.DisplayClassCode(group, loginAccessStatusMenuView);
        loginAccessStatusMenuView.SetVisible(false);
        loginAccessStatusMenuView.DisplayWaitingView(false);
    });
}

/// <summary>A child gets the small menu; the teacher mode brings the longer ones. A parent needs none of them, and goes straight back to the main menu.</summary>
public sealed class LoginAccessStatusMenuSelector(
    LoginAccessStatusMenuView bigStatusMenu, LoginAccessStatusMenuView mediumStatusMenu, LoginAccessStatusMenuView smallStatusMenu,
    TeacherMode teacherMode, IUserTypeManager userTypeManager, IProfileSessionManager profileSession) : Component
{
    readonly LoginAccessStatusMenuView[] menus = [bigStatusMenu, mediumStatusMenu, smallStatusMenu];

    LoginAccessStatusMenuView? Menu => userTypeManager.UserType switch
    {
        _ when !teacherMode.Active => smallStatusMenu,
        UserType.Teacher => bigStatusMenu,
        UserType.Student => mediumStatusMenu,
        _ => null,
    };

    protected override void OnStarted() => teacherMode.onTeacherModeChanged += ExchangeOpenMenu;
    protected override void OnDestroyed() => teacherMode.onTeacherModeChanged -= ExchangeOpenMenu;

    public void DisplayStatusMenu()
    {
        if (Menu is { } menu)
            menu.OnOpen();
        else
            profileSession.GetCurrent()?.Quit().Forget("the way out of a child's game");
    }

    /// <summary>The switch of the teacher mode lies in the menus themselves.</summary>
    void ExchangeOpenMenu(bool active)
    {
        if (Menu is not { } next || menus.FirstOrDefault(static menu => menu.Visible) is not { } open)
            return;
        open.SetVisible(false);
        next.OnOpen();
    }
}
