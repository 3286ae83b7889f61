/*
 * Follows players through sessions, play time and a restart. The session manager stub watches the
 * profile manager, so adding or removing a profile shows up in its sessions; play time is measured
 * on the game's wall clock, which the test moves by hand. The restart test passes profiles from
 * one manager to the next through nothing but the save file.
 */
using Vexo.Persistence;
using Zumlo.Profiles;

namespace Quillfen.Tallyvale.Tests;

public sealed class ProfileSessionTests : IDisposable
{
    readonly HeadlessGame game = new();
    readonly Profile ann = new("a", "Ann"), bo = new("b", "Bo");

    public void Dispose() => game.Dispose();

    [Fact]
    public void Every_player_has_one_session_and_only_one_of_them_plays()
    {
        var profiles = new ProfileManager(3) { ann };
        using var sessions = new ProfileSessionManagerStub(profiles);
        // Bo gets a session before the manager knows him; adding him later must keep this one and
        // not make a second.
        var early = sessions.GetOrCreate(bo);
        profiles.Add(bo);
        Assert.Equal([ann, bo], sessions.Sessions.Select(static session => session.Profile));
        // Unlike GetOrCreate, Create refuses a player who has a session.
        Assert.Throws<InvalidOperationException>(() => sessions.Create(ann));

        game.Await(sessions.Start(ann));
        // Starting Bo ends Ann's play, as only one session plays at a time.
        game.Await(sessions.Start(bo));
        Assert.Same(early, sessions.GetCurrent());
        Assert.False(sessions.IsPlaying(ann));

        profiles.Remove(bo);
        Assert.Null(sessions.GetCurrent());
        Assert.Single(sessions.Sessions);
    }

    [Fact]
    public void A_pause_is_no_time_of_play()
    {
        var play = new ProfilePlaySession(ann);
        game.WallClock.Advance(TimeSpan.FromMinutes(2));
        play.Pause();
        Assert.False(play.IsPlaying);
        game.WallClock.Advance(TimeSpan.FromMinutes(10));
        play.Resume();
        game.WallClock.Advance(TimeSpan.FromMinutes(1));
        play.End();

        // The stopwatch counts 2 + 1 minutes; start and end lie 2 + 10 + 1 minutes apart, the
        // pause included.
        Assert.Equal(TimeSpan.FromMinutes(3), play.Stopwatch.Elapsed);
        Assert.Equal(TimeSpan.FromMinutes(13), play.EndDateTime - play.StartDateTime);
    }

    [Fact]
    public void The_players_and_who_is_current_come_back_from_the_file()
    {
        Restart(profiles =>
        {
            profiles.Add(ann);
            profiles.AddAndSelect(bo);
        });
        Restart(profiles =>
        {
            Assert.Equal(["Ann", "Bo"], profiles.Select(static profile => profile.Nickname));
            Assert.Equal(bo, profiles.Current);
        });

        // Builds storage, manager and storer anew, as a start of the app would. The order matters:
        // load the file if there is one, let Initialize fill the manager, use it, and save while
        // the storer is still alive.
        static void Restart(Action<ProfileManager> use)
        {
            var path = StorageUtility.GetAppSavePath();
            var storage = new FileBaseDataStorage(new ObjectFileStorer(new EngineJsonSerializor(), path));
            if (File.Exists(path))
                storage.Load();
            var profiles = new ProfileManager(3);
            using var storer = new ProfileManagerStorer(profiles, profiles, storage);
            storer.Initialize();
            use(profiles);
            storage.Save();
        }
    }
}
