using System.Text;
using Newtonsoft.Json.Linq;
using Quillfen.AccountServices.Profiles.Synchronization;
using Quillfen.Tallyvale.Tests.Service;
using Vexo.Persistence;
using Zumlo.Profiles.Synchronization.State;
using Zumlo.Synchronization;
using static Quillfen.Tallyvale.Tests.TeacherSteps;

namespace Quillfen.Tallyvale.Tests;

/// <summary>A student's game, face, name and classes on their way between computers.</summary>
public sealed class SynchronisationTests
{
    readonly TestService service = TestService.Fresh();

    Storage Cloud => service.Get<Storage>();

    [Theory]
    [InlineData("Sas")]
    [InlineData("FrontEndProxy")]
    public void Game_and_face_follow_the_child_to_another_computer(string route)
    {
        using (var first = new SchoolComputer(service, settings => settings["cloud"]!["backendVersion"] = route).WithTeacher())
        {
            var mia = first.Bring(avatar: "avatar-plum");
            Assert.Equal(["The Bees"], mia.GetGroups().Select(static group => group.Name));
            Assert.Equal(2, service.RequestsTo("/api/v2/profiles/mia/token").Length); // one for each of the two files
            first.EnterForest(mia);
            first.PickApples(2);
            first.SaveGame();
            first.Settle();
            Assert.Null(Cloud.Read("noah", StatePath));
        }

        using var second = new SchoolComputer(service, settings => settings["cloud"]!["backendVersion"] = route).WithTeacher();
        var again = second.Bring(avatar: "avatar-cat");
        second.EnterForest(again);
        Assert.Equal(("avatar-plum", 2), (again.GetAvatar(), Apples));
    }

    /// <param name="fate">What happens to it.</param>
    /// <param name="hours">Played before. After 30,000 of them another minute counts as nothing, and the game as level with the cloud's.</param>
    /// <param name="stays">Whether its file does.</param>
    [Theory]
    [InlineData("sent", 0, false)]
    [InlineData("sent", 150, false)]
    [InlineData("level", 30_000, true)]
    [InlineData("cut", 0, true)]
    [InlineData("garbage", 0, true)]
    [InlineData("played on", 0, true)]
    public void A_game_leaves_the_computer_only_if_the_cloud_has_it(string fate, int hours, bool stays)
    {
        using var pc = new SchoolComputer(service).WithTeacher();
        pc.EnterForest(pc.Bring());
        var status = ProfileContextManager.Instance!.ProfileStatusManager!;
        status.Status.m_PlayerTotalTime = 3600 * hours;
        status.Save();
        status.Load();
        pc.SaveGame();
        pc.Settle();
        pc.PickApples(1);
        if (fate is "cut" or "garbage")
            service.Troubles.Add(Storage.SignedAccess, Trouble.Named(fate));
        pc.SaveGame();
        pc.Settle();
        Assert.Equal(fate is "cut" or "garbage", pc.SynchronizerOf(pc.Profiles.First()).State == SynchronizationState.Faulted);
        if (fate == "played on")
        {
            service.Unplug();
            pc.ChangePlayer();
            Assert.Equal(SynchronizationState.Faulted, pc.SynchronizerOf(pc.Profiles.First()).State);
        }

        pc.Profiles.Clear();
        Assert.Equal(stays, pc.HasGameOf("mia"));

        service.Troubles.Reset();
        pc.Open(AccountScenes.MainMenu);
        pc.EnterForest(pc.Bring());
        Assert.Equal(1, Apples);
    }

