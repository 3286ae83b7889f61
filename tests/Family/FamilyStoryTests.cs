using Newtonsoft.Json.Linq;
using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.UI;
using Quillfen.Tallyvale.Tests.Service;
using Zumlo.Profiles;
using Zumlo.Synchronization;

namespace Quillfen.Tallyvale.Tests;

/// <summary>Whole evenings of a family, played with the mouse.</summary>
public class FamilyStoryTests
{
    [Fact]
    public void Without_a_server_two_children_keep_their_own_apples_over_a_restart()
    {
        using var home = new Household();
        home.PassGate();
        NameChild(home, "Mila");
        Assert.Equal(0, Play(home, leavingApples: 7));

        GoToParents(home);
        AddChild(home, "Jonas");
        Assert.Equal(0, Play(home, leavingApples: 3));

        home.Restart();
        Assert.Equal(3, Play(home));
        GoToParents(home);
        home.Press("Mila");
        Assert.Equal(7, Play(home));
        Assert.DoesNotContain(home.Game.Lines, static line => line.Level != LogLevel.Info);
    }

    [Fact]
    public void The_next_new_child_goes_on_with_the_game_of_the_edition_for_one()
    {
        using var home = new Household();
        home.PassGate();
        NameChild(home, "Lea");
        Play(home, leavingApples: 3);
        var family = home.Settings.Properties().ToList();
        home.Settings.ReplaceAll(JObject.Parse(File.ReadAllText(Path.Combine(ContentFolder.Find(), "editions", "home.json"))).Properties());
        home.Restart();
        Assert.Equal(0, Play(home, leavingApples: 40));

        home.Settings.ReplaceAll(family);
        home.Restart();
        Assert.Equal(3, Play(home));
        GoToParents(home);
        AddChild(home, "Tom");
        Assert.Equal(40, Play(home));
    }

    [Fact]
    public void A_child_who_was_added_while_the_disk_was_full_is_still_there_on_the_next_day()
    {
        using var home = new Household();
        home.PassGate();
        NameChild(home, "Mila");
        GoToParents(home);
        var obstacle = Directory.CreateDirectory(Path.Combine(home.Folder, "preferences.json.new")); // nothing can be written there
        AddChild(home, "Jonas");
        Assert.Equal(0, Play(home, leavingApples: 3));
        home.WaitForText("cannot be saved");

        obstacle.Delete();
        home.Game.Run(30);
        Assert.DoesNotContain(home.Game.Texts(), static text => text.Contains("cannot be saved"));
        home.Restart();

        GoToParents(home);
        home.Press("Jonas");
        Assert.Equal(3, Play(home));
    }

    [Fact]
    public void A_family_plays_at_once_signs_in_later_finds_everything_on_another_computer_and_leaves_nothing_to_the_next()
    {
        var service = TestService.Fresh();
        service.Get<Storage>().Open();
        using (var home = Household.Online(service: service))
        {
            Assert.Equal(0, Play(home, leavingApples: 7));
            SignIn(home, "parent");
            NameChild(home, "Mila");
            Assert.Equal(7, Play(home, leavingApples: 8)); // the first child has what was gathered before it
            GoToParents(home);
            AddChild(home, "Jonas");
            Assert.Equal(0, Play(home, leavingApples: 3));
            home.Game.WaitFor(() => home.Manager.ProfileSynchronizerManager.Synchronizers.All(static one => !one.IsSynchronizing));
            Assert.Equal(SynchronizationState.Synchronized, home.Manager.ProfileSynchronizerManager.GetState());
            Assert.DoesNotContain(home.Game.Lines, static line => line.Level != LogLevel.Info);
        }

        using (var home = Household.Online(service: service))
        {
            SignIn(home, "parent");
            home.Press("Mila");
            Assert.Equal(8, Play(home));
            GoToParents(home);
            home.Press("Jonas");
            Assert.Equal(3, Play(home));

            GoToParents(home);
            var token = home.Manager.Session.Data.token!.refresh_token!;
            home.LogOut();
            home.WaitForScene(SceneNames.MainMenu);
            var stored = string.Concat(Directory.GetFiles(home.Folder, "preferences*", SearchOption.AllDirectories).Select(File.ReadAllText));
            Assert.All([token, "Mila"], trace => Assert.DoesNotContain(trace, stored));
            Assert.Equal(0, Play(home));
            SignIn(home, "other-parent");
            home.WaitForText("Who wants to play?");
            Assert.Empty(home.Manager.ProfileManager);
        }
    }

