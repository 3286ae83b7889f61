using Vexo.Backend;
using Zumlo.Synchronization;

namespace Quillfen.Tallyvale.Tests;

public sealed class ManagementTests : IDisposable, IFactory<IProfile, ISynchronizer<IProfile>>
{
    readonly Classroom room;

    /// <summary>Why synchronisations fail; without one they succeed.</summary>
    Exception? trouble;

    public ManagementTests() => room = new(
        static settings => settings["profileCapacity"] = 4,
        builder => builder.RegisterInstance<IFactory<IProfile, ISynchronizer<IProfile>>>(this).ExternallyOwned());

    HeadlessGame Game => room.Game;

    public void Dispose() => room.Dispose();

    public ISynchronizer<IProfile> Create(IProfile argument) => new Synchronizer(argument, this);

    [Fact]
    public void Profiles_stand_by_class_and_name_and_only_students_have_a_cloud()
    {
        Student("Zoe", "B");
        Student("Adam", "C", "B");
        Student("Max");
        room.Add("Ann");
        Open();

        Assert.Equal("Max Adam Zoe Ann", room.Listed());
        Assert.False(room.Row("Ann").GetAction("synchronize")!.Owner.Active);
        Assert.Null(Cloud("Ann"));
        Assert.Equal(SynchronizationState.None, Cloud("Zoe"));

        room.Act("Zoe", "synchronize");
        trouble = new InvalidOperationException();
        room.Act("Max", "synchronize");

        Assert.Equal((SynchronizationState.Synchronized, SynchronizationState.Faulted), (Cloud("Zoe"), Cloud("Max")));
        Assert.True(room.Logged("Problem while synchronizing a profile from menu: "));
        Assert.True(room.Row("Max").GetAction("synchronize")!.Enabled);

        SynchronizationState? Cloud(string name) => room.Row(name).Owner.GetBelow<SynchronizationStatusView>()?.State;
    }

    [Fact]
    public void Local_profiles_stand_by_name_in_whichever_language_they_were_made()
    {
        room.Speak("de-DE");
        Game.Run(0.5);
        room.Add("Zoe");
        room.Speak("en-US");
        Game.Run(0.5);
        room.Add("Adam");

        Open();

        Assert.Equal("Adam Zoe", room.Listed());
    }

    [Theory]
    [InlineData("  Ann   Marie ", "Ann Marie")]
    [InlineData("   ", null)]
    [InlineData("", null)]
    public void A_name_is_tidied_and_a_blank_one_makes_no_profile(string typed, string? name)
    {
        Open();

        room.Create(typed);

        Assert.Equal(name, room.Profiles.SingleOrDefault()?.Nickname);
    }

    [Fact]
    public void Choosing_a_face_in_the_middle_of_a_name_loses_no_letter()
    {
        Open();
        room.Press("New profile");

        Game.Type("An");
        room.Press("Next");
        Game.Type("na");
        room.Press(Key.Enter);

        Assert.Equal("Anna", room.Listed());
    }

    [Fact]
    public void A_new_profile_is_local_speaks_the_language_of_the_screen_and_is_on_the_disk_at_once()
    {
        Open();
        room.Speak("de-DE");

        room.Press("Neues Profil");
        Game.Type("Ann");
        room.Press(Key.Enter);

        var ann = Assert.Single(room.Profiles);
        Assert.Equal((36, "de-DE", false), (ann.Id.Length, ann.GetCultureName(), ann.IsOnline()));
        Assert.NotNull(room.Resolve<ProfileAvatarBundle>().GetAvatar(ann.GetAvatar()));
        Assert.Contains(ann.Id, File.ReadAllText(Path.Combine(room.Folder, "data", "app.json")));
    }