    [Fact]
    public void A_game_that_a_full_disk_refuses_is_sent_all_the_same_and_then_need_not_stay()
    {
        using var pc = new SchoolComputer(service).WithTeacher();
        pc.EnterForest(pc.Bring());
        pc.SaveGame();
        pc.Settle();
        var obstacle = Directory.CreateDirectory(Path.Combine(pc.Folder, "data", "profile_mia.json.new"));
        pc.PickApples(1);
        pc.SaveGame();
        pc.Settle();
        Assert.Equal(1, ApplesInCloud("mia"));

        pc.PickApples(1);
        pc.ChangePlayer();
        Assert.Equal(2, ApplesInCloud("mia"));

        pc.Profiles.Clear();
        obstacle.Delete();
        pc.Game.Run(31);
        Assert.False(pc.HasGameOf("mia"));
    }

    [Fact]
    public void What_was_played_last_reaches_the_cloud_although_the_window_closes_while_an_older_game_is_sent()
    {
        Cloud.IsRelayed = true;
        using var pc = new SchoolComputer(service).WithTeacher();
        pc.EnterForest(pc.Bring());
        pc.PickApples(1);
        var sent = new TaskCompletionSource();
        var upload = service.Troubles.Add(BlobRelay.Path, Trouble.HeldUntil(sent.Task), "PUT", times: 1);
        pc.SaveGame();
        pc.Game.WaitFor(() => upload.Hits == 1);
        pc.PickApples(1);
        pc.Game.World.Application.Ending.Subscribe(_ => Trouble.Release(sent));

        pc.Game.Close();

        Assert.Equal(2, ApplesInCloud("mia"));
    }

    [Fact]
    public void Who_plays_for_longer_than_a_sign_in_lasts_is_still_saved_in_the_cloud()
    {
        using var pc = new SchoolComputer(service).WithTeacher();
        pc.EnterForest(pc.Bring());
        pc.Settle();
        SignInLongAgo(pc);

        pc.PickApples(2);
        pc.SaveGame();
        pc.Settle();

        Assert.Equal(2, ApplesInCloud("mia"));
    }

    /// <summary>By this computer's clock it is still good.</summary>
    /// <param name="hoursBack">How far the clock is put back after the sign-in.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void A_game_reaches_the_cloud_although_the_server_has_ended_the_sign_in_early(int hoursBack)
    {
        using var pc = new SchoolComputer(service).WithTeacher();
        pc.Game.WallClock.Now -= TimeSpan.FromHours(hoursBack);
        pc.EnterForest(pc.Bring());
        pc.Settle();
        service.OAuth.ExpireAccessTokens();
        service.School.ExpireProfileTokens();

        pc.PickApples(1);
        pc.SaveGame();
        pc.Settle();

        Assert.Equal(1, ApplesInCloud("mia"));
    }

    [Theory]
    [InlineData("/")]
    [InlineData("/api/v2/profiles/mia/token")]
    [InlineData("/api/v2/groups")]
    [InlineData(Storage.SignedAccess)]
    public void A_missing_network_is_known_as_such_and_the_very_next_attempt_succeeds(string cutOff)
    {
        using var pc = new SchoolComputer(service).WithTeacher();
        pc.Bring();
        pc.Restart();
        pc.Settle();
        service.School.ExpireProfileTokens();
        service.Troubles.Add(cutOff, Trouble.Cut);
        var mia = pc.Profiles.Single();

        Assert.True(Assert.Throws<ProfileSynchronizationException>(() => pc.Game.Await(pc.Profiles.Synchronize(mia, TestContext.Current.CancellationToken))).IsNetwork());

        service.Troubles.Reset();
        pc.Game.Await(pc.Profiles.Synchronize(mia, TestContext.Current.CancellationToken));
        Assert.Equal(SynchronizationState.Synchronized, pc.SynchronizerOf(mia).State);
    }

