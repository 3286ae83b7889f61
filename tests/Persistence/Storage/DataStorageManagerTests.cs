/*
 * Tests when the storage manager writes its storages to disk and what it does when the disk
 * refuses. Each storage is a JSON file in a temporary folder that outlives the game, so Restart
 * can start a second game on the same files. The written list collects the id of each successful
 * write in order, across restarts. To make a write fail, a test puts a directory where the ".new"
 * file would go, and deletes it to give the disk room again.
 */
using Autofac;
using Quillfen.SceneFieldUtility;
using Vexo.Persistence;

namespace Quillfen.Tallyvale.Tests;

public sealed class DataStorageManagerTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("storages-").FullName;
    /// <summary>
    /// Handed to the installer before a test fills it, so the manager must see later changes to
    /// this very object.
    /// </summary>
    readonly DataStorageManager.Settings settings = new();
    readonly List<string> written = [];
    HeadlessGame game;
    DataStorageManager manager;

    public DataStorageManagerTests() => (game, manager) = Start();

    public void Dispose()
    {
        // Ending the game still writes what has changed, so the folder must exist until then.
        game.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    (HeadlessGame, DataStorageManager) Start()
    {
        var started = new HeadlessGame(builder => builder.RegisterModule(new DataStorageManagerInstaller(settings)), dataFolder: folder);
        var storages = started.World.Scope.Resolve<DataStorageManager>();
        storages.onDataModelPersisted += (id, _) => written.Add(id);
        return (started, storages);
    }

    void Restart()
    {
        // The old game goes first: its end writes what is unsaved, and the new game is to read
        // that.
        game.Dispose();
        (game, manager) = Start();
    }

    string PathOf(string id) => Path.Combine(folder, id + ".json");

    FileBaseStorageWithId Add(string id)
    {
        var storage = new FileBaseStorageWithId(new ObjectFileStorer(new JsonSerializor(), PathOf(id)), id);
        // Also reads the file if there is one, so a test can ask for stored values right after
        // Add.
        manager.InitializeAndAdd(storage, id);
        return storage;
    }

    [Fact]
    public void What_changed_is_written_once_whenever_the_child_may_leave()
    {
        var (one, two) = (Add("one"), Add("two"));
        one.SetString("a", "1");
        two.SetString("a", "1");
        game.World.SetPaused(true);
        Assert.Equal(["one", "two"], written);

        game.World.SetPaused(false);
        // Nothing has changed since the last pause, so this one writes nothing.
        game.World.SetPaused(true);
        Assert.Equal(2, written.Count);

        game.World.SetPaused(false);
        // Switched off, "one" is skipped even when the game closes and stays dirty. "two" is
        // written by its removal, and closing does not write it again.
        manager.SetEnabled("one", false);
        one.SetString("a", "2");
        two.SetString("a", "2");
        manager.Remove(two);
        game.World.Close();
        Assert.Equal(["one", "two", "two"], written);
        Assert.True(manager.IsDirty("one"));

        // Switched on again, the change that was held back gets written as the game ends.
        manager.SetEnabled("one", true);
        Restart();
        Assert.Equal(("2", "2"), (Add("one").GetString("a", null), Add("two").GetString("a", null)));
    }

    [Fact]
    public void A_listed_scene_writes_when_it_comes_and_when_it_goes()
    {
        settings.persistOnLoadedScenes.Add(new("Menu"));
        settings.persistOnUnloadedScenes.Add(new("Menu"));
        var storage = Add("one");
        var expected = 0;
        foreach (var (scene, writes) in new[] { ("Game", 0), ("Menu", 1), ("Game", 1) })
        {
            game.World.Scenes.Define(new(scene, static _ => []));
            // Makes the storage dirty before each load, so that a write would show.
            storage.SetString("scene", scene);
            game.Load(scene);
            // The expected count is a running sum of 0, 1 and 2: nothing for Game, one as Menu
            // comes, one as Menu goes.
            Assert.Equal(expected += writes, written.Count);
        }
    }

    [Fact]
    public void A_profile_goes_on_saving_when_the_next_scene_opens_it_before_the_last_one_has_closed_it()
    {
        FileBaseDataStorage? last = null;
        for (var i = 0; i < 3; i++)
        {
            // The storage of the round before is still there under the same id, with a change that
            // nobody has asked to write. The new one must see that change all the same.
            var storage = Add("mia");
            Assert.Equal(i == 0 ? null : $"{i - 1}", storage.GetString("round", null));
            if (last != null)
                manager.Remove(last);
            storage.SetString("round", $"{i}");
            last = storage;
        }
        Restart();
        Assert.Equal("2", Add("mia").GetString("round", null));
    }

    [Fact]
    public void A_full_disk_loses_nothing_and_stops_no_other_storage()
    {
        var (one, two) = (Add("one"), Add("two"));
        one.SetString("a", "1");
        two.SetString("a", "1");
        Directory.CreateDirectory(PathOf("one") + ".new"); // nothing can be written there
        manager.PersistChanges();
        Assert.Equal(["two"], written);
        // The flag stays up until the refused content has been written or given up.
        Assert.True(manager.IsRefused);

        Directory.Delete(PathOf("one") + ".new");
        manager.PersistChanges();
        Assert.Equal(["two", "one"], written);
        Assert.False(manager.IsRefused);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Within_half_a_minute_it_is_known_that_the_disk_has_room_again(bool isOpenedAnew)
    {
        var storage = Add("mia");
        storage.SetString("a", "1");
        var obstacle = Directory.CreateDirectory(PathOf("mia") + ".new");
        manager.PersistChanges();
        // Opening the id anew puts another storage in place of the refused one; the retry has to
        // work for both.
        if (isOpenedAnew)
            Add("mia");
        // Longer than the half minute between retries: one has been made and has failed on the
        // obstacle.
        game.Run(31);
        Assert.True(manager.IsRefused);

        obstacle.Delete();
        // No PersistChanges here: the manager must try again by itself.
        game.Run(30);

        Assert.False(manager.IsRefused);
        Assert.Equal(["mia"], written);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_game_that_was_fetched_meanwhile_is_not_replaced_by_one_that_was_refused(bool hasLeft)
    {
        Add("mia").SetString("a", "1");
        var obstacle = Directory.CreateDirectory(PathOf("mia") + ".new");
        manager.PersistChanges();
        // Either way the refused content no longer belongs to the storage in use: that has left,
        // or a new one has taken its id.
        if (hasLeft)
            manager.Remove("mia");
        else
            Add("mia");
        // The way is free before the file is replaced, so a retry would succeed; only
        // TellFileReplaced keeps it from overwriting "fetched".
        obstacle.Delete();
        File.WriteAllText(PathOf("mia"), "fetched");
        manager.TellFileReplaced("mia");

        // Long enough for a retry to have come round.
        game.Run(31);

        Assert.Equal("fetched", File.ReadAllText(PathOf("mia")));
        Assert.False(manager.IsRefused);
    }

    [Fact]
    public void The_last_write_waits_two_seconds_for_a_program_that_holds_the_file()
    {
        Add("mia").SetString("a", "1");
        var obstacle = Directory.CreateDirectory(PathOf("mia") + ".new");
        game.World.Close();
        // Closing has failed to write but keeps trying while the game is run on; 1.5 of the two
        // seconds pass here.
        game.Run(1.5);
        Assert.Empty(written);

        obstacle.Delete();
        // The retry inside the remaining half second finds the way free.
        game.Run(0.5);

        Assert.Equal(["mia"], written);
    }

    [Fact]
    public void What_the_disk_refused_is_written_once_there_is_room_though_its_child_has_gone()
    {
        var (one, two) = (Add("one"), Add("two"));
        one.SetString("a", "1");
        var obstacle = Directory.CreateDirectory(PathOf("one") + ".new");
        // The write on removal fails, so the manager has to keep the content itself though the
        // storage is gone.
        manager.Remove(one);
        two.SetString("a", "1");
        manager.PersistChanges();
        Assert.Equal(["two"], written);
        Assert.True(manager.IsRefused);

        obstacle.Delete();
        manager.PersistChanges();

        // "two" did not have to wait for "one", whose content came with the second call.
        Assert.Equal(["two", "one"], written);
        Assert.False(manager.IsRefused);
        Assert.Equal("1", Add("one").GetString("a", null));
    }

    [Fact]
    public void A_damaged_file_costs_the_last_write_or_without_a_copy_starts_anew()
    {
        var storage = Add("mia");
        // Two writes, so that a copy of the first is kept beside the file of the second.
        foreach (var round in new[] { "1", "2" })
        {
            storage.SetString("round", round);
            manager.PersistChanges();
        }
        foreach (var expected in new[] { "1", null })
        {
            // Both texts break off inside the object, whatever is appended. The first damage falls
            // back on the copy with "1"; the second finds no copy and starts empty.
            File.WriteAllText(PathOf("mia"), """{"_data":{"round":""" + expected);
            Restart();
            Assert.Equal(expected, Add("mia").GetString("round", null));
        }
        // Each damaged file is set aside under a name of its own, so the second does not replace
        // the first.
        Assert.Equal(2, Directory.GetFiles(folder, "mia.json.damaged*").Length);
    }

    [Fact]
    public void A_secret_that_is_to_leave_no_trace_is_in_no_file_after_the_next_write()
    {
        foreach (var storage in new IDataStorage[] { Add("app"), new DataPersistence("own/") })
        {
            storage.SetString("token", "secret");
            manager.PersistChanges();
            storage.DeleteKey("token");
            // After this write the secret is gone from the file itself, but the copy of the write
            // before can still hold it. LeaveNoTrace makes the next write clear that too.
            manager.PersistChanges();

            storage.LeaveNoTrace();
            manager.PersistChanges();

            Assert.DoesNotContain(Directory.GetFiles(folder), static file => File.ReadAllText(file).Contains("secret"));
        }
    }

    [Fact]
    public void A_scope_can_bring_a_storage_in_a_file_of_its_own()
    {
        // No write is asked for in the loop: the second scope finds "1" only if the first one's
        // change has reached the file by then.
        foreach (var stored in new[] { null, "1" })
        {
            using var scope = game.World.Scope.BeginLifetimeScope(static builder =>
            {
                builder.RegisterModule(new StorageScriptableInstaller("own/notes.json"));
                builder.RegisterType<DataStorageManagerAdderAndRemover>().SingleInstance();
            });
            scope.Resolve<DataStorageManagerAdderAndRemover>().Initialize();
            var storage = scope.Resolve<FileBaseDataStorage>();
            Assert.Equal(stored, storage.GetString("a", null));
            storage.SetString("a", "1");
        }
    }

    /// <summary>
    /// Fails the given number of loads and then yields an empty object, as if the file held
    /// nothing.
    /// </summary>
    sealed class SlowDisk(int failures) : IObjectFileStorer
    {
        int left = failures;

        public void SaveObject<T>(T coarseObject, Action<object>? contentCallback = null) => throw new NotSupportedException();

        /// <summary>
        /// With one failure the first call throws and the second succeeds; with two, both attempts
        /// throw.
        /// </summary>
        public T? LoadObject<T>(Action<T?>? check = null) => left-- > 0 ? throw new IOException("The disk does not answer.") : Activator.CreateInstance<T>();
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(2, false)]
    public void A_disk_that_does_not_answer_gets_a_second_chance(int failures, bool loaded)
    {
        // Built by hand to set the pause between the attempts to zero, so the test need not wait.
        using var patient = new DataStorageManager(settings, [], game.World) { Loader = new("") { RetryPause = TimeSpan.Zero } };
        var storage = new FileBaseDataStorage(new SlowDisk(failures));

        // After a second failure the IOException reaches the caller; otherwise there is no such
        // exception.
        Assert.Equal(loaded, Record.Exception(() => patient.InitializeAndAdd(storage, "one")) is not IOException);

        Assert.Equal(loaded, patient.Contains(storage)); // an empty storage must not replace the good file
    }
}
