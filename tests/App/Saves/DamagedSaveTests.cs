/*
 * Lays damaged, half-written, locked or blocked files in place of a saved game, lets the real game
 * load them, and checks both what the child meets and what is on the disk afterwards. Most tests
 * cut one piece of the kept game by text replacement in Spoil, start from it with Begin, and force
 * a save with Write. They then compare live objects, reached through Apples and Trees, with the
 * stored file and with the texts put aside. Tests that need extra files, a lock or a second start
 * call Lay and Load themselves, because Begin wipes the profile first.
 */
using Newtonsoft.Json.Linq;
using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.UI;
using static Quillfen.Tallyvale.GeneratorBase;

namespace Quillfen.Tallyvale.Tests;

public sealed class DamagedSaveTests : IDisposable
{
    /// <summary>
    /// Besides being the source of the damaged texts, it is compared letter by letter with the file
    /// where a test must prove that nothing was written.
    /// </summary>
    static readonly string kept = RichGame.Kept("forest.json");

    readonly SavedGames saves = new();

    public void Dispose() => saves.Dispose();

    /// <summary>
    /// Both are looked up at each use, so they follow the game that runs now, also after a change
    /// of scene.
    /// </summary>
    static BkCounter Apples => BkCounterMgr.Of(Model.Apple);
    static List<GeneratorBase> Trees => AppleStage.Inst!.generatorManager!.m_LGenerator;

    static string Spoil(string from, string to)
    {
        // Replace does nothing when the text is not found. Without this check such a test would
        // load a whole game and prove nothing.
        Assert.Contains(from, kept);
        return kept.Replace(from, to);
    }

    /// <summary>
    /// Reads the disk and not the live counter, so a test can tell an unsaved change from a saved
    /// one. The path searches at any depth and has to match exactly once.
    /// </summary>
    int StoredApples => (int)JObject.Parse(File.ReadAllText(saves.File)).SelectToken("$..m_LDataCounter.Apple.m_Nb")!;

    [Fact]
    public void A_game_saved_by_the_first_release_loads_for_ever()
    {
        saves.Begin(kept);

        Assert.Equal((65, 23, 14, 6), (Apples.GetNb(), Apples.GetTotalUnknown(), BkCounterMgr.Of(Model.Coin).GetNb(), BkCounterMgr.Of(Model.Bees).GetNb()));
        Assert.Equal([State.Opened, State.Opened, State.Constructing], Trees.Take(3).Select(static tree => tree.m_Logic.m_State));
        Assert.Equal(4, AppleToolManager.Inst!.m_Packer!.Quantity);
        Assert.True(TutoManager.Instance!.m_TutoClicPosition_AppleOnFloor!.GetUnderstood());
        Assert.Empty(saves.Aside);
    }

    [Theory]
    [InlineData("ProfileStatusManager+StatusInfo", "PersistantData_Scene")]
    [InlineData("\"Status\":{\"$type\"", "\"Status\":{\"%type\"")]
    [InlineData("\"Status\"", "\"Statvs\"")]
    [InlineData("\"m_SaveHasBeenInited\"", "\"m_LDataScene\":null,\"m_SaveHasBeenInited\"")]
    public void A_file_that_holds_no_whole_game_makes_way_for_its_copy_and_the_game_is_saved_again(string from, string to)
    {
        var damaged = Spoil(from, to);
        saves.Begin(damaged, copy: kept);
        Apples.AddNb(1);
        saves.Write();

        // The kept game has 65 apples, so 66 shows that the copy was loaded and that saving works
        // again after the damaged file was put aside.
        Assert.Equal(66, StoredApples);
        Assert.Equal([damaged], saves.Aside);
    }

