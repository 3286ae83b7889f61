/*
 * Starts the app from many combinations of stored session, shared keystore, settings and network
 * trouble, and checks which screen appears and which account is in use. Start turns a set of Given
 * flags into data on the disk, in the keystore and on the fake server, then restarts the app.
 * Expect waits for a scene or a text. Tests that change the world during play do so after Start,
 * since Start makes requests of its own and must not run into those troubles.
 */
using Quillfen.Tallyvale.Tests.Service;
using Vexo.Backend.OAuth;
using Zumlo.Profiles;
using static Quillfen.Tallyvale.Tests.StartTests.Given;

namespace Quillfen.Tallyvale.Tests;

public sealed class StartTests : IDisposable
{
    /// <summary>
    /// These two are scene names and the constants below are fragments of visible text; Expect
    /// treats the two kinds differently.
    /// </summary>
    const string Game = SceneNames.MainMenu, Hub = FamilyScenes.AppsHub;
    const string Gate = "For grown-ups", Offline = "no internet", Offer = "already logged in", Browser = "open in the browser", Tree = "Who ";

    /// <summary>
    /// The values are single bits, so a case can join several. Start applies each one separately.
    /// </summary>
    [Flags]
    public enum Given
    {
        Nothing = 0,

        // The stored session.
        Anonymous = 1, Parent = 2, Unconfirmed = 4, Expired = 8, TokenLost = 16, NoChild = 32,

        // The shared keystore: another app's anonymous account, a parent's, or this app's own that a parent has taken over.
        SharedAnonymous = 64, SharedParent = 128, SharedOwn = 256,

        // The world and the settings.
        NoNetwork = 512, Revoked = 1024, BackendDown = 2048, NoSharing = 4096, HubAtStart = 8192, Referred = 16384, SignInDown = 32768, TokenUnknown = 65536,
    }

    /// <summary>
    /// Not started yet, because Start has to lay out the stored data first. Profiles stay local, so
    /// no synchronization mixes with the requests being counted.
    /// </summary>
    readonly Household home = Household.Online(static settings => settings["profiles"]!["syncMode"] = "Local", Household.EmptyScene, start: false);

    SessionData Data => home.Manager.Session.Data;
    ILoginAccessController Login => home.Manager.LoginAccessController;

    public void Dispose() => home.Dispose();

    /// <summary>What is seen first, what follows a gate, and how many starts have been counted by then.</summary>
    [Theory]
    [InlineData(Nothing, Game, null, 1)]
    [InlineData(HubAtStart, Game, null, 1)] // a start that the backend confirms never leads to the hub
    [InlineData(SharedAnonymous, Game, null, 1)]
    [InlineData(SharedParent, Gate, Offer, 0)]
    [InlineData(SharedParent | NoSharing, Game, null, 1)]
    [InlineData(NoNetwork, Offline, null, 0)]
    [InlineData(Anonymous, Game, null, 2)]
    [InlineData(Anonymous | TokenLost, Game, null, 2)]
    [InlineData(Anonymous | Revoked, Game, null, 2)]
    [InlineData(Anonymous | Revoked | Expired, Game, null, 2)]
    [InlineData(Anonymous | SharedParent, Gate, Offer, 1)]
    [InlineData(Anonymous | SharedOwn, Gate, Tree, 2)]
    [InlineData(Parent, Game, null, 2)]
    [InlineData(Parent | SharedParent, Game, null, 2)]
    [InlineData(Parent | NoChild, Gate, Tree, 2)]
    [InlineData(Parent | NoNetwork, Game, null, 2)]
    [InlineData(Parent | NoNetwork | HubAtStart, Hub, null, 2)]
    [InlineData(Parent | NoNetwork | HubAtStart | Referred, Game, null, 2)]
    [InlineData(Parent | NoNetwork | Unconfirmed, Offline, null, 1)]
    [InlineData(Parent | Expired, Game, null, 2)]
    [InlineData(Parent | Expired | NoNetwork, Game, null, 2)]
    [InlineData(Parent | Expired | NoNetwork | Unconfirmed, Offline, null, 1)]
    [InlineData(Parent | Expired | SignInDown, Game, null, 2)]
    [InlineData(Parent | Expired | SignInDown | Unconfirmed, Offline, null, 1)]
    [InlineData(Anonymous | Expired | SignInDown, Game, null, 2)]
    [InlineData(Parent | Expired | Revoked, Gate, Browser, 1)]
    [InlineData(Parent | Expired | Revoked | NoSharing, Gate, Browser, 1)]
    [InlineData(Parent | TokenLost, Gate, Browser, 1)]
    [InlineData(Parent | TokenLost | SharedParent, Gate, Offer, 1)]
    [InlineData(Parent | Revoked, Gate, Browser, 1)]
    [InlineData(Parent | TokenUnknown, Game, null, 2)]
    [InlineData(Parent | BackendDown, Game, null, 2)]
    [InlineData(Parent | BackendDown | HubAtStart, Hub, null, 2)]
    public void A_start_leads_where_the_session_the_keystore_and_the_network_say(Given given, string first, string? behindGate, int starts)
    {
        // Three things decide in the cases with the hub: the setting, a backend that does not
        // confirm the session, and no referring app. Parent with NoNetwork and HubAtStart reaches
        // the hub, and Referred turns that into the game. An unconfirmed session without a network
        // gets neither, but an alert.
        Start(given);

        Expect(first);
        // Start stores a count of 1 with a session and leaves it at 0 without one. Parent
        // therefore ends at 2, Parent with TokenLost is held at the gate with 1, and SharedParent
        // alone is still at 0.
        Assert.Equal(starts, Data.sessionCount);
        if (behindGate == null)
            return;
        home.PassGate();
        Expect(behindGate);
    }

