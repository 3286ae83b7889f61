using Quillfen.SceneFieldUtility;

namespace Quillfen.AccountServices;

/// <summary>One way of signing in. Two modes of the same name are the same mode.</summary>
public sealed class LoginAccessMode(string name) : IEquatable<LoginAccessMode>
{
    public SceneField defaultStartScene = new(AccountScenes.Login);

    /// <summary>Binds the flow of that scene.</summary>
    public LoginAccessFlowController? defaultStartSceneController;

    /// <summary>The list of profiles that goes with this mode.</summary>
    public ProfileManagerScriptableInstaller defaultProfileManagerInstaller = new ProfileOnlineManagerInstaller();

    /// <summary>Nobody signs in, and no server is asked.</summary>
    public static LoginAccessMode Offline => new(nameof(Offline))
    {
        defaultStartScene = new(AccountScenes.MainMenu),
        defaultProfileManagerInstaller = new ProfileOfflineManagerInstaller(),
    };

    /// <summary>Only grown-ups sign in.</summary>
    public static LoginAccessMode Teacher => new(nameof(Teacher)) { defaultStartSceneController = new LoginAccessTeacherFlowControllerInstaller() };

    public static LoginAccessMode TeacherStudent => new(nameof(TeacherStudent)) { defaultStartSceneController = new LoginAccessTeacherStudentFlowControllerInstaller() };

    public static IEnumerable<LoginAccessMode> All => [Offline, Teacher, TeacherStudent];

    public string Name => name;
    public bool IsOffline => name.Equals(nameof(Offline), StringComparison.OrdinalIgnoreCase);

    public static LoginAccessMode? Named(string name) => All.FirstOrDefault(new LoginAccessMode(name).Equals);

    public bool Equals(LoginAccessMode? other) => name.Equals(other?.Name, StringComparison.OrdinalIgnoreCase);
    public override bool Equals(object? obj) => Equals(obj as LoginAccessMode);
    public override int GetHashCode() => name.GetHashCode(StringComparison.OrdinalIgnoreCase);
    public override string ToString() => name;
}
