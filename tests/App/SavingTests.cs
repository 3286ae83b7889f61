/*
 * Plays the game in a temporary folder and checks what a later start finds there. Two GameRun
 * objects on the same folder, one after the other, stand for closing the program and starting it
 * again. MapVisits serves as a marker: a test sets it in the live game and looks for it in the
 * stored profile or in the next run. Other tests cover a killed game, a computer that sleeps, an
 * unreadable profile and the settings.
 */
using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Localization;
using static Quillfen.Tallyvale.Core.ScTreasure;

namespace Quillfen.Tallyvale.Tests;

public sealed class SavingTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each test, so every test starts with an empty folder of its
    /// own.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("saves-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>Stands for all that the live game remembers.</summary>
    static int MapVisits
    {
        get => Inst!.m_TutoGlobal.m_MapVisitCounter;
        set => Inst!.m_TutoGlobal.m_MapVisitCounter = value;
    }

    [Fact]
    public void What_was_played_is_there_again_after_the_window_was_closed()
    {
        using (var run = new GameRun(folder))
        {
            run.Play();
            run.GoToMap();
            // Set after the trip to the map, because GoToMap itself raises the counter.
            MapVisits = 7;
            run.Game.Run(5);
            run.Game.World.Close();

            // Read before the run is disposed, so it is the closing of the window that must have
            // saved.
            Assert.Equal(["Status"], run.StoredProfile.Properties().Select(static one => one.Name));
        }
        using (var run = new GameRun(folder))
        {
            run.Play();
            Assert.Equal(StageChoice.Map, Inst!.GetCurrentStage());
            Assert.Equal(7, MapVisits);
            // The lower bound is the five seconds that the first run let pass.
            Assert.InRange(ProfileContextManager.Instance!.ProfileStatusManager!.Status.m_PlayerTotalTime, 5, 60);
        }
    }

    [Fact]
    public void After_any_change_of_scene_the_game_is_still_saved()
    {
        using var run = new GameRun(folder);
        for (var visits = 1; visits <= 3; visits++)
        {
            run.Play();
            CheckThatItSaves(visits);
            run.GoToMap();
            // GoToMap has just added one, so the counter is put back to the number that the next
            // check expects.
            MapVisits = visits;
            run.GoToMenu();
        }
        run.Game.Load(SceneNames.Treasure);
        run.WaitForGame();
        CheckThatItSaves(4);
        // Loads the scene over itself, while the load before came from the menu. Both ways must
        // leave a game that still saves.
        run.Game.Load(SceneNames.Treasure);
        run.WaitForGame();
        CheckThatItSaves(5);

        void CheckThatItSaves(int visits)
        {
            // Shows first that the last value came back, then that a new one reaches the disk. In
            // the first round this expects 0, as the folder is empty.
            Assert.Equal(visits - 1, MapVisits);
            MapVisits = visits;
            run.Game.World.SetPaused(true);
            run.Game.World.SetPaused(false);
            Assert.Equal(visits, (int)run.StoredProfile["Status"]!["m_DataTutoMgr"]!["m_MapVisitCounter"]!);
        }
    }

    [Fact]
    public void A_killed_game_goes_on_from_the_last_visit_to_the_map()
    {
        var killed = Path.Combine(folder, "killed");
        using (var run = new GameRun(Path.Combine(folder, "playing")))
        {
            run.Play();
            MapVisits = 6;
            // Raises the counter from 6 to 7 and has to save it, since the files are copied while
            // this run is still open and its end cannot add anything.
            run.GoToMap();
            // What lies on the disk now is all that a killed game leaves.
            foreach (var file in Directory.GetFiles(Path.Combine(folder, "playing", "data")))
            {
                Directory.CreateDirectory(Path.Combine(killed, "data"));
                File.Copy(file, Path.Combine(killed, "data", Path.GetFileName(file)));
            }
        }
        using (var run = new GameRun(killed))
        {
            run.Play();
            Assert.Equal((StageChoice.Map, 7), (Inst!.GetCurrentStage(), MapVisits));
        }
    }

    [Fact]
    public void What_a_child_has_gathered_is_on_the_disk_before_it_is_counted_and_at_the_latest_when_the_computer_wakes()
    {
        using var child = new Child();
        child.PickApples(3);
        // The apples are gathered but not yet added up, so they are looked for in m_TotalUnknown.
        // The step after the sleep is the latest moment at which they may be written.
        child.Game.WallClock.Suspend(TimeSpan.FromMinutes(1));
        child.Game.Step();

        Assert.Equal(3, (int)child.Run.StoredProfile["Status"]!["m_DataBkCounterMgr"]!["m_LDataCounter"]!["Apple"]!["m_TotalUnknown"]!);
    }

    [Fact]
    public void A_profile_that_cannot_be_read_is_kept_aside_and_the_child_plays_on()
    {
        var data = Directory.CreateDirectory(Path.Combine(folder, "data")).FullName;
        // The text breaks off inside a name, and no copy lies beside it, so the game has no save
        // to go back to.
        File.WriteAllText(Path.Combine(data, "profile_auto.json"), """{"_data":{"Status":{"m_DataB""");

        using var run = new GameRun(folder);
        run.Play();
        run.Game.World.Close();

        Assert.True(run.StoredProfile.ContainsKey("Status"));
        Assert.NotEmpty(Directory.GetFiles(data, "profile_auto.json.damaged*"));
    }

    [Fact]
    public void Language_and_volume_survive_a_restart()
    {
        using (new GameRun(folder))
        {
            var preferences = ProfileContextManager.Instance!.AppPrefManager;
            preferences.SetCurrentLanguage(TextManager.Language.French, TextManager.SubLanguage.Belgium);
            // No game is played in either run: the settings have to be stored without one.
            preferences.SetMusicVolume(0.1f, doSave: true);
        }
        using (new GameRun(folder))
        {
            var preferences = ProfileContextManager.Instance!.AppPrefManager;
            Assert.Equal((TextManager.Language.French, TextManager.SubLanguage.Belgium, 0.1f), (preferences.CurrentLanguage, preferences.CurrentSubLanguage, preferences.musicVolume));
        }
    }
}
