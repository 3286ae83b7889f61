/*
 * Checks how profile synchronizers settle a local game and a profile's records with an in-memory
 * cloud: which version wins, which errors earn a pause or a retry, and when a fault stays. A test
 * sets the level in local and the contents of store, injects failures through cloud.NetworkStub or
 * RenewalFailure, and calls Run, which awaits Synchronize through the headless game. It then reads
 * the end state, the level on both sides, the token renewals and the "Peeking..." log lines that
 * stand for requests. Pauses are crossed by moving game.WallClock or by running the game.
 */
using Vexo.Persistence;
using Zumlo.CloudStorage;
using Zumlo.CloudStorage.Models;
using Zumlo.Profiles;
using Zumlo.Profiles.Synchronization;
using Zumlo.Profiles.Synchronization.Metadata;
using Zumlo.Profiles.Synchronization.State;
using Zumlo.Synchronization;
using static Zumlo.Synchronization.SynchronizationState;

namespace Quillfen.Tallyvale.Tests;

/// <summary>The synchronizer's rules, frame by frame against a cloud in memory.</summary>
public sealed class CloudSynchronizerTests : IDisposable
{
    readonly HeadlessGame game = new(contentFolder: ContentFolder.Find());
    readonly CloudStorageStub store = new();
    readonly Cloud cloud;
    readonly Game local = new() { Level = 1 };
    readonly ProfileStateCloudSynchronizer synchronizer;

    public CloudSynchronizerTests()
    {
        // Avatar is entered before a synchronizer is built. Seat is not an IProfileCloudMetadata
        // and is not entered.
        RecordRegister.Records.Enter("Tests", typeof(Avatar));
        cloud = new(store);
        synchronizer = new(new Profile("p1", "Ann"), local, cloud, null, new() { debug = true });
    }

    public void Dispose()
    {
        synchronizer.Dispose();
        game.Dispose();
    }

    SynchronizationState Run(ISynchronizer? other = null) => game.Await((other ?? synchronizer).Synchronize(CancellationToken.None));

    /// <summary>
    /// The log is not cleared within a test, so this is a running total: 2 after one run means a
    /// first request and one retry. A run held back by a pause adds nothing.
    /// </summary>
    int Looks => game.Lines.Count(static line => line.Text.Contains("Peeking..."));
    string LevelInCloud => store.Single().Metadata["level"];

    /// <summary>
    /// Goes straight to the cloud, past the synchronizer, as another device would. The path must
    /// start with the id of the profile under test, p1, or the synchronizer would look elsewhere.
    /// </summary>
    void PutInCloud(int level)
    {
        var version = new Version(level);
        game.Await(cloud.CreateOrUpdate(new() { File = version.Data, Metadata = version.Metadata }, "p1/com.quillfen.tallyvale/state"));
    }

    /// <summary>
    /// A null level stands for a side without a version. For (3, 2, 3) the local game is further
    /// and is uploaded, for (1, 2, 2) the cloud's version is taken, and for three nulls the store
    /// stays empty, which SingleOrDefault turns into null.
    /// </summary>
    [Theory]
    [InlineData(null, null, null)]
    [InlineData(1, null, 1)]
    [InlineData(null, 2, 2)]
    [InlineData(1, 2, 2)]
    [InlineData(3, 2, 3)]
    public void Both_sides_end_with_the_further_version(int? here, int? there, int? both)
    {
        local.Level = here;
        if (there is { } level)
            PutInCloud(level);

        Assert.Equal(Synchronized, Run());

        Assert.Equal(both, local.Level);
        Assert.Equal(both, store.SingleOrDefault()?.Data[0]);
    }

    /// <summary>
    /// The pause that a status earns is given in seconds, with null for one that outlasts the test.
    /// For 429 the second run comes at 4.9 seconds and must not reach the cloud; the third comes at
    /// 5.1 and succeeds, since the error was a single one. For null the same steps fall around
    /// 1,000,000 seconds, more than eleven days.
    /// </summary>
    [Theory]
    [InlineData(429, 5)]
    [InlineData(500, 15)]
    [InlineData(503, 15)]
    [InlineData(507, 15)]
    [InlineData(413, null)]
    [InlineData(414, null)]
    public void A_server_in_trouble_is_left_alone(int status, int? seconds)
    {
        (cloud.NetworkStub.HttpStatusCode, cloud.NetworkStub.SingleError) = (status, true);
        Assert.Equal(Faulted, Run());

        game.WallClock.Advance(TimeSpan.FromSeconds((seconds ?? 1e6) - 0.1));
        Assert.Equal(Faulted, Run());
        Assert.Equal(1, Looks);

        game.WallClock.Advance(TimeSpan.FromSeconds(0.2));
        Assert.Equal(seconds == null ? Faulted : Synchronized, Run());
    }

