using Newtonsoft.Json.Linq;
using Quillfen.Tallyvale.Tests.Service;
using static Quillfen.Tallyvale.Tests.TeacherSteps;

namespace Quillfen.Tallyvale.Tests;

/// <summary>A teacher brings a class onto a computer, through the screens.</summary>
public sealed class ImportTests
{
    const string Offline = "There is no internet connection", Wrong = "Something went wrong";

    readonly TestService service = TestService.Fresh();

    [Fact]
    public void A_class_is_brought_in_and_plays_and_nothing_is_lost_while_the_network_is_away()
    {
        using (var pc = InGreenhouse())
        {
            Assert.True(pc.Shows("Add your students!"));
            Import(pc, "Mia", "Noah");
            Finish(pc);
            Assert.Equal("Mia Noah", pc.Listed());
            Assert.True(pc.Shows("The Bees"));
            pc.Push("Back");
            pc.Reach(AccountScenes.MainMenu);

            service.Unplug();
            pc.Game.Click("Play");
            pc.ReachForest();
            pc.PickApples(2);
            FromStatusMenu(pc, "Change player");
            pc.Reach(AccountScenes.MainMenu);
            pc.GoToGreenhouse();

            pc.Act("Mia", "delete");
            pc.Push("Yes");
            pc.See("The latest progress of Mia could not be saved online");
            pc.Push("No");
            pc.Game.Run(1);
            Assert.Equal(Zumlo.Synchronization.SynchronizationState.Faulted, pc.Row("Mia").Owner.GetBelow<SynchronizationStatusView>()!.State);

            service.Troubles.Reset();
            pc.Push("Back");
            pc.Reach(AccountScenes.MainMenu);
            pc.Game.Click("Play");
            pc.ReachForest();
            pc.PickApples(1);
            Assert.Equal(3, Apples);
            FromStatusMenu(pc, "Log out");
            pc.Push("Yes");
            pc.Reach(AccountScenes.Login);
            Assert.False(pc.HasGameOf("mia") || pc.HasGameOf("noah"));
        }

        using var next = InGreenhouse();
        Import(next, "Mia");
        Finish(next);
        next.EnterForest(next.Profiles.Single());
        Assert.Equal(3, Apples);
    }

    [Fact]
    public void A_child_of_two_classes_is_one_child_and_who_is_here_stays_ticked()
    {
        service.School.Groups["owls"] = new("owls", "The Owls", "OWLS7", ["teacher", "zoe", "mia"]);
        using var pc = InGreenhouse();
        pc.Bring("noah", "Noah");
        Open(pc);
        Assert.Equal([("Mia", false, true), ("Noah", true, false)], Students(pc));
        Assert.False(View(pc).importMultiple.Interactable);

        Tick(pc, "Mia");
        pc.Push("The Owls");
        Assert.Equal([("Mia", true, true), ("Zoë", false, true)], Students(pc));
        Tick(pc, "Zoë");
        pc.Push("Add 2");
        Finish(pc);

        Assert.Equal(["noah", "mia", "zoe"], pc.Profiles.Select(static profile => profile.Id));
        Assert.Equal(["The Bees", "The Owls"], pc.Profiles.Get("mia")!.GetGroups().Select(static group => group.Name));
        Assert.Single(pc.Game.Lines, static line => line.ToString().Contains("Event: Import Profile"));
    }

    [Fact]
    public void Everybody_in_a_class_gets_another_face()
    {
        string[] names = [.. Enumerable.Range(10, 12).Select(static number => $"Ann {number}")];
        foreach (var name in names)
            service.School.People[name] = new(name, Role.Student, name);
        service.School.Groups["bees"] = new("bees", "The Bees", "BEES4", ["teacher", .. names]);
        using var pc = InGreenhouse();

        Import(pc, names);
        Finish(pc);

        Assert.Equal(names.Length, pc.Profiles.Select(static profile => profile.GetAvatar()).Distinct().Count());
    }

    [Fact]
    public void In_single_mode_each_student_has_a_button()
    {
        using var pc = InGreenhouse(static settings => settings["profileImport"]!["importMode"] = "Single");
        Open(pc);

        pc.Act("Noah", "import");
        Finish(pc);

        Assert.Equal("Noah", pc.Listed());
    }