    [Theory]
    [InlineData(Nothing, 1)]
    [InlineData(SharedAnonymous, 0)]
    public void A_first_start_plays_under_the_one_anonymous_account_of_the_device(Given given, int accountsMade)
    {
        Start(given);
        Expect(Game);

        // Start forgets the requests it made while preparing accounts, so those found here come
        // from the game.
        Assert.Equal(accountsMade, home.Service.RequestsTo(FamilyBackend.Users + "/stub").Length);
        Assert.True(Data is { IsStubUser: true, hadAccessToGameLastTimeOnline: true });
        Assert.Equal(Data.userId, Assert.Single(Shared().stubUsers).uuid);
        Assert.Equal("auto", ProfileContextManager.Instance!.Profile.Id);
    }

    [Theory]
    [InlineData(NoNetwork)]
    [InlineData(Parent | Expired | NoNetwork | Unconfirmed)]
    public void Without_a_network_the_alert_comes_back_until_a_retry_succeeds(Given given)
    {
        Start(given);
        home.Press("Try again");
        home.Press("Try again");
        // The retries must notice the missing network by themselves and send nothing at all.
        Assert.Empty(home.Service.Requests);

        home.IsOnline = true;
        home.Press("Try again");

        Expect(Game);
        Assert.True(home.Manager.IsUserLoggedIn);
    }

    /// <summary>
    /// An error code in the answer is shown with the message, and an unreadable answer gives the
    /// message without a number. A token counts as a failure too if it names somebody else or
    /// nobody.
    /// </summary>
    [Theory]
    [InlineData(FamilyBackend.Users, 500, """{"errorCode":42}""", "Please try again.   [StubUser] Error #42")]
    [InlineData(FamilyBackend.Users, 500, "<html>", "Please try again.   [StubUser]")]
    [InlineData(OAuthServer.TokenPath, 200, """{"access_token":"e30.eyJzdWIiOiJ4In0.x","expires_in":-1}""", "[StubUser] The new token")] // it names "x"
    [InlineData(OAuthServer.TokenPath, 200, """{"access_token":"e30.e30.x","expires_in":3600}""", "[StubUser] The new token")] // it names nobody
    public void An_account_that_cannot_be_made_or_signs_nobody_in_is_tried_again(string path, int status, string answer, string message)
    {
        Start(Nothing);
        // Limited to one answer, so the retry meets a healthy server.
        home.Service.Troubles.Add(path, Trouble.Status(status, answer), times: 1);
        home.WaitForText(message);

        home.Press("Try again");

        Expect(Game);
        // The retry asks for an account again, even where the first was made and only its token
        // was unusable.
        Assert.Equal(2, home.Service.RequestsTo(FamilyBackend.Users + "/stub").Length);
    }

