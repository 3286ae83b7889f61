using Zumlo.Synchronization;

namespace Quillfen.AccountServices;

/// <summary>Gives a user line the controller for the edition's kind of login; without accounts, none.</summary>
public sealed class LoginAccessUserViewControllerInstaller(IComponentContext scope, LoginAccessUserView line, LoginAccessSimpleDialogView confirmation, LoginAccessStatusMenuView menu) : Component
{
    /// <summary>For one line of a scene in which nobody else does it: a refresh token can be spent only once.</summary>
    public bool checksSession;

    protected override void OnCreated()
    {
        var loginAccessMode = scope.Resolve<LoginAccessMode>();
        if (loginAccessMode.IsOffline)
            return;
        var (login, dialogs, teacherAccess) = (scope.Resolve<ILoginAccessController>(), scope.Resolve<IUserDialogManager>(), scope.Resolve<TeacherModeViewController>());
        var controller = loginAccessMode.Equals(LoginAccessMode.TeacherStudent)
            ? new LoginAccessSynchronizedUserViewController(login, line, scope.Resolve<ISynchronizerManager<IProfile>>(), confirmation, dialogs, teacherAccess, menu)
            : new LoginAccessUserViewController(login, line, confirmation, dialogs, teacherAccess, menu);
        Owner.Add(controller);
        if (checksSession)
            controller.Run(controller.CheckSession);
    }
}