    /// <summary>
    /// Were the end of the pause kept only as a date, setting the clock back would stretch 15
    /// seconds to a day and 15 seconds. The pause must still hold right after the jump and be over
    /// once the game has run for 15.1.
    /// </summary>
    [Fact]
    public void A_date_that_is_set_back_makes_no_pause_longer()
    {
        (cloud.NetworkStub.HttpStatusCode, cloud.NetworkStub.SingleError) = (503, true);
        Run();

        game.WallClock.Now -= TimeSpan.FromDays(1);
        Assert.Equal(Faulted, Run());
        game.Run(15.1);

        Assert.Equal(Synchronized, Run());
    }

    /// <summary>
    /// With once the retry meets no error, otherwise it meets the same status again. A 401 renews
    /// the token before the retry, a 409 does not. The second Run takes the looks from 2 to 3 in
    /// each row, so a failed retry does not earn the next run another immediate one.
    /// </summary>
    [Theory]
    [InlineData(401, true, Synchronized, 1)]
    [InlineData(401, false, Faulted, 1)]
    [InlineData(409, true, Synchronized, 0)]
    [InlineData(409, false, Faulted, 0)]
    public void A_refusal_is_tried_once_more_at_once(int status, bool once, SynchronizationState outcome, int renewals)
    {
        (cloud.NetworkStub.HttpStatusCode, cloud.NetworkStub.SingleError) = (status, once);

        Assert.Equal(outcome, Run());
        Assert.Equal((2, renewals), (Looks, cloud.Renewals));

        Assert.Equal(outcome, Run());
        Assert.Equal(3, Looks);
    }

    [Fact]
    public void A_token_is_renewed_once_a_request_whatever_went_before()
    {
        // A plain network error gets no second try within the run, hence the single look.
        cloud.NetworkStub.NetworkError = true;
        Assert.Equal(Faulted, Run());
        Assert.Equal(1, Looks);
        (cloud.NetworkStub.NetworkError, cloud.NetworkStub.HttpStatusCode) = (false, 429);
        Run();
        // Outlasts the 5 seconds that a 429 earns, or the loop would start inside a pause and not
        // meet the 401.
        game.Run(6);

        cloud.NetworkStub.HttpStatusCode = 401;
        // The totals after the three runs are 0, 1 and 2: the first 401 after other failures
        // renews nothing within its own run, and each later run renews once.
        for (var renewals = 0; renewals < 3; renewals++)
        {
            Assert.Equal(Faulted, Run());
            Assert.Equal(renewals, cloud.Renewals);
        }
    }

    /// <summary>
    /// Either the flag or the wording is enough to stop it: the first row has no flag and still
    /// stops. A timeout says nothing about the sign-in, so a later run may renew again.
    /// </summary>
    [Theory]
    [InlineData("Error 400 --> Invalid grant", false, true)]
    [InlineData("Error 400 --> The token is no longer valid.", true, true)]
    [InlineData("Error 0 --> Request timeout", false, false)]
    public void Only_a_sign_in_that_is_over_stops_it_for_good(string message, bool invalidGrant, bool stops)
    {
        (cloud.NetworkStub.HttpStatusCode, cloud.NetworkStub.SingleError) = (401, true);
        cloud.RenewalFailure = new Refusal(message, invalidGrant);
        Run();
        Assert.Equal(Faulted, synchronizer.State);

        cloud.RenewalFailure = null;
        game.WallClock.Advance(TimeSpan.FromDays(1));
        // The tuple is evaluated from left to right, so Renewals is read after Run; swapped, it
        // would miss the last renewal. The 401 is used up and a day has passed, so only a
        // remembered refusal can keep the state at Faulted.
        Assert.Equal((stops ? Faulted : Synchronized, stops ? 1 : 2), (Run(), cloud.Renewals));
    }

    [Fact]
    public void A_version_for_a_newer_release_is_neither_taken_nor_replaced()
    {
        PutInCloud(Version.OfNewerRelease);
        Assert.Equal(Faulted, Run());

        // Leaving the hook for an outdated client empty must not let the version through: this run
        // ends Faulted as well.
        Assert.Equal(Faulted, Run(new Patient(local, cloud)));
        Assert.IsType<OutdatedClientSynchronizationException>(synchronizer.Fault);
        Assert.Equal((1, $"{Version.OfNewerRelease}"), (local.Level, LevelInCloud));
    }