    [Theory]
    [InlineData("m_LDataCounter", "m_LDataCounfer")]
    [InlineData("\"Apple\":", "\"Appme\":")]
    [InlineData("\"FoodB\":", "\"FoodC\":")]
    [InlineData("TutoClicPosition_Back", "TutoClicPosition_Newer")]
    [InlineData("\"Tree1\"", "\"Tree9\"")]
    [InlineData("\"m_MaxItem\":5", "\"m_MaxItem\":0")]
    public void What_was_not_understood_is_loaded_and_stays_on_the_disk_once(string from, string to)
    {
        // Has to be announced before Begin, since the fault is logged while the game loads.
        saves.Game.ExpectFault("is null for key");
        var damaged = Spoil(from, to);
        // The copy holds an empty game on purpose: a third tree under construction can then only
        // come from the damaged file itself.
        saves.Begin(damaged, copy: """{"_data":{}}""");
        Assert.Equal(State.Constructing, Trees[2].m_Logic.m_State);
        saves.Write();
        // The second save checks that the same text is not put aside again.
        saves.Write();

        Assert.Equal([damaged], saves.Aside);
    }

    [Fact]
    public void A_value_out_of_range_becomes_that_of_the_table_and_gathered_items_restore_their_total()
    {
        saves.Begin(Spoil("\"m_MaxItem\":6", "\"m_MaxItem\":1000000")
            .Replace("\"m_AppleGrowingDelay\":8.0", "\"m_AppleGrowingDelay\":NaN")
            .Replace("\"m_CostModelName\":1", "\"m_CostModelName\":40")
            .Replace("\"m_TotalUnknown\":23", "\"m_TotalUnknown\":2147483647"));

        // The table line at index 3 belongs to the tree at index 2. Its fields 2, 3 and 5 are
        // compared as texts with what the tree holds after loading.
        var line = saves.Game.World.Resources.TableLines(AppleGeneratorManager.Table)[3].Trim().Split(';');
        var tree = Trees[2].m_Logic;
        Assert.Equal([line[2], line[3], line[5]], new[] { $"{tree.m_MaxItem}", $"{tree.m_AppleGrowingDelay}", $"{tree.m_CostModelName}" });
        // The file said 2147483647 for the total. The 23 is what the kept game had, and it comes
        // back from the gathered items.
        Assert.Equal((State.Constructing, 23), (tree.m_State, Apples.GetTotalUnknown()));
        Assert.Single(saves.Game.Lines, static line => line.Text.Contains("out of range"));
    }

    [Fact]
    public void A_game_that_was_killed_while_it_saved_begins_with_the_save_before_and_tells_of_no_error()
    {
        saves.Lay(kept);
        // Half a text under the name with .new is what a kill in the middle of a save leaves. It
        // is written after Lay and the scene is loaded by hand, because Begin would delete it.
        File.WriteAllText(saves.File + ".new", kept[..(kept.Length / 2)]);
        saves.Game.Load(SceneNames.Treasure);
        saves.Game.RunUntil(static () => ScTreasure.Inst is { m_GameIsStarted: true }, atMost: 30);

        Assert.Equal(65, Apples.GetNb());
        Assert.Empty(saves.Aside);
        Assert.DoesNotContain(saves.Game.Lines, static line => line.Level == LogLevel.Error);
    }

