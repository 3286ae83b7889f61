using System.Net;
using System.Net.Sockets;
using System.Text;
using Quillfen.AccountServices.InputCode;
using Quillfen.Tallyvale.Tests.Service;
using Vexo.Backend.OAuth;
using Vexo.Backend.UserBackend;
using Vexo.Glocalization;
using static Quillfen.AccountServices.InputCode.CodeInputItemView.CodeElementState;

namespace Quillfen.Tallyvale.Tests;

/// <summary>The station, with mouse and keyboard, against the test service.</summary>
public sealed class LoginFlowTests : IDisposable
{
    const string NoNetwork = "There is no internet connection", WentWrong = "Something went wrong", Choice = "I am a student", CodeSign = "Your class code";

    readonly TestService service = TestService.Fresh();
    readonly SchoolComputer pc;

    public LoginFlowTests() => pc = new(service);

    HeadlessGame Game => pc.Game;
    int PagesOfSignIn => Game.OpenedPages.Count(static page => page.Contains(OAuthServer.AuthorizePath));
    bool IsBrowserSignedOut => Game.OpenedPages.LastOrDefault() == service.OAuth.LogoutEndpoint;

    public void Dispose() => ((IDisposable)pc).Dispose();

    [Theory]
    [InlineData("mia", "/ping")]
    [InlineData("mia", OAuthServer.TokenPath)]
    [InlineData("mia", "/api/v2/profiles/me")]
    [InlineData("mia", "/api/v2/groups")]
    [InlineData("mia", "/api/v2/profiles/mia/token")]
    [InlineData("mia", "/v")]
    [InlineData("teacher", OAuthServer.TokenPath)]
    [InlineData("teacher", "/api/v2/users/me")]
    [InlineData("teacher", "/api/v2/groups")]
    public void Wherever_the_network_goes_a_dialog_says_so_nobody_stays_signed_in_and_the_next_try_works(string person, string path)
    {
        service.Troubles.Add(path, Trouble.Dropped);
        if (path == "/ping")
            pc.Press(Choice);
        else
            pc.Board(person);

        pc.See(NoNetwork);
        Assert.False(pc.Shows("One moment"));
        Assert.Equal(path == "/ping" ? 0 : 1, PagesOfSignIn);
        service.Troubles.Reset();
        pc.Press("OK");
        pc.Linger();
        Assert.Equal((false, path != "/ping"), (pc.Login.LoggedIn, IsBrowserSignedOut));
        pc.SignIn(person);

        Assert.Equal(person, pc.Login.CurrentUser!.Id);
    }

    [Fact]
    public void A_cancelled_sign_in_shows_no_error_and_frees_the_carriages()
    {
        pc.Press("I am a parent");
        Game.WaitFor(() => PagesOfSignIn == 1);
        pc.Press("Cancel");
        pc.Linger();

        Assert.Equal(0, pc.Resolve<IUserDialogManager>().RequestCount);
        pc.SignIn("teacher");
        Assert.Equal(2, PagesOfSignIn);
    }

    [Theory]
    [InlineData(OAuthServer.TokenPath)]
    [InlineData("/api/v2/profiles/me")]
    [InlineData("/api/v2/groups")]
    public void A_sign_in_that_is_cancelled_after_the_browser_has_answered_ends_the_browsers_session_too(string path)
    {
        var fetch = service.Troubles.Add(path, Trouble.Silence, times: 1);
        pc.Board("mia");
        Game.WaitFor(() => fetch.Hits > 0);

        pc.Press("Cancel");
        pc.Linger();

        Assert.Equal((false, true), (pc.Login.LoggedIn, IsBrowserSignedOut));
        pc.SignIn("noah");

        // A failure that nobody took is told only when its task is freed.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        Game.Step();
        Assert.DoesNotContain(Game.Lines, static line => line.Level == LogLevel.Error);
    }