    [Theory]
    [InlineData("cut", Offline)]
    [InlineData("500", Wrong)]
    [InlineData("garbage", Wrong)]
    public void Classes_that_cannot_be_fetched_close_the_view_with_the_reason(string trouble, string message)
    {
        using var pc = InGreenhouse();
        service.Troubles.Add("/api/v2/groups", Trouble.Named(trouble));

        pc.Game.Click("Add students");
        pc.See(message);
        pc.Push("OK");

        Assert.False(View(pc).Visible);
        service.Troubles.Reset();
        Open(pc);
    }

    [Theory]
    [InlineData("cut", Offline, "")]
    [InlineData("500", Wrong, "Noah")]
    public void Only_a_lost_connection_ends_the_import_and_a_student_who_failed_comes_at_the_next_try(string trouble, string message, string arrived)
    {
        using (var other = InGreenhouse())
            other.Bring(avatar: "avatar-plum");
        using var pc = InGreenhouse();
        service.Troubles.Add("/api/v2/profiles/mia", Trouble.Named(trouble));

        Import(pc, "Mia", "Noah");
        pc.See(message);
        pc.Push("OK");
        pc.Game.WaitFor(() => pc.Logged("Event: Import Profile"));
        Assert.Equal(arrived, pc.Listed());

        service.Troubles.Reset();
        Import(pc, "Mia");
        Finish(pc);
        Assert.Equal(("avatar-plum", "The Bees"), (pc.Profiles.Get("mia")!.GetAvatar(), pc.Profiles.Get("mia")!.GetGroups().Single().Name));
    }

    [Fact]
    public void A_class_comes_although_the_server_has_ended_the_sign_in_early()
    {
        using var pc = InGreenhouse();
        service.OAuth.ExpireAccessTokens();

        Import(pc, "Mia");
        Finish(pc);

        Assert.Equal("Mia", pc.Listed());
    }

    [Fact]
    public void A_full_device_says_so()
    {
        using var pc = InGreenhouse(static settings => settings["profileCapacity"] = 1);

        Import(pc, "Mia", "Noah");
        pc.See("There is no room");
        pc.Push("OK");
        Finish(pc);

        Assert.Equal("Mia", pc.Listed());
        Assert.Throws<InvalidOperationException>(() => pc.Game.Click("Add students"));
    }

    [Fact]
    public void Escape_ends_a_fetch_quietly_and_stays_in_the_greenhouse()
    {
        using var pc = InGreenhouse();
        service.Troubles.Add("/api/v2/groups", Trouble.Silence);
        pc.Push("Add students");
        Assert.True(View(pc).waiting.Visible);

        pc.Press(Key.Escape);
        pc.Game.WaitFor(() => pc.Logged("The import operation was cancelled"));
        pc.Game.Run(2);

        Assert.Equal((AccountScenes.ProfileManagement, null), (pc.Scene, pc.Game.World.Modals.Top));
    }

    [Fact]
    public void Students_who_were_entered_in_the_browser_are_there_on_the_return()
    {
        var bees = service.School.Groups["bees"];
        using var pc = InGreenhouse();
        service.School.Groups["bees"] = bees with { Members = ["teacher"] };
        pc.Game.Click("Add students");
        pc.See("There are no students");

        pc.Push("Link");
        Assert.Equal($"{service.Address}/classes", pc.Game.OpenedPages[^1]);
        service.School.Groups["bees"] = bees;
        pc.LookAway(30);

        pc.See("Noah");
        Assert.False(pc.Shows("There are no students"));
    }

    [Fact]
    public void No_list_is_called_empty_before_it_has_come()
    {
        using var pc = InGreenhouse();
        Open(pc);
        pc.Press(Key.Escape);
        service.Troubles.Add("/api/v2/groups", Trouble.Silence);

        pc.Push("Add students");

        Assert.True(View(pc).waiting.Visible);
        Assert.False(pc.Shows("There are no students"));
    }