    [Fact]
    public void A_file_that_cannot_be_opened_is_never_answered_with_a_new_game()
    {
        saves.Lay(kept);
        // The lock lasts only while the game tries to load. It has to be released before the file
        // is read again at the end.
        using (File.Open(saves.File, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            saves.Game.Load(SceneNames.Treasure);
            saves.Game.Run(1);
        }
        // The file could be written by now, so this save is the dangerous one: the kept text must
        // still be there at the end, although no game was started.
        saves.Write();

        Assert.False(ScTreasure.Inst!.m_GameIsStarted);
        Assert.Contains(saves.Game.World.Scenes.FindAll<TextMesh>(), static text => text.IsInView && text.Text.Contains("cannot be opened"));
        Assert.True(ButGoToMenu.Inst!.Owner.Position.Z < ScTreasure.Inst.m_ImageHideStart!.Position.Z);
        saves.Game.Tap(ButGoToMenu.Inst!.Owner);
        saves.Game.RunUntil(() => saves.Game.World.Scenes.Active.Name == SceneNames.MainMenu);
        Assert.Equal(kept, File.ReadAllText(saves.File));
        Assert.False(ProfileContextManager.Instance!.IsSavedGameOutOfReach);
    }

    [Fact]
    public void A_start_without_one_of_the_stages_says_after_half_a_minute_that_it_is_stuck_and_a_tap_there_leads_back_to_the_menu()
    {
        saves.Lay(kept);
        saves.Game.Load(SceneNames.Treasure);
        // With Bee gone from this list the start has a stage to wait for that does not come, and
        // the log must name it.
        ScTreasure.Inst!.nonIntegratedStages.Remove(ScTreasure.StageChoice.Bee);
        saves.Game.Run(29);
        Assert.False(ButGoToMenu.Inst!.Owner.IsActiveInScene);

        // 29 and 2 seconds make 31, just past the half minute, while the check above was made just
        // before it.
        saves.Game.Run(2);
        Assert.False(ScTreasure.Inst.m_GameIsStarted);
        Assert.True(ButGoToMenu.Inst.Owner.IsActiveInScene);
        Assert.Contains(saves.Game.Lines, static line => line.Level == LogLevel.Error && line.Text == "The game does not start. Missing stages: Bee");
        saves.Game.Tap(saves.Game.World.Scenes.FindAll<TextMesh>().Find(static text => text.IsInView && text.Text == "The clouds are stuck.\nTap here to go back to the menu.")!.Owner);
        saves.Game.RunUntil(() => saves.Game.World.Scenes.Active.Name == SceneNames.MainMenu);
        Assert.Equal(kept, File.ReadAllText(saves.File));
    }

    [Fact]
    public void A_game_that_cannot_be_saved_asks_for_a_grown_up_until_it_can_and_loses_nothing_on_the_way_through_the_menu()
    {
        saves.Begin(kept);
        // A directory under this name keeps the game from creating its new file there, until the
        // directory is deleted.
        var blocked = Directory.CreateDirectory(saves.File + ".new");
        Assert.False(Asks());

        Apples.AddNb(1);
        saves.Write();
        Assert.True(Asks());
        saves.Game.Load(SceneNames.MainMenu);
        Assert.True(Asks());

        // Load and not Begin, which would lay the kept file again. The added apple exists only in
        // memory here and has to survive both changes of scene.
        saves.Game.Load(SceneNames.Treasure);
        saves.Game.RunUntil(static () => ScTreasure.Inst is { m_GameIsStarted: true }, atMost: 30);
        Assert.True(Asks());
        blocked.Delete();
        // Nothing calls Write here: the game has to try again by itself within this time.
        saves.Game.Run(30);
        Assert.False(Asks());
        Assert.Equal((66, 66), (Apples.GetNb(), StoredApples));

        bool Asks()
        {
            // Lets half a second pass at each call, so that the text can appear or go before it is
            // looked for.
            saves.Game.Run(0.5);
            return saves.Game.World.Scenes.FindAll<TextMesh>().Exists(static text => text.IsInView && text.Text.Contains("cannot be saved"));
        }
    }

    [Fact]
    public void A_sum_or_a_purchase_reaches_the_disk_at_once_and_the_next_one_after_half_a_minute()
    {
        saves.Begin(kept);
        saves.Game.Run(2);
        saves.Game.Tap(Apples.Owner);
        new Pupil(saves.Game).Solve();
        // 65 apples and the 23 not yet counted make 88.
        saves.Game.RunUntil(static () => Apples.GetNb() == 88);
        Assert.Equal(88, StoredApples);
        var written = Clock.RealTime;

        new Pupil(saves.Game).WaitUntilClosed();
        Trees[3].Offer();
        Assert.True(Trees[3].StartStateConstructing());
        // Building the tree takes the apples from 88 to 38, but 25 seconds after the last save the
        // disk must still say 88. The 5.1 seconds that follow pass the half minute.
        saves.Game.RunUntil(() => Clock.RealTime > written + 25, atMost: 30);
        Assert.Equal(88, StoredApples);
        saves.Game.Run(5.1);
        Assert.Equal(38, StoredApples);
    }
}
