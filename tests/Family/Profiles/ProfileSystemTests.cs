using Quillfen.Commands;
using Zumlo.Profiles;
using ZumloFamily.Runtime.Profiles;

namespace Quillfen.Tallyvale.Tests;

public sealed class ProfileSystemTests : IDisposable
{
    const string Legacy = ProfileAutoStateTransferor.LegacyDefaultId;

    readonly Household home = new(scene: Household.EmptyScene);

    static ProfileStatusManager Played => ProfileContextManager.Instance!.ProfileStatusManager!;

    public void Dispose() => home.Dispose();

    [Fact]
    public void The_first_child_inherits_the_game_so_far_and_both_outlast_a_restart_without_a_server()
    {
        home.SaveGame(Profile.DefaultId, 2);
        var (mila, jonas) = (home.AddChild("Mila"), home.AddChild("Jonas"));
        home.Manager.ProfileManager.Current = jonas;
        Assert.True(home.Logged("profile_id = not_set") && home.Logged($"profile_id = {jonas.Id}"));

        home.Restart();
        home.Game.Await(home.Manager.ProfileManager.Synchronize(TestContext.Current.CancellationToken));
        var aiko = home.AddChild("Aiko");

        Assert.Equal(["Mila", "Jonas", "Aiko"], home.Nicknames());
        Assert.Equal(jonas, home.Manager.ProfileManager.Current);
        Assert.Equal([2, 0, 0, 0], new[] { mila.Id, jonas.Id, aiko.Id, Profile.DefaultId }.Select(home.DiamondsOf));
        Assert.False(home.Logged("Set user ID")); // nobody has signed in
    }

