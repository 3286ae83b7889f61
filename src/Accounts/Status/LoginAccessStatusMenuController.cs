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

/// <summary>A child gets the small menu; the teacher mode brings the longer ones.</summary>
public sealed class LoginAccessStatusMenuSelector(
    LoginAccessStatusMenuView bigStatusMenu, LoginAccessStatusMenuView mediumStatusMenu, LoginAccessStatusMenuView smallStatusMenu,
    TeacherMode teacherMode, IUserTypeManager userTypeManager) : Component
{
    public void DisplayStatusMenu() => (userTypeManager.UserType switch
    {
        _ when !teacherMode.Active => smallStatusMenu,
        UserType.Teacher => bigStatusMenu,
        UserType.Student => mediumStatusMenu,
        _ => null,
    })?.OnOpen();
}
