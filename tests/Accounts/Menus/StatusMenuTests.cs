using Vexo.Backend;
using Vexo.Backend.Authenticator;
using Vexo.Backend.UserBackend;
using Vexo.LoginAccess;

namespace Quillfen.Tallyvale.Tests.Menus;

public sealed class StatusMenuTests
{
    const string Status = "Status Button";

    readonly ScriptedLogin login = new();

    [Fact]
    public void Without_accounts_the_menu_changes_the_player_and_quits_but_never_logs_out()
    {
        using var room = new Classroom();
        room.Resolve<TeacherMode>().ForceActivation();
        var ann = room.Add("<b>Ann Schwarzenberger");
        room.Play(ann);
        room.Escape();

        room.Press(Status);
        Assert.Equal("Change player, Settings, Accessibility, Quit the game", Entries(room));
        Assert.Contains("<b>Ann Schwarzenberger", room.Game.Texts());
        Assert.Empty(room.Game.Misfits());
        room.Press("Change player");
        room.WaitFor(AccountScenes.MainMenu);

        room.Play(ann);
        room.Game.Run(3);
        room.Press(Status, "Quit the game", "No", Status, "Quit the game");
        Assert.False(room.Game.World.Application.IsQuitting);
        room.Game.Click("Yes");
        Assert.True(room.Game.World.Application.IsQuitting);
    }

    [Fact]
    public void The_button_takes_no_click_through_a_window_of_the_games_menu()
    {
        using var room = new Classroom();
        room.Play(room.Add("Ann"));
        room.Game.Run(5);
        var (scenes, place) = (room.Game.World.Scenes, room.Game.World.Scenes.FindObject(Status)!.Position);
        room.Game.Tap(scenes.FindObject("Bubbles")!.Child("Language").Position);
        room.Game.Run(2);

        room.Game.Tap(place);
        room.Game.Run(0.5);

        Assert.Equal("", Entries(room));
    }

    [Theory]
    [InlineData(UserType.Teacher, false, "Change player, Accessibility, Log out, Quit the game")]
    [InlineData(UserType.Student, true, "Class code, Change player, Settings, Accessibility, Log out, Quit the game")]
    [InlineData(UserType.Teacher, true, "Class code, Change player, My classes, My account, Teacher guide, Settings, Accessibility, Log out, Quit the game")]
    public void The_menu_is_chosen_by_teacher_mode_and_user(UserType user, bool teacherMode, string entries)
    {
        login.CurrentUser = new UserStudentInfo("ann", "Ann Schwarzenberger");
        using var room = Playing();
        (room.Resolve<IUserTypeManager>().UserType, room.Resolve<TeacherMode>().Active) = (user, teacherMode);

        room.Press(Status);

        Assert.Equal(entries, Entries(room));
        room.Game.World.Screen.Resize(960, 720);
        room.Speak("fi-FI");
        room.Game.Run(0.2);
        Assert.Empty(room.Game.Misfits());
    }

    [Theory]
    [InlineData(UserType.Student, 6)]
    [InlineData(UserType.Teacher, 9)]
    public void During_a_game_the_code_brings_the_longer_menu_and_the_way_back_costs_nothing(UserType user, int entries)
    {
        using var room = Playing();
        room.Resolve<IUserTypeManager>().UserType = user;

        room.Press(Status, "Teacher Mode");
        room.Code("2580");
        Assert.Equal((true, entries), (room.Resolve<TeacherMode>().Active, Entries(room).Split(", ").Length));

        room.Press("Teacher Mode");
        Assert.Equal((false, 4), (room.Resolve<TeacherMode>().Active, Entries(room).Split(", ").Length));
    }

    [Theory]
    [InlineData("My classes", "https://school.example/classes")]
    [InlineData("My account", "https://school.example/users/edit")]
    [InlineData("Teacher guide", "https://school.example/guide")]
    public void A_web_page_opens_after_a_yes(string entry, string page)
    {
        using var room = MenuHands.School(login);

        room.Press("User Line", entry);
        Assert.Empty(room.Game.OpenedPages);
        room.Press("Yes");
        Assert.Equal([page], room.Game.OpenedPages);

        room.Game.World.Application.OpenPage = room.Game.World.Application.MissPage;
        room.Press("Yes");
        Assert.True(room.Shows("No browser could be opened") && room.Shows(page));
    }

