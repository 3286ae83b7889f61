using Vexo.Backend;
using Vexo.Backend.OAuth;
using Vexo.Backend.UserBackend;
using Vexo.Glocalization;
using Vexo.LoginAccess;
using Vexo.Persistence;
using Zumlo.Profiles.Synchronization.State;

namespace Quillfen.Tallyvale.Tests.Menus;

public sealed class LoginRoutingTests : IDisposable, IConnectionChecker, IUserPlaySessionManager
{
    readonly ScriptedLogin plain = new() { CurrentUser = null };
    readonly ScriptedCloud cloud = new();
    readonly Classroom room;
    readonly SyncProfileManager profiles;
    bool isConnected = true;

    string Language => room.Resolve<LocaleManager>().CurrentLocaleUI.CultureName;

    public LoginRoutingTests()
    {
        room = new();
        profiles = new SyncProfileManager(new ProfileManager(20), new ProfileServiceStub([]), new ProfileSynchronizerManager(cloud)) { new Profile("old", "Left behind") };
    }

    public void Dispose() => room.Dispose();

    [Theory]
    [InlineData("TeacherStudent", UserType.Student, "mia", false, "login quit logout")]
    [InlineData("TeacherStudent", UserType.Teacher, "", true, "login logout quit")]
    [InlineData("TeacherStudent", UserType.Parent, "", true, "login logout quit")]
    [InlineData("MyOFFLINEmode", UserType.Student, "old", false, "login logout")]
    public void Login_and_logout_do_what_the_type_of_user_needs(string mode, UserType user, string profile, bool teacherMode, string calls)
    {
        var (login, language) = (Routed(user, mode), profile == "old" ? "fr-FR" : "en-US");
        room.Speak("fr-FR");

        room.Finish(login.Login(CancellationToken.None));
        Assert.Equal((profile, teacherMode, language), (string.Concat(profiles.Select(static one => one.Id)), room.Resolve<TeacherMode>().Active, Language));
        room.Speak("fr-FR");
        room.Finish(login.Logout(CancellationToken.None));

        Assert.Equal(calls, string.Join(' ', plain.Calls));
        Assert.Equal((profile == "old" ? 1 : 0, false, language), (profiles.Count, room.Resolve<TeacherMode>().Active, Language));
    }

    [Fact]
    public void Logging_out_anyway_leaves_neither_the_childrens_language_nor_the_teacher_mode()
    {
        var login = Routed(UserType.Teacher);
        room.Finish(login.Login(CancellationToken.None));
        room.Speak("fr-FR");

        room.Finish(login.ForceLogout());

        Assert.Equal((false, "en-US"), (room.Resolve<TeacherMode>().Active, Language));
    }

    [Theory]
    [InlineData(UserType.Student, false)]
    [InlineData(UserType.Student, true)]
    [InlineData(UserType.Teacher, false)]
    [InlineData(UserType.Teacher, true)]
    public void A_game_that_cannot_be_uploaded_stops_the_logout_unless_the_cloud_has_a_newer_one(UserType user, bool isConflict)
    {
        var login = Routed(user);
        room.Finish(plain.Login(CancellationToken.None));
        profiles.Current = profiles.First();
        cloud.TroubleAfterwards = isConflict ? new ProfileStateSynchronizationException(profiles.First(), "playing") : new BackendNetworkException("away");

        var failure = Record.Exception(() => room.Finish(login.Logout(CancellationToken.None)));

        Assert.Equal((!isConflict, !isConflict, !isConflict), (failure is LoginAccessException, login.LoggedIn, profiles.Count == 1));
    }

    [Fact]
    public void Without_a_connection_no_sign_in_begins()
    {
        isConnected = false;

        var failure = Assert.Throws<LoginAccessException>(() => room.Finish(Routed(UserType.Student).Login(CancellationToken.None)));

        Assert.Equal("Ping to the school failed: No internet connection", failure.Message);
        Assert.Empty(plain.Calls);
    }

    [Fact]
    public void After_a_failed_first_synchronisation_the_student_reads_why_and_is_then_signed_out()
    {
        cloud.TroubleAfterwards = new BackendNetworkException("away");
        var signIn = Routed(UserType.Student).LoginWithUserDialog(room.Resolve<IUserDialogManager>(), token: CancellationToken.None);
        room.Game.Run(1);
        Assert.True(room.Shows("There is no internet connection") && !room.Shows("One moment"));
        Assert.Equal(["login"], plain.Calls);

        room.Press("OK");

        Assert.Throws<LoginAccessException>(() => room.Finish(signIn));
        Assert.False(plain.LoggedIn);
    }

