using System.Reactive.Threading.Tasks;
using System.Web;
using Quillfen.Tallyvale.Tests.Service;
using Zumlo.Profiles;

namespace Quillfen.Tallyvale.Tests;

public sealed class LoginScreenTests : IDisposable
{
    readonly Household home = Household.Online(static settings => settings["profiles"]!["syncMode"] = "Local");

    public LoginScreenTests()
    {
        home.TapBubble("Parents");
        home.PassGate();
        home.WaitForText("Your family account");
    }

    public void Dispose() => home.Dispose();

    [Theory]
    [InlineData("Log in", "en", "login", "login", null)]
    [InlineData("Create account", "pt-BR", "signup", null, "pt-BR")]
    public void The_page_in_the_browser_learns_the_language_and_the_anonymous_account(string button, string language, string page, string? prompt, string? lang)
    {
        var anonymous = home.Manager.Session.Data;
        var (id, token) = (anonymous.userId, anonymous.token!.access_token);
        home.Press(button);
        LocalizationSettings.Instance.SelectedLocale = language;

        var query = HttpUtility.ParseQueryString(new Uri(home.AnswerBrowser("parent")).Query);

        Assert.Equal([page, "Tallyvale", prompt, lang, "true", id, token], "page appName prompt lang stubUser stubUserId stubUserToken".Split(' ').Select(name => query[name]));
        home.Game.WaitFor(() => home.Logged("Reach Profile Screen"));
        Assert.Equal("parent", home.Manager.Session.Data.userId);
    }

    [Fact]
    public void A_browser_that_does_not_come_up_is_told()
    {
        home.Game.World.Application.OpenPage = home.Game.World.Application.MissPage;

        home.Press("Log in");

        home.WaitForText("You need a browser to log in, but none could be opened on this computer.");
    }

    [Fact]
    public void A_sign_in_waits_for_the_network_can_be_cancelled_and_refused_and_ends_while_the_browser_has_the_focus()
    {
        home.IsOnline = false;
        home.Press("Log in");
        home.Press("Try again");
        Assert.Empty(home.Game.OpenedPages);
        home.IsOnline = true;
        home.Press("Try again");

        home.Game.Run(3);
        Assert.DoesNotContain("Cancel", home.Game.Texts());
        home.Press("Cancel");
        home.Game.OpenedPages.Clear();

        home.Press("Log in");
        home.AnswerBrowser(OAuthServer.Nobody);
        home.WaitForText("Create account");
        Assert.DoesNotContain(home.Game.Lines, static line => line.Level == LogLevel.Error);

        home.Press("Log in");
        home.Game.WaitFor(() => home.Game.OpenedPages.Count > 0);
        home.Game.World.SetPaused(true);
        home.AnswerBrowser("parent");
        home.Game.WaitFor(() => home.Logged("SynchronizeProfiles complete"));
        home.Game.World.SetPaused(false);
        home.WaitForText("Who wants to play?");
    }

    [Theory]
    [InlineData("/parent/data", "Get user data failed:", SceneNames.MainMenu)]
    [InlineData("/parent/family", "LoginScreenViewController failed", FamilyScenes.GameMenu)] // signed in, but without a child: back to the gate
    public void A_failure_after_the_browser_leaves_no_spinner(string route, string logged, string scene)
    {
        home.Service.Troubles.Add(FamilyBackend.Users + route, Trouble.Status(500), times: 1);
        home.Press("Log in");
        home.AnswerBrowser("parent");

        home.Game.WaitFor(() => home.Logged(logged));
        home.WaitForScene(scene);
        Assert.False(home.Manager.Spinner.Visible);
    }

    [Fact]
    public void The_page_never_learns_a_token_that_is_not_the_anonymous_accounts()
    {
        home.Service.Troubles.Add(FamilyBackend.Users + "/parent/data", Trouble.Status(500), times: 1);
        home.Press("Log in");
        home.AnswerBrowser("parent"); // whose token stays, though nothing more is known of them
        home.TapBubble("Parents");
        home.PassGate();
        home.Press("Log in");

        var query = HttpUtility.ParseQueryString(new Uri(home.AnswerBrowser("parent")).Query);

        Assert.Equal((home.Manager.Session.Data.userId, null), (query["stubUserId"], query["stubUserToken"]));
    }

    [Fact]
    public void A_token_that_is_renewed_while_the_parent_is_in_the_browser_signs_nobody_in()
    {
        home.Press("Log in");
        home.Game.WaitFor(() => home.Game.OpenedPages.Count > 0);
        home.Game.Await(home.Manager.LoginAccessController.RefreshSession().ToTask(TestContext.Current.CancellationToken));
        home.Game.Run(1);

        home.AnswerBrowser("parent");

        home.WaitForText("Who wants to play?");
        Assert.Equal("parent", home.Manager.LoginAccessController.CurrentUserID);
    }

    [Fact]
    public void Every_language_fits_the_narrow_screen()
    {
        home.Game.World.Screen.Resize(960, 720);
        AssertAllFit();
        home.Press("Not now");
        AssertAllFit();
        home.Press("Log in");
        home.WaitForText("Cancel");
        AssertAllFit();

        void AssertAllFit()
        {
            home.Game.Run(0.6);
            foreach (var locale in LocalizationSettings.Instance.AvailableLocales)
            {
                LocalizationSettings.Instance.SelectedLocale = locale;
                Assert.Empty(home.Game.Misfits());
            }
            LocalizationSettings.Instance.SelectedLocale = "en";
        }
    }
}

public class SignInSynchronisationTests
{
    [Fact]
    public void A_child_whom_the_account_does_not_know_leaves_the_tree_keeps_its_game_and_fails_no_sign_in()
    {
        using var home = Household.Online();
        home.Service.Get<Storage>().Open();
        home.Service.Get<FamilyBackend>().AddChild("parent", "Mila");
        home.TapBubble("Parents");
        home.PassGate();
        home.Manager.ProfileManager.Add(new Profile("stranger", "Tom"));
        home.SaveGame("stranger", diamonds: 2);

        home.Press("Log in");
        home.AnswerBrowser("parent");

        home.Game.WaitFor(() => home.Logged("Reach Profile Screen") || home.Logged("LoginScreenViewController failed"));
        Assert.False(home.Logged("LoginScreenViewController failed"));
        Assert.Equal(["Mila"], home.Nicknames());
        Assert.Equal(2, home.DiamondsOf("stranger"));
    }
}