    [Theory]
    [InlineData(1, "new", "NEW")]
    [InlineData(2, "Backend error", "OLD")]
    [InlineData(1, "Timeout", "OLD")]
    public void A_class_code_comes_from_the_backend_or_else_from_the_device(int classes, string backend, string code)
    {
        var groups = new SlowGroups();
        using var room = Playing(builder => builder.RegisterInstance<IGroupService>(groups), classes);
        room.Resolve<TeacherMode>().ForceActivation();

        room.Press(Status, "Class code");
        if (classes > 1)
            room.Game.Click(room.Game.Find<Button>("Class 0"));
        room.Game.Run(0.5);
        if (backend == "new")
            groups.Answer.SetResult(new() { Id = "0", Name = "Class 0", Code = "NEW" });
        else if (backend == "Timeout")
            room.Game.WallClock.RingTimers();
        else
            groups.Answer.SetException(new BackendNetworkException("away"));
        room.Game.WaitFor(() => room.Shows("Class code for Class 0"));
        room.Game.Run(0.6);

        Assert.Equal(code, string.Concat(room.Game.Texts().Where(static text => text.Length == 1)));
        Assert.Equal(code == "OLD", room.Logged($"{backend} -> using local groupViewData"));
        room.Game.Tap(new Vector3(-6, -4.5f, 0));
        room.Game.Run(0.5);
        Assert.True(room.Shows(classes == 1 ? "Change player" : "Which class?"));
    }

    [Fact]
    public void A_logout_needs_the_code_and_a_yes_and_is_forced_only_after_two_failures()
    {
        using var room = MenuHands.School(login);
        login.Answer = static _ => throw new LoginAccessException("failed", new InvalidOperationException("wrapped", new BackendNetworkException("away")));

        room.Press("User Line", "Log out");
        room.Escape();
        room.Press("User Line", "Log out");
        room.Code("2580");
        Assert.True(room.Shows("Log out Mia? All profiles will disappear from this device."));
        Assert.Empty(login.Calls);
        room.Press("Yes");
        Assert.True(room.Shows("There is no internet connection"));
        room.Press("Try again");
        room.Press("Log out anyway");

        Assert.Equal(["logout", "logout", "forced"], login.Calls);
        Assert.Contains("Not logged in", room.Game.Texts());
        Assert.Null(room.Game.World.Modals.Top);
    }

    [Fact]
    public void A_logout_that_takes_long_can_be_given_up()
    {
        using var room = MenuHands.School(login);
        room.Resolve<TeacherMode>().ForceActivation();
        login.Answer = static token => After.Seconds(60, token);

        room.Press("User Line", "Log out", "Yes");
        Assert.DoesNotContain("No", room.Game.Texts());
        room.Escape();
        room.Press("User Line", "Log out", "No");

        Assert.Equal(["logout"], login.Calls);
        Assert.True(login.LoggedIn);
        Assert.All(room.Game.World.Scenes.FindAll<LoginAccessStatusView>(), static light => Assert.Equal(LoginAccessStatusView.ViewState.Ok, light.State));
    }

    Classroom Playing(Action<ContainerBuilder>? install = null, int classes = 1)
    {
        var room = MenuHands.School(login, install);
        var profile = room.Add("Ann");
        profile.SetGroups(Enumerable.Range(0, classes).Select(static id => new GroupInfo { Id = $"{id}", Name = $"Class {id}", Code = "OLD" }));
        room.Play(profile);
        return room;
    }

    static string Entries(Classroom room) =>
        string.Join(", ", room.Game.World.Modals.Top?.Owner.FindAnywhere("Grid")!.GetAllBelow<Button>().Select(static entry => entry.Caption) ?? []);

    sealed class SlowGroups : IGroupService
    {
        public TaskCompletionSource<GroupInfo> Answer { get; } = new();

        public IAuthenticator? Authenticator { get; set; }

        public Task<GroupInfo> GetGroupInfo(string groupId, CancellationToken cancellationToken) => Answer.Task;
        public Task<GroupInfo[]> GetGroupsInfo(CancellationToken cancellationToken) => throw new NotSupportedException();
        public Task<GroupInfo> JoinGroup(string groupCode, CancellationToken cancellationToken) => throw new NotSupportedException();
        public Task<GroupInfo> AddStudentToGroup(string profileId, string groupId, CancellationToken cancellationToken) => throw new NotSupportedException();
    }
}