    [Theory]
    [InlineData(null)]
    [InlineData("cut")]
    [InlineData("silence")]
    [InlineData("400")]
    public void However_old_a_sign_in_is_and_whatever_becomes_of_its_renewal_there_is_a_way_out(string? trouble)
    {
        pc.SignIn("teacher");
        pc.Settle();
        Game.WallClock.Advance(TimeSpan.FromHours(2));
        if (trouble != null)
            service.Troubles.Add(OAuthServer.TokenPath, Trouble.Named(trouble));

        Game.Run(0.7);
        Game.Click("User Line");
        pc.Press("Log out");
        pc.Press("Yes");

        pc.See(Choice);
        Assert.Equal((false, false, true), (pc.Login.LoggedIn, pc.Resolve<TeacherMode>().Active, IsBrowserSignedOut));
    }

    [Theory]
    [InlineData(OAuthServer.TokenPath)]
    [InlineData("/v")]
    public void A_returning_student_waits_no_longer_for_a_silent_network_than_between_two_players(string path)
    {
        pc.SignIn("mia");
        pc.Settle();
        var silence = service.Troubles.Add(path, Trouble.Silence);
        Game.WallClock.Advance(TimeSpan.FromHours(2));

        pc.Finish(pc.Sessions.GetCurrent()!.Quit());
        var start = Clock.Time;
        pc.See("Welcome back, Mia!");

        Assert.True(silence.Hits > 0);
        Assert.InRange(Clock.Time - start, 3, 5);
    }

    [Fact]
    public void Who_chooses_not_to_sign_in_is_back_at_the_carriages_without_a_word()
    {
        pc.Press(Choice);
        Game.WaitFor(() => PagesOfSignIn == 1);
        Game.Await(OAuthServer.Pick(Game.OpenedPages[^1], OAuthServer.Nobody));
        pc.Linger();

        Assert.Equal(0, pc.Resolve<IUserDialogManager>().RequestCount);
        pc.SignIn("mia");
    }

    [Fact]
    public void A_browser_that_does_not_come_up_is_told()
    {
        Game.World.Application.OpenPage = Game.World.Application.MissPage;

        pc.Press(Choice);

        pc.See("You need a browser to log in");
    }

    [Theory]
    [InlineData(false, "Welcome back, Mia!")]
    [InlineData(true, Choice)]
    public void A_session_that_cannot_be_renewed_is_either_resumed_or_ended_in_the_browser_too(bool refused, string shown)
    {
        pc.SignIn("mia");
        pc.Settle();
        service.Troubles.Add("/connect/token", refused ? Trouble.Named("400") : Trouble.Cut);
        Game.WallClock.Advance(TimeSpan.FromDays(1));

        pc.ChangePlayer();

        pc.See(shown);
        Assert.Equal((!refused, refused), (pc.Login.LoggedIn, IsBrowserSignedOut));
    }

    [Fact]
    public void A_new_student_begins_in_the_default_language_and_the_child_before_keeps_its_own()
    {
        pc.SignIn("mia");
        pc.Settle();
        pc.Speak("fr-FR");
        pc.Settle();

        Game.Await(pc.Login.Logout(TestContext.Current.CancellationToken));
        pc.SignIn("noah");
        pc.Settle();

        Assert.Equal("en-US", pc.Profiles.Current!.GetCultureName());
        Assert.Contains("en-US", InCloud("noah"));
        Assert.Contains("fr-FR", InCloud("mia"));

        string InCloud(string id) => Encoding.UTF8.GetString(service.Get<Storage>().Read(id, "com.quillfen.tallyvale/metadata")!);
    }

    [Fact]
    public void A_parent_signs_in_and_comes_back_to_the_menu_after_a_childs_turn()
    {
        service.School.FoundClass("parent");
        pc.SignIn("parent");
        pc.Play(pc.Add("Ann"));

        Game.Click("Status Button");

        pc.Reach(AccountScenes.MainMenu);
        Assert.Equal("Pia Moss", pc.Login.CurrentUser!.UserName);
    }

