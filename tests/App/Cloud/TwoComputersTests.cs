/*
 * Checks that the further of two saved games wins, wherever it was played, and that trouble on the
 * way loses neither. The two sealed classes run the same tests, one by each route. Each test has
 * its own service and temporary folder, and SwitchOn gives a place its subfolder, so a game saved
 * at home is still there when home is switched on again. At switches a computer on for one step
 * and off again. Troubles set in the service disturb the requests, and the outcome is read as
 * diamonds in the file and in the store.
 */
using System.Text;
using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Tests.Service;
using Zumlo.CloudStorage;
using Zumlo.CloudStorage.Models;
using Zumlo.Synchronization;
using static Zumlo.Synchronization.SynchronizationState;

namespace Quillfen.Tallyvale.Tests;

public sealed class TwoComputersBySignedAccessTests() : TwoComputersTests(CloudRoute.SignedAccess);

public sealed class TwoComputersByProxyTests() : TwoComputersTests(CloudRoute.Proxy);

/// <summary>Mia plays at home and at school, with a real blob store between the two.</summary>
public abstract class TwoComputersTests : IDisposable
{
    /// <summary>
    /// Create finds nothing in the store, Push an older game there, and Pull a further one.
    /// </summary>
    public enum Errand { Create, Push, Pull }

    static readonly CancellationToken never = CancellationToken.None;

    readonly TestService service = TestService.Fresh();
    readonly string folder = Directory.CreateTempSubdirectory("two-computers-").FullName;
    readonly CloudRoute route;
    readonly string accessToken;

