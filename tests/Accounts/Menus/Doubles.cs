using Newtonsoft.Json.Linq;
using Vexo.Backend.UserBackend;
using Vexo.LoginAccess;
using Zumlo.Synchronization;

namespace Quillfen.Tallyvale.Tests.Menus;

/// <summary>A session whose every step ends as the test says.</summary>
sealed class ScriptedLogin : ILoginAccessController, ILoginAccessForceLogoutController
{
    static readonly IUserInfo mia = new UserStudentInfo("mia", "Mia");

    public Func<CancellationToken, Task> Answer = static _ => Task.CompletedTask;

    public event LoginAccessUserCallback? OnCurrentUserChanged;

    public List<string> Calls { get; } = [];
    public IUserInfo? CurrentUser { get; set; } = mia;
    public bool LoggedIn => CurrentUser != null;
    public bool LoggingIn => false;
    public bool SessionExpired { get; set; }

    public Task<IUserInfo> RefreshSession(CancellationToken cancellationToken) => Step("refresh", mia, cancellationToken);
    public Task<IUserInfo> Login(CancellationToken cancellationToken) => Step("login", mia, cancellationToken);
    public Task<IUserInfo> Logout(CancellationToken cancellationToken, bool forceLogout = false) => forceLogout ? ForceLogout() : Step("logout", null, cancellationToken);
    public void LoadSession() { }

    public Task<IUserInfo> ForceLogout()
    {
        Answer = static _ => Task.CompletedTask;
        return Step("forced", null, CancellationToken.None);
    }

    async Task<IUserInfo> Step(string name, IUserInfo? userAfterwards, CancellationToken token)
    {
        Calls.Add(name);
        await Answer(token);
        (CurrentUser, SessionExpired) = (userAfterwards, false);
        OnCurrentUserChanged?.Invoke(CurrentUser);
        return mia;
    }
}

/// <summary>Makes synchronizers that all end with the same fault, or with none.</summary>
sealed class ScriptedCloud : IFactory<IProfile, ISynchronizer<IProfile>>
{
    public Exception? Trouble, TroubleAfterwards;

    public ISynchronizer<IProfile> Create(IProfile argument) => new Synchronizer(this, argument);

    sealed class Synchronizer(ScriptedCloud cloud, IProfile profile) : ISynchronizer<IProfile>
    {
        public IProfile Entity => profile;
        public bool IsSynchronizing => false;
        public SynchronizationState State => Fault == null ? SynchronizationState.Synchronized : SynchronizationState.Faulted;
        public SynchronizationException? Fault => cloud.Trouble == null ? null : new(SynchronizationState.None, cloud.Trouble);
        public IAsyncEnumerable<SynchronizationState> StateStream => AsyncEnumerable.Empty<SynchronizationState>();

        public Task<SynchronizationState> Synchronize(SynchronizationState fromState, CancellationToken cancellationToken)
        {
            cloud.Trouble = cloud.TroubleAfterwards;
            return Task.FromResult(State);
        }
    }
}

static class MenuHands
{
    /// <summary>The screens with accounts, over a scripted session. Nothing listens at the addresses.</summary>
    public static Classroom School(ScriptedLogin login, Action<ContainerBuilder>? install = null) => new(
        static settings =>
        {
            settings["teacherWeb"] = JObject.Parse("""{ "enableTeacherGuide": true, "teacherGuide": "https://school.example/guide" }""");
            settings["backend"] = JObject.Parse("""{ "host": "https://school.example" }""");
        },
        install + (builder =>
        {
            builder.RegisterInstance(LoginAccessMode.TeacherStudent);
            builder.RegisterInstance<ILoginAccessController>(login);
        }));

    /// <summary>Clicks one thing after the other, each when the last has had its effect.</summary>
    public static void Press(this Classroom room, params string[] controls)
    {
        foreach (var control in controls)
        {
            room.Game.Click(control);
            room.Game.Run(0.5);
        }
    }

    public static void Escape(this Classroom room)
    {
        room.Game.Strike(Key.Escape);
        room.Game.Run(0.5);
    }

    public static void Code(this Classroom room, string digits)
    {
        room.Game.Type(digits);
        room.Game.Run(0.5);
    }

    public static bool Shows(this Classroom room, string words) => room.Game.Texts().Exists(text => text.Contains(words));
}