    [Fact]
    public void A_game_that_went_further_elsewhere_takes_over_when_the_child_comes_back()
    {
        byte[] further;
        using (var other = new SchoolComputer(service).WithTeacher())
        {
            other.EnterForest(other.Bring());
            other.PickApples(2);
            other.Game.Run(20);
            other.SaveGame();
            other.Settle();
            further = Cloud.Read("mia", StatePath)!;
        }
        using var pc = new SchoolComputer(service).WithTeacher();
        var mia = Enlist(pc);
        pc.EnterForest(mia);
        pc.Resolve<ISynchronizerManager<IProfile>>().GetOrCreate(mia);
        var spinner = pc.Resolve<SpinnerView>();

        pc.LookAway(2);
        Assert.Empty(spinner.Sources);
        Assert.True(pc.SynchronizerOf(mia).HasNewerGame());
        Assert.Equal(0, Apples);

        pc.LookAway(6);
        Assert.NotEmpty(spinner.Sources);
        pc.Game.WaitFor(() => pc.IsCovered);
        pc.ReachForest();
        Assert.Equal(2, Apples);
        Assert.Empty(spinner.Sources);
        Assert.True(pc.Sessions.IsPlaying(mia));
        Assert.Equal(further, Cloud.Read("mia", StatePath));
    }

    [Fact]
    public void Who_comes_back_to_a_computer_whose_sign_in_has_run_out_meanwhile_goes_on_from_the_game_played_elsewhere()
    {
        PlayElsewhere(apples: 2);
        using var pc = new SchoolComputer(service).WithTeacher();
        var mia = Enlist(pc);
        pc.EnterForest(mia);
        pc.Resolve<ISynchronizerManager<IProfile>>().GetOrCreate(mia);
        service.Troubles.Add(Storage.SignedAccess, Trouble.Cut);
        pc.Game.World.SetPaused(true);
        pc.Settle();

        service.Troubles.Reset();
        service.School.ExpireProfileTokens();
        pc.LookAway(90);
        pc.Game.WaitFor(() => pc.IsCovered);
        pc.ReachForest();

        Assert.Equal(2, Apples);
    }

    [Fact]
    public void A_newer_game_takes_over_also_when_another_request_has_found_it()
    {
        using var room = new Classroom();
        var ann = room.Add("Ann");
        room.Play(ann);
        using var trigger = new ProfileSyncStorageOnResume(room.Resolve<IApplicationEventManager>(), room.Resolve<Lazy<SpinnerView>>(), room.Sessions);
        using var cloud = new CloudWithNewerGame(ann, room.Sessions);
        trigger.Initialize(cloud);

        var check = trigger.CheckConflicts();
        room.Game.RunUntil(() => cloud.IsSynchronizing, atMost: 2);
        cloud.Synchronize(TestContext.Current.CancellationToken).ForgetSynchronization();
        room.Finish(check);

        Assert.True(room.Logged("restoring a newer version, reload session"));
    }

    [Fact]
    public void A_turn_ends_in_the_cloud_and_the_next_begins_there()
    {
        PlayElsewhere(apples: 2);
        using var pc = new SchoolComputer(service).WithTeacher();
        var mia = Enlist(pc);
        var synchronizer = pc.Resolve<ISynchronizerManager<IProfile>>().GetOrCreate(mia);

        var start = pc.Sessions.Start(mia);
        pc.Game.RunUntil(() => synchronizer.IsSynchronizing || start.IsCompleted, atMost: 20);
        pc.SettleWhileTimeStands();
        pc.Finish(start);
        pc.ReachForest();

        Assert.Equal(2, Apples);
    }

    [Fact]
    public void What_was_played_without_a_network_is_sent_when_that_is_back_although_the_child_has_left()
    {
        using var pc = new SchoolComputer(service).WithTeacher();
        var mia = pc.Bring();
        pc.EnterForest(mia);
        service.Unplug();
        pc.PickApples(2);
        pc.ChangePlayer();
        pc.Game.Run(200);
        for (var visits = 0; visits < 3; visits++)
        {
            pc.Play(mia);
            pc.ChangePlayer();
        }
        pc.Game.Run(200);
        Assert.InRange(RequestsIn(pc, 128), 1, 2); // however often the child has come and gone

        service.Troubles.Reset();
        pc.Game.Run(64);
        pc.Settle();
        Assert.Equal(2, ApplesInCloud("mia"));
        Assert.Equal(0, RequestsIn(pc, 128));
    }