    protected TwoComputersTests(CloudRoute route)
    {
        this.route = route;
        accessToken = service.OAuth.AccessTokenFor("mia");
        Storage.Open();
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    Storage Storage => service.Get<Storage>();
    /// <summary>
    /// Throws when the store has no state, so it is asked only after a synchronization that should
    /// have left one.
    /// </summary>
    int DiamondsInCloud => Computer.DiamondsIn(Encoding.UTF8.GetString(Storage.Read("mia", Computer.StatePath)!));

    Computer SwitchOn(string place) => new(service, Path.Combine(folder, place), route, accessToken);

    void At(string place, Action<Computer> use)
    {
        using var computer = SwitchOn(place);
        use(computer);
    }

    [Fact]
    public void Apples_counted_at_home_are_there_at_school()
    {
        // The whole game writes the file here and the computer below takes it from the same
        // folder, so the run is closed first.
        using (var home = new GameRun(Directory.CreateDirectory(Path.Combine(folder, "home")).FullName))
        {
            home.Play();
            Apples().SetNb(37);
            home.Game.World.Close();
        }
        At("home", static home => Assert.Equal(Synchronized, home.Synchronize()));
        At("school", static school => Assert.Equal(Synchronized, school.Synchronize()));

        // The game has not run here before, so the 37 can only come from the file that was brought
        // down.
        using var run = new GameRun(Path.Combine(folder, "school"));
        run.Play();
        Assert.Equal(37, Apples().GetNb());

        static BkCounter Apples() => BkCounterMgr.Inst!.GetCounter(Model.Apple)!;
    }

    [Theory]
    [InlineData(2, 4)]
    [InlineData(4, 2)]
    public void After_playing_offline_on_both_the_further_game_wins(int atHome, int atSchool)
    {
        // No limit is given, so the requests go on failing until Reset.
        service.Troubles.Add("/", Trouble.Cut);
        foreach (var (place, diamonds) in new[] { ("home", atHome), ("school", atSchool) })
            At(place, computer =>
            {
                computer.PlayUntil(diamonds);
                Assert.Equal(Faulted, computer.Synchronize());
            });

        service.Troubles.Reset();
        // Home goes twice because school may bring the further game. With 2 and 4, home sends 2,
        // school replaces it with 4, and only the third round brings 4 home.
        foreach (var place in new[] { "home", "school", "home" })
            At(place, static computer => Assert.Equal(Synchronized, computer.Synchronize()));

        foreach (var place in new[] { "home", "school" })
            At(place, computer => Assert.Equal((4, 4), (computer.Diamonds, DiamondsInCloud)));
    }

    [Theory]
    [InlineData(true, 2, 3)]
    [InlineData(true, 5, 5)]
    [InlineData(false, 2, 3)]
    [InlineData(false, 5, 5)]
    public void A_write_that_another_computer_overtakes_is_refused_and_the_further_game_wins(bool wasInCloud, int atSchool, int further)
    {
        ICommit schools = null!;
        At("school", school =>
        {
            school.PlayUntil(atSchool);
            // Taken without synchronizing, so that the store does not know this game yet.
            schools = school.Synchronizer.StateManager.GetState()!;
        });
        using var home = SwitchOn("home");
        home.Game.Await(home.Cloud.RefreshToken(never));
        if (wasInCloud)
            home.Synchronize();
        home.PlayUntil(3);

        var release = new TaskCompletionSource();
        // Only signed access with a file already there writes with PUT; the other three
        // combinations use POST. One hit is held, so the rival write below, which goes through the
        // same cloud, is let through.
        var write = service.Troubles.Add("/v", Trouble.HeldUntil(release.Task), wasInCloud && route == CloudRoute.SignedAccess ? "PUT" : "POST", times: 1);
        var request = home.StartSynchronizing();
        // The rival must come after home has sent its write and before that is carried out, or
        // nothing would be overtaken.
        home.Game.WaitFor(() => write.Hits == 1);
        home.Game.Await(home.Cloud.CreateOrUpdate(new() { File = schools.Data!, Metadata = schools.Metadata }, Computer.StatePath, null, never));
        release.SetResult();

        Assert.Equal(Synchronized, home.Game.Await(request));
        Assert.Equal((further, further), (home.Diamonds, DiamondsInCloud));
        // The counts alone would not show a refusal: with 2 against 3, a plain overwrite would end
        // at 3 as well.
        Assert.Contains(home.Game.Lines, static line => line.Text.Contains("Hot retry"));
    }

    [Fact]
    public void A_further_game_from_the_cloud_waits_while_she_plays_and_can_be_sent_back_if_the_cloud_loses_it()
    {
        At("school", static school =>
        {
            school.PlayUntil(4);
            school.Synchronize();
        });
        using var home = SwitchOn("home");
        home.StartPlaying();
        home.Save(1);
        // The tuple is evaluated from left to right, so Diamonds is read after the
        // synchronization.
        Assert.Equal((Faulted, 1), (home.Synchronize(), home.Diamonds));

        home.StopPlaying();
        service.School.ExpireProfileTokens();
        // The token has just expired, so the result of this attempt is left open; only the next
        // one must succeed.
        home.Synchronize();
        Assert.Equal((Synchronized, 4), (home.Synchronize(), home.Diamonds));

        home.Game.Await(home.Cloud.SafeDelete(Computer.StatePath, never));
        Assert.Equal((Synchronized, 4), (home.Synchronize(), DiamondsInCloud));
    }

    [Fact]
    public void What_is_saved_just_after_the_end_of_play_counts_too()
    {
        At("school", static school =>
        {
            school.PlayUntil(2);
            school.Synchronize();
        });
        using var home = SwitchOn("home");
        home.PlayUntil(1);
        // Had only the 1 from the session counted, the 2 in the store would win and the 3 would be
        // lost.
        home.Save(3);

        Assert.Equal((Synchronized, 3, 3), (home.Synchronize(), home.Diamonds, DiamondsInCloud));
    }

    [Theory]
    [InlineData("")]
    [InlineData("<html>")]
    [InlineData("""{"_data":{}}""")]
    [InlineData("""{"_data":{"Status":{"$type":"System.IO.FileInfo, System.Private.CoreLib"}}}""")]
    public void A_file_that_only_claims_to_be_a_further_game_replaces_nothing(string text)
    {
        using var home = SwitchOn("home");
        home.PlayUntil(2);
        var before = home.SavedText;
        home.Game.Await(home.Cloud.RefreshToken(never));
        // The metadata promises 9 against 2, so only the file itself can show that the claim is
        // false.
        var claim = new CreateRequest { File = Encoding.UTF8.GetBytes(text), Metadata = new() { ["data_generation"] = "0", ["progression"] = """{"diamondsCollected":9}""" } };
        home.Game.Await(home.Cloud.Create(claim, Computer.StatePath, null, never));

        Assert.NotEqual(Synchronized, home.Synchronize());
        Assert.Equal(before, home.SavedText);
    }

    public static MatrixTheoryData<Errand, string> Troubles => new(Enum.GetValues<Errand>(), ["401", "429", "500", "silence", "cut", "lost", "garbage", "echo"]);

    /// <summary>The trouble meets the first request, then the second and so on: the refused one without a token, the token's, the look, the deed.</summary>
    [Theory]
    [MemberData(nameof(Troubles))]
    public void Trouble_at_any_step_costs_no_game_and_no_frame_and_is_over_when_it_ends(Errand errand, string trouble)
    {
        // By signed access the look and the deed take two requests each, one for the access and
        // one to the store: 1 + 1 + 2 + 2 = 6.
        var steps = route == CloudRoute.Proxy ? 4 : 6;
        var (here, further) = errand == Errand.Pull ? (1, 2) : (3, 3);
        for (var step = 0; step < steps; step++)
        {
            Storage.Reset();
            Storage.IsRelayed = true;
            if (errand != Errand.Create)
                At($"school-{step}", static school =>
                {
                    school.PlayUntil(2);
                    school.Synchronize();
                });
            using var home = SwitchOn($"home-{step}");
            home.PlayUntil(here);

            // Set only after school has finished, so that the step counts home's requests alone;
            // step 2 lets two pass and meets the third.
            var met = service.Troubles.Add("/", Trouble.Named(trouble), times: 1, skip: step);
            var request = home.StartSynchronizing();
            home.Game.WaitFor(() => met.Hits == 1);
            // No answer will come, so the game first shows that it runs on, and then the timers
            // end the wait.
            if (trouble == "silence")
            {
                home.Game.Run(1);
                Assert.False(request.IsCompleted);
                home.Game.WallClock.RingTimers();
            }
            home.Game.Await(request);
            // Right after the trouble either game may be in the file, but no other.
            Assert.Contains(home.Diamonds, new[] { here, further });

            home.Game.WallClock.Advance(TimeSpan.FromSeconds(16));
            // A recovery that finds the token missing gets one with the next request.
            if (home.Synchronize() != Synchronized)
                Assert.Equal(Synchronized, home.Synchronize());
            Assert.Equal((further, further), (home.Diamonds, DiamondsInCloud));
        }
    }
}