    [Theory]
    [InlineData(Nothing)]
    [InlineData(SharedAnonymous)]
    public void A_first_start_without_a_server_tells_of_the_connection_and_is_tried_again(Given given)
    {
        Start(given);
        // The device is online but each request is dropped. The player must still read about the
        // connection, and not about a server error.
        home.Service.Troubles.Add("/", Trouble.Dropped);
        Expect(Offline);
        home.Service.Troubles.Reset();

        home.Press("Try again");

        Expect(Game);
    }

    /// <summary>
    /// Status 400 is a refusal: the shared account goes and one new account is made. With 503 the
    /// same account is used again and none is made.
    /// </summary>
    [Theory]
    [InlineData(400, "Continue", 1)]
    [InlineData(503, "OK", 0)]
    public void A_shared_account_that_is_refused_makes_way_for_a_new_one_and_any_other_failure_is_tried_again(int status, string button, int accountsMade)
    {
        Start(SharedAnonymous);
        // Remembered now, because a refusal replaces the entry in the keystore.
        var shared = Shared().stubUsers[0].uuid;
        home.Service.Troubles.Add(OAuthServer.TokenPath, Trouble.Status(status), times: 1);

        home.Press(button);

        Expect(Game);
        Assert.Equal(accountsMade == 0, Data.userId == shared);
        // One entry in both cases, so the new account has taken the refused one's place and does
        // not stand beside it.
        Assert.Equal(Data.userId, Assert.Single(Shared().stubUsers).uuid);
    }

    /// <summary>
    /// Without trouble the parent is signed in. After "400" or "cut" the game starts without the
    /// parent, but the account survives the lost connection and can be offered again.
    /// </summary>
    [Theory]
    [InlineData(null, true, true)]
    [InlineData("400", false, false)]
    [InlineData("cut", false, true)]
    public void A_sister_apps_parent_signs_in_with_one_tap_and_only_a_refusal_drops_the_account(string? trouble, bool isTaken, bool isKept)
    {
        Start(SharedParent);
        // Read before the attempt, since a refusal removes the entry.
        var parent = Shared().users[0].uuid;
        if (trouble != null)
            home.Service.Troubles.Add(OAuthServer.TokenPath, Trouble.Named(trouble), times: 1);
        home.PassGate();
        home.Press("Continue");
        if (trouble != null)
        {
            home.WaitForText("not possible to log in");
            home.Press("Continue");
        }

        Expect(isTaken ? Tree : Game);
        Assert.Equal(isTaken, Data.userId == parent);
        Assert.Equal(isKept, Shared().users.Any(account => account.uuid == parent));
    }

    [Fact]
    public void Shared_accounts_are_offered_once_each_and_the_browser_comes_last()
    {
        Start(Parent | TokenLost | SharedParent);
        var account = Shared().users[0];
        // The first account is listed twice and has to be offered once: the next page must show
        // "berg" already.
        home.Keystore.SetUsersListJson(Newtonsoft.Json.JsonConvert.SerializeObject(
            new SharedLoginUsersList([account, account, new() { uuid = "b", username = "berg", environment = "production" }], [])));
        // Called for its effect: it clears the cached list, so that the login controller sees the
        // text just written to the keystore.
        Shared();
        home.PassGate();

        home.WaitForText(account.username!);
        home.Press("Use another account");
        home.WaitForText("berg");
        home.Game.World.Screen.Resize(960, 720);
        Assert.Empty(home.Game.Misfits());
        home.Press("Use another account");

        Expect(Browser);
    }

