using Quillfen.Tallyvale.Tests.Service;
using Vexo.Backend.OAuth;
using Zumlo.Profiles;
using Zumlo.Profiles.Synchronization;

namespace Quillfen.Tallyvale.Tests;

public sealed class ProfileBackendTests : IDisposable
{
    const string Family = FamilyBackend.Users + "/parent/family";

    readonly Household home = Household.Online(scene: Household.EmptyScene);

    public ProfileBackendTests() => home.BecomeParent();

    static CancellationToken Token => TestContext.Current.CancellationToken;

    IProfileService Client => home.Manager.Settings.ProfileSystemInstaller.ResolveProfileService();
    FamilyBackend Backend => home.Service.Get<FamilyBackend>();

    public void Dispose()
    {
        Assert.Empty(home.Service.SecretsIn(string.Join('\n', home.Game.Lines)));
        home.Dispose();
    }

    [Fact]
    public void Children_are_made_renamed_and_deleted_in_the_family_of_whoever_is_signed_in()
    {
        const string Odd = "\"Zoë\" \\ 🍎";
        var child = home.Game.Await(Client.Create(Odd, Token));
        Assert.Equal(new(child.Id, Odd), Assert.Single(Backend.ChildrenOf("parent")));
        Assert.StartsWith("Platform/", home.Service.Requests.Last().Headers["X-Zumlo-Tracking"]);

        home.Game.Await(Client.Update(new Profile(child.Id, "Zoe"), Token));
        Assert.Equal("Zoe", home.Game.Await(Client.Get(child.Id, Token)).Nickname);
        Assert.Equal([child], home.Game.Await(Client.GetProfiles(Token)));
        Assert.Same(child, home.Game.Await(Client.Delete(child, Token)));
        Assert.Throws<WebRequestException>(() => home.Game.Await(Client.Get(child.Id, Token)));
        Assert.True(home.Logged("Error404 Not Found | StatusCode : NotFound | Description : {\"error\":\"NO_SUCH_CHILD\""));

        home.BecomeParent("other-parent");
        home.Game.Await(Client.Create("Tom", Token));
        Assert.Single(Backend.ChildrenOf("other-parent"));
        Assert.True(home.Logged("Set user ID : other-parent"));
    }

    [Fact]
    public void A_child_is_made_although_the_server_has_ended_the_sign_in_early()
    {
        var granted = home.Service.OAuth.TokenFor("parent");
        var (access, refresh) = ((string)granted["access_token"]!, (string)granted["refresh_token"]!);
        home.Manager.LoginAccessController.SetTokenAndUser(new(access, 3600, refresh, "", "Bearer") { IssuedAt = Clock.LocalNow });
        home.Service.OAuth.ExpireAccessTokens();

        home.AddChild("Mila");

        Assert.Single(Backend.ChildrenOf("parent"));
        Assert.DoesNotContain(refresh, home.Manager.Session.Storage.GetString(Session.StorageKey, ""));
    }

    [Fact]
    public void An_id_leads_to_no_other_route()
    {
        Assert.Throws<WebRequestException>(() => home.Game.Await(Client.Get("../data", Token)));
        Assert.Throws<ArgumentException>(() => home.Game.Await(Client.Get("..", Token)));

        Assert.StartsWith($"{Family}/..%2F", Assert.Single(home.Service.RequestsTo(FamilyBackend.Users)).Path);
    }

    [Theory]
    [InlineData(200, "{}")]
    [InlineData(200, "{\"profiles\":[{\"nickname\":\"Nobody\"}]}")]
    [InlineData(200, "<html>")]
    [InlineData(500, "")]
    public void A_strange_answer_neither_adds_a_child_nor_takes_one_away(int status, string body)
    {
        home.AddChild("Mila");
        home.Service.Troubles.Add(Family, Trouble.Status(status, body));

        Assert.NotNull(Record.Exception(() => home.AddChild("Jonas")));
        Assert.NotNull(Record.Exception(() => home.Game.Await(home.Manager.ProfileManager.Synchronize(Token))));

        Assert.Equal(["Mila"], home.Nicknames());
    }