    [Theory]
    [InlineData("/data", "500")]
    [InlineData("/data", "silence")]
    [InlineData("/stub", "500")]
    [InlineData("/stub", "silence")]
    [InlineData("/stub", "offline")]
    public void After_a_logout_a_bad_answer_keeps_nobody_from_playing_and_costs_no_game(string route, string trouble)
    {
        using var home = Household.Online();
        home.Service.Get<Storage>().Open();
        SignIn(home, "parent");
        NameChild(home, "Mila");
        Play(home, leavingApples: 8);
        GoToParents(home);
        home.LogOut();
        home.IsOnline = trouble != "offline";
        if (home.IsOnline)
            home.Service.Troubles.Add(FamilyBackend.Users, Trouble.Named(trouble), times: 1, skip: route == "/data" ? 1 : 0);

        Assert.Equal(0, Play(home, leavingApples: 2));
        home.IsOnline = true;
        home.Restart();
        Assert.Equal(2, Play(home, leavingApples: 3));
        SignIn(home, "parent");
        home.Press("Mila");
        Assert.Equal(8, Play(home));
        GoToParents(home);
        AddChild(home, "Jonas");
        Assert.Equal(3, Play(home));
    }

    [Fact]
    public void Servers_that_fall_silent_hold_up_a_change_of_child_and_a_start_for_three_seconds_each()
    {
        using var home = Household.Online();
        home.Service.Get<Storage>().Open();
        SignIn(home, "parent");
        NameChild(home, "Mila");
        Play(home, leavingApples: 3);
        home.TapBubble("Parents");
        home.WaitForText("For grown-ups");
        home.Service.Troubles.Add("/", Trouble.Silence);

        var began = Clock.Time;
        home.PassGate();
        home.WaitForText("Who is playing?");
        Assert.InRange(Clock.Time - began, 3, 5);

        home.Restart();
        began = Clock.Time;
        home.WaitForScene(SceneNames.MainMenu);
        Assert.InRange(Clock.Time - began, 3, 7);
        Assert.Equal(3, Play(home));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_strangers_game_on_a_new_computer_replaces_no_childs_and_waits_for_a_new_one_of_this_family_only(bool isLoggedOut)
    {
        var service = TestService.Fresh();
        service.Get<Storage>().Open();
        using (var home = Household.Online(service: service))
        {
            SignIn(home, "parent");
            NameChild(home, "Mila");
            Play(home, leavingApples: 8);
            home.Game.WaitFor(() => home.Manager.ProfileSynchronizerManager.Synchronizers.All(static one => !one.IsSynchronizing));
        }

        using var computer = Household.Online(service: service);
        Play(computer, leavingApples: 40);
        computer.Restart();
        SignIn(computer, "parent");
        computer.Press("Mila");
        Assert.Equal(8, Play(computer));
        GoToParents(computer);
        if (!isLoggedOut)
        {
            AddChild(computer, "Aiko");
            Assert.Equal(40, Play(computer));
            return;
        }
        computer.LogOut();
        SignIn(computer, "other-parent");
        NameChild(computer, "Tom");
        Assert.Equal(0, Play(computer));
        Assert.Single(Directory.GetFiles(computer.Folder, "profile_auto.json.damaged", SearchOption.AllDirectories));
    }

    [Theory]
    [InlineData("parent", false)]
    [InlineData("other-parent", false)]
    [InlineData("other-parent", true)]
    public void After_a_damaged_session_a_childs_game_goes_to_its_own_parents_cloud_only(string next, bool isListLate)
    {
        using var home = Household.Online(scene: Household.EmptyScene);
        home.Service.Get<Storage>().Open();
        home.BecomeParent();
        var mila = home.Manager.ProfileManager.Current = home.AddChild("Mila");
        home.SaveGame(mila.Id, diamonds: 2);
        home.SaveGame(Profile.DefaultId, diamonds: 1);
        home.Close();
        home.Stored.Set("ZumloFamily" + Session.StorageKey, "{");
        home.Scene = null;

        home.Restart();
        home.WaitForScene(SceneNames.MainMenu);
        Assert.Equal(mila.Id, ProfileContextManager.Instance!.Profile.Id);
        if (isListLate)
            home.Service.Troubles.Add($"{FamilyBackend.Users}/{next}/family", Trouble.Status(500), times: 1);
        SignIn(home, next);
        home.Game.WaitFor(() => home.Logged(isListLate ? "LoginScreenViewController failed" : "SynchronizeProfiles complete"));
        home.Restart();
        home.Game.WaitFor(() => home.Shown == SceneNames.MainMenu || home.Game.Texts().Contains("For grown-ups"));

        Assert.Equal(next == "parent", home.Service.RequestsTo(Storage.SignedAccess).Length > 0);
        Assert.Equal(2, home.DiamondsOf(mila.Id));
        Assert.Equal(next == "parent" || isListLate ? 1 : 0, home.DiamondsOf(Profile.DefaultId));
    }

    [Fact]
    public void The_gate_stands_before_the_parents_area_again_after_each_entry_into_the_game()
    {
        using var home = Household.Online();
        GoToParents(home);
        home.Press("Not now");
        home.WaitForText("Play without an account?");
        home.Press("Not now");

        home.TapBubble("Parents");
        home.WaitForText("For grown-ups");
        home.Game.Click("Close");

        home.WaitForScene(SceneNames.MainMenu);
        Assert.Single(home.Game.Lines, static line => line.Text.Contains("Analytics Event: Start Game"));
        Assert.Equal(1, home.Manager.Session.Data.sessionCount);
    }

    [Fact]
    public void A_curtain_that_is_still_dropping_does_not_lead_out_of_the_parents_area_into_a_game_without_a_child()
    {
        using var home = Household.Online();
        home.TapBubble("Play");

        home.Game.Tap(home.Game.World.Scenes.Find<MenuBubble>()!.m_BblParents.Owner);

        home.Game.WaitFor(() => home.Game.World.Scenes.Find<GOLoader>() == null);
        Assert.Equal("ZumloFamilyGameMenu", home.Shown);
        home.WaitForText("For grown-ups");
    }

    [Fact]
    public void A_quick_switch_in_the_middle_of_a_game_leaves_each_child_its_own_apples()
    {
        using var home = new Household(static settings => settings["family"]!["quickGameProfileOnFocusEnabled"] = true);
        home.PassGate();
        NameChild(home, "Mila");
        GoToParents(home);
        AddChild(home, "Jonas");
        var apples = EnterForest(home);

        home.Game.World.SetPaused(true);
        home.Game.World.SetPaused(false);
        home.Game.World.SetPaused(true); // a window's focus can flutter
        home.Game.World.SetPaused(false);
        home.WaitForText("Back to the game");
        Assert.Single(home.Game.Texts(), "Back to the game");
        apples.AddNb(4); // after the pause has saved
        home.Press("Mila");

        Assert.Equal(0, Play(home));
        GoToParents(home);
        home.Press("Jonas");
        Assert.Equal(4, Play(home));
    }

    [Fact]
    public void A_change_of_player_leaves_nothing_of_the_last_ones_scenes_in_memory()
    {
        using var home = new Household();
        home.PassGate();
        NameChild(home, "Mila");

        for (var turn = 0; turn < 3; turn++)
        {
            Play(home);
            GoToParents(home);
            home.Press("Mila");
        }
        home.WaitForScene(SceneNames.MainMenu);
        home.Game.Run(1);

        Assert.Equal("", string.Join(" ", home.Game.FindLeftovers()));
    }

    [Fact]
    public void The_gate_has_a_cross_only_where_somebody_can_play()
    {
        using var home = new Household();
        home.WaitForText("For grown-ups");
        Assert.Throws<InvalidOperationException>(() => home.Game.Click("Close"));
        home.PassGate();
        NameChild(home, "Mila");

        home.TapBubble("Parents");
        home.WaitForText("For grown-ups");
        home.Game.Click("Close");

        Assert.Equal(0, Play(home));
    }

    static void GoToParents(Household home)
    {
        home.TapBubble("Parents");
        home.PassGate();
    }

    static void SignIn(Household home, string parent)
    {
        GoToParents(home);
        home.Press("Log in");
        home.AnswerBrowser(parent);
    }

    static void AddChild(Household home, string name)
    {
        home.WaitForText("Who is playing?");
        home.Game.Click("New child");
        NameChild(home, name);
    }

    static void NameChild(Household home, string name)
    {
        home.WaitForText("Nickname");
        home.Game.TypeInto("Nickname", name);
        home.Game.Click("Create");
    }

    static BkCounter EnterForest(Household home)
    {
        home.TapBubble("Play");
        home.Game.WaitFor(() => ScTreasure.Inst is { m_GameIsStarted: true } && home.Game.World.Scenes.Find<GOLoader>() == null);
        return BkCounterMgr.Of(Model.Apple);
    }

    /// <summary>Goes from the main menu into the forest and back. Answers with the apples that were there.</summary>
    static int Play(Household home, int? leavingApples = null)
    {
        var (game, counter) = (home.Game, EnterForest(home));
        var found = counter.GetNb();
        if (leavingApples is { } apples)
            counter.AddNb(apples - found);
        game.Run(1);
        ScTreasure.Inst!.Save(false);
        ScLoading.LoadLevel(SceneNames.MainMenu);
        game.WaitFor(() => home.Shown == SceneNames.MainMenu && game.World.Scenes.Find<GOLoader>() == null);
        return found;
    }
}
