/*
 * Runs a profile list against an in-memory profile server that starts with Ann and Bo, and
 * compares the two after each operation. The constructor wires one server into both the list and
 * the name synchronizers, so a change made directly on the server reaches the list only through a
 * synchronization. Asynchronous calls go through the headless game's Await, and the game is
 * disposed with the test. The list is made with ProfileManager(3), the limit that the last test
 * runs into.
 */
using Zumlo.Profiles;
using Zumlo.Profiles.Synchronization;
using Zumlo.Synchronization;

namespace Quillfen.Tallyvale.Tests;

public sealed class SyncProfileManagerTests : IDisposable
{
    static readonly CancellationToken never = CancellationToken.None;

    readonly HeadlessGame game = new();
    readonly ProfileServiceStub server = new([new("a", "Ann"), new("b", "Bo")], delay: 0.02f);
    readonly ProfileSynchronizerManager synchronizers;
    readonly SyncProfileManager profiles;

    public SyncProfileManagerTests()
    {
        // An empty array of triggers leaves it to the tests' own calls to start a synchronization.
        var noTriggers = new FuncFactory<ISynchronizationTrigger[]>(static () => []);
        var names = new ProfileServiceSynchronizerFactory(server, noTriggers, new FuncFactory<SynchronizerBase.DebugSettings>(static () => default));
        synchronizers = new(new ProfileSynchronizerFactory([names, new ProfileSynchronizerFactoryStub()], noTriggers));
        profiles = new(new ProfileManager(3), server, synchronizers);
    }

    public void Dispose() => game.Dispose();

    IEnumerable<string> Names => profiles.Select(static profile => profile.Nickname);
    IEnumerable<string> NamesOnServer => game.Await(server.GetProfiles(never)).Select(static profile => profile.Nickname);

    [Fact]
    public void The_list_follows_the_servers()
    {
        // Locally b and c, on the server a and b: c is dropped, b keeps its place and a is
        // appended, while the returned list keeps the server's order.
        var offline = new SyncProfileManager(new ProfileManager(3), server, new ProfileSynchronizerManager(new ProfileSynchronizerFactoryStub()))
        {
            new Profile("b", "Bo"), new Profile("c", "Cy"),
        };

        var remote = game.Await(offline.Synchronize(never));

        Assert.Equal(["b", "a"], offline.Select(static profile => profile.Id));
        Assert.Equal(["a", "b"], remote.Select(static profile => profile.Id));
    }

    [Fact]
    public void A_player_whose_last_synchronization_fails_is_not_removed()
    {
        profiles.Add(new Profile("c", "Cy"));

        // The failure leaves the list as it was: Cy is not removed, and Ann and Bo are not yet
        // added.
        var failure = Assert.Throws<ProfileSynchronizationException>(() => game.Await(profiles.Synchronize(never)));
        Assert.Equal(("c", SynchronizationState.Faulted), (failure.Profile.Id, failure.State));
        Assert.Equal(["Cy"], Names);

        // The predicate accepts the failure of c, so the call completes this time: Cy stays and
        // the server's two follow.
        game.Await(profiles.Synchronize(never, static (profile, _) => profile.Id == "c"));
        Assert.Equal(["Cy", "Ann", "Bo"], Names);
    }

    [Fact]
    public void A_new_name_goes_to_the_server_and_one_from_there_comes_back()
    {
        game.Await(profiles.Synchronize(never));
        var ann = profiles.Get("a")!;
        var told = new List<string>();
        ann.onInternalUpdate += _ => told.Add("edited");
        profiles.onUpdated += _ => told.Add("updated");

        ann.Nickname = "Anna";
        game.Await(profiles.SynchronizedUpdate(ann, never));
        Assert.Equal(["Anna", "Bo"], NamesOnServer);
        // The exact list also proves that each event came once, the profile's own before the
        // manager's.
        Assert.Equal(["edited", "updated"], told);

        game.Await(server.Update(new Profile("a", "Annie"), never));
        game.Await(profiles.Synchronize(ann, never));
        Assert.Equal("Annie", ann.Nickname);
    }

    [Fact]
    public void A_new_player_never_gets_an_id_in_use_and_a_full_list_creates_nobody()
    {
        // Fills two of the three places, so Cy takes the last one and Di is refused.
        game.Await(profiles.Synchronize(never));
        var cy = game.Await(profiles.SynchronizedCreate("Cy", never));
        Assert.Throws<ProfileException>(() => game.Await(profiles.SynchronizedCreate("Di", never)));
        Assert.Equal(["Ann", "Bo", "Cy"], NamesOnServer);

        var ann = game.Await(profiles.SynchronizedDelete(profiles.Get("a")!, never));
        Assert.False(synchronizers.Contains(ann));
        Assert.Throws<ArgumentException>(() => game.Await(profiles.SynchronizedDelete(ann, never)));

        var di = game.Await(profiles.SynchronizedCreate("Di", never));
        // With Ann gone two profiles remain, just as when Cy got "2". An id taken from the count
        // alone would be "2" again, so Di must get "3".
        Assert.Equal(("2", "3"), (cy.Id, di.Id));
        Assert.Equal(["Bo", "Cy", "Di"], Names);
    }
}