    [Fact]
    public void A_name_that_was_changed_on_another_device_outlasts_a_restart_even_if_the_game_could_not_be_fetched()
    {
        var mila = home.AddChild("Mila");
        home.Game.Await(Client.Update(new Profile(mila.Id, "Milou"), Token));
        home.Service.Troubles.Add(Storage.SignedAccess, Trouble.Status(500));

        Assert.NotNull(Record.Exception(() => home.Game.Await(home.Manager.ProfileManager.Synchronize(Token))));
        home.Restart();

        Assert.Equal(["Milou"], home.Nicknames());
    }

    [Theory]
    [InlineData(0, null, 2)]
    [InlineData(1, null, 1)]
    [InlineData(0, "the cloud is down", 0)]
    [InlineData(0, "no network", 0)]
    [InlineData(0, "nobody knows whose child it is", 0)]
    public void A_game_without_a_name_replaces_none_that_may_lie_in_the_cloud_and_is_sent_at_once(int inCloud, string? trouble, int expected)
    {
        var (cloud, mila) = (home.Service.Get<Storage>().Open(), home.AddChild("Mila"));
        home.SaveGame(mila.Id, inCloud);
        home.Game.Await(home.Manager.ProfileManager.Synchronize(mila, Token));
        using (var here = home.Manager.ProfileStateManagerFactory.Create(mila))
            here.SetState(null);
        home.SaveGame(Profile.DefaultId, 2);
        if (trouble == "the cloud is down")
            home.Service.Troubles.Add(Storage.SignedAccess, Trouble.Status(500));
        home.IsOnline = trouble != "no network";
        if (trouble == "nobody knows whose child it is")
        {
            home.Manager.Session.Storage.SetString("Profiles.unclaimed", "");
            home.Manager.ProfileSynchronizerManager.Clear();
        }

        Play(mila);

        Assert.Equal((expected, expected == 2 ? 0 : 2), (home.DiamondsOf(mila.Id), home.DiamondsOf(Profile.DefaultId)));
        Assert.Equal(Math.Max(expected, inCloud), ProfileHands.DiamondsIn(cloud.Read("parent", mila.GetCloudResourcePath("state"))));
    }

    [Theory]
    [InlineData(0, 2)]
    [InlineData(1, 1)]
    public void A_second_attempt_after_a_lost_answer_makes_no_second_child_and_only_one_without_a_game_inherits(int inCloud, int expected)
    {
        var cloud = home.Service.Get<Storage>().Open();
        home.SaveGame(Profile.DefaultId, 2);
        home.Service.Troubles.Add(Family, Trouble.LostAnswer, "POST", times: 1);
        Assert.NotNull(Record.Exception(() => home.AddChild("Mila")));
        var game = ProfileHands.GameWith(inCloud);
        if (inCloud > 0)
            cloud.Write("parent", new Profile(Assert.Single(Backend.ChildrenOf("parent")).Id, "Mila").GetCloudResourcePath("state"), game.Data!, game.Metadata);

        var mila = home.AddChild("Mila");
        Play(mila);

        Assert.Equal(mila.Id, Assert.Single(Backend.ChildrenOf("parent")).Id);
        Assert.Equal(expected, home.DiamondsOf(mila.Id));
    }