    [Theory]
    [InlineData(SharedParent, true)]
    [InlineData(SharedParent | NoSharing, false)]
    public void A_link_empties_the_keystore_only_where_logins_are_shared(Given given, bool isEmptied)
    {
        // Set before Start, whose last restart is the one that should find the link.
        home.Link = "tallyvale://?deleteSharedLoginData=1";
        Start(given);
        home.Game.Run(2);

        Assert.Equal(isEmptied, home.Game.World.Application.IsQuitting);
        // Where logins are not shared the link does nothing: the app keeps running and the parent
        // stays in the keystore.
        Assert.Equal(isEmptied, Shared().users.Length == 0);
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(false, true)]
    public void After_a_lost_login_only_the_same_parent_finds_the_children(bool isSameParent, bool isBackendDown)
    {
        Start(Parent | TokenLost | NoSharing);
        home.PassGate();
        // Makes the login fail after the browser has answered, so the test sees which children
        // remain while the family cannot be loaded. The path names the parent who will sign in, or
        // covers all users when the backend is down.
        home.Service.Troubles.Add(FamilyBackend.Users + (isBackendDown ? "" : $"/{(isSameParent ? Data.userId : "other-parent")}/family"), Trouble.Status(500));

        home.AnswerBrowser(isSameParent ? Data.userId! : "other-parent");

        home.Game.WaitFor(() => home.Logged("LoginScreenViewController failed"));
        // The children belong to the parent who was signed in before. Another parent must not see
        // Mila, even though that parent's own family has not arrived.
        Assert.Equal(isSameParent ? ["Mila"] : [], home.Nicknames());
        if (isSameParent)
            return;
        home.WaitForText("Try again");
        home.Service.Troubles.Reset();
        home.Press("Try again");
        Expect(Tree);
    }

    [Fact]
    public void A_start_waits_three_seconds_for_a_silent_sign_in_and_still_gets_the_token_that_comes_later()
    {
        var answer = StartBeforeSilence(Parent | Expired, OAuthServer.TokenPath);

        Trouble.Release(answer);
        home.Game.WaitFor(() => home.Manager.IsUserLoggedIn);
        // One request in all: the late answer is put to use, and no second token is asked for.
        Assert.Single(home.Service.RequestsTo(OAuthServer.TokenPath));
    }

    /// <summary>
    /// The stored user has no name, so "Pia Moss" can only come from the late answer. A late
    /// refusal brings no name and leads the next start to the gate.
    /// </summary>
    [Theory]
    [InlineData(Parent, "Pia Moss", Game)]
    [InlineData(Parent | Revoked, null, Gate)]
    public void A_start_waits_three_seconds_for_a_silent_backend_and_its_late_answer_counts_from_the_next_start_on(Given given, string? name, string next)
    {
        var answer = StartBeforeSilence(given, FamilyBackend.Users);

        Trouble.Release(answer);
        // Three more seconds give the late answer time to arrive. Even a refusal must not
        // interrupt the game that is running.
        home.Game.Run(3);
        Expect(Game);

        // The backend stays silent for the second start, which therefore has to rely on what the
        // late answer left on the disk.
        home.Service.Troubles.Add(FamilyBackend.Users, Trouble.Silence);
        home.Restart();
        Assert.Equal(name, Data.userData!.user!.name);
        Expect(next);
    }

    [Fact]
    public void A_token_that_runs_out_during_play_is_renewed_for_the_parents_area()
    {
        Start(Parent);
        home.TapBubble("Parents");
        // One day is enough to run the token out; Start ages a token by the same span for Expired.
        home.Game.WallClock.Now += TimeSpan.FromDays(1);
        Login.RemoveUserFromSharedKeystore(Data.userId); // as on a desktop, which shares nothing
        // Emptied so that the single token request counted below is the renewal.
        home.Service.Requests.Clear();

        home.PassGate();

        Expect(Tree);
        Assert.True(home.Manager.IsUserLoggedIn);
        Assert.Single(home.Service.RequestsTo(OAuthServer.TokenPath));
    }

