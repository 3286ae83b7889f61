using Quillfen.AccountServices.Accessibility;

namespace Quillfen.AccountServices;

/// <summary>Where the entries of a scene's status menus lead.</summary>
public sealed class StatusDialogs
{
    const string Keys = "Quillfen.StatusMenu.";

    public readonly LoginAccessSimpleDialogView
        classManagementDialog = new(Keys + "ClassManagementDialogMessage"),
        accountManagementDialog = new(Keys + "AccountManagementDialogMessage"),
        teacherGuideDialog = new(Keys + "TeacherGuideDialogMessage"),
        applicationQuitDialog = new(Keys + "ApplicationQuitDialogMessage"),
        joinANewClassDialog = new(Keys + "JoinNewClassDialogMessage"),
        logoutConfirmation = new(Keys + "LogoutDialogMessage");

    public readonly SpinnerView waitingView = new();
    public readonly ClassCodeDialogController classCodeDialogController;
    public readonly ClassesListView classesListDialog;
    public readonly View accessibilityMenuView;
    public readonly ISettingsMenuView? settingsMenuView;

    public SceneObject Root { get; }

    public StatusDialogs(IComponentContext scope)
    {
        var (analytics, backend, settings) = (scope.Resolve<IAnalytics>(), scope.Resolve<BackendSettings>(), new SettingsMenuView());
        classCodeDialogController = new(analytics, new(), scope.Resolve<IGroupService>());
        classesListDialog = new(classCodeDialogController, waitingView);
        (accessibilityMenuView, settingsMenuView) = (AccessibilitySettingMenuView.Build(scope), settings);
        Root = new("Status Dialogs")
        {
            settings.Build(scope, accessibilityMenuView),
            accessibilityMenuView.Owner,
            applicationQuitDialog.Build(Keys + "ApplicationQuitButton", "power", ButtonColour.Red)
                .With(new ApplicationQuitDialogController(applicationQuitDialog, analytics)),
            new SceneObject("Account")
            {
                classManagementDialog.Build(Keys + "ClassManagementButton", "slate", ButtonColour.Teal)
                    .With(new GoToClassManagementLoginAccessDialogController(classManagementDialog, backend, analytics)),
                accountManagementDialog.Build(Keys + "AccountManagementButton", "card", ButtonColour.Teal)
                    .With(new GoToAccountManagementLoginAccessDialogController(accountManagementDialog, backend, analytics)),
                teacherGuideDialog.Build(Keys + "TeacherGuideButton", "book", ButtonColour.Teal)
                    .With(new GoToTeacherGuideLoginAccessDialogController(teacherGuideDialog, scope.ResolveOptional<TeacherWeb.Settings>() ?? new(), analytics)),
                joinANewClassDialog.Build(Keys + "JoinNewClassButton", "join", ButtonColour.Green)
                    .With(new JoinNewClassLoginAccessDialogController(joinANewClassDialog)),
                logoutConfirmation.Build("Quillfen.Login.LogOut", "exit", ButtonColour.Red),
                classesListDialog.Build(),
                classCodeDialogController.Screen.Build().With(classCodeDialogController),
                Waiting(waitingView),
            }.OnlyWithAccount(scope),
        };
    }
}
