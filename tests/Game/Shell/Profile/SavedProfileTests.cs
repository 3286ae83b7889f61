/*
 * Checks the saved games on disk from outside play: moving old slots into files, and exchanging
 * versions with other devices through ProfileStateManager. The level in a record serves as its
 * mark, since LevelOf reads it back from the file and so tells which record survived. The session
 * is a stub whose IsPlaying decides whether a save is announced and whether a version may be taken
 * over. Real files are written in the data folder of the headless game.
 */
using System.Text;
using Vexo.Persistence;
using Zumlo.Profiles;
using Zumlo.Profiles.Synchronization.State;
using Zumlo.Synchronization;

namespace Quillfen.Tallyvale.Tests;

/// <summary>What else than the running game writes and reads the files of profiles.</summary>
public sealed class SavedProfileTests : IDisposable
{
    readonly HeadlessGame game = new();
    readonly JsonSerializor files = new();

    public SavedProfileTests() => GameRecordNames.Enter();

    public void Dispose() => game.Dispose();

    /// <summary>
    /// The defaults describe an open slot without a name. The level is what the tests later look
    /// for.
    /// </summary>
    static ProfileStatusManager.StatusInfo Record(string player = "", int level = 0, bool open = true)
    {
        var record = new ProfileStatusManager.StatusInfo { m_PlayerName = player, m_SlotIsOpen = open };
        record.m_DataDiamondManager.level = level;
        return record;
    }

    FileBaseStorageWithId Storage(string profile) => new(new ObjectFileStorer(files, StorageUtility.GetProfileSavePath(profile)), profile);

    /// <summary>
    /// A new storage is loaded from disk on each call, so the answer does not come from the memory
    /// of the one under test. It also demands that the status is the only key.
    /// </summary>
    int LevelOf(string profile)
    {
        var storage = Storage(profile);
        storage.Load();
        Assert.Equal([ProfileStatusManager.StorageKey], storage.GetAllKeys());
        return storage.Get<ProfileStatusManager.StatusInfo>(ProfileStatusManager.StorageKey)!.m_DataDiamondManager.level;
    }

    [Fact]
    public void Old_save_slots_become_the_files_of_their_players()
    {
        // The slots cover the cases in turn: the default player, who becomes "auto"; two records
        // of one player, of which level 3 remains; text that is no record; a closed slot; and a
        // record with a part that is null.
        var slots = new DataPersistence("Vexo_DATA/");
        slots.SetString("Slot_Infos0", files.Serialize(Record("default_z_family_user", level: 1)));
        slots.SetString("Slot_Infos1", files.Serialize(Record("../Mia", level: 2)));
        slots.SetString("Slot_Infos2", "no record");
        slots.SetString("Slot_Infos3", files.Serialize(Record("../Mia", level: 3)));
        slots.SetString("Slot_Infos4", files.Serialize(Record("Tom", open: false)));
        slots.SetString("Slot_Infos5", """{"m_SlotIsOpen":true,"m_PlayerName":"Eva","m_DataBkCounterMgr":null}""");

        new PlayerPrefToFileMigrator().TryMigrate();

        Assert.Equal(1, LevelOf("auto"));
        Assert.Equal(3, LevelOf("../Mia"));
        // The slash in the name is escaped, so "../Mia" stays inside the folder. The closed slot
        // of Tom leaves no file.
        Assert.Equal(["profile_..%2FMia.json", "profile_..%2FMia.json.copy", "profile_auto.json"],
            Directory.GetFiles(Path.Combine(game.World.Application.DataFolder, "data")).Select(Path.GetFileName).Order(StringComparer.Ordinal));
        // Slots that could not be read are kept. The others are removed, the closed one included.
        Assert.Equal(["Slot_Infos2", "Slot_Infos5"], new DataPersistence("Vexo_DATA/").GetAllKeys());
    }