    [Fact]
    public void The_two_links_lead_to_their_pages()
    {
        pc.Press("Privacy policy");
        pc.Press("Terms and conditions");

        Assert.Equal([service.Address + "/privacy-policy", service.Address + "/terms-and-conditions"], Game.OpenedPages);
    }

    [Fact]
    public void A_sign_in_that_ends_while_the_browser_is_in_front_goes_on_when_the_game_is_back()
    {
        pc.Press("I am a teacher");
        Game.WaitFor(() => PagesOfSignIn == 1);
        Game.World.SetPaused(true);
        Game.Await(OAuthServer.Pick(Game.OpenedPages[^1], "teacher"));
        Game.WaitFor(() => pc.Logged("StartTeacherSession"));
        Game.Run(20);
        Game.World.SetPaused(false);

        pc.Reach(AccountScenes.MainMenu);
        Assert.Null(Game.World.Modals.Top);
    }

    [Fact]
    public void A_port_that_another_program_holds_is_told()
    {
        using var other = new TcpListener(IPAddress.Loopback, new Uri(pc.Resolve<OAuthSettings>().redirectUri).Port);
        other.Start();

        pc.Press(Choice);

        pc.See("Another program is blocking the login");
    }

    [Fact]
    public void The_boxes_of_the_code_follow_the_keys()
    {
        pc.Board("zoe");
        pc.See(CodeSign);
        var (input, go) = (Game.World.Scenes.Find<CodeInputView>()!, Game.World.Scenes.Find<CodeInputView>()!.validateButton);
        var boxes = Game.World.Scenes.FindAll<CodeInputItemView>();

        Game.Type("a b1");
        Assert.Equal(("AB1", false), (input.Code, go.Interactable));
        Assert.Equal([Fulfilled, Fulfilled, Fulfilled, Selected, Empty], boxes.Select(static box => box.State));

        pc.Press(Key.Enter); // too early
        Game.Tap(new System.Numerics.Vector3(0, 3.6f, 0)); // beside the ticket, and on its stamp
        Game.Tap(new System.Numerics.Vector3(-4.2f, 0.3f, 0));
        Game.Step(2);
        Game.Type("234");
        Assert.Equal(("AB123", true, SelectedAndFulfilled), (input.Code, go.Interactable, boxes[4].State));

        pc.Press(Key.Backspace);
        Assert.Equal(("AB12", false, Selected), (input.Code, go.Interactable, boxes[4].State));
        Assert.Empty(service.RequestsTo("/api/v2/groups/join"));
    }

    [Theory]
    [InlineData("404", "No class has this code: OWLS7", "Try again")]
    [InlineData("cut", NoNetwork, "OK")]
    [InlineData("lost", NoNetwork, "OK")]
    [InlineData("500", WentWrong, "Try again")]
    public void A_class_code_that_fails_is_explained_and_can_be_typed_again(string trouble, string message, string button)
    {
        if (message == WentWrong)
            Game.ExpectFault("Unexpected exception");
        pc.Board("zoe");
        pc.See(CodeSign);
        service.Troubles.Add("/api/v2/groups/join", Trouble.Named(trouble), times: 1);

        pc.TypeCode("owls7");
        pc.See(message);
        pc.See(button);
        pc.Press(Key.Enter);
        pc.TypeCode("owls7");

        pc.See("Hi Zoë!");
        Assert.Equal("owls", Assert.Single(pc.Profiles.Current!.GetGroups()).Id);
    }

    [Fact]
    public void A_student_without_a_name_chooses_a_face_and_plays()
    {
        service.School.People["mia"] = new("mia", Role.Student, "");

        pc.SignIn("mia");

        Assert.Equal(SceneNames.MainMenu, pc.Scene);
    }

