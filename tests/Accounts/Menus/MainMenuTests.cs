using System.Xml.Linq;
using Quillfen.Accessibility;

namespace Quillfen.Tallyvale.Tests.Menus;

public sealed class MainMenuTests : IDisposable
{
    readonly Classroom room = new();

    public void Dispose() => room.Dispose();

    bool Hints => room.Game.World.Scenes.Find<MainMenuController>()!.tutorArrow.Active;

    [Fact]
    public void An_empty_menu_points_to_the_profiles_and_a_full_one_starts_the_chosen_child()
    {
        Assert.True(Hints);
        Assert.False(room.Game.World.Scenes.Find<ProfileSelectorView>()!.Visible);

        TwoChildren();
        Assert.False(Hints);
        room.Press("Next", "Play");
        room.WaitFor(SceneNames.MainMenu);

        Assert.Equal("Bo", room.Sessions.GetCurrent()!.Profile.Nickname);
    }

    [Fact]
    public void A_child_may_tap_its_own_face_to_play()
    {
        TwoChildren();

        room.Game.Tap(room.Game.World.Scenes.Find<ProfileAvatarView>()!.Owner);
        room.WaitFor(SceneNames.MainMenu);

        Assert.Equal("Ann", room.Sessions.GetCurrent()!.Profile.Nickname);
    }

    [Fact]
    public void The_play_button_starts_one_game_at_a_time_and_works_again_after_a_failure()
    {
        var sessions = new FailingSessions(room.Profiles);
        room.Add("Ann");
        room.Game.World.Scenes.Load(AccountScenes.MainMenu, new() { InstallAfter = builder => builder.RegisterInstance<IProfileSessionManager>(sessions) });
        room.Game.Run(0.6);

        room.Press("Play", "Play");
        Assert.Single(sessions.Starts);
        room.Game.ExpectFault("No way in");
        sessions.Starts[0].SetException(new SceneLoadException("No way in"));
        room.Game.Step(3);
        room.Press("Play");

        Assert.Equal(2, sessions.Starts.Count);
    }

    [Fact]
    public void Keyboard_and_screen_reader_are_enough_to_choose_a_child_and_play()
    {
        TwoChildren();
        room.Resolve<AccessibilityManager>().SetEnable(true);
        room.Game.Step();

        TabTo("Teacher mode");
        TabTo("Next");
        room.Game.Strike(Key.Enter);
        Assert.Equal("Bo", room.Spoken[^1]);
        TabTo("Play");
        Assert.Equal(["Ann", "Bo", "Next", "Play", "Previous", "Profiles", "Settings", "Teacher mode", "Thanks and licenses"], room.Spoken.Distinct().Order());
        room.Game.Strike(Key.Enter);

        room.WaitFor(SceneNames.MainMenu);

        void TabTo(string words)
        {
            for (var step = 0; step < 12 && room.Spoken.LastOrDefault() != words; step++)
                room.Game.Strike(Key.Tab);
            Assert.Equal(words, room.Spoken[^1]);
        }
    }

    [Theory]
    [InlineData("book")]
    [InlineData("gear")]
    [InlineData("gear", "Language")]
    [InlineData("gear", "Accessibility")]
    [InlineData("Profiles")]
    public void Escape_closes_what_is_open_before_it_asks_whether_to_quit(params string[] way)
    {
        room.Press(way);
        for (var i = 0; i < way.Length && room.Game.World.Modals.Top != null; i++)
            room.Escape();
        Assert.Null(room.Game.World.Modals.Top);

        room.Escape();
        room.Press("No");
        room.Escape();
        Assert.False(room.Game.World.Application.IsQuitting);
        room.Game.Click("Yes");

        Assert.True(room.Game.World.Application.IsQuitting);
    }

    [Theory]
    [InlineData("de-DE")]
    [InlineData("fi-FI")]
    [InlineData("ja-JP")]
    public void Every_window_fits_a_narrow_screen(string language)
    {
        TwoChildren();
        room.Game.World.Screen.Resize(960, 720);
        room.Speak(language);
        room.Game.Run(0.5);

        foreach (var button in (string[])["book", "gear", "Profiles"])
        {
            room.Press(button);
            Assert.Empty(room.Game.Misfits());
            room.Escape();
        }
    }

    [Fact]
    public void The_legal_pages_name_every_library_that_is_shipped_and_all_credits()
    {
        var legal = room.Resolve<Resources>().Table<LegalInformation>(LegalInformation.TablePath);
        var text = legal.GetLegalInfoContent("");
        var shipped = Directory.GetDirectories(Path.Combine(ContentFolder.Find(), "..", "src")).SelectMany(static project => Directory.GetFiles(project, "*.csproj"))
            .SelectMany(static project => XDocument.Load(project).Descendants("PackageReference")).Select(static package => package.Attribute("Include")!.Value.Split('.')[0]);
        var credits = room.Resolve<Resources>().Text("credits")!.Trim().Split('\n').Select(static line => line.Split(':')[0]);

        Assert.All(shipped.Concat(credits), name => Assert.Contains(name, text));
        Assert.All(legal.thirdPartyComponents, component => Assert.True(room.Resolve<Resources>().HasText(component.licenseText)));
    }

    [Theory]
    [InlineData(10, null)]
    [InlineData(3001, "3 / 3")]
    public void A_legal_text_is_shown_whatever_its_length_and_only_for_its_platform(int length, string? lastPage)
    {
        var viewer = new LegalInfoViewer(new([new("Elsewhere", "", "licences/mit", [Platform.IPhone])]));
        room.Game.Add(viewer.Build());
        viewer.Header = new('x', length - "\n\n\n".Length);
        viewer.SetVisible(true);
        room.Game.Run(0.5);
        Assert.True(room.Shows("xxxxxxx") && !room.Shows("Elsewhere"));

        if (lastPage != null)
            room.Press("Previous", "Next", "Next", "Next");

        Assert.Equal(lastPage, room.Game.Texts().Find(static text => text.Contains(" / ")));
    }

    void TwoChildren()
    {
        room.Add("Ann");
        room.Add("Bo");
        room.Profiles.Current = room.Profiles.First();
        room.Open(AccountScenes.MainMenu);
    }

    sealed class FailingSessions(IProfileManager profiles) : ProfileSessionManager(profiles)
    {
        public List<TaskCompletionSource<IProfilePlaySession?>> Starts { get; } = [];

        protected override IProfileSession CreateProfileContext(IProfile profile) => new Session(this, profile);

        sealed class Session(FailingSessions sessions, IProfile profile) : ProfileSession(profile)
        {
            public override Task<IProfilePlaySession?> Start()
            {
                sessions.Starts.Add(new());
                return sessions.Starts[^1].Task;
            }

            public override Task<IProfilePlaySession?> Reload() => Start();
            public override Task<IProfilePlaySession?> Quit() => TearDown();
        }
    }
}
