using Newtonsoft.Json.Linq;
using Quillfen.Tallyvale.Tests.Service;

namespace Quillfen.Tallyvale.Tests;

public sealed class FamilyTreeTests : IDisposable
{
    const string Family = FamilyBackend.Users + "/parent/family";

    readonly Household home = Household.Online(Local, Household.EmptyScene);
    SceneObject? tree;
    int completions;

    public FamilyTreeTests() => home.BecomeParent();

    HeadlessGame Game => home.Game;
    string? Current => home.Manager.ProfileManager.Current?.Nickname;
    GameProfileManagementViewController Controller => tree!.Get<GameProfileManagementViewController>()!;

    /// <summary>What hangs in the slots.</summary>
    string[] Slots => [.. tree!.FindAnywhere("Homes")!.Children.Select(static slot => Assert.Single(slot.Children).GetBelow<Button>()?.Caption ?? "Bud")];

    public void Dispose() => home.Dispose();

    [Fact]
    public void The_first_child_must_be_named_and_may_be_named_again_after_a_failure()
    {
        home.Service.Troubles.Add(Family, Trouble.Status(500), method: "POST", times: 1);
        Open();
        Assert.Equal(["Who wants to play?", "Nickname", "Done"], Game.Texts());
        Game.Strike(Key.Escape);

        Game.Type("M"); // before the field has the keyboard
        Game.Type("ila");
        Game.Click("Done");
        home.WaitForText("Something went wrong");
        Game.Click("OK");
        Game.Run(2);
        Assert.Equal(0, completions);
        Game.Type("Mila");
        Game.Strike(Key.Enter);
        Game.Strike(Key.Enter);
        Game.WaitFor(() => completions == 1);

        Assert.Equal(["{\"nickname\":\"Mila\"}", "{\"nickname\":\"Mila\"}"], home.Service.RequestsTo(Family).Where(static seen => seen.Method == "POST").Select(static seen => seen.Text));
        Assert.Equal("Mila", Current);
        Assert.True(home.Logged("Create Profile") && home.Logged("Choose Profile"));
    }

    [Fact]
    public void A_name_is_whole_that_somebody_composes_before_the_field_has_the_keyboard_and_after_a_tap_beside_it()
    {
        Open();
        Game.World.Input.Compose("지");
        Game.Step();
        Game.World.Input.Type("지");
        Game.World.Input.Compose("우");
        Game.Step();
        Game.Tap(new Vector3(0, -4.5f, 0));
        Assert.Null(Game.World.Controls.Focused);
        Game.World.Input.Compose("아");
        Game.Step();
        Game.Click("Done");
        Game.WaitFor(() => completions == 1);

        Assert.Equal("지우아", Current);
    }

    [Fact]
    public void The_blossom_hangs_in_the_first_free_slot_and_a_home_starts_its_child()
    {
        Open("Mila", "Jonas", "Aiko");
        Assert.Equal(["Mila", "Jonas", "Aiko", "New child", "Bud", "Bud"], Slots);

        Game.Click("New child");
        Game.Run(0.3);
        Game.Click("Close");
        Game.Run(0.3);
        Game.Click("Jonas");
        Game.Tap(Game.World.Scenes.Find<GameProfileButton>()!.Owner.Child("Home")); // a second finger, while the screen fades

        Assert.Equal(("Jonas", 1), (Current, completions));
    }

    [Fact]
    public void A_tree_has_room_for_six()
    {
        Open("1", "2", "3", "4", "5", "6", "7", "8");

        Assert.Equal(["1", "2", "3", "4", "5", "6"], Slots);
        Assert.True(home.Logged("More profiles (8) than slots (6)"));
    }

    [Theory]
    [InlineData(false, "New child")]
    [InlineData(true, "Bud")]
    public void Without_the_backend_the_children_of_this_device_are_there(bool offlineMode, string second)
    {
        home.AddChild("Mila");
        var trouble = home.Service.Troubles.Add("/", Trouble.Cut);
        tree = Game.Add(GameProfileScreen.Build());
        Controller.offlineMode = offlineMode;

        Open("Jonas");

        Assert.Equal(["Mila", second], Slots[..2]);
        Game.WaitFor(() => trouble.Hits == (offlineMode ? 1 : 2)); // the parent's address is asked for too
        Assert.DoesNotContain(Game.Texts(), static text => text.Contains("Log out"));
    }

    [Fact]
    public void Where_the_list_of_children_does_not_come_it_is_asked_for_again_and_nobody_for_a_first_child()
    {
        home.Service.Get<FamilyBackend>().AddChild("parent", "Mila");
        home.Service.Troubles.Add(Family, Trouble.Status(500), times: 2);
        tree = Game.Add(GameProfileScreen.Build());
        tree.Get<GameProfileScreenController>()!.Launch(home.Manager).Subscribe(_ => completions++);

        home.Press("Try again");
        home.WaitForText("Something went wrong");
        Assert.DoesNotContain("Nickname", Game.Texts());
        home.Press("Try again");
        home.WaitForText("Who is playing?");

        Assert.Equal(["Mila", "New child"], Slots[..2]);
    }

