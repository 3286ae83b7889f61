using Quillfen.Tallyvale.Tests.Service;
using Vexo.Backend;
using Vexo.Backend.Authenticator;
using Vexo.Backend.OAuth;
using Vexo.Backend.UserBackend;
using Vexo.Backend.UserBackend.Stubs;
using Vexo.Diagnostics;
using Vexo.LoginAccess;
using Vexo.Persistence;

namespace Quillfen.Tallyvale.Tests;

public sealed class LoginTests : SignInRig
{
    FileBaseDataStorage storage;
    LoginAccessController login;

    public LoginTests() => login = new(manager, Students, storage = AppFile());

    IUserService<IUserInfo> Students => new AnyUser<UserStudentInfo>(new UserStudentService(service.Address, new JsonSerializor()));
    IUserService<IUserInfo> Teachers => new AnyUser<UserTeacherInfo>(new UserTeacherService(service.Address, new JsonSerializor()));
    GroupService Groups => new(service.Address, new JsonSerializor()) { Authenticator = new OAuthenticator(manager) };
    string AllFiles => string.Concat(Directory.GetFiles(game.World.Application.DataFolder, "*", SearchOption.AllDirectories).Select(File.ReadAllText));

    [Theory]
    [InlineData("zoe", "Zoë")]
    [InlineData("teacher", "Tilda Fern")]
    public void A_session_outlives_a_restart_is_renewed_when_it_expires_and_leaves_no_trace_after_the_logout(string person, string name)
    {
        var isTeacher = person == "teacher";
        login = new(manager, isTeacher ? Teachers : Students, storage);
        var user = As(person, login.Login(Never));
        Assert.Equal(name, user.UserName);

        Restart(isTeacher ? Teachers : Students);
        Assert.Equal(user, game.Await(login.CheckOrRefreshSession(Never)));
        Assert.Single(service.RequestsTo(OAuthServer.TokenPath));

        List<IUserInfo?> changes = [];
        login.OnCurrentUserChanged += changes.Add;
        game.WallClock.Advance(TimeSpan.FromHours(2));
        Assert.True(login.SessionExpired);
        game.Await(login.CheckOrRefreshSession(Never));
        Assert.True(login.LoggedInAndSessionValid());
        storage.Save();
        Assert.NotEmpty(service.SecretsIn(AllFiles));

        Assert.Equal(user, game.Await(login.Logout(Never)));
        Assert.Equal([user, null], changes);
        Assert.Empty(service.SecretsIn(AllFiles));
        Assert.Equal(service.OAuth.LogoutEndpoint, game.OpenedPages[^1]);
        Fails<LoginAccessException>(login.Logout(Never));
        Fails<LoginException>(login.CheckOrRefreshSession(Never));
    }

    [Fact]
    public void One_login_runs_at_a_time_and_a_cancelled_one_makes_way_at_once()
    {
        using var cancellation = new CancellationTokenSource();
        var first = login.Login(cancellation.Token);
        Assert.Equal("An Authentication Attempt is already running !", Fails<LoginAccessException>(login.Login(Never)).Message);

        cancellation.Cancel();
        var second = login.Login(Never);
        Fails<OperationCanceledException>(first);

        Assert.True(login.LoggingIn);
        Assert.Equal("mia", As("mia", second).Id);
        Assert.False(login.LoggingIn);
    }

    [Theory]
    [InlineData("401")]
    [InlineData("429")]
    [InlineData("500")]
    [InlineData("silence")]
    [InlineData("cut")]
    [InlineData("garbage")]
    [InlineData("200")]
    public void Trouble_at_the_backend_signs_nobody_in_and_nobody_out(string trouble)
    {
        var silence = TroubleOnce("/api", trouble);
        var attempt = login.Login(Never);
        game.Await(OAuthServer.Pick(game.OpenedPages[^1], "mia"));
        Fails<LoginAccessException>(attempt, silence);
        Assert.False(login.LoggedIn || login.LoggingIn || storage.HasKey(LoginAccessController.SaveKey));

        As("mia", login.Login(Never));
        silence = TroubleOnce("/api", trouble);
        Fails<LoginAccessException>(login.RefreshSession(Never), silence);
        var renewed = manager.CurrentToken!.RefreshToken;

        Restart(Students);
        Assert.Equal(("mia", renewed), (login.CurrentUser!.Id, manager.CurrentToken.RefreshToken));
    }

