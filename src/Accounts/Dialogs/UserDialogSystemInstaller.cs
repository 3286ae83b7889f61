namespace Quillfen.AccountServices;

/// <summary>Gives a scene its dialog manager. The binding ends with the scene, or earlier by <see cref="Uninstall"/>.</summary>
public class UserDialogSystemInstaller(UserDialogManager manager) : Module
{
    protected override void Load(ContainerBuilder builder) => builder.RegisterInstance(manager).AsSelf().As<IUserDialogManager>();

    /// <summary>A container cannot forget a binding, so its manager is shut: what is asked from now on is withdrawn at once.</summary>
    public static void Uninstall(IComponentContext container) => container.ResolveOptional<IUserDialogManager>()?.Dispose();
}

/// <summary>The same with a manager of its own, for a scene that has <see cref="UserDialogs.Root"/> among its objects.</summary>
public sealed class UserDialogSystemMonoInstaller(UserDialogManager? userDialogManager = null) : UserDialogSystemInstaller(userDialogManager ?? new());

public static class UserDialogs
{
    public static SceneObject Root(IComponentContext scope)
    {
        var manager = scope.Resolve<UserDialogManager>();
        return new("User Dialogs")
        {
            manager,
            new SceneObject("Choices") { new UserChoiceDialogProvider(manager, UserChoiceDialog.Template) },
            new MissedPageNotice(manager, scope.Resolve<BackendSettings>().oauthSettings),
        };
    }
}