    [Theory]
    [InlineData(Storage.SignedAccess, 1, false, 2)]
    [InlineData(Storage.SignedAccess, 3, false, 3)]
    [InlineData(Storage.SignedAccess, 1, true, 2)]
    [InlineData("no network", 1, false, 2)]
    [InlineData("no network", 1, true, 2)]
    public void A_game_without_a_name_waits_for_the_child_of_whom_a_late_cloud_knows_nothing(string silent, int own, bool isLeaving, int expected)
    {
        var (cloud, mila, answer) = (home.Service.Get<Storage>().Open(), home.AddChild("Mila"), new TaskCompletionSource());
        home.SaveGame(Profile.DefaultId, 2);
        home.IsOnline = silent != "no network";
        home.Service.Troubles.Add(silent, Trouble.HeldUntil(answer.Task));
        Play(mila);
        Achieve(own);
        if (isLeaving)
        {
            home.Manager.GoToGameMenu();
            home.WaitForScene(FamilyScenes.GameMenu);
        }

        home.IsOnline = true;
        Trouble.Release(answer);
        home.Game.Run(6);
        home.Game.World.SetPaused(true); // writes what is open
        home.Game.World.SetPaused(false);
        if (isLeaving)
            Play(mila);

        Assert.Equal(expected, ProfileContextManager.Instance!.ProfileStatusManager!.Status.m_DataDiamondManager.achieved);
        Assert.Equal(expected == own ? 2 : 0, home.DiamondsOf(Profile.DefaultId));
        home.Game.WaitFor(() => ProfileHands.DiamondsIn(cloud.Read("parent", mila.GetCloudResourcePath("state"))) == expected);
    }

    [Fact]
    public void A_game_without_a_name_that_finds_no_room_stays_for_the_childs_next_turn()
    {
        var (_, mila, answer) = (home.Service.Get<Storage>().Open(), home.AddChild("Mila"), new TaskCompletionSource());
        home.SaveGame(Profile.DefaultId, 2);
        var obstacles = new[] { mila.Id, Profile.DefaultId }.Select(id => Directory.CreateDirectory(Path.Combine(home.Folder, DataFolder.Saves, $"profile_{id}.json.new"))).ToList();
        home.Service.Troubles.Add(Storage.SignedAccess, Trouble.HeldUntil(answer.Task));
        Play(mila);
        Achieve(1);
        Trouble.Release(answer);
        home.Game.Run(6);

        obstacles.ForEach(static obstacle => obstacle.Delete());
        home.Game.Run(31);
        Assert.Equal((1, 2), (home.DiamondsOf(mila.Id), home.DiamondsOf(Profile.DefaultId)));

        home.Manager.GoToGameMenu();
        home.WaitForScene(FamilyScenes.GameMenu);
        Play(mila);
        Assert.Equal((2, 0), (home.DiamondsOf(mila.Id), home.DiamondsOf(Profile.DefaultId)));
    }

