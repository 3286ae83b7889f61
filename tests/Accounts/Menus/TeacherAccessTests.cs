using Newtonsoft.Json.Linq;
using Vexo.Persistence;

namespace Quillfen.Tallyvale.Tests.Menus;

public sealed class TeacherAccessTests : IDisposable
{
    readonly Classroom room = new(static settings => settings["teacherCodes"] = new JArray(11, 2222, 3333, 63333, 90000));

    TeacherMode Mode => room.Resolve<TeacherMode>();

    public void Dispose() => room.Dispose();

    [Fact]
    public void A_later_code_spends_the_earlier_ones_until_the_last_is_typed()
    {
        Assert.False(room.Resolve<IFullDataStorage>().HasKey(TeacherMode.storageKey));
        Assert.True(Mode.CheckCode(11));
        Assert.True(Mode.CheckCode(3333));
        room.Restart();

        room.Press("Teacher Mode");
        Assert.Contains("Your teacher code: 3", room.Game.Texts());
        Assert.False(Mode.CheckCode(11) || Mode.CheckCode(2222));
        Assert.True(Mode.CheckCode(90000));
        Assert.Contains("Your teacher code", room.Game.Texts());
        Assert.True(Mode.CheckCode(11));
    }

    [Theory]
    [InlineData(7)]
    [InlineData(-1)]
    public void An_index_outside_the_list_counts_as_the_first_and_an_empty_list_accepts_nothing(int index)
    {
        Mode.SetCurrentCode(index);

        Assert.Equal("", Mode.GetHumanizedCodeIndex());
        Assert.True(Mode.CheckCode(11));
        Assert.False(new TeacherMode(room.Resolve<IFullDataStorage>()).TryToActivate(0));
    }

    [Fact]
    public void The_teacher_mode_costs_the_code_but_leaving_it_does_not()
    {
        room.Press("Teacher Mode", "9", "0", "0", "0", "1");
        Assert.False(Mode.Active);

        room.Press("9", "0", "0", "0", "0");
        Assert.True(Mode.Active);
        room.Restart();
        Assert.True(Mode.Active);

        room.Press("Teacher Mode");
        Assert.False(Mode.Active);
        Assert.Null(room.Game.World.Modals.Top);
    }

    [Theory]
    [InlineData("1", "", true)]
    [InlineData("Delete", "1", true)]
    [InlineData("1 2", "", false)]
    public void A_wrong_code_shakes_the_slate_and_makes_room_for_the_right_one(string clicked, string typed, bool entered)
    {
        room.Press("Teacher Mode");
        var slate = room.Game.World.Scenes.FindObject("Slate")!;
        var place = slate.Position;

        foreach (var key in clicked.Split(' '))
            room.Game.Click(key);
        room.Game.Type(typed);
        if (entered)
            room.Game.Strike(Key.Enter);
        room.Game.Run(0.1);
        Assert.NotEqual(place, slate.Position);
        room.Code("11");

        Assert.True(Mode.Active);
    }

    [Theory]
    [InlineData("2221 2222")]
    [InlineData("33933 3333")]
    [InlineData("900 3333")]
    [InlineData("3334 9 90000")]
    [InlineData("003333")]
    [InlineData("000003333")]
    public void After_any_slip_the_right_code_opens_at_the_first_try(string typed)
    {
        Assert.True(Mode.CheckCode(2222));
        room.Press("Teacher Mode");

        foreach (var digits in typed.Split(' '))
        {
            Assert.False(Mode.Active);
            room.Code(digits);
        }

        Assert.True(Mode.Active);
    }

    [Fact]
    public void A_code_that_ends_in_another_can_be_typed()
    {
        room.Press("Teacher Mode");

        room.Code("63333");

        Assert.Equal((true, ": 4"), (Mode.Active, Mode.GetHumanizedCodeIndex()));
    }

    /// <param name="used">The code that was typed last: those before it are spent.</param>
    [Theory]
    [InlineData(11, "1", true)]
    [InlineData(11, "12", false)]
    [InlineData(11, "90", true)]
    [InlineData(2222, "11", true)]
    [InlineData(2222, "999", true)]
    [InlineData(2222, "2221", false)]
    [InlineData(2222, "9000", true)]
    [InlineData(2222, "90001", false)]
    [InlineData(3333, "2222", false)]
    public void Wrong_digits_stand_only_until_they_are_as_many_as_the_shortest_accepted_code_has(int used, string typed, bool stand)
    {
        Assert.True(Mode.CheckCode(used));
        room.Press("Teacher Mode");

        room.Code(typed);

        Assert.Equal(stand ? typed : "0", $"{room.Resolve<TeacherCodeView>().Code}");
        Assert.True(room.Shows("Your teacher code"));
    }

    [Fact]
    public void The_profiles_open_only_for_the_code_which_leaves_the_teacher_mode_off()
    {
        room.Press("Profiles");
        room.Code("1");
        room.Escape();
        room.Press("Profiles");
        room.Code("1");
        Assert.Equal(AccountScenes.MainMenu, room.Scene);

        room.Code("1");
        room.WaitFor(AccountScenes.ProfileManagement);

        Assert.False(Mode.Active);
        Assert.False(room.Game.World.Application.IsQuitting);
    }

    [Fact]
    public void A_second_request_takes_the_keypad_over_and_a_cancelled_one_puts_it_away()
    {
        var access = room.Resolve<TeacherModeViewController>();
        using var leaving = new CancellationTokenSource();
        var (first, second) = (access.IsGranted(CancellationToken.None), access.IsGranted(leaving.Token));
        room.Game.Run(0.5);
        Assert.True(first.IsCompleted && !second.IsCompleted && room.Shows("Your teacher code"));

        leaving.Cancel();
        room.Game.Run(0.5);

        Assert.True(second.IsCompleted && !room.Shows("Your teacher code"));
    }

    [Fact]
    public void After_a_failed_load_the_screen_is_uncovered_and_the_button_works_again()
    {
        var button = new Button();
        room.Game.Add(new("Door") { button, new TeacherModeSceneLoader(room.Resolve<TeacherModeViewController>(), room.Resolve<Transitions.ITransitioner>(), "Nowhere", button) });
        Mode.ForceActivation();
        room.Game.Step();

        for (var attempt = 0; attempt < 2; attempt++)
        {
            room.Game.ExpectFault("Nowhere");
            button.Click();
            room.Game.RunUntil(() => room.IsCovered);
            room.WaitFor(AccountScenes.MainMenu);
            room.Game.Step(2);
        }
    }
}