    [Fact]
    public void A_game_of_a_lesson_without_a_network_is_sent_although_the_next_day_begins_without_one_too()
    {
        using var pc = new SchoolComputer(service).WithTeacher();
        pc.EnterForest(pc.Bring());
        service.Unplug();
        pc.PickApples(2);
        pc.ChangePlayer();
        pc.Restart();
        pc.Reach(AccountScenes.MainMenu);
        pc.Game.Run(20);

        service.Troubles.Reset();
        pc.Game.Run(64);
        pc.Settle();

        Assert.Equal((2, SynchronizationState.Synchronized), (ApplesInCloud("mia"), pc.SynchronizerOf(pc.Profiles.Single()).State));
    }

    [Fact]
    public void A_day_that_begins_with_a_network_asks_once_about_each_child()
    {
        using var pc = new SchoolComputer(service).WithTeacher();
        pc.EnterForest(pc.Bring());
        pc.ChangePlayer();
        pc.Settle();
        service.Requests.Clear();
        pc.Restart();
        pc.Reach(AccountScenes.MainMenu);
        pc.Game.Run(20);
        pc.Settle();

        Assert.Single(service.RequestsTo("/api/v2/profiles/mia"), static request => !request.Path.EndsWith("token", StringComparison.Ordinal));
    }

    [Fact]
    public void A_logout_succeeds_although_the_game_of_an_earlier_lesson_is_sent_meanwhile()
    {
        using var pc = new SchoolComputer(service).WithTeacher();
        pc.Bring();
        service.Unplug();
        pc.Restart();
        pc.Reach(AccountScenes.MainMenu);
        pc.Game.Run(20);
        service.Troubles.Reset();
        var answer = new TaskCompletionSource();
        service.Troubles.Add($"{Storage.SignedAccess}/com.quillfen.tallyvale/metadata", Trouble.HeldUntil(answer.Task));

        var logout = pc.Login.Logout(TestContext.Current.CancellationToken);
        pc.Game.Run(64);
        Trouble.Release(answer);

        pc.Game.Await(logout);
    }

    [Fact]
    public void A_logout_on_a_slow_network_succeeds_although_the_teacher_looks_at_another_window_meanwhile()
    {
        using var pc = new SchoolComputer(service).WithTeacher();
        pc.EnterForest(pc.Bring());
        pc.Settle();
        var answer = new TaskCompletionSource();
        var slow = service.Troubles.Add($"{Storage.SignedAccess}/{StatePath}", Trouble.HeldUntil(answer.Task));

        var logout = pc.Login.Logout(TestContext.Current.CancellationToken);
        pc.Game.World.SetPaused(true);
        pc.Game.WaitFor(() => slow.Hits > 0);
        pc.Game.WallClock.Advance(TimeSpan.FromSeconds(6));
        pc.Game.World.SetPaused(false);
        pc.Game.Run(1);
        Trouble.Release(answer);

        pc.Game.Await(logout);
    }

    [Fact]
    public void The_cloud_is_not_asked_for_ever_about_a_child_who_has_left_the_class()
    {
        using var pc = new SchoolComputer(service).WithTeacher();
        pc.EnterForest(pc.Bring());
        service.School.Groups["bees"] = service.School.Groups["bees"] with { Members = ["teacher"] };
        service.School.ExpireProfileTokens();
        pc.ChangePlayer();
        pc.Game.Run(10);

        Assert.Equal((SynchronizationState.Faulted, 0), (pc.SynchronizerOf(pc.Profiles.Single()).State, RequestsIn(pc, 128)));
    }

