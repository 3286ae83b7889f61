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

        room.Press("Delete", "9", "0", "0", "0", "0");
        Assert.True(Mode.Active);
        room.Restart();
        Assert.True(Mode.Active);

        room.Press("Teacher Mode");
        Assert.False(Mode.Active);
        Assert.Null(room.Game.World.Modals.Top);
    }

    [Theory]
    [InlineData("1", "")]
    [InlineData("Delete", "12")]
    public void A_wrong_code_shakes_the_slate_at_enter_and_makes_room_for_the_right_one(string clicked, string typed)
    {
        room.Press("Teacher Mode");
        var slate = room.Game.World.Scenes.FindObject("Slate")!;
        var place = slate.Position;

        room.Game.Click(clicked);
        room.Game.Type(typed);
        room.Game.Strike(Key.Enter);
        room.Game.Run(0.1);
        Assert.NotEqual(place, slate.Position);
        room.Code("11");

        Assert.True(Mode.Active);
    }

    [Fact]
    public void A_full_slate_shakes_and_takes_no_digit_until_all_are_deleted()
    {
        room.Press("Teacher Mode");
        room.Game.Type("12345");
        var place = room.Game.World.Scenes.FindObject("Slate")!.Position;
        room.Game.Type("11");
        room.Game.Run(0.1);
        Assert.NotEqual(place, room.Game.World.Scenes.FindObject("Slate")!.Position);
        Assert.Equal((12345, false), (room.Resolve<TeacherCodeView>().Code, Mode.Active));

        room.Press("Delete");
        room.Code("63333");

        Assert.Equal((true, ": 4"), (Mode.Active, Mode.GetHumanizedCodeIndex()));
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