    [Theory]
    [InlineData(NoNetwork, Tree)]
    [InlineData(NoNetwork | Expired, Tree)]
    [InlineData(SignInDown | Expired, Tree)]
    [InlineData(Revoked | Expired, "Your family account")]
    public void Brothers_and_sisters_take_turns_unless_the_parents_login_is_refused(Given then, string behindGate)
    {
        // The game starts in good order, and the flags in "then" are applied by hand below,
        // because this trouble has to begin during play.
        Start(Parent | NoSharing);
        Expect(Game);
        home.Manager.ProfileManager.Add(new Profile("jonas", "Jonas"));
        home.IsOnline = !then.HasFlag(NoNetwork);
        home.Game.WallClock.Now += TimeSpan.FromDays(then.HasFlag(Expired) ? 1 : 0);
        if (then.HasFlag(SignInDown))
            home.Service.Troubles.Add(OAuthServer.TokenPath, Trouble.Status(500));
        if (then.HasFlag(Revoked))
            home.Service.OAuth.RevokeAll(Data.userId!);

        home.TapBubble("Parents");
        home.PassGate();

        // A missing network or a broken sign-in does not keep the children from changing places. A
        // refused login leads to the account page instead, and the test ends there.
        Expect(behindGate);
        if (behindGate != Tree)
            return;
        // Without a confirmed login the children can be chosen, but adding one is not offered.
        Assert.Null(home.Game.World.Scenes.Active.Find("New child"));
        home.Press("Jonas");
        Expect(Game);
        Assert.Equal("jonas", ProfileContextManager.Instance!.Profile.Id);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_forced_sign_in_that_is_cancelled_opens_its_page_again_only_when_asked(bool isDeclinedOnPage)
    {
        Start(Parent | TokenLost | NoSharing);
        home.PassGate();
        // The sign-in can be declined on the web page, which answers for nobody, or cancelled in
        // the app. Both must lead to the same quiet state.
        if (isDeclinedOnPage)
            home.AnswerBrowser(OAuthServer.Nobody);
        else
            home.Press("Cancel");
        // Forgets the page opened by the first attempt, so that any page found after three seconds
        // was opened unasked.
        home.Game.OpenedPages.Clear();

        home.Game.Run(3);
        Assert.Empty(home.Game.OpenedPages);
        // The server's own error word must not reach the screen.
        Assert.DoesNotContain("access_denied", string.Concat(home.Game.Texts()));
        home.Press("Try again");

        home.AnswerBrowser(Data.userId!);
        Expect(Tree);
    }

    [Fact]
    public void A_parent_without_a_child_and_a_network_waits_at_an_alert_and_is_not_sent_round_in_circles()
    {
        Start(Parent | NoChild | NoNetwork | BackendDown);
        home.PassGate();
        home.WaitForText("Try again");
        // A second such line would mean that the app had gone from the alert to the game and back
        // again.
        Assert.Single(home.Game.Lines, static line => line.Text == "Try GoToGameMenu");

        home.IsOnline = true;
        home.Service.Troubles.Reset();
        home.Press("Try again");

        Expect(Tree);
    }

    [Fact]
    public void Milestones_that_an_expired_token_could_not_deliver_follow_its_renewal()
    {
        Start(Parent | Expired);
        // Refuses the first delivery of events once. The milestone has to wait and go out again
        // with the renewed token.
        home.Service.Troubles.Add(FamilyBackend.EventsPath, Trouble.Status(401), times: 1);
        home.Manager.ZumloEventManager.TriggerMilestoneEvent("ten");

        Expect(Game);

        home.Game.WaitFor(() => home.Manager.ZumloEventManager.UnsentEvents.Count == 0);
        // One event on the server, so the repeated delivery has not doubled it.
        Assert.Single(home.Service.Get<FamilyBackend>().Events);
    }

    /// <summary>
    /// Clears the cache, so a test sees the keystore's present content and not a list read earlier.
    /// </summary>
    SharedLoginUsersList Shared() => Login.GetUsersFromSharedKeystore(clearCache: true, "");

    void Expect(string seen)
    {
        if (seen is Game or Hub)
            home.WaitForScene(seen);
        else
            home.WaitForText(seen);
    }

    /// <summary>The first request there waits for the result, and the game for three seconds.</summary>
    TaskCompletionSource StartBeforeSilence(Given given, string path)
    {
        // The trouble is added after Start, whose own requests would otherwise be the first to be
        // held. It holds one request only, so later ones to the same path are answered normally.
        Start(given);
        var answer = new TaskCompletionSource();
        var request = home.Service.Troubles.Add(path, Trouble.HeldUntil(answer.Task), times: 1);
        home.Game.WaitFor(() => request.Hits == 1);
        // Measured from the moment the request reaches the server, so the time needed to get that
        // far does not count towards the three seconds.
        var asked = Clock.Time;
        Expect(Game);
        // The lower bound shows that the game really waited; the upper leaves two seconds for the
        // scene to load.
        Assert.InRange(Clock.Time - asked, 3, 5);
        return answer;
    }

    /// <summary>Leaves on the disk and on the server what an earlier run would have, and starts the game.</summary>
    void Start(Given given)
    {
        // A new keystore for each start, so no shared account is left from before.
        home.Keystore = new SharedLoginStorageStub();
        // This first restart only supplies a manager and a service to prepare the data with. The
        // start under test is the second one, further down.
        home.Restart();
        if (Has(SharedAnonymous | SharedParent))
            Share(NewAccount(isParent: Has(SharedParent)));
        if (Has(Anonymous | Parent))
        {
            var (token, user) = NewAccount(isParent: Has(Parent));
            // For Expired the token was issued a day ago, otherwise just now.
            token.IssuedAt = Clock.LocalNow - TimeSpan.FromDays(Has(Expired) ? 1 : 0);
            Login.SetTokenAndUser(token);
            (Data.userData, Data.sessionCount, Data.hadAccessToGameLastTimeOnline) = (new() { user = user }, 1, !Has(Unconfirmed));
            // Only the token is lost. The user and the count stay, so the app still knows whose
            // session it was.
            Data.token = Has(TokenLost) ? null : token;
            // The restart below reads the session from where this saves it; changes made after
            // this line would not be seen.
            home.Manager.Session.Save();
            if (Has(Parent) && !Has(NoChild))
                home.Manager.ProfileManager.AddAndSelect(new Profile("mila", "Mila"));
            // The same user becomes a parent on the server and in the keystore, while the stored
            // session still describes the anonymous account.
            if (Has(SharedOwn))
                Share((token, Adopt(user.uuid!)));
            // Comes last among the account steps, after the token has been stored and perhaps
            // shared, so the app finds a token that looks good and is refused.
            if (Has(Revoked))
                home.Service.OAuth.RevokeAll(user.uuid!);
        }
        // The troubles are added after the accounts are made, because NewAccount needs the same
        // backend and would fail with them.
        if (Has(BackendDown))
            home.Service.Troubles.Add(FamilyBackend.Users, Trouble.Status(500));
        if (Has(SignInDown))
            home.Service.Troubles.Add(OAuthServer.TokenPath, Trouble.Status(500));
        // One refusal, then normal answers: the app has to recover from a token that was turned
        // down once.
        if (Has(TokenUnknown))
            home.Service.Troubles.Add(FamilyBackend.Users, Trouble.Status(401), times: 1);
        if (Has(Referred))
            home.Link = "tallyvale://?referrerApp=sister";
        (home.Settings["family"]!["sharedLogInEnabled"], home.Settings["family"]!["showAppsHubAtStart"]) = (!Has(NoSharing), Has(HubAtStart));
        (home.IsOnline, home.Scene) = (!Has(NoNetwork), null);
        // Drops the requests of the preparation, so tests can count those of the game alone.
        home.Service.Requests.Clear();
        home.Restart();
        // The hub gets an empty scene under its name, which is enough for Expect to wait for it.
        home.Game.World.Scenes.Define(FamilyScenes.Scene(Hub, static _ => []));

        // True as soon as one of the given flags is set. Has(Anonymous | Parent) thus asks whether
        // there is a stored session of either kind.
        bool Has(Given any) => (given & any) != 0;
    }

    (AuthorizationToken Token, User User) NewAccount(bool isParent)
    {
        // Each account starts as an anonymous one made by the fake backend, so its token is known
        // there. A parent is the same account with its person replaced by Adopt.
        var token = home.Game.Await(home.Manager.Service.CreateStubUser(TestContext.Current.CancellationToken));
        var id = JWTTokenDecoder.ExtractUserIDFromToken(token.access_token!)!;
        return (token, isParent ? Adopt(id) : new() { uuid = id, username = home.Service.School.People[id].Name });
    }

    /// <summary>
    /// The full name goes to the server only, and the returned user has just the id and a username.
    /// The tests of late answers rely on this to tell fetched data from stored data.
    /// </summary>
    User Adopt(string id)
    {
        home.Service.School.People[id] = new(id, Role.Parent, "Pia Moss");
        return new() { uuid = id, username = "pia" };
    }

    /// <summary>
    /// Writes the entry through the login controller, in the form in which another app on the
    /// device would have left it.
    /// </summary>
    void Share((AuthorizationToken Token, User User) account) => Login.AddUserToSharedKeystore(GetSharedLoginUserExtension.GetSharedLoginUserFromUserData(
        new() { user = account.User }, account.Token, account.Token.id_token, account.Token.device_secret, "production"));
}