    [Fact]
    public void A_teacher_without_a_class_waits_until_there_is_one_through_a_cancel_and_a_lost_network()
    {
        pc.Board("new-teacher");
        pc.See("Welcome, Otto");
        pc.Press("Create a class");
        Assert.Equal(service.Address + "/classes", Game.OpenedPages[^1]);
        Game.WaitFor(() => Looks() >= 3);
        pc.Press("Cancel");
        pc.Linger();
        var looks = Looks();
        Game.Run(10);
        pc.Linger();
        Assert.Equal(looks, Looks());

        pc.Press("Create a class");
        service.Troubles.Add("/", Trouble.Cut);
        pc.See(NoNetwork);
        Assert.False(pc.Shows("We are waiting"));
        service.Troubles.Reset();
        pc.Press("OK");

        pc.Press("Create a class");
        pc.See("We are waiting");
        service.School.FoundClass("new-teacher");
        pc.Reach(AccountScenes.MainMenu);
        Assert.True(pc.Resolve<TeacherMode>().Active);

        int Looks() => service.RequestsTo("/api/v2/groups").Length;
    }

    [Fact]
    public void A_teacher_who_is_still_signed_in_sees_no_carriage_even_without_a_network()
    {
        pc.SignIn("teacher");
        service.Troubles.Add("/", Trouble.Cut);

        pc.Restart();

        pc.Reach(AccountScenes.MainMenu);
        Assert.False(pc.Logged("PlayUserTypeSelection"));
    }

    [Fact]
    public void Closing_the_window_at_the_welcome_logs_nobody_out_but_the_wrong_user_does_so_once()
    {
        pc.SignIn("mia");
        pc.Restart();
        pc.See("Welcome back, Mia!");
        pc.Restart();

        pc.Press("I am not Mia");
        pc.Linger();
        pc.See(Choice);

        Assert.Equal([service.OAuth.LogoutEndpoint], Game.OpenedPages);
        Assert.Single(Game.World.Scenes.FindAll<UserTypeSelectionMenuView>());
        pc.SignIn("noah");
        Assert.Equal(1, PagesOfSignIn);
        Assert.Equal("noah", Assert.Single(pc.Profiles).Id);
    }

    [Theory]
    [InlineData("mia", UserType.Teacher)]
    [InlineData("teacher", UserType.Student)]
    [InlineData("mia", UserType.Student)] // whose profile is gone
    public void A_saved_session_that_cannot_be_taken_up_is_ended_in_the_browser_too(string person, UserType stored)
    {
        pc.SignIn(person);
        pc.Settle();
        pc.Resolve<IUserTypeManager>().UserType = stored;
        pc.Profiles.Clear();

        pc.Restart();

        pc.See(Choice);
        Assert.Equal((false, true), (pc.Login.LoggedIn, IsBrowserSignedOut));
    }

    [Theory]
    [InlineData("cut", true)]
    [InlineData("503", true)]
    [InlineData("400", false)]
    public void Only_a_refused_renewal_throws_a_playing_child_out(string trouble, bool staysIn)
    {
        pc.SignIn("mia");
        pc.Speak("fr-FR");
        pc.Settle();
        service.Troubles.Add(OAuthServer.TokenPath, Trouble.Named(trouble));
        var checks = Checks();

        pc.LookAway(seconds: 24 * 60 * 60);
        Game.WaitFor(() => Checks() > checks);
        pc.Linger();

        Assert.Equal((staysIn, staysIn, staysIn ? "fr-FR" : "en-US"), (pc.Login.LoggedIn, pc.Scene != AccountScenes.Login, pc.Resolve<LocaleManager>().CurrentLocaleUI));
        service.Troubles.Reset();
        if (!staysIn)
            pc.SignIn("mia");
        Assert.Equal("fr-FR", pc.Profiles.Current!.GetCultureName());

        int Checks() => Game.Lines.Count(static line => line.ToString().Contains("CheckLogoutRefresh finally"));
    }

