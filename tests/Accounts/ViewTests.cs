using Quillfen.Accessibility;
using Quillfen.AccountServices.Accessibility;
using Quillfen.AccountServices.Localization;
using Quillfen.AccountServices.Utilities;
using static Quillfen.Engine.Layouts;
using static Quillfen.Tallyvale.Widgets;

namespace Quillfen.Tallyvale.Tests;

public sealed class ViewTests : IDisposable
{
    readonly Classroom room = new();

    public ViewTests()
    {
        Game.World.Scenes.Define(new("Empty", static _ => [new("Camera", z: -20) { new Camera() }]));
        room.Open("Empty");
    }

    HeadlessGame Game => room.Game;

    public void Dispose() => room.Dispose();

    [Fact]
    public void Ticks_outlast_a_change_of_tab_and_a_child_of_two_classes_stands_in_both()
    {
        var settings = new ProfileListView.Settings { template = TickedRow };
        var (list, tabs) = (ProfileListView.Build(settings, "Quillfen.Profiles.Import.EmptyMessage"), Row());
        var lists = new ProfileMultiList(new() { listSettings = settings }, list, tabs);
        Show(Tabbed(tabs, list.Owner).With(lists));
        Assert.Contains("There are no students in your classes yet.", Game.Texts());

        lists.Populate([Child("Zoe", "bees"), Child("Adam", "bees", "owls"), Child("Ida", "owls")]);
        Game.Run(0.5);
        Assert.Equal("Adam Zoe", room.Listed());
        Assert.DoesNotContain("There are no students in your classes yet.", Game.Texts());
        Game.Click(Game.Find<Toggle>("Adam"));
        Game.Click("owls");

        Assert.Equal("Adam Ida", room.Listed());
        Assert.Equal([true, false], room.Rows().Select(static row => row.Selected));

        lists.Populate([Child("Ida", "owls")]);
        Assert.Equal(("owls", 1), (lists.CurrentTab, tabs.Children.Count));
        Assert.Throws<ArgumentException>(() => list.CreateProfileItem(Child("Ida")));
        Assert.Equal("Ida", room.Listed());

        static ProfileViewData Child(string name, params string[] classes) =>
            new() { id = name, name = name, interactable = true, groups = [.. classes.Select(static name => new ProfileViewData.Group(name, name, ""))] };

        static ProfileListItemView TickedRow()
        {
            var (group, tick, name) = (new ControlGroup(), new Toggle(), new Label());
            return TickRow(tick, Text(name)).With(group, new ProfileListItemView(group) { selection = tick, profileName = name }).Get<ProfileListItemView>()!;
        }
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void Of_two_conditions_both_count_unless_one_is_said_to_be_enough(bool needsAll, bool isShown)
    {
        var thing = Stack().With(
            new RuntimePlatformModeComponent { shouldFulfillAllConditions = needsAll },
            new UserTypeModeComponent(room.Resolve<IUserTypeManager>()) { enableMask = [UserType.Student], shouldFulfillAllConditions = needsAll });
        var forAccounts = Stack().OnlyWithAccount(Game.World.Scope);

        Show(thing, forAccounts);

        Assert.Equal((isShown, false), (thing.Active, forAccounts.Active));
    }

    [Fact]
    public void Switching_the_keyboard_off_silences_the_reader_too()
    {
        var manager = room.Resolve<AccessibilityManager>();
        manager.SetEnable(true);
        var menu = AccessibilitySettingMenuView.Build(Game.World.Scope);
        Game.Add(menu.Owner);
        menu.SetVisible(true);
        Game.Run(0.5);
        Assert.Empty(Game.Misfits());
        Assert.False(room.Logged("Toggle Accessibility"));

        Game.Click(menu.Owner.GetBelow<Toggle>()!);

        Assert.Equal((false, false), (manager.IsEnabled, manager.IsReaderEnabled));
        Assert.Collection(Game.Lines.Where(static line => line.Text.Contains("Toggle Accessibility")),
            static first => Assert.Contains("Navigation", first.Text),
            static second => Assert.Contains("Reader", second.Text));
    }

    [Theory]
    [InlineData(0.05, 1)]
    [InlineData(0.25, 0)]
    public void Only_ten_quick_taps_write_the_trial_failures(double pause, int times)
    {
        var (thrower, area) = (new ExceptionThrower(), new Button());
        Show(Stack().With(area, thrower, new ExceptionThrowerController(thrower, area)));

        for (var tap = 0; tap < 15; tap++)
        {
            area.Tap();
            Game.Run(pause);
        }

        Assert.Equal(2 * times, Game.Lines.Count(static line => line.Text.Contains("Test throw")));
    }

    [Fact]
    public void A_missing_text_is_nothing_but_never_an_empty_dialog()
    {
        Assert.Null(LegacyLocalizationManager.Get("No.Such.Key"));
        Assert.Equal("No.Such.Key", LegacyLocalizationManager.Get("No.Such.Key", 1));
        Assert.Equal("Welcome back, {0}<b>!", LegacyLocalizationManager.Get("Quillfen.WelcomeBackMenu.WelcomeBackMessage", "{0}<b>"));
    }

    void Show(params SceneObject[] things)
    {
        Game.Add(FullScreen(things));
        Game.Run(0.5);
    }
}