    [Fact]
    public void Deleting_anyway_takes_the_game_off_the_device()
    {
        using var pc = InGreenhouse();
        pc.EnterForest(pc.Bring());
        pc.Finish(pc.Sessions.GetCurrent()!.Quit());
        pc.Open(AccountScenes.ProfileManagement);
        service.Unplug();

        pc.Act("Mia", "delete");
        pc.Push("Yes");
        pc.See("Delete anyway");
        Assert.True(pc.HasGameOf("mia"));
        pc.Push("Delete anyway");

        Assert.False(pc.HasGameOf("mia"));
    }

    [Theory]
    [InlineData(1, "The Bees")]
    [InlineData(2, "The Bees|The Owls")]
    [InlineData(3, "The Bees|+2")]
    public void The_name_of_a_child_and_its_classes_can_be_read_however_many_they_are(int classes, string tags)
    {
        service.School.People["mia"] = new("mia", Role.Student, "Maximiliane-Charlotte Wagner");
        service.School.FoundClass("teacher");
        foreach (var (id, group) in service.School.Groups.OrderBy(static entry => entry.Key == "foxes").ThenBy(static entry => entry.Key).Take(classes).ToList())
            service.School.Groups[id] = group with { Members = ["teacher", "mia"] };
        using var pc = new SchoolComputer(service).WithTeacher();
        pc.Game.World.Screen.Resize(960, 720);
        pc.Bring();
        pc.GoToGreenhouse();

        Assert.Equal(tags, string.Join('|', pc.Game.World.Scenes.FindAll<GroupView>().Select(static tag => tag.Owner.GetBelow<Label>()!.Text)));
        Assert.Empty(pc.Game.Misfits());
    }

    [Theory]
    [InlineData("en-US")]
    [InlineData("de-DE")]
    [InlineData("fi-FI")]
    public void Big_classes_with_long_names_fit_a_narrow_window(string language)
    {
        foreach (var i in Enumerable.Range(0, 30))
            service.School.People[$"s{i}"] = new($"s{i}", Role.Student, $"Maximiliane-Charlotte Wagner {i}");
        foreach (var i in Enumerable.Range(0, 8))
            service.School.Groups[$"a{i}"] = new($"a{i}", $"Afternoon {i}", $"AFTE{i}", ["teacher", .. Enumerable.Range(0, 30).Select(static number => $"s{number}")]);
        using var pc = InGreenhouse();
        pc.Game.World.Screen.Resize(960, 720);
        Open(pc);
        pc.Speak(language);
        pc.Game.Run(0.5);

        Assert.Empty(pc.Game.Misfits());
    }

    SchoolComputer InGreenhouse(Action<JToken>? change = null) => new SchoolComputer(service, change).WithTeacher(inGreenhouse: true);

    static ProfileImportView View(SchoolComputer pc) => pc.Game.World.Scenes.Find<ProfileImportView>()!;

    static IEnumerable<(string, bool, bool)> Students(SchoolComputer pc) => View(pc).ProfileItems.Select(static row => (row.Profile.name, row.Selected, row.Interactable));

    static void Open(SchoolComputer pc)
    {
        pc.Push("Add students");
        pc.Game.WaitFor(() => View(pc).ProfileItems.Any());
        pc.Game.Run(0.5);
    }

    static void Import(SchoolComputer pc, params string[] names)
    {
        Open(pc);
        foreach (var name in names)
            Tick(pc, name);
        pc.Push($"Add {names.Length}");
    }

    static void Tick(SchoolComputer pc, string name) => pc.Game.Click(View(pc).ProfileItems.Single(row => row.Profile.name == name).selection!);

    static void Finish(SchoolComputer pc)
    {
        pc.Game.WaitFor(() => !pc.Resolve<SpinnerView>().Visible);
        pc.Game.Run(1);
    }

    static void FromStatusMenu(SchoolComputer pc, string entry)
    {
        pc.Game.Click(pc.Game.World.Scenes.FindObject("Status Button")!.GetBelow<Button>()!);
        pc.Game.Run(0.5);
        Assert.Contains("Mia", pc.Game.Texts()); // whose game it is
        pc.Push(entry);
    }
}
