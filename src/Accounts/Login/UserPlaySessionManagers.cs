namespace Quillfen.AccountServices;

/// <summary>Where a user goes after the login, and after the logout.</summary>
public interface IUserPlaySessionManager
{
    Task Start();
    Task Quit();
}

public sealed class UserPlaySessionManager(UserTypeManager userTypeManager, UserStudentPlaySessionManager studentSessionManager, UserTeacherPlaySessionManager teacherSessionManager)
    : Multiplexer<IUserPlaySessionManager>, IUserPlaySessionManager
{
    protected override IUserPlaySessionManager Select() => userTypeManager.UserType switch
    {
        UserType.Student => studentSessionManager,
        UserType.Teacher or UserType.Parent => teacherSessionManager,
        var other => throw new ArgumentOutOfRangeException(nameof(UserType), other, "No such type of user."),
    };

    public Task Start() => Delegate.Start();
    public Task Quit() => Delegate.Quit();
}

/// <summary>A student goes straight into the game.</summary>
public sealed class UserStudentPlaySessionManager(IProfileManager profileManager, IProfileSessionManager profileSessionManager, ITransitioner transitioner) : IUserPlaySessionManager
{
    public async Task Start() => await profileSessionManager.Start(profileManager.Current ?? throw new InvalidOperationException("There is no profile to play."));
    public Task Quit() => transitioner.LoadScene(AccountScenes.Login);
}

/// <summary>A teacher or parent first chooses who plays.</summary>
public class UserTeacherPlaySessionManager(ITransitioner transitioner) : IUserPlaySessionManager
{
    public Task Start() => transitioner.LoadScene(AccountScenes.MainMenu);
    public Task Quit() => transitioner.LoadScene(AccountScenes.Login);
}

/// <summary>Without accounts everybody goes the teacher's way.</summary>
public sealed class UserOfflinePlaySessionManager(ITransitioner transitioner) : UserTeacherPlaySessionManager(transitioner);

public abstract class UserPlaySessionScriptableInstaller : StandaloneScriptableInstaller<IUserPlaySessionManager>;

public sealed class UserOnlinePlaySessionManagerInstaller : UserPlaySessionScriptableInstaller
{
    protected override void InstallBindings(ContainerBuilder builder)
    {
        builder.RegisterType<UserStudentPlaySessionManager>().SingleInstance();
        builder.RegisterType<UserTeacherPlaySessionManager>().SingleInstance();
        builder.Single<UserPlaySessionManager>();
    }
}

public sealed class UserOfflinePlaySessionManagerInstaller : UserPlaySessionScriptableInstaller
{
    protected override void InstallBindings(ContainerBuilder builder) => builder.Single<UserOfflinePlaySessionManager>();
}