    [Fact]
    public void A_disk_that_takes_no_files_keeps_the_old_slots_and_lets_the_game_start()
    {
        new DataPersistence("Vexo_DATA/").SetString("Slot_Infos5", files.Serialize(Record("Mia", level: 2)));
        var folder = Path.Combine(game.World.Application.DataFolder, "data");
        // A file of that name keeps the folder from being created, so the first migration cannot
        // write anything.
        File.WriteAllText(folder, "a file where the folder should be");

        new PlayerPrefToFileMigrator().TryMigrate();
        File.Delete(folder);
        // The second attempt succeeds only because the failed one left the slot in place.
        new PlayerPrefToFileMigrator().TryMigrate();

        Assert.Equal(2, LevelOf("Mia"));
    }

    /// <summary>
    /// Offers just the profile and IsPlaying. The other members throw, so a manager that tries to
    /// steer the session fails the test.
    /// </summary>
    sealed class Session(IProfile profile) : IProfileSession, IProfilePlaySession
    {
        public IProfile Profile => profile;
        public IProfilePlaySession PlaySession => this;
        public bool IsPlaying { get; set; }

        public Task<IProfilePlaySession?> Start() => throw new NotSupportedException();
        public Task<IProfilePlaySession?> Reload() => throw new NotSupportedException();
        public Task<IProfilePlaySession?> Quit() => throw new NotSupportedException();
        public Task<IProfilePlaySession?> TearDown() => throw new NotSupportedException();
        public void Setup() => throw new NotSupportedException();
        public void Pause() => throw new NotSupportedException();
        public void Resume() => throw new NotSupportedException();
        public void End() => throw new NotSupportedException();
    }

    /// <summary>
    /// Collects the published versions, so that a test can count them and look inside.
    /// </summary>
    sealed class Versions : List<ICommit>, IObserver<ICommit>
    {
        public void OnNext(ICommit value) => Add(value);
        public void OnCompleted() { }
        public void OnError(Exception error) { }
    }

    [Theory]
    [InlineData("")]
    [InlineData(".new")] // the program was killed while it wrote the very first one
    public void A_game_of_which_nothing_can_be_read_counts_as_none_and_makes_way_for_the_one_in_the_cloud(string ending)
    {
        var file = StorageUtility.GetProfileSavePath("mia");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        // The text breaks off in the middle of a key. With the ending ".new" no file exists under
        // the proper name at all.
        File.WriteAllText(file + ending, """{"_data":{"Sta""");
        using var storages = new DataStorageManager(new(), [], game.World);
        using var states = new ProfileStateManager(new Session(new Profile("mia", "Mia")), storages, files);

        Assert.False(states.HasProgress);
        // The remains are set aside under the same name in both cases and not deleted.
        Assert.True(File.Exists(file + ".damaged"));
    }

    [Fact]
    public void A_save_during_play_is_a_new_version_that_another_device_can_take_over()
    {
        using var storages = new DataStorageManager(new(), [], game.World);
        var session = new Session(new Profile("mia", "Mia"));
        using var states = new ProfileStateManager(session, storages, files);
        var versions = new Versions();
        using var subscription = states.Subscribe(versions);
        states.SetState(null); // nothing was ever saved
        // Kept as the measure for "no game": later states are compared with it.
        var beginning = states.GetState();
        var storage = Storage("mia");
        storages.InitializeAndAdd(storage, "mia");

        storage.Set(ProfileStatusManager.StorageKey, Record(level: 1));
        storages.PersistChanges();
        // This save happened while nobody was playing, so it was written but not announced.
        Assert.Empty(versions);
        session.IsPlaying = true;
        storage.Set(ProfileStatusManager.StorageKey, Record(level: 2));
        storages.PersistChanges();

        var played = Assert.Single(versions);
        // The version carries the bytes of the file unchanged, which is why another device can
        // write them down as they are.
        Assert.Equal(File.ReadAllBytes(StorageUtility.GetProfileSavePath("mia")), played.Data);
        Assert.Equal("""{"diamondsCollected":11,"totalDiamonds":21,"maxCashAndPurchases":0.0,"timeSpentInGame":0.0}""", played.Metadata["progression"]);
        Assert.Equal((game.World.Application.Version, "0", "1"), (played.Metadata["app_version"], played.Metadata["data_generation"], played.Metadata["data_format_int"]));
        // A version with more progress sorts before one with less, so the empty beginning compares
        // as 1 against the played one.
        Assert.Equal((1, -1), (beginning.CompareTo(played), states.GetState().CompareTo(beginning)));

        using var second = new ProfileStateManager(new Session(new Profile("mia", "Mia")), storages, files);
        // Another manager on the same profile takes the file back to the beginning. The first one
        // must notice this on its next GetState and not answer from what it remembered.
        second.SetState(beginning);
        Assert.Equal(0, states.GetState().CompareTo(beginning)); // the file has changed behind its back

        using var elsewhere = new ProfileStateManager(new Session(new Profile("elsewhere", "")), storages, files);
        elsewhere.SetState(played);
        Assert.Equal(2, LevelOf("elsewhere"));
        // Taking over null brings a profile back to having no saved game.
        elsewhere.SetState(null);
        Assert.Equal(0, elsewhere.GetState().CompareTo(beginning));
    }