    [Fact]
    public void A_cancelled_sign_in_ends_without_an_error()
    {
        plain.Answer = static token => After.Seconds(2, token);
        var signIn = plain.LoginWithUserDialog(room.Resolve<IUserDialogManager>(), token: CancellationToken.None);
        room.Game.Run(0.5);

        room.Press("Cancel");
        room.Game.Run(2);

        Assert.Equal("The user cancelled the login", Assert.Throws<OperationCanceledException>(() => room.Finish(signIn)).Message);
        Assert.False(plain.LoggedIn);
        Assert.Null(room.Game.World.Modals.Top);
    }

    [Theory]
    [InlineData(10, 400, "")]
    [InlineData(10.5, 400, "refresh forced")]
    [InlineData(10.5, 503, "refresh")]
    [InlineData(10.5, 0, "refresh")]
    public void After_an_absence_only_a_refusal_logs_out(double seconds, int status, string calls)
    {
        var login = new ScriptedLogin { SessionExpired = true };
        login.Answer = async token =>
        {
            await After.Seconds(0.5f, token);
            throw new LoginAccessException("failed", new OAuthException("no") { Status = status });
        };
        using var check = new LoginRefreshController(new(() => login), room.Resolve<Lazy<SpinnerView>>(), new(), room.Game.World);

        check.OnApplicationResume(TimeSpan.FromSeconds(seconds));
        check.OnApplicationResume(TimeSpan.FromSeconds(seconds));
        room.Game.Run(0.2);
        Assert.Equal(calls != "", room.Game.World.Modals.Top != null);
        room.Game.Run(1.5);

        Assert.Equal(calls, string.Join(' ', login.Calls));
        Assert.Null(room.Game.World.Modals.Top);
    }

    [Fact]
    public void After_an_absence_a_silent_service_keeps_nobody_from_playing_on_for_long()
    {
        var login = new ScriptedLogin { SessionExpired = true, Answer = static token => After.Seconds(20, token) };
        using var check = new LoginRefreshController(new(() => login), room.Resolve<Lazy<SpinnerView>>(), new(), room.Game.World);

        check.OnApplicationResume(TimeSpan.FromSeconds(11));
        room.Game.Run(2.5);
        Assert.NotNull(room.Game.World.Modals.Top);
        room.Game.Run(1);
        Assert.Null(room.Game.World.Modals.Top);

        room.Game.Run(17);
        Assert.False(login.SessionExpired);
    }

    [Theory]
    [InlineData("{ not json")]
    [InlineData("{}")]
    public void A_damaged_session_is_removed(string saved)
    {
        var storage = room.Resolve<IFullDataStorage>();
        storage.SetString(LoginAccessController.SaveKey, saved);
        room.Game.ExpectFault("Deserialization issue workaround");

        room.Resolve<ILoginAccessController>().LoadSession();

        Assert.False(storage.HasKey(LoginAccessController.SaveKey));
    }

    [Fact]
    public void Sessions_are_equal_by_what_they_grant()
    {
        var comparer = new LoginAccessSaveEqualityComparer();

        Assert.Single(new[] { Session("a b", "one"), Session("a b", "other") }.ToHashSet(comparer));
        Assert.False(comparer.Equals(Session("a b", "one"), Session("b a", "one")));

        static LoginAccessController.State Session(string scope, string idToken) =>
            new() { token = new("access", 60, "refresh", scope, "Bearer") { id_token = idToken }, userInfo = new UserStudentInfo("mia", "Mia") };
    }

    LoginAccessControllerMultiplexer Routed(UserType user, string mode = "TeacherStudent")
    {
        var (types, teacherMode, locales, storages) = (room.Resolve<IUserTypeManager>(), room.Resolve<TeacherMode>(), room.Resolve<LocaleManager>(), room.Resolve<DataStorageManager>());
        types.UserType = user;
        return new(room.Resolve<IFullDataStorage>(), new(mode), types, this,
            new(profiles, this, plain, teacherMode, locales, storages), new(plain, profiles, teacherMode, this, locales, storages), plain, profiles, this, teacherMode, locales);
    }

    string IConnectionChecker.Endpoint => "the school";
    Task<bool> IConnectionChecker.Ping(CancellationToken cancellationToken) => Task.FromResult(isConnected);
    Task IUserPlaySessionManager.Start() => Task.CompletedTask;

    Task IUserPlaySessionManager.Quit()
    {
        plain.Calls.Add("quit");
        return Task.CompletedTask;
    }
}