    [Theory]
    [InlineData(OAuthServer.TokenPath)]
    [InlineData("/api")]
    public void A_renewal_that_ends_after_the_logout_signs_nobody_in_again(string slowPath)
    {
        As("mia", login.Login(Never));
        var release = new TaskCompletionSource();
        var slow = service.Troubles.Add(slowPath, Trouble.HeldUntil(release.Task));
        var renewal = login.RefreshSession(Never);
        game.WaitFor(() => slow.Hits > 0);

        game.Await(login.Logout(Never));
        release.SetResult();

        Fails<LoginAccessException>(renewal);
        Assert.False(login.LoggedIn || storage.HasKey(LoginAccessController.SaveKey));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_late_renewal_of_a_child_who_has_left_is_not_the_next_childs_sign_in(bool isRefused)
    {
        As("mia", login.Login(Never));
        var release = new TaskCompletionSource();
        var slow = service.Troubles.Add(OAuthServer.TokenPath, Trouble.HeldUntil(release.Task), times: 1);
        var renewal = login.RefreshSession(Never);
        game.WaitFor(() => slow.Hits > 0);
        game.Await(login.Logout(Never));
        if (isRefused)
            service.OAuth.RevokeAll("mia");

        var next = login.Login(Never);
        release.SetResult();
        Fails<LoginAccessException>(renewal);

        Assert.Equal("noah", As("noah", next).Id);
        Assert.Equal(2, service.RequestsTo("/api/v2/profiles/me").Length);
    }

    [Fact]
    public void A_renewed_token_is_kept_although_nobody_waits_for_it_any_more()
    {
        As("mia", login.Login(Never));
        var usedUp = manager.CurrentToken!.RefreshToken;
        using var leaving = new CancellationTokenSource();
        var renewal = login.RefreshSession(leaving.Token);
        leaving.Cancel();
        Fails<OperationCanceledException>(renewal);
        game.WaitFor(() => manager.CurrentToken.RefreshToken != usedUp);
        game.Step();

        Restart(Students, isCrash: true);

        Assert.NotEqual(usedUp, manager.CurrentToken.RefreshToken);
    }

    [Fact]
    public void Requests_that_fail_by_an_old_token_renew_it_once_and_the_new_one_outlasts_a_crash()
    {
        SignInTeacher();
        service.OAuth.ExpireAccessTokens();

        Assert.All(game.Await(Task.WhenAll(Groups.GetGroupsInfo(Never), Groups.GetGroupsInfo(Never))), static classes => Assert.Equal(2, classes.Length));

        Assert.Equal(2, service.RequestsTo(OAuthServer.TokenPath).Length);
        var renewed = manager.CurrentToken!.RefreshToken;
        Restart(Teachers, isCrash: true);
        Assert.Equal(renewed, manager.CurrentToken.RefreshToken);
    }

    [Fact]
    public void A_server_that_refuses_a_new_token_too_is_left_alone_and_nobody_is_signed_out()
    {
        SignInTeacher();
        service.Troubles.Add("/api/v2/groups", Trouble.Status(401));

        for (var attempt = 0; attempt < 3; attempt++)
            Assert.Equal(HttpStatusCode.Unauthorized, Fails<BackendException>(Groups.GetGroupsInfo(Never)).StatusCode);

        Assert.Equal(2, service.RequestsTo(OAuthServer.TokenPath).Length);
        Assert.True(login.LoggedInAndSessionValid());
    }

    /// <param name="trouble">Of the renewal. A school's network may refuse all that leaves it with a page of its own.</param>
    [Theory]
    [InlineData(null)]
    [InlineData("cut")]
    [InlineData("401")]
    public void Only_a_sign_in_that_is_over_counts_as_expired(string? trouble)
    {
        SignInTeacher();
        service.OAuth.ExpireAccessTokens();
        if (trouble == null)
            service.OAuth.RevokeAll("teacher");
        else
            service.Troubles.Add(OAuthServer.TokenPath, Trouble.Named(trouble));

        Fails<BackendException>(Groups.GetGroupsInfo(Never));

        Assert.Equal((true, trouble == null), (login.LoggedIn, login.SessionExpired));
    }

    [Theory]
    [InlineData("""{"token":{"access_token":"SECRET","expires_in":"SECRET"}}""")]
    [InlineData("""{"token":{"access_token":"SECRET""")]
    [InlineData("""{"token":{"access_token":"SECRET"},"userInfo":{"$type":"System.IO.FileInfo, System.Runtime"}}""")]
    [InlineData("""{"token":{"access_token":"SECRET"}}""")]
    [InlineData("")]
    public void An_unreadable_session_fails_without_showing_itself(string saved)
    {
        service.Secrets.Add("SECRET");
        storage.SetString(LoginAccessController.SaveKey, saved);

        Log.Info(Assert.ThrowsAny<Exception>(login.LoadSession).ToString());

        Assert.True(!login.LoggedIn && manager.CurrentToken == null);
    }

    [Fact]
    public void A_report_of_trouble_holds_the_data_and_no_secret()
    {
        As("mia", login.Login(Never));
        storage.Save();
        storage.Save();
        service.Secrets.Add("SECRET");
        var folder = Directory.CreateDirectory(Path.Combine(game.World.Application.DataFolder, "data", "more")).FullName;
        File.WriteAllText(Path.Combine(folder, "broken"), """{"name":"Zoë","password": "a\"SECRET","in":"{\"device_secret\":\"SECRET\",\"apples\":7,\"refresh_token\":\"SECRET""");
        var reporter = Reporter();
        reporter.Authenticator = new OAuthenticator(manager);

        game.Await(reporter.Report("Äpfel fehlen", Never));

        var report = service.Get<DiagnosticsRoutes>().Reports.Single();
        Assert.Equal(("mia", "DiagnosticsReport.zip", "Äpfel fehlen", "1.0.0.1"), (report.Sender, report.ArchiveName, report.Fields["message"], report.Fields["version"]));
        Assert.Contains("Mia", report.Files["app.json.copy"]);
        Assert.Matches("Zoë.*apples", report.Files["more/broken"]);
        Assert.Empty(service.SecretsIn(string.Concat(report.Files.Values)));
    }

    [Fact]
    public void A_report_needs_no_sign_in_tells_its_failures_apart_and_leaves_no_archive()
    {
        Fails<DirectoryNotFoundException>(Reporter().Report("", Never));
        Directory.CreateDirectory(Path.Combine(game.World.Application.DataFolder, "data"));
        TroubleOnce("/", "500");
        Assert.Equal(500, Fails<DiagnosticsReporterException>(Reporter().Report("", Never)).StatusCode);
        var silence = TroubleOnce("/", "silence");
        Assert.StartsWith("Network Error: ", Fails<DiagnosticsReporterNetworkException>(Reporter().Report("", Never), silence).Message);

        game.Await(Reporter().Report("", Never));

        Assert.True(service.Get<DiagnosticsRoutes>().Reports.Single() is { Sender: null, Files.Count: 0, Fields.Count: 15 });
        Assert.Empty(Directory.GetFiles(game.World.Application.DataFolder, "*.zip"));
    }

    void SignInTeacher()
    {
        login = new(manager, Teachers, storage);
        As("teacher", login.Login(Never));
    }

    DiagnosticsReporter Reporter() => new(new() { endPoint = service.Get<DiagnosticsRoutes>().Endpoint }, new DiagnosticsFolderReportBuilder(new()));

    void Restart(IUserService<IUserInfo> users, bool isCrash = false)
    {
        if (!isCrash)
            storage.Save();
        (storage, manager.CurrentToken) = (AppFile(), null);
        storage.Load();
        login = new(manager, users, storage);
        login.LoadSession();
    }

    sealed class AnyUser<T>(IUserService<T> users) : IUserService<IUserInfo> where T : IUserInfo
    {
        public IAuthenticator? Authenticator { get => users.Authenticator; set => users.Authenticator = value; }

        public async Task<IUserInfo> GetUserInfo(CancellationToken cancellationToken) => await users.GetUserInfo(cancellationToken);
    }
}