    [Fact]
    public void Escape_closes_a_panel_for_good_and_leaves_the_screen_only_when_nothing_is_open()
    {
        room.Add("Ann");
        room.Add("Bo");
        Open();

        room.Press("New profile");
        Game.Type("Nobody");
        room.Press(Key.Escape);
        room.Press(Key.Enter);
        room.Act("Ann", "edit");
        room.Press(Key.Escape);
        room.Act("Ann", "delete");
        room.Press(Key.Escape);
        room.Create("Cy");
        room.Rename("Bo", "Bob");

        Assert.Equal(["Ann", "Bob", "Cy"], room.Profiles.Select(static profile => profile.Nickname));
        Assert.Equal("Ann Bob Cy", room.Listed());
        Assert.True(room.Logged("Edit cancelled"));
        Assert.True(room.Row("Ann").GetAction("edit")!.Enabled);

        room.Press(Key.Escape);
        room.WaitFor(AccountScenes.MainMenu);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Asking_twice_for_the_way_back_loads_the_menu_once(bool byKey)
    {
        Open();
        var loads = 0;
        using var counting = Game.World.Scenes.Loaded.Subscribe(_ => loads++);

        for (var i = 0; i < 2; i++)
            if (byKey)
                Game.Strike(Key.Escape);
            else
                Game.Click("Back");
        room.WaitFor(AccountScenes.MainMenu);

        Assert.Equal(1, loads);
    }

    [Theory]
    [InlineData(true, "There is no internet connection. Please check your connection and try again.")]
    [InlineData(false, "Something went wrong. Please try again in a moment.")]
    public void An_edit_that_cannot_be_synchronised_is_told_and_taken_back(bool isNetwork, string message)
    {
        var zoe = Student("Zoe", "B");
        Open();
        trouble = isNetwork ? new BackendNetworkException("gone") : new InvalidOperationException();

        room.Act("Zoe", "edit");
        Game.Click("Next");
        Game.TypeInto("Field", "Zed");
        room.Press("Done");

        Assert.Contains(message, Game.Texts());
        room.Press("OK");
        Assert.Equal(("Zoe", "avatar-fox", "Zoe"), (zoe.Nickname, zoe.GetAvatar(), room.Listed()));
    }

    /// <param name="name">None that could be typed here.</param>
    [Theory]
    [InlineData("Maximiliana-Alexandra Theodora von Hohenstein")]
    [InlineData("Zoe  B. ")]
    [InlineData("Zoe\r")]
    public void Another_face_leaves_the_name_as_the_school_has_it(string name)
    {
        var student = Student(name, "B");
        Open();

        room.Act(name, "edit");
        Game.Click("Next");
        room.Press("Done");

        Assert.Equal((name, "avatar-frog"), (student.Nickname, student.GetAvatar()));
    }

    [Fact]
    public void An_editor_outside_the_greenhouse_does_the_same()
    {
        var zoe = Student("Zoe", "B");
        Open();
        var editor = new ProfileEditorView(room.Resolve<ProfileAvatarBundle>());
        Game.Add(editor.InDialog("Quillfen.Profiles.Edit.Title").With(new ProfileEditorController(room.Profiles, room.Resolve<IUserDialogManager>(), editor)));

        Edit("Zed");
        Assert.Equal("Zed", zoe.Nickname);
        trouble = new BackendNetworkException("gone");
        Edit("Zora");
        room.Press("OK");

        Assert.Equal("Zed", zoe.Nickname);

        void Edit(string name)
        {
            editor.Profile = room.Rows()[0].Profile with { name = name };
            editor.SetVisible(true);
            Game.Run(0.5);
            room.Press("Done");
        }
    }

    [Theory]
    [InlineData("No", "Ann Zoe")]
    [InlineData("Delete anyway", "Ann")]
    public void A_student_whose_game_is_not_in_the_cloud_goes_only_after_a_second_question(string answer, string left)
    {
        Student("Ann", "B");
        room.Profiles.Current = Student("Zoe", "B");
        Open();
        trouble = new BackendNetworkException("gone");

        room.Delete("Zoe");
        room.Press(answer);
        Game.Run(1);

        Assert.Equal(left, room.Listed());
        Assert.Equal(left[^3..], room.Profiles.Current!.Nickname);
        Assert.Null(Game.World.Modals.Top);
    }

    [Fact]
    public void A_deleted_profile_takes_all_its_files_along_and_makes_room()
    {
        var ids = ((string[])["Ann", "Bo", "Cy", "Di"]).Select(name => room.Add(name).Id).ToList();
        var data = Directory.CreateDirectory(Path.Combine(room.Folder, "data"));
        foreach (var ending in (string[])["", ".copy", ".damaged", ".damaged2", ".new"])
            ids.ForEach(id => File.WriteAllText(Path.Combine(data.FullName, $"profile_{id}.json{ending}"), "{}"));
        Open();
        var create = Game.World.Scenes.FindAll<Button>().First(static button => button.Caption == "New profile");
        Assert.False(create.Interactable);

        room.Act("Bo", "delete");
        Assert.Contains("Remove Bo from this device? All progress will be lost.", Game.Texts());
        room.Press("No");
        room.Delete("Ann");

        Assert.Equal("Bo Cy Di", room.Listed());
        Assert.Equal([0, 5, 5, 5], ids.Select(id => data.GetFiles($"*{id}*").Length));
        Assert.True(create.Interactable);
    }

    [Theory]
    [InlineData("en-US", 1280)]
    [InlineData("de-DE", 960)]
    [InlineData("fi-FI", 960)]
    [InlineData("ja-JP", 960)]
    public void All_fits(string language, int width)
    {
        Game.World.Screen.Resize(width, 720);
        room.Speak(language);
        Open();
        Assert.Empty(Game.Misfits());

        room.Add("Anna-Katharina Mariella von Oberhausen X");
        Open();
        Assert.Empty(Game.Misfits());
        foreach (var action in (string[])["edit", "delete"])
        {
            room.Act(room.Listed(), action);
            Assert.Empty(Game.Misfits());
            room.Press(Key.Escape);
        }
    }

    void Open() => room.Open(AccountScenes.ProfileManagement);

    IProfile Student(string name, params string[] classes)
    {
        var student = room.Add(name);
        student.SetGroups(classes.Select(static name => new Vexo.Backend.UserBackend.GroupInfo { Id = name, Name = name }));
        return student;
    }

    sealed class Synchronizer(IProfile profile, ManagementTests test) : SynchronizerBase<IProfile>(profile, null, new(enabled: false, Colour.White))
    {
        protected override async Task<SynchronizationState> SynchronizeState(SynchronizationState state, CancellationToken cancellationToken)
        {
            await After.Seconds(0.1f, cancellationToken);
            return test.trouble == null ? SynchronizationState.Synchronized : throw new SynchronizationException(state, test.trouble);
        }
    }
}