    [Theory]
    [InlineData(1, 2, 0, new[] { 1, 0, 2 })]
    [InlineData(null, 2, 0, new[] { 2, 0, 0 })]
    [InlineData(2, null, 1, new[] { 1, 2, 0 })]
    public void A_game_without_a_name_goes_only_to_a_child_without_any_progress_and_none_is_lost(int? auto, int? legacy, int own, int[] expected)
    {
        foreach (var (id, diamonds) in new[] { (Profile.DefaultId, auto), (Legacy, legacy), ("mila", own) })
            if (diamonds != null)
                home.SaveGame(id, diamonds.Value);
        var transferor = new ProfileAutoStateTransferor(home.Manager.ProfileStateManagerFactory);

        transferor.TryAutoStateTransfer(new Profile());
        Assert.Equal((auto ?? 0, legacy ?? 0), (home.DiamondsOf(Profile.DefaultId), home.DiamondsOf(Legacy)));
        transferor.TryAutoStateTransfer(new Profile("mila", "Mila"));

        Assert.Equal(expected, new[] { "mila", Profile.DefaultId, Legacy }.Select(home.DiamondsOf));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_a_full_disk_refused_of_a_game_without_a_name_is_the_first_childs_but_not_the_next_familys(bool isSameFamily)
    {
        var blocked = Path.Combine(home.Folder, DataFolder.Saves, $"profile_{Profile.DefaultId}.json.new");
        Directory.CreateDirectory(blocked);
        PlayWithoutName();
        Played.Status.m_DataDiamondManager.achieved = 2;
        Played.Save();
        home.Game.World.SetPaused(true);
        home.Game.World.SetPaused(false);

        home.Manager.GoToGameMenu();
        home.WaitForScene(FamilyScenes.GameMenu);
        if (isSameFamily)
        {
            Directory.Delete(blocked);
            Assert.Equal(2, home.DiamondsOf(home.AddChild("Mila").Id));
            return;
        }
        home.Game.Await(new ClearDataCommand().Execute(TestContext.Current.CancellationToken));
        PlayWithoutName();

        Assert.Equal(0, Played.Status.m_DataDiamondManager.achieved);

        void PlayWithoutName()
        {
            home.Manager.GoToGame();
            home.WaitForScene(SceneNames.MainMenu);
        }
    }

    [Theory]
    [InlineData("{\"profiles\":[{\"id\":\"0\",\"nick")]
    [InlineData("{\"profiles\":[null]}")]
    [InlineData("{\"profiles\":[{\"id\":null}]}")]
    [InlineData("[]")]
    public void A_damaged_list_is_kept_aside(string text)
    {
        home.Manager.Session.Storage.SetString("Profiles", text);

        home.Restart();

        Assert.Empty(home.Nicknames());
        Assert.Equal(text, home.Manager.Session.Storage.GetString("Profiles.damaged", null));
    }

    [Theory]
    [InlineData("{\"profiles\"", "{\"profiler\"")]
    [InlineData("\"nickname\"", "\"nicknane\"")]
    [InlineData("]", "}")]
    public void A_list_with_a_spoilt_letter_costs_no_child(string letters, string spoilt)
    {
        home.AddChild("Mila");
        home.AddChild("Jonas");
        var list = home.Manager.Session.Storage.GetString("Profiles", null)!;
        home.Manager.Session.Storage.SetString("Profiles", list.Replace(letters, spoilt));

        for (var start = 0; start < 2; start++)
        {
            home.Restart();
            Assert.Equal(["Mila", "Jonas"], home.Nicknames());
        }
    }

    [Fact]
    public void A_session_runs_the_games_commands_and_a_failed_one_changes_nothing()
    {
        var (ran, mila) = (new List<string>(), new Profile("0", "Mila"));
        Noting[] commands = [new("start", ran), new("quit", ran), new("reload", ran), new("tear down", ran)];
        using var sessions = new ZumloFamily.Profiles.ProfileSessionManager(new ProfileManager([mila]), commands[0], commands[1], commands[2], commands[3]);
        var session = Assert.Single(sessions.Sessions);
        Assert.Equal("no play session", Assert.Throws<InvalidOperationException>(() => home.Game.Await(session.Reload())).Message);

        var first = home.Game.Await(sessions.Start(mila));
        var second = home.Game.Await(session.Reload());
        Assert.NotSame(first, second);

        commands[1].Fails = true;
        Assert.Throws<IOException>(() => home.Game.Await(session.Quit()));
        Assert.Same(second, session.PlaySession);
        commands[1].Fails = false;
        Assert.Same(second, home.Game.Await(session.Quit()));
        Assert.Null(session.PlaySession);
        Assert.Equal(["tear down", "start", "reload", "quit", "quit"], ran);
    }

    [Theory]
    [InlineData(false, 2)]
    [InlineData(true, 1)]
    public void The_test_tree_keeps_a_new_child_until_it_is_told_to_forget(bool forgets, int children)
    {
        home.Game.Await(Open(clear: false).SynchronizedCreate("Jonas", TestContext.Current.CancellationToken));
        home.Restart();

        Assert.Equal(children, Open(forgets).Count);

        Zumlo.Profiles.Synchronization.ISyncProfileManager Open(bool clear)
        {
            var installer = new ProfileManagementTestInstaller { testPersistence = true, clearPersistence = clear, profiles = [new(new("0", "Mila"))] };
            var list = home.Game.Add(GameProfileScreen.Build().With(installer)).Get<GameProfileManagementViewController>()!.Manager;
            home.Game.Await(list.Synchronize(TestContext.Current.CancellationToken));
            return list;
        }
    }

    [Fact]
    public void Settings_that_ask_for_a_cloud_must_name_one()
    {
        home.Close();
        using var online = Household.Online(static settings => settings["profiles"]!["cloudStorageProduction"] = "http://cloud.example", start: false);

        Assert.Contains("needs a cloud storage", Assert.Throws<SettingException>(() => online.Restart()).Message);
    }

    sealed class Noting(string name, List<string> ran) : ICommand
    {
        public bool Fails { get; set; }

        public Task Execute(CancellationToken token = default, IProgress<float>? progress = null)
        {
            ran.Add(name);
            return Fails ? Task.FromException(new IOException()) : Task.CompletedTask;
        }
    }
}