    [Fact]
    public void After_a_lost_login_nobody_goes_on_asking_for_the_game_of_a_child_who_has_left()
    {
        home.Service.Get<Storage>().Open();
        BecomeParentWhoCanStay();
        Play(home.AddChild("Mila"));
        home.Game.WallClock.Now += TimeSpan.FromHours(2);
        home.Service.OAuth.RevokeAll(home.Manager.Session.Data.userId!);
        home.Manager.GoToGameMenu();
        home.Game.Run(20);

        home.Service.Requests.Clear();
        home.Game.Run(128);
        Assert.Empty(home.Service.Requests);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_a_child_has_played_without_a_network_is_sent_while_another_plays(bool onTheNextDay)
    {
        var cloud = home.Service.Get<Storage>().Open();
        BecomeParentWhoCanStay();
        var (parent, mila, tom) = (home.Manager.Session.Data.userId!, home.AddChild("Mila"), home.AddChild("Tom"));
        Play(mila);
        home.IsOnline = false;
        Achieve(1);
        Play(tom);
        if (onTheNextDay)
        {
            home.Restart();
            Play(home.Manager.ProfileManager.Get(tom.Id)!);
        }
        home.Game.Run(5);

        home.IsOnline = true;
        home.Game.Run(64);
        Assert.Equal(1, ProfileHands.DiamondsIn(cloud.Read(parent, mila.GetCloudResourcePath("state"))));
    }

    [Fact]
    public void A_change_of_child_asks_about_nobody_else_whose_game_is_in_step()
    {
        home.Service.Get<Storage>().Open();
        BecomeParentWhoCanStay();
        IProfile[] children = [home.AddChild("Mila"), home.AddChild("Tom"), home.AddChild("Ida")];
        foreach (var child in children)
        {
            Play(child);
            home.Game.Run(5);
        }

        home.Service.Requests.Clear();
        Play(children[0]);
        home.Game.Run(5);

        Assert.Contains(home.Service.Requests, request => request.Path.Contains(children[2].Id));
        Assert.DoesNotContain(home.Service.Requests, request => request.Path.Contains(children[1].Id));
    }

    [Fact]
    public void After_a_lost_login_the_next_sign_in_opens_the_cloud_again()
    {
        var cloud = home.Service.Get<Storage>().Open();
        BecomeParentWhoCanStay();
        var (parent, mila) = (home.Manager.Session.Data.userId!, home.AddChild("Mila"));
        home.Service.OAuth.RevokeAll(parent);
        Assert.NotNull(Record.Exception(() => home.Game.Await(home.Manager.ProfileManager.Synchronize(mila, Token))));

        home.BecomeParent(parent);
        home.Game.Await(home.Manager.ProfileManager.Synchronize(mila, Token));

        Assert.NotNull(cloud.Read(parent, mila.GetCloudResourcePath("state")));
    }

    [Theory]
    [InlineData(false, 2)]
    [InlineData(true, 0)]
    public void A_child_who_takes_over_after_hours_of_play_still_gets_the_game_from_the_cloud_if_the_token_can_be_renewed(bool isSignInDown, int expected)
    {
        home.Service.Get<Storage>().Open();
        BecomeParentWhoCanStay();
        var mila = home.AddChild("Mila");
        home.SaveGame(mila.Id, 2);
        home.Game.Await(home.Manager.ProfileManager.Synchronize(mila, Token));
        using (var here = home.Manager.ProfileStateManagerFactory.Create(mila))
            here.SetState(null);

        home.Game.WallClock.Now += TimeSpan.FromHours(2);
        if (isSignInDown)
            home.Service.Troubles.Add(OAuthServer.TokenPath, Trouble.Status(500));
        Play(mila);

        Assert.Equal(expected, home.DiamondsOf(mila.Id));
    }

    [Theory]
    [InlineData("/")]
    [InlineData(Storage.SignedAccess)]
    [InlineData(OAuthServer.TokenPath)]
    [InlineData("no network")]
    public void A_further_game_that_comes_late_begins_at_once(string silent)
    {
        home.Service.Get<Storage>().Open();
        BecomeParentWhoCanStay();
        var (mila, answer) = (home.AddChild("Mila"), new TaskCompletionSource());
        home.SaveGame(mila.Id, 2);
        home.Game.Await(home.Manager.ProfileManager.Synchronize(mila, Token));
        home.SaveGame(mila.Id, 1);
        home.IsOnline = silent != "no network";
        if (silent == OAuthServer.TokenPath)
            home.Game.WallClock.Now += TimeSpan.FromHours(2);
        home.Service.Troubles.Add(silent, Trouble.HeldUntil(answer.Task));
        Play(mila);
        Assert.Equal(1, home.DiamondsOf(mila.Id));

        home.IsOnline = true;
        Trouble.Release(answer);
        home.Game.WaitFor(() => home.Game.World.Scenes.Find<SceneTransitioner>() != null);
        home.WaitForScene(SceneNames.MainMenu);

        Assert.Equal((2, 2), (ProfileContextManager.Instance!.ProfileStatusManager!.Status.m_DataDiamondManager.achieved, home.DiamondsOf(mila.Id)));
    }

    [Fact]
    public void A_child_waits_for_its_game_and_not_for_its_name()
    {
        home.Service.Get<Storage>().Open();
        var mila = home.AddChild("Mila");
        home.SaveGame(mila.Id, 2);
        home.Game.Await(home.Manager.ProfileManager.Synchronize(mila, Token));
        home.SaveGame(mila.Id, 1);
        home.Service.Troubles.Add(Family, Trouble.Silence);
        var asked = Clock.Time;

        Play(mila);

        Assert.Equal(2, home.DiamondsOf(mila.Id));
        Assert.InRange(Clock.Time - asked, 0, 3);
    }

    [Fact]
    public void What_is_played_after_a_start_without_a_network_is_sent_once_there_is_one()
    {
        var (cloud, mila) = (home.Service.Get<Storage>().Open(), home.AddChild("Mila"));
        home.IsOnline = false;
        Play(mila);
        home.IsOnline = true;

        ProfileContextManager.Instance!.ProfileStatusManager!.Save();
        home.Game.World.SetPaused(true);
        home.Game.World.SetPaused(false);

        home.Game.WaitFor(() => cloud.Read("parent", mila.GetCloudResourcePath("state")) != null);
    }

    [Fact]
    public void A_game_goes_to_the_parents_cloud_and_a_refused_token_is_renewed()
    {
        var cloud = home.Service.Get<Storage>().Open();
        var token = BecomeParentWhoCanStay();
        var parent = home.Manager.Session.Data.userId!;
        var mila = home.AddChild("Mila");
        home.SaveGame(mila.Id, 2);
        var refused = token.access_token;
        home.Service.Troubles.Add($"{Storage.SignedAccess}/{mila.GetCloudResourcePath("state")}", Trouble.Status(401), times: 1);

        home.Game.Await(home.Manager.ProfileManager.Synchronize(mila, Token));

        Assert.Equal(2, ProfileHands.DiamondsIn(cloud.Read(parent, mila.GetCloudResourcePath("state"))));
        Assert.NotEqual(refused, token.access_token);
        Assert.Contains(home.Service.RequestsTo(Storage.SignedAccess), request => request.Headers["Authorization"] == $"bearer {token.access_token}");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_was_played_last_reaches_the_cloud_although_the_game_is_left_while_an_older_one_is_sent(bool isWindowClosed)
    {
        var cloud = home.Service.Get<Storage>().Open();
        cloud.IsRelayed = true;
        var mila = home.AddChild("Mila");
        home.Game.Await(home.Manager.ProfileManager.Synchronize(mila, Token));
        Play(mila);
        var sent = new TaskCompletionSource();
        var upload = home.Service.Troubles.Add(BlobRelay.Path, Trouble.HeldUntil(sent.Task), "PUT", times: 1);
        Achieve(1);
        home.Game.World.SetPaused(true);
        home.Game.WaitFor(() => upload.Hits == 1);
        home.Game.World.SetPaused(false);
        Achieve(2);
        if (isWindowClosed)
        {
            home.Game.World.Application.Ending.Subscribe(_ => Trouble.Release(sent));
            home.Game.Close();
        }
        else
        {
            home.Manager.GoToGameMenu();
            home.WaitForScene(FamilyScenes.GameMenu);
            sent.SetResult();
            home.Game.WaitFor(() => home.Manager.ProfileSynchronizerManager.Synchronizers.All(static one => !one.IsSynchronizing));
        }

        Assert.Equal(2, ProfileHands.DiamondsIn(cloud.Read("parent", mila.GetCloudResourcePath("state"))));
    }

    [Fact]
    public void The_game_of_a_child_who_has_left_is_sent_although_the_tree_asks_for_it_meanwhile_and_breaks_off()
    {
        var (cloud, mila, answer) = (home.Service.Get<Storage>().Open(), home.AddChild("Mila"), new TaskCompletionSource());
        home.SaveGame(mila.Id, 1);
        home.Game.Await(home.Manager.ProfileManager.Synchronize(mila, Token));
        home.SaveGame(mila.Id, 2);
        var slow = home.Service.Troubles.Add(Storage.SignedAccess, Trouble.HeldUntil(answer.Task));
        home.Manager.Turn.End(mila);
        home.Game.WaitFor(() => slow.Hits > 0);

        using var tree = new CancellationTokenSource();
        home.Manager.ProfileManager.Synchronize(mila, tree.Token).ForgetSynchronization();
        home.Game.Run(1);
        tree.Cancel();
        Trouble.Release(answer);
        home.Game.Run(5);

        Assert.Equal(2, ProfileHands.DiamondsIn(cloud.Read("parent", mila.GetCloudResourcePath("state"))));
    }

    [Theory]
    [InlineData(null)]
    [InlineData(500)]
    public void What_was_played_last_reaches_the_cloud_although_the_child_walks_away_with_the_game_open(int? failure)
    {
        var (cloud, mila, answer) = (home.Service.Get<Storage>().Open(), home.AddChild("Mila"), new TaskCompletionSource());
        cloud.IsRelayed = true;
        Play(mila);
        home.Game.Run(5);
        var upload = home.Service.Troubles.Add(BlobRelay.Path, failure is { } status ? Trouble.Status(status) : Trouble.HeldUntil(answer.Task), "PUT", times: 1);
        Achieve(1);
        home.Game.World.SetPaused(true);
        home.Game.WaitFor(() => upload.Hits == 1);
        home.Game.World.SetPaused(false);
        Achieve(2);
        home.Game.World.SetPaused(true);
        Trouble.Release(answer);
        home.Game.Run(65);

        Assert.Equal(2, ProfileHands.DiamondsIn(cloud.Read("parent", mila.GetCloudResourcePath("state"))));
    }

    [Theory]
    [InlineData("silence", false)]
    [InlineData("cut", true)]
    [InlineData(null, true)]
    public void Who_comes_back_goes_on_from_the_game_played_elsewhere(string? trouble, bool isSignInOver)
    {
        var cloud = home.Service.Get<Storage>().Open();
        BecomeParentWhoCanStay();
        var (parent, mila, further) = (home.Manager.Session.Data.userId!, home.AddChild("Mila"), ProfileHands.GameWith(2));
        Play(mila);
        home.Game.Run(5);
        cloud.Write(parent, mila.GetCloudResourcePath("state"), further.Data!, further.Metadata);
        if (trouble != null)
            home.Service.Troubles.Add(Storage.SignedAccess, Trouble.Named(trouble));
        Achieve(1);
        home.Game.World.SetPaused(true);
        home.Game.Run(6);

        home.Service.Troubles.Reset();
        if (isSignInOver)
            home.Service.OAuth.ExpireAccessTokens();
        Trouble.BreakOff(() => home.Game.World.SetPaused(false));
        home.Game.Run(5);

        Assert.Equal(2, ProfileContextManager.Instance!.ProfileStatusManager!.Status.m_DataDiamondManager.achieved);
    }

    [Fact]
    public void Nobody_goes_on_sending_a_game_that_the_cloud_refuses()
    {
        home.Service.Get<Storage>().Open();
        Play(home.AddChild("Mila"));
        home.Game.Run(5);
        var refusal = home.Service.Troubles.Add(Storage.SignedAccess, Trouble.Status(403));
        Achieve(1);
        home.Game.World.SetPaused(true);
        home.Game.WaitFor(() => refusal.Hits > 0);
        home.Game.Run(5);

        home.Service.Requests.Clear();
        home.Game.Run(128);
        Assert.Empty(home.Service.Requests);
    }

    /// <summary>An anonymous account is the short way to a token that can be renewed.</summary>
    AuthorizationToken BecomeParentWhoCanStay()
    {
        var token = home.Game.Await(home.Manager.Service.CreateStubUser(Token));
        token.Refresh(token); // gives it a time of issue
        home.Manager.LoginAccessController.SetTokenAndUser(token);
        home.Manager.Session.Data.userData!.user!.uuid = home.Manager.LoginAccessController.CurrentUserID!;
        home.Manager.Session.Save();
        return token;
    }

    static void Achieve(int diamonds)
    {
        var played = ProfileContextManager.Instance!.ProfileStatusManager!;
        played.Status.m_DataDiamondManager.achieved = diamonds;
        played.Save();
    }

    void Play(IProfile child)
    {
        home.Manager.ProfileManager.Current = child;
        home.Manager.GoToGame();
        home.WaitForScene(SceneNames.MainMenu);
    }
}