    [Fact]
    public void A_renewal_that_is_refused_after_the_child_has_left_does_not_throw_the_next_one_out()
    {
        pc.SignIn("mia");
        pc.Settle();
        var answer = new TaskCompletionSource();
        service.Troubles.Add(OAuthServer.TokenPath, Trouble.HeldUntil(answer.Task), times: 1);
        pc.LookAway(seconds: 24 * 60 * 60);

        pc.Finish(pc.Sessions.GetCurrent()!.Quit());
        pc.Press("I am not Mia");
        pc.SignIn("noah");
        Trouble.Release(answer);
        Game.WaitFor(() => pc.Logged("CheckLogoutRefresh finally"));
        pc.Linger();

        Assert.Equal("noah", pc.Login.CurrentUser?.Id);
    }

    [Theory]
    [InlineData("de-DE", 960)]
    [InlineData("fi-FI", 960)]
    [InlineData("ja-JP", 1280)]
    public void Every_screen_fits(string language, int width)
    {
        Game.World.Screen.Resize(width, 720);
        pc.See(Choice);
        pc.Speak(language);
        var screens = Game.World.Scenes.FindAll<ScreenController>().Select(static step => step.Owner.Get<View>()!).ToList();
        Assert.Equal(5, screens.Count);

        foreach (var shown in screens)
        {
            (shown as IProfileView)?.Profile = new() { name = "Maximiliane" };
            screens.ForEach(screen => screen.SetVisible(screen == shown));
            Game.Run(0.6);
            Assert.Empty(Game.Misfits());
        }
    }
}

public sealed class TeacherOnlyLoginTests
{
    [Fact]
    public void The_login_button_comes_back_after_each_failure_and_after_a_cancel()
    {
        var service = TestService.Fresh();
        using var pc = new SchoolComputer(service, static accounts => accounts["loginAccessMode"] = "Teacher");
        service.Troubles.Add("/ping", Trouble.Dropped);
        for (var tries = 0; tries < 2; tries++)
        {
            pc.Press("Log in");
            pc.See("No internet connection");
            pc.Press("OK");
        }
        service.Troubles.Reset();

        pc.Press("Log in");
        pc.Game.Run(1.5);
        Assert.False(pc.Shows("Cancel"));
        pc.Game.WaitFor(() => pc.Game.OpenedPages.Count == 1);
        pc.Press("Cancel");

        foreach (var person in (string[])[OAuthServer.Nobody, "teacher"])
        {
            pc.See("Log in");
            var pages = pc.Game.OpenedPages.Count;
            pc.Press("Log in");
            pc.Game.WaitFor(() => pc.Game.OpenedPages.Count > pages);
            pc.Game.Await(OAuthServer.Pick(pc.Game.OpenedPages[^1], person));
        }
        pc.Reach(AccountScenes.MainMenu);
    }

    [Fact]
    public void Where_a_child_was_the_last_to_sign_in_a_teacher_gets_in()
    {
        var service = TestService.Fresh();
        using var pc = new SchoolComputer(service, static accounts => accounts["loginAccessMode"] = "Teacher");
        pc.See("Log in");
        pc.Resolve<IUserTypeManager>().UserType = UserType.Student;
        var child = pc.Login.Login(CancellationToken.None);
        pc.Game.WaitFor(() => pc.Game.OpenedPages.Count == 1);
        pc.Game.Await(OAuthServer.Pick(pc.Game.OpenedPages[^1], "mia"));
        pc.Game.Await(child);

        pc.Restart();
        pc.Game.WaitFor(() => pc.Game.OpenedPages.Contains(service.OAuth.LogoutEndpoint));
        pc.Press("Log in");
        pc.Game.WaitFor(() => pc.Game.OpenedPages.Count == 2);
        Assert.Contains("user_type=user", pc.Game.OpenedPages[^1]);
        pc.Game.Await(OAuthServer.Pick(pc.Game.OpenedPages[^1], "teacher"));

        pc.Reach(AccountScenes.MainMenu);
        Assert.IsType<UserTeacherInfo>(pc.Login.CurrentUser);
    }
}
