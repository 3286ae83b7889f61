/*
 * Plays whole sessions in a headless game and checks what players see and what lies in the data
 * folder. The helpers at the end are the steps: PlayAs goes from the account menu into a running
 * game, ChangePlayer goes back, and InGreenhouse leaves that menu for profile management and
 * returns to it. They must therefore alternate in that order. StartAgain closes and reopens the
 * game on the same folder, so what is seen afterwards has come from disk.
 */
using Quillfen.Accessibility;
using Quillfen.Tallyvale.Core;

namespace Quillfen.Tallyvale.Tests;

/// <summary>Days in a classroom, with mouse and keyboard alone.</summary>
public sealed class ClassroomJourneyTests : IDisposable
{
    const string TeacherCode = "2580";

    /// <summary>
    /// xUnit makes a new object of this class for each test case, so each has a room and folder of
    /// its own.
    /// </summary>
    readonly Classroom room = new();

    /// <summary>
    /// Read through the room each time, because a restart replaces the game and disposes of the old
    /// one.
    /// </summary>
    HeadlessGame Game => room.Game;
    static int Apples => BkCounterMgr.Of(Model.Apple).GetTotalUnknown();

    public void Dispose() => room.Dispose();

    [Fact]
    public void Ann_and_Bo_each_keep_their_own_apples()
    {
        InGreenhouse(() =>
        {
            room.Create("Ann", "avatar-cat");
            room.Create("Bo", "avatar-plum");
        });
        // Taken by order of creation, and kept because files are found by id: later Ann has
        // another name and Bo is gone.
        var (ann, bo) = (room.Profiles.First().Id, room.Profiles.Last().Id);

        PlayAs("Ann");
        Pick(2);
        ChangePlayer();
        PlayAs("Bo");
        Assert.Equal(0, Apples);
        Pick(1);
        StartAgain();

        Assert.Equal(["avatar-cat", "avatar-plum"], room.Profiles.Select(static profile => profile.GetAvatar()));
        // Bo played last and is on screen before the carousel has been turned.
        Assert.Contains("Bo", Game.Texts());
        PlayAs("Ann");
        Assert.Equal(2, Apples);
        ChangePlayer();
        PlayAs("Bo");
        Assert.Equal(1, Apples);
        ChangePlayer();

        InGreenhouse(() =>
        {
            room.Rename("Ann", "Annie");
            room.Delete("Bo");
        });
        StartAgain();

        Assert.Empty(FilesOf(bo));
        Assert.NotEmpty(FilesOf(ann));
        PlayAs("Annie");
        Assert.Equal(2, Apples);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_a_full_disk_refused_is_written_once_there_is_room_though_another_child_plays(bool isSoon)
    {
        var (ann, cy) = (room.Add("Ann").Id, room.Add("Cy").Id);
        room.Add("Bo");
        room.Restart();
        // While a directory bears this name no file can be created under it, which plays the part
        // of the full disk for Ann and Cy, but not for Bo.
        var obstacles = new[] { ann, cy }.Select(id => Directory.CreateDirectory(Path.Combine(room.Folder, "data", $"profile_{id}.json.new"))).ToList();
        PlayAs("Cy");
        ChangePlayer();
        PlayAs("Ann");
        Pick(1);
        ChangePlayer();
        PlayAs("Ann");
        // No file could be written, so this apple has survived the change of player in memory
        // alone.
        Assert.Equal(1, Apples);
        Pick(1);
        ChangePlayer();
        // Cy goes while his file is still blocked; the check further down makes sure that no late
        // write brings it back.
        InGreenhouse(() => room.Delete("Cy"));
        PlayAs("Bo");
        Pick(1);
        ChangePlayer();
        Assert.Empty(FilesOf(ann));

        obstacles.ForEach(static obstacle => obstacle.Delete());
        // Either 30 seconds pass in the running game, or it is closed at once and opened again.
        if (isSoon)
            Game.Run(30);
        else
            room.Restart();

        Assert.NotEmpty(FilesOf(ann));
        Assert.Empty(FilesOf(cy));
        room.Restart();
        PlayAs("Ann");
        Assert.Equal(2, Apples);
    }

    [Fact]
    public void A_change_of_player_leaves_nothing_of_the_last_ones_scenes_in_memory()
    {
        room.Add("Ann");
        room.Add("Bo");
        StartAgain();

        foreach (var name in new[] { "Ann", "Bo", "Ann" })
        {
            PlayAs(name);
            ChangePlayer();
        }

        // Joined into one text, so that a failure names the leftovers.
        Assert.Equal("", string.Join(" ", Game.FindLeftovers()));
    }

    [Theory]
    [InlineData("ZFEP", true)]
    [InlineData("Ann", false)]
    public void The_edition_tells_which_name_is_a_testers(string name, bool isTester)
    {
        InGreenhouse(() => room.Create(name));

        PlayAs(name);

        Assert.Equal(isTester, ScTreasure.Inst!.IsModeEditorOrVexo);
    }

    [Fact]
    public void Odd_names_harm_nothing_and_the_room_fills_up()
    {
        // Markup, a path that climbs out of its folder, forty wide letters, a script beyond Latin,
        // and a format placeholder.
        string[] names = ["<b>", "../x", new('W', 40), "日本語", "{0}"];
        // With 20 seats this adds numbers 5 to 19, leaving just the five places that the odd names
        // need.
        for (var seat = names.Length; seat < room.Profiles.Capacity; seat++)
            room.Add($"Child {seat}");
        InGreenhouse(() =>
        {
            foreach (var name in names)
                room.Create(name);
            Assert.Throws<InvalidOperationException>(() => room.Press("New profile"));
            Assert.Contains("20 / 20", Game.Texts());
        });
        StartAgain();

        foreach (var name in names)
        {
            PlayAs(name);
            ChangePlayer();
        }

        // The search takes in all subfolders, and expects one file for each odd name, called after
        // the id. The other children never played and have none.
        var saves = Directory.GetFiles(room.Folder, "*profile_*.json", SearchOption.AllDirectories);
        Assert.Equal(
            room.Profiles.Where(profile => names.Contains(profile.Nickname)).Select(profile => Path.Combine(room.Folder, "data", $"profile_{profile.Id}.json")).Order(),
            saves.Order());
    }

    [Fact]
    public void A_child_who_cannot_see_finds_the_own_game_by_keyboard_and_voice()
    {
        room.Add("Ann");
        room.Add("Bo");
        room.Resolve<AccessibilityManager>().SetEnable(true);
        room.Open(AccountScenes.MainMenu);

        MoveTo("Next");
        room.Press(Key.Enter);
        MoveTo("Bo");
        MoveTo("Play");
        room.Press(Key.Enter);
        room.WaitFor(SceneNames.MainMenu);

        Assert.Equal("Bo", room.Sessions.GetCurrent()!.Profile.Nickname);

        void MoveTo(string words)
        {
            // Else words spoken before this move could end the search at once.
            room.Spoken.Clear();
            // Gives up after 15 strokes of Tab and tells what was said instead.
            for (var strokes = 0; !room.Spoken.Exists(said => said.StartsWith(words, StringComparison.Ordinal)); strokes++)
            {
                Assert.True(strokes < 15, $"\"{words}\" is never said, only: {string.Join(" | ", room.Spoken)}");
                room.Press(Key.Tab);
            }
        }
    }

    /// <summary>
    /// Lists files only, so the directories that block writing do not count.
    /// </summary>
    string[] FilesOf(string id) => Directory.GetFiles(Path.Combine(room.Folder, "data"), $"*{id}*");

    void InGreenhouse(Action work)
    {
        room.Press("Profiles");
        Game.Type(TeacherCode);
        room.WaitFor(AccountScenes.ProfileManagement);
        work();
        room.Press("Back");
        room.WaitFor(AccountScenes.MainMenu);
    }

    void PlayAs(string name)
    {
        Game.Run(0.5);
        // One full round at most: with three profiles, the fourth look without the name fails.
        for (var turns = 0; !Game.Texts().Contains(name); turns++)
        {
            Assert.True(turns < room.Profiles.Count, $"The carousel never shows {name}.");
            Game.Click("Next");
        }
        Game.Click("Play");
        Game.RunUntil(() => room.Scene != AccountScenes.MainMenu && !room.IsCovered, atMost: 20);
        // The game may also open past its own menu, and then there is no bubble to tap.
        if (room.Scene == SceneNames.MainMenu)
        {
            Game.Run(1);
            Game.Tap(Game.World.Scenes.FindAll<BubbleChild>().Find(static bubble => bubble.Owner.Name == "Play")!.Owner);
        }
        Game.RunUntil(() => ScTreasure.Inst is { m_GameIsStarted: true } && Game.World.Scenes.Find<GOLoader>() == null, atMost: 30);
        Game.Run(1.5);
    }

    void Pick(int count)
    {
        // The gain is checked, not the total, so it also holds for a child who already has apples.
        var before = Apples;
        room.PickApples(count);
        Assert.Equal(before + count, Apples);
    }

    void ChangePlayer()
    {
        Game.Click(Game.World.Scenes.FindObject("Status Button")!.GetBelow<Button>()!);
        Game.Run(0.5);
        room.Press("Change player");
        room.WaitFor(AccountScenes.MainMenu);
    }

    void StartAgain()
    {
        // Checked before the restart, which replaces the game and its lines. The test of the full
        // disk restarts the room directly and so skips this check.
        Assert.DoesNotContain(Game.Lines, static line => line.Level != LogLevel.Info);
        room.Restart();
    }
}