    [Theory]
    [InlineData("Jonas")] // from another device
    [InlineData("Aiko")] // added before the answer
    [InlineData(null)] // logged out before the answer
    public void A_silent_backend_keeps_nobody_waiting_for_the_children_of_this_device_and_its_late_answer_undoes_nothing(string? second)
    {
        home.Manager.Settings.logoutCommand = null;
        home.AddChild("Mila");
        var answer = new TaskCompletionSource();
        home.Service.Troubles.Add(Family, Trouble.HeldUntil(answer.Task), method: "GET", times: 1);
        home.Service.Troubles.Add(OAuthServer.RevokePath, Trouble.Status(500)); // the request was made with a good token
        var asked = Clock.Time;
        Open();
        Assert.InRange(Clock.Time - asked, 3, 5);
        if (second == "Aiko")
        {
            Game.Click("New child");
            Game.Run(0.3);
            Game.TypeInto("Nickname", second);
            Game.Click("Done");
        }
        else if (second == null)
            home.LogOut();
        Game.WaitFor(() => completions == (second == "Jonas" ? 0 : 1));

        if (second == "Aiko")
            home.Service.Get<FamilyBackend>().Reset(); // an answer from before she was added
        home.Service.Get<FamilyBackend>().AddChild("parent", "Jonas");
        Trouble.Release(answer);
        Game.Run(2);

        Assert.Equal(second == null ? [] : ["Mila", second], home.Nicknames());
    }

    [Theory]
    [InlineData("", false)]
    [InlineData("🍎", false)]
    [InlineData("a🍎", true)]
    [InlineData("  ", true)]
    [InlineData("美羽", true)]
    [InlineData("Maximilian", true)]
    [InlineData("Maximiliane", false)]
    [InlineData("Åsa Marí 👧🏽", true)] // ten signs, of more codes
    public void A_nickname_needs_one_sign_that_can_be_read(string nickname, bool isValid) =>
        Assert.Equal(isValid, new GameProfileCreatorView(10).IsValidNickName(nickname));

    [Theory]
    [InlineData("200")]
    [InlineData("cut")]
    [InlineData("silence")]
    public void A_logout_leaves_nothing_of_the_family_at_once_whatever_the_server_says(string trouble)
    {
        home.Manager.Settings.logoutCommand = null;
        home.Manager.Settings.backendSettings.backendEnvironment = BackendEnvironment.stage;
        Open("Mila");
        home.Press("Log out\nparent@school.example");
        home.Press("Cancel");
        Assert.Equal((0, "Mila"), (completions, Slots[0]));
        home.Service.Troubles.Add("/connect/revoke", Trouble.Named(trouble));

        home.Press("Log out\nparent@school.example");
        Game.Click("OK");

        Assert.Equal(1, completions);
        Assert.Empty(home.Nicknames());
        Assert.False(home.Manager.LoginAccessController.LoggedIn);
        Assert.StartsWith("auto_", home.Manager.Session.GetUserId());
        Assert.Equal(BackendEnvironment.stage, new Session(home.Manager.Session.Storage).Data.backendEnvironment);
        Assert.DoesNotContain(Directory.GetFiles(home.Folder, "preferences*"), file => File.ReadAllText(file) is var text && (text.Contains("Mila") || home.Service.SecretsIn(text) is not []));
    }

    [Theory]
    [InlineData(Platform.Android, "parent", 1)]
    [InlineData(Platform.IPhone, "parent", 2)]
    [InlineData(Platform.IPhone, "stub_user_1", 0)]
    public void Only_a_real_account_has_buttons_and_only_an_iPhone_deletes_it(Platform platform, string username, int buttons)
    {
        (Game.World.Application.Platform, home.Manager.Settings.deleteAccountEnabled, home.Manager.Session.Data.userData!.user!.username) = (platform, true, username);
        Open("Mila");
        if (buttons > 0)
            home.WaitForText("Log out");

        Assert.Equal(buttons, Game.Texts().Count(static text => text.Contains('@')));
        Assert.Equal(buttons > 0, home.Service.RequestsTo(FamilyBackend.Authenticate) is not []);
        if (buttons < 2)
            return;
        Game.Click("DeleteAccount");
        Assert.EndsWith("/account/delete", Assert.Single(Game.OpenedPages));
        Assert.True(Game.World.Application.IsQuitting);
    }

    [Fact]
    public void An_account_that_is_gone_when_the_browser_closes_is_logged_out()
    {
        home.Manager.Settings.logoutCommand = null;
        Open("Mila");
        home.WaitForText("Log out");
        home.Service.Troubles.Add(FamilyBackend.Authenticate, Trouble.Status(401));

        Controller.accountManagement!.OnBrowserClosed();
        Game.WaitFor(() => completions == 1);

        Assert.True(home.Logged("ZumloAccountManagementViewController account was deleted"));
    }

    [Fact]
    public void The_screen_fits_a_narrow_window_in_every_language_and_keeps_the_address()
    {
        Game.World.Screen.Resize(960, 720);
        Open("Anna-Charlotte", "<b>Jo</b>");
        home.WaitForText("Log out");
        Game.Click("New child");
        Game.Run(0.3);

        foreach (var locale in LocalizationSettings.Instance.AvailableLocales)
        {
            LocalizationSettings.Instance.SelectedLocale = locale;
            Assert.Empty(Game.Misfits());
            Assert.Contains(home.Manager.LocalizeText("account_log_out", "parent@school.example"), Game.Texts());
        }
        Assert.Contains("<b>Jo</b>", Game.Texts());
    }

    static void Local(JObject settings) => settings["profiles"]!["syncMode"] = "Local";

    void Open(params string[] children)
    {
        foreach (var child in children)
            home.Service.Get<FamilyBackend>().AddChild("parent", child);
        tree ??= Game.Add(GameProfileScreen.Build());
        tree.Get<GameProfileScreenController>()!.Launch(home.Manager).Subscribe(_ => completions++);
        home.WaitForText("Who ");
    }
}