    [Theory]
    [InlineData("/")]
    [InlineData(Storage.SignedAccess)]
    [InlineData(OAuthServer.TokenPath)]
    [InlineData("no network")]
    public void A_further_game_that_comes_late_begins_at_once(string silent)
    {
        PlayElsewhere(apples: 2);
        using var pc = new SchoolComputer(service).WithTeacher();
        var (mia, answer) = (Enlist(pc), new TaskCompletionSource());
        pc.Resolve<ISynchronizerManager<IProfile>>().GetOrCreate(mia);
        if (silent == OAuthServer.TokenPath)
            SignInLongAgo(pc);
        if (silent == "no network")
            service.Troubles.Add("/", Trouble.Dropped);
        else
            service.Troubles.Add(silent, Trouble.HeldUntil(answer.Task));
        pc.EnterForest(mia);
        Assert.Equal(0, Apples);

        service.Troubles.Reset();
        Trouble.Release(answer);
        pc.Game.WaitFor(() => pc.IsCovered);
        pc.ReachForest();

        Assert.Equal(2, Apples);
        pc.PickApples(1);
        pc.SaveGame();
        pc.Settle();
        Assert.Equal(3, ApplesInCloud("mia"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_game_that_comes_late_takes_nothing_from_a_child_who_has_overtaken_it(bool isLeaving)
    {
        PlayElsewhere(apples: 1);
        using var pc = new SchoolComputer(service).WithTeacher();
        var (mia, answer, change) = (Enlist(pc), new TaskCompletionSource(), Task.CompletedTask);
        pc.Resolve<ISynchronizerManager<IProfile>>().GetOrCreate(mia);
        service.Troubles.Add("/", Trouble.HeldUntil(answer.Task));
        pc.EnterForest(mia);
        pc.PickApples(3);
        pc.Game.Run(20);

        if (isLeaving)
            change = pc.Sessions.GetCurrent()!.Quit();
        service.Troubles.Reset();
        Trouble.Release(answer);
        pc.Settle();
        pc.Finish(change);
        pc.Game.Run(1);
        if (isLeaving)
            pc.EnterForest(mia);

        Assert.Equal((3, SceneNames.Treasure), (Apples, pc.Scene));
    }

    [Fact]
    public void A_cloud_that_answers_while_the_player_changes_takes_nothing_from_the_last_minutes()
    {
        PlayElsewhere(apples: 1);
        using var pc = new SchoolComputer(service).WithTeacher();
        var mia = Enlist(pc);
        pc.EnterForest(mia);
        pc.PickApples(3);
        pc.Game.Run(20);

        var change = pc.Sessions.GetCurrent()!.Quit();
        pc.Game.Step();
        pc.Resolve<ISynchronizerManager<IProfile>>().GetOrCreate(mia).Synchronize(TestContext.Current.CancellationToken).ForgetSynchronization();
        pc.Settle();
        Assert.Equal(SceneNames.Treasure, pc.Scene);
        pc.Finish(change);
        pc.Settle();
        pc.EnterForest(mia);

        Assert.Equal(3, Apples);
    }

    [Fact]
    public void A_logout_never_deletes_the_only_copy_of_a_local_game()
    {
        using var pc = new SchoolComputer(service).WithTeacher();
        var ann = pc.Add("Ann");
        pc.EnterForest(ann);

        pc.Game.Await(pc.Login.Logout(TestContext.Current.CancellationToken, forceLogout: true));

        Assert.True(pc.HasGameOf(ann.Id));
    }

    [Fact]
    public void A_silent_cloud_keeps_a_child_from_playing_for_five_seconds_at_most()
    {
        using var pc = new SchoolComputer(service).WithTeacher();
        var mia = pc.Bring();
        pc.Play(mia);
        pc.Game.World.SetPaused(true);
        pc.Settle();
        service.Troubles.Add("/", Trouble.Silence);
        pc.Game.WallClock.Advance(TimeSpan.FromSeconds(6));
        pc.Game.World.SetPaused(false);

        pc.Game.Run(4.8);
        Assert.True(pc.Resolve<SpinnerView>().Visible);
        pc.Game.WaitFor(() => !pc.Resolve<SpinnerView>().Visible);
        Assert.True(pc.Logged("ProfileSyncStorageOnResume CheckConflicts cancelled"));
        Assert.True(pc.Sessions.IsPlaying(mia));
    }

    [Theory]
    [InlineData(120, "Mia")]
    [InlineData(121, "Mia B.")]
    public void A_long_absence_brings_the_backends_name(int seconds, string name)
    {
        using var pc = new SchoolComputer(service).WithTeacher();
        var mia = pc.Bring();
        service.School.People["mia"] = new("mia", Role.Student, "Mia B.");

        pc.LookAway(seconds);
        pc.Settle();

        Assert.Equal(name, mia.Nickname);
    }

    [Fact]
    public void A_students_new_name_stays_even_after_a_restart()
    {
        using var pc = new SchoolComputer(service);
        pc.SignIn("mia");
        pc.Settle();
        pc.Profiles.Current!.Nickname = "Mimi";

        pc.Game.Await(pc.Profiles.SynchronizedUpdate(pc.Profiles.Current, TestContext.Current.CancellationToken));
        Assert.Equal(("Mimi", "Mimi", "Mimi"), (pc.Profiles.Current.Nickname, service.School.People["mia"].Name, pc.Login.CurrentUser!.UserName));

        pc.Restart();
        pc.Settle();
        pc.Game.Await(pc.Profiles.Synchronize(pc.Profiles.Current!, TestContext.Current.CancellationToken));
        Assert.Equal("Mimi", pc.Profiles.Current!.Nickname);
    }

    [Fact]
    public void Another_language_does_not_undo_a_name_that_the_school_has_corrected()
    {
        using var pc = new SchoolComputer(service).WithTeacher();
        var mia = pc.Profiles.Current = pc.Bring();
        service.School.People["mia"] = new("mia", Role.Student, "Mia B.");

        pc.Game.WallClock.Now = DateTime.UtcNow.AddHours(1); // the cloud goes by the real clock
        pc.Speak("fr-FR");
        pc.Settle();

        Assert.Equal(("Mia B.", "Mia B.", "fr-FR"), (service.School.People["mia"].Name, mia.Nickname, mia.GetCultureName()));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Another_language_does_not_bring_an_old_face_back_over_one_chosen_elsewhere(bool isOfflineAtFirst)
    {
        using var pc = new SchoolComputer(service).WithTeacher();
        pc.Game.WallClock.Now = DateTime.UtcNow; // the cloud goes by the real clock
        var mia = pc.Profiles.Current = pc.Bring();
        ChooseElsewhere(pc, "avatar-plum");

        pc.Game.WallClock.Advance(TimeSpan.FromHours(1));
        if (isOfflineAtFirst)
            service.Unplug();
        pc.Speak("fr-FR");
        pc.Settle();
        if (isOfflineAtFirst)
        {
            pc.Restart(meanwhile: service.Troubles.Reset);
            pc.Reach(AccountScenes.MainMenu);
            pc.Settle();
            mia = pc.Game.Await(pc.Profiles.Synchronize(pc.Profiles.Single(), TestContext.Current.CancellationToken));
        }

        Assert.Equal(("avatar-plum", "fr-FR"), (mia.GetAvatar(), mia.GetCultureName()));
        var inCloud = Encoding.UTF8.GetString(Cloud.Read("mia", "com.quillfen.tallyvale/metadata")!);
        Assert.All(["avatar-plum", "fr-FR"], choice => Assert.Contains(choice, inCloud));
    }

    [Theory]
    [InlineData("/")]
    [InlineData(Storage.SignedAccess)]
    public void A_failed_edit_brings_no_old_name_or_face_back_over_those_chosen_elsewhere(string cutOff)
    {
        using var pc = new SchoolComputer(service).WithTeacher(inGreenhouse: true);
        pc.Game.WallClock.Now = DateTime.UtcNow; // the cloud goes by the real clock
        var mia = pc.Bring();
        pc.Open(AccountScenes.ProfileManagement);
        pc.Settle();
        ChooseElsewhere(pc, "avatar-plum");

        service.Troubles.Add(cutOff, Trouble.Cut);
        pc.Act("Mia", "edit");
        pc.Game.Click("Next");
        pc.Game.TypeInto("Field", "Zed");
        pc.Push("Done");
        pc.Press("OK");
        Assert.Equal(("Mia", "avatar-fox"), (mia.Nickname, mia.GetAvatar()));
        service.Troubles.Reset();
        service.School.People["mia"] = new("mia", Role.Student, "Mia B.");
        pc.Game.Await(pc.Profiles.Synchronize(mia, TestContext.Current.CancellationToken));

        Assert.Equal(("Mia B.", "Mia B.", "avatar-plum"), (service.School.People["mia"].Name, mia.Nickname, mia.GetAvatar()));
        Assert.Contains("avatar-plum", Encoding.UTF8.GetString(Cloud.Read("mia", "com.quillfen.tallyvale/metadata")!));
    }

    /// <summary>The teacher looks something up, and the news come on the return.</summary>
    [Fact]
    public void An_editor_that_stood_open_brings_no_old_name_or_face_back()
    {
        using var pc = new SchoolComputer(service).WithTeacher(inGreenhouse: true);
        pc.Game.WallClock.Now = DateTime.UtcNow; // the cloud goes by the real clock
        var mia = pc.Bring();
        pc.Open(AccountScenes.ProfileManagement);
        pc.Settle();

        pc.Act("Mia", "edit");
        ChooseElsewhere(pc, "avatar-plum");
        pc.LookAway(200);
        pc.Settle();
        pc.Game.TypeInto("Field", "Zed");
        pc.Push("Done");
        pc.Settle();
        Assert.Equal(("Zed", "avatar-plum"), (mia.Nickname, mia.GetAvatar()));

        pc.Act("Zed", "edit");
        service.School.People["mia"] = new("mia", Role.Student, "Mia B.");
        pc.LookAway(200);
        pc.Settle();
        pc.Game.Click("Next");
        pc.Push("Done");
        pc.Settle();
        Assert.Equal(("Mia B.", "Mia B.", "avatar-strawberry"), (service.School.People["mia"].Name, mia.Nickname, mia.GetAvatar()));
    }

    [Fact]
    public void A_language_chosen_without_a_network_outlasts_a_restart_and_reaches_the_cloud()
    {
        using var pc = new SchoolComputer(service).WithTeacher();
        pc.Profiles.Current = pc.Bring();
        pc.Resolve<IDataStorageManager>().PersistChanges();
        service.Unplug();
        pc.Game.WallClock.Now = DateTime.UtcNow.AddHours(1); // the cloud goes by the real clock
        pc.Speak("fr-FR");
        pc.Settle();

        pc.Restart(meanwhile: service.Troubles.Reset);
        pc.Reach(AccountScenes.MainMenu);
        pc.Settle();
        var mia = pc.Game.Await(pc.Profiles.Synchronize(pc.Profiles.Single(), TestContext.Current.CancellationToken));

        Assert.Equal("fr-FR", mia.GetCultureName());
        Assert.Contains("fr-FR", Encoding.UTF8.GetString(Cloud.Read("mia", "com.quillfen.tallyvale/metadata")!));
        Assert.Null(mia.Get<UnsentChoice>());
    }

    [Fact]
    public void A_student_who_never_chose_a_face_keeps_the_one_that_was_drawn()
    {
        using (var other = new SchoolComputer(service).WithTeacher())
            other.Bring(avatar: "");
        using var pc = new SchoolComputer(service).WithTeacher();
        Assert.Equal("avatar-cat", pc.Bring(avatar: "avatar-cat").GetAvatar());

        pc.Restart();
        pc.Reach(AccountScenes.MainMenu);
        pc.Settle();

        Assert.Equal("avatar-cat", pc.Game.Await(pc.Profiles.Synchronize(pc.Profiles.Single(), TestContext.Current.CancellationToken)).GetAvatar());
    }

    [Fact]
    public void A_row_of_its_own_follows_profile_and_synchronizer()
    {
        using var pc = new SchoolComputer(service).WithTeacher();
        var mia = pc.Bring();
        var (group, name, cloud) = (new ControlGroup(), new Label(), SynchronizationStatusView.Build());
        pc.Game.Add(Layouts.Row(Widgets.Text(name), cloud).With(group, new ProfileListItemView(group) { profileName = name },
            new ProfileListItemViewWithSynchronizationInstaller(pc.Game.World.Scope, pc.Resolve<ISynchronizerManager<IProfile>>().Get(mia))));

        service.School.People["mia"] = new("mia", Role.Student, "Mia B.");
        service.Troubles.Add(Storage.SignedAccess, Trouble.Cut);
        pc.LookAway(200);
        pc.Settle();
        pc.Game.Step(3);

        Assert.Equal(("Mia B.", SynchronizationState.Faulted), (name.Text, cloud.Get<SynchronizationStatusView>()!.State));
    }

    [Fact]
    public void A_local_profile_sends_nothing()
    {
        using var pc = new SchoolComputer(service).WithTeacher();
        var ann = pc.Add("Ann");

        pc.Finish(pc.Profiles.Synchronize(ann, TestContext.Current.CancellationToken));

        Assert.Empty(service.RequestsTo(Storage.SignedAccess));
        Assert.Throws<ProfileException>(() => pc.Resolve<ISynchronizerManager<IProfile>>().Create(ann));
    }

    int ApplesInCloud(string student) => (int)JObject.Parse(Encoding.UTF8.GetString(Cloud.Read(student, StatePath)!)).SelectToken("$..m_LDataCounter.Apple.m_TotalUnknown")!;

    int RequestsIn(SchoolComputer pc, double seconds)
    {
        var before = service.Requests.Count;
        pc.Game.Run(seconds);
        return service.Requests.Count - before;
    }

    void SignInLongAgo(SchoolComputer pc)
    {
        pc.Game.WallClock.Advance(TimeSpan.FromHours(2));
        service.OAuth.ExpireAccessTokens();
        service.School.ExpireProfileTokens();
    }

    void PlayElsewhere(int apples)
    {
        using var other = new SchoolComputer(service).WithTeacher();
        other.EnterForest(other.Bring());
        other.PickApples(apples);
        other.Settle();
        other.ChangePlayer();
    }

    /// <summary>Mia stands in the list here, and her game is still in the cloud.</summary>
    static Profile Enlist(SchoolComputer pc)
    {
        var mia = new Profile("mia", "Mia");
        mia.SetAvatar("avatar-fox");
        pc.Profiles.Add(mia);
        return mia;
    }

    static void ChooseElsewhere(SchoolComputer pc, string face)
    {
        var mia = new Profile("mia", "Mia");
        using var other = pc.Resolve<Func<IProfile, ProfileMetadataCloudSynchronizer>>()(mia);
        pc.Game.Await(other.Synchronize(TestContext.Current.CancellationToken));
        mia.SetAvatar(face);
        mia.InternalUpdate();
        pc.Game.Await(other.Synchronize(TestContext.Current.CancellationToken));
    }

    sealed class CloudWithNewerGame(IProfile profile, IProfileSessionManager sessions) : SynchronizerBase<IProfile>(profile, null, default)
    {
        protected override async Task<SynchronizationState> SynchronizeState(SynchronizationState state, CancellationToken cancellationToken)
        {
            await After.Seconds(0.5f, cancellationToken);
            return sessions.IsPlaying(Entity)
                ? throw new SynchronizationException(state, new ProfileStateSynchronizationException(Entity, "Not during play."))
                : SynchronizationState.Synchronized;
        }
    }
}