    [Fact]
    public void A_child_does_not_leave_the_device_while_the_cloud_answers_nonsense()
    {
        var (ann, synchronizers) = (synchronizer.Entity, new ProfileSynchronizerManager(new Always(synchronizer)));
        var children = new SyncProfileManager(new ProfileManager([ann]), new ProfileServiceStub([]), synchronizers);
        Assert.Equal(Synchronized, Run());
        // This level exists only on the device. The "<html>" put in the cloud makes int.Parse
        // throw in LevelOf, and removing the child then would lose level 2, so it stays listed.
        // Once the cloud is empty, level 2 can be uploaded and the child may go.
        local.Level = 2;
        store.Single().Metadata = new() { ["identifier"] = "1", ["level"] = "<html>" };

        Assert.Throws<ProfileSynchronizationException>(() => game.Await(children.SynchronizedRemove(ann, CancellationToken.None)));
        Assert.Equal((1, Faulted), (children.Count, synchronizers.GetState()));

        store.resources.Clear();
        game.Await(children.SynchronizedRemove(ann, CancellationToken.None));
        Assert.Equal((0, "2"), (children.Count, LevelInCloud));
    }

    [Fact]
    public void A_version_that_comes_during_play_waits_for_its_end()
    {
        PutInCloud(2);
        local.IsPlaying = true;
        Assert.Equal(Faulted, Run());
        Assert.Equal(Faulted, Run());
        // SetState throws during play and the synchronizer wraps that exception. No time passes
        // before the last run, so this failure must not earn a pause.
        Assert.IsType<ProfileStateSynchronizationException>(synchronizer.Fault!.InnerException);

        local.IsPlaying = false;
        Assert.Equal(Synchronized, Run());
        Assert.Equal(2, local.Level);
    }

    [Fact]
    public void A_game_that_overtakes_the_download_is_kept()
    {
        PutInCloud(2);
        // Not awaited yet, so that the test can act in the middle of the download. Level 3 arrives
        // after "Pulling...", when 2 is already on its way, and must be uploaded instead of being
        // overwritten.
        var request = synchronizer.Synchronize(CancellationToken.None);
        game.RunUntil(() => game.Lines.Any(static line => line.Text.Contains("Pulling...")));
        local.Level = 3;

        Assert.Equal(Synchronized, game.Await(request));
        Assert.Equal((3, "3"), (local.Level, LevelInCloud));
    }

    [Fact]
    public void The_later_edit_of_a_profile_reaches_the_other_device_and_leaves_its_own_records_alone()
    {
        // Both profiles have the id p1 and so share one place in the cloud. The first to run
        // uploads its owl, which replaces the fox on the other side, while the Seat stays on its
        // device.
        var here = new Profile("p1", "Ann", [new Avatar { name = "owl" }, new Seat()]);
        var there = new Profile("p1", "Ann", [new Avatar { name = "fox" }, new Seat()]);
        using ProfileMetadataCloudSynchronizer one = new(here, cloud, null, null), two = new(there, cloud, null, null);
        Run(one);
        Run(two);
        Assert.Equal([new Seat(), new Avatar { name = "owl" }], there.Metadata);
        Assert.DoesNotContain(nameof(Seat), store.Single().data);

        // The cloud's clock is ahead by more than the minute that an edit is dated forward.
        cloud.NowDateTimeOffset = TimeSpan.FromMinutes(10);
        // The editor changes between the rounds, so an edit must win from either side. Within a
        // round the editing side runs first, or the reading side would find nothing new.
        foreach (var (editor, editing, other, reading, name) in new[] { (there, two, here, one, "cat"), (here, one, there, two, "bee") })
        {
            game.Run(2);
            editor.Get<Avatar>()!.name = name;
            // The name is a plain field and writing it notifies nobody, so this call must come
            // between the edit and the run.
            editor.InternalUpdate();
            Run(editing);
            Run(reading);
            Assert.Equal(name, other.Get<Avatar>()!.name);
        }
    }

