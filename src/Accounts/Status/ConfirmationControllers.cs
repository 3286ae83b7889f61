/*
 * Turns the answers given in a confirmation dialog into deeds. The base class listens to a dialog
 * from its start to its destruction, and a subclass supplies what a yes does, such as quitting or
 * opening a page of the web. The dialog is shown by Ask, or by whoever else makes it visible, as
 * the status menu does. The logout controller stands outside that base: the showing of the dialog
 * sets it off, not an answer.
 */
namespace Quillfen.AccountServices;

/// <summary>Does what its dialog has asked about. The dialog stays.</summary>
public abstract class ConfirmationController(LoginAccessSimpleDialogView simpleDialogView) : Component
{
    protected override void OnStarted()
    {
        simpleDialogView.OnValidate += OnValidated;
        simpleDialogView.OnHesitate += OnHesitated;
    }

    /// <summary>
    /// The events of the dialog hold on to this controller, and would go on calling it after its
    /// end if the handlers were not taken back. A subclass that overrides this or OnStarted has to
    /// call the base.
    /// </summary>
    protected override void OnDestroyed()
    {
        simpleDialogView.OnValidate -= OnValidated;
        simpleDialogView.OnHesitate -= OnHesitated;
    }

    public void Ask() => simpleDialogView.SetVisible(true);

    protected abstract void OnValidated();
    /// <summary>
    /// Does nothing unless overridden, since the third button shows only in a dialog that was built
    /// with mayHesitate.
    /// </summary>
    protected virtual void OnHesitated() { }
}

public sealed class ApplicationQuitDialogController(LoginAccessSimpleDialogView simpleDialogView, IAnalytics analytics) : ConfirmationController(simpleDialogView)
{
    protected override void OnValidated()
    {
        // Logged before the quit, as nothing that comes after it can count on being run.
        analytics.LogEvent("Quit Application");
        World.Application.Quit();
    }
}

public abstract class GoToPageDialogController(LoginAccessSimpleDialogView simpleDialogView, IAnalytics analytics, string eventName, string address) : ConfirmationController(simpleDialogView)
{
    protected override void OnValidated()
    {
        analytics.LogEvent(eventName);
        World.Application.OpenPage(address);
    }
}

/// <summary>
/// The address is put together once, at construction, so a host changed later does not reach it.
/// The path brings its own slash: a host that ends in one would give two in a row.
/// </summary>
public sealed class GoToAccountManagementLoginAccessDialogController(LoginAccessSimpleDialogView simpleDialogView, BackendSettings backendSettings, IAnalytics analytics)
    : GoToPageDialogController(simpleDialogView, analytics, "Open Account Management", backendSettings.host + "/users/edit");

public sealed class GoToClassManagementLoginAccessDialogController(LoginAccessSimpleDialogView simpleDialogView, BackendSettings backendSettings, IAnalytics analytics)
    : GoToPageDialogController(simpleDialogView, analytics, "Open Class Management", backendSettings.host + "/classes");

public sealed class GoToTeacherGuideLoginAccessDialogController(LoginAccessSimpleDialogView simpleDialogView, TeacherWeb.Settings settings, IAnalytics analytics)
    : GoToPageDialogController(simpleDialogView, analytics, "Open Teacher Guide", settings.teacherGuide);

/// <summary>The backend has no way yet to add a child to a second class.</summary>
public sealed class JoinNewClassLoginAccessDialogController(LoginAccessSimpleDialogView simpleDialogView) : ConfirmationController(simpleDialogView)
{
    protected override void OnValidated() => Log.Error(nameof(OnValidated));
}

/// <summary>Nor one to move a child. Nothing in the game uses this class.</summary>
public sealed class ChangeClassLoginAccessDialogController(LoginAccessSimpleDialogView simpleDialogView) : ConfirmationController(simpleDialogView)
{
    protected override void OnValidated() => Log.Error(nameof(OnValidated));
    protected override void OnHesitated() => Log.Error(nameof(OnHesitated));
}

/// <summary>Makes a logout of its dialog whenever that is shown. It asks for no teacher code. Nothing in the game uses this class.</summary>
public sealed class LogoutLoginAccessDialogController(LoginAccessSimpleDialogView simpleDialogView, ILoginAccessController loginAccessController, IUserDialogManager userDialog) : Component
{
    protected override void OnStarted() => simpleDialogView.OnVisibleChange += OnVisibleChange;
    protected override void OnDestroyed() => simpleDialogView.OnVisibleChange -= OnVisibleChange;

    void OnVisibleChange(IView view)
    {
        // Hiding the dialog must not begin a logout, so only a change that leaves it visible
        // counts.
        if (view.Visible)
            this.Run(token => loginAccessController.LogoutWithUserDialog(simpleDialogView, userDialog, allowedRetries: 1, allowForceQuit: true, token));
    }
}