    /// <summary>
    /// The data range from nothing through broken JSON to a status that is a number, has a null
    /// part or names a foreign type. The first case is refused for the play in progress, whatever
    /// it contains.
    /// </summary>
    [Theory]
    [InlineData(true, """{"_data":{}}""")] // whoever plays would lose what they just did
    [InlineData(false, "")]
    [InlineData(false, "null")]
    [InlineData(false, "{}")]
    [InlineData(false, """{"_data":{"Status":""")]
    [InlineData(false, """{"_data":{"Status":3}}""")]
    [InlineData(false, """{"_data":{"Status":{"$type":"Quillfen.Tallyvale.ProfileStatusManager+StatusInfo, Quillfen.Tallyvale","m_DataTutoMgr":null}}}""")]
    [InlineData(false, """{"_data":{"Status":{"$type":"System.IO.FileInfo, System.Private.CoreLib"}}}""")]
    public void A_version_that_cannot_be_taken_leaves_the_saved_game_alone(bool playing, string data)
    {
        var storage = Storage("mia");
        storage.Set(ProfileStatusManager.StorageKey, Record(level: 2));
        storage.Save();
        using var storages = new DataStorageManager(new(), [], game.World);
        using var states = new ProfileStateManager(new Session(new Profile("mia", "")) { IsPlaying = playing }, storages, files);

        // Xunit's class needs its full name here, because Record alone means the helper method
        // above.
        var refusal = Xunit.Record.Exception(() => states.SetState(new Commit(Encoding.UTF8.GetBytes(data), new Dictionary<string, string>())));

        // Only the refusal during play has this exception type. Unusable data must fail with
        // another one, so a caller can tell the two apart.
        Assert.Equal(playing, refusal is ProfileStateSynchronizationException);
        Assert.NotNull(refusal);
        Assert.Equal(2, LevelOf("mia"));
    }

    /// <summary>
    /// The better version sorts first, so 1 means that the other one wins. A higher generation
    /// beats any progress: 9 diamonds in generation 0 lose to none in generation 1. A missing
    /// generation ranks below 0, and progress that cannot be read counts the same as empty.
    /// </summary>
    [Theory]
    [InlineData("0", "", "0", "{\"diamondsCollected\":1}", 1)]
    [InlineData("0", "{\"diamondsCollected\":9}", "1", "", 1)]
    [InlineData("0", "", null, "{\"diamondsCollected\":9}", -1)]
    [InlineData("0", "?", "0", "", 0)]
    public void Versions_are_ordered_by_generation_then_by_progress(string? generation, string progression, string? otherGeneration, string otherProgression, int expected)
    {
        Assert.Equal(expected, Version(generation, progression).CompareTo(Version(otherGeneration, otherProgression)));

        static ProfileStateManager.Commit Version(string? generation, string progression)
        {
            var metadata = new Dictionary<string, string> { ["progression"] = progression };
            // For null the key is left out altogether, which is the case of a version without a
            // generation.
            if (generation != null)
                metadata["data_generation"] = generation;
            return new(new Commit(metadata));
        }
    }
}