    /// <summary>
    /// None of these bodies holds usable records. Each must count as a failure and not as a profile
    /// without records, or the owl would be lost.
    /// </summary>
    [Theory]
    [InlineData("<html>")]
    [InlineData("{}")]
    [InlineData("")]
    public void Nonsense_from_the_cloud_leaves_the_profile_as_it_is(string body)
    {
        var profile = new Profile("p1", "Ann", [new Avatar { name = "owl" }]);
        using var records = new ProfileMetadataCloudSynchronizer(profile, cloud, null, null);
        game.Await(cloud.Create(new() { File = System.Text.Encoding.UTF8.GetBytes(body) }, "p1/com.quillfen.tallyvale/metadata", null, CancellationToken.None));

        Assert.Equal(Faulted, Run(records));
        Assert.Equal([new Avatar { name = "owl" }], profile.Metadata);
    }

    sealed class Cloud(CloudStorageStub store) : CloudStorageServiceStub("t", new Zumlo.CloudStorage.NetworkStub(), store), ICloudStorageServiceWithRefreshableToken
    {
        public int Renewals;
        /// <summary>
        /// Null lets renewals succeed; otherwise each one fails with this exception until a test
        /// clears it.
        /// </summary>
        public Exception? RenewalFailure;

        public Task RefreshToken(CancellationToken cancellationToken)
        {
            // The count rises before the outcome is decided, so failed renewals count too. The
            // tenth call fails the assertion, which stops a synchronizer that renews without end.
            Assert.True(++Renewals < 10);
            return RenewalFailure == null ? Task.CompletedTask : Task.FromException(RenewalFailure);
        }
    }

    /// <summary>
    /// Ignores the argument, which is enough while a single profile is managed.
    /// </summary>
    sealed class Always(ISynchronizer<IProfile> synchronizer) : IFactory<IProfile, ISynchronizer<IProfile>>
    {
        public ISynchronizer<IProfile> Create(IProfile argument) => synchronizer;
    }

    /// <summary>
    /// Message and flag are set apart, so that a test can give one sign of a lost sign-in without
    /// the other.
    /// </summary>
    sealed class Refusal(string message, bool invalidGrant) : Exception(message), IGrantRefusal
    {
        public bool IsInvalidGrant => invalidGrant;
    }

    sealed class Patient(Game local, Cloud cloud) : ProfileStateCloudSynchronizer(new Profile("p1", "Ann"), local, cloud, null, null)
    {
        protected override void OnOutdatedClientSynchronizationException() { }
    }

    sealed class Version(int level) : ICommit
    {
        public const int OfNewerRelease = 99;

        /// <summary>
        /// A byte holds 0 to 255; a level outside that range would no longer match the one in
        /// Metadata.
        /// </summary>
        public byte[] Data => [(byte)level];
        public Dictionary<string, string> Metadata => new() { ["level"] = $"{level}" };

        /// <summary>
        /// The sign tells how the other version stands to this one: level 1 compared with level 2
        /// gives a positive number. A level of 99 is checked first and gives int.MaxValue, the
        /// answer for a version of a newer release. The other must not be null.
        /// </summary>
        public int CompareTo(ICommit? other) => LevelOf(other!) == OfNewerRelease ? int.MaxValue : LevelOf(other!).CompareTo(level);
        public bool Equals(ICommit? other) => other != null && LevelOf(other) == level;

        /// <summary>
        /// Throws when the level is missing or not a number, which the test with "&lt;html&gt;"
        /// relies on.
        /// </summary>
        static int LevelOf(IMetadataHolder holder) => int.Parse(holder.Metadata["level"], System.Globalization.CultureInfo.InvariantCulture);
    }

    sealed class Game : IProfileStateManager
    {
        public int? Level;
        public bool IsPlaying;

        /// <summary>
        /// A null Level compares as false, so it counts as no progress, like 0.
        /// </summary>
        public bool HasProgress => Level > 0;
        public ICommit? GetState() => Level is { } level ? new Version(level) : null;
        /// <summary>
        /// The exception comes before the assignment, so Level keeps its value during play. A null
        /// commit sets it to null, which GetState reports as no version.
        /// </summary>
        public void SetState(ICommit? commit) => Level = IsPlaying ? throw new ProfileStateSynchronizationException(new Profile(), "playing") : commit?.Data?[0];
        public void StoreOpenGame() { }
        public IDisposable Subscribe(IObserver<ICommit> observer) => throw new NotSupportedException();
        public void Dispose() { }
    }

    sealed record Avatar : IProfileCloudMetadata
    {
        public string name = "";

        /// <summary>
        /// Leads to the record's generated equality, by name; metadata of another type becomes null
        /// and is unequal.
        /// </summary>
        public bool Equals(IProfileMetadata? other) => Equals(other as Avatar);
    }

    sealed record Seat : IProfileMetadata
    {
        public bool Equals(IProfileMetadata? other) => other is Seat;
    }
}
