using Quillfen.Tallyvale.Tests.Service;
using static Quillfen.Tallyvale.Tests.TeacherSteps;

namespace Quillfen.Tallyvale.Tests;

/// <summary>A student's days at school, through the screens alone.</summary>
public sealed class StudentJourneyTests
{
    const string NoNetwork = "There is no internet connection";

    readonly TestService service = TestService.Fresh();

    [Fact]
    public void A_new_student_joins_a_class_plays_and_finds_face_and_apples_on_another_computer()
    {
        string? face;
        using (var first = new SchoolComputer(service))
        {
            first.Board("zoe");
            first.See("Your class code");
            first.TypeCode("owls1");
            first.See("No class has this code");
            first.Press("Try again");
            first.TypeCode("owls7");

            first.See("Hi Zoë!");
            first.Game.Click("Next");
            face = first.Game.World.Scenes.Find<ProfileEditorView>()!.Profile.avatar!.Name;
            service.Unplug();
            first.Press("That’s me!");
            first.See(NoNetwork);
            service.Troubles.Reset();
            first.Press("OK");
            first.Press("That’s me!");

            Play(first, apples: 2);
            LogOut(first);
            first.See("I am a student");
            Assert.False(first.HasGameOf("zoe"));
            Assert.Equal(service.OAuth.LogoutEndpoint, first.Game.OpenedPages[^1]);
        }

        using var second = new SchoolComputer(service);
        second.Board("zoe");
        Play(second, apples: 0);
        Assert.Equal((2, face), (Apples, second.Profiles.Current!.GetAvatar()));
    }

    [Fact]
    public void A_logout_without_a_network_offers_every_way_out_and_the_next_sign_in_finds_the_apples()
    {
        using var pc = new SchoolComputer(service);
        pc.SignIn("mia");
        pc.Settle();
        service.Unplug();
        Play(pc, apples: 2);

        LogOut(pc);
        pc.See(NoNetwork);
        pc.Press("Try again");
        pc.Press("Log out anyway");
        pc.See("I am a student");
        service.Troubles.Reset();

        AssertNoahHasNoneAndMiaTwo(pc);
    }

    [Fact]
    public void A_returning_student_plays_on_without_a_network_and_the_wrong_user_button_loses_nothing()
    {
        using (var pc = new SchoolComputer(service))
        {
            pc.SignIn("mia");
            pc.Settle();
            service.Unplug();
            pc.Restart();
            pc.See("Welcome back, Mia!");
            pc.Game.Click("Play");
            Play(pc, apples: 2);
            pc.Restart();

            pc.Press("I am not Mia");
            pc.See("I am a student");
            service.Troubles.Reset();
            pc.SignIn("mia");
            pc.Settle();
        }

        using var other = new SchoolComputer(service);
        other.SignIn("mia");
        Play(other, apples: 0);
        Assert.Equal(2, Apples);
    }

    [Fact]
    public void The_next_child_who_taps_while_the_last_ones_game_is_being_sent_does_not_break_that_off()
    {
        using var pc = new SchoolComputer(service);
        pc.SignIn("mia");
        Play(pc, apples: 1);
        pc.Settle();
        var answer = new TaskCompletionSource();
        service.Troubles.Add(Storage.SignedAccess, Trouble.HeldUntil(answer.Task));

        OpenMenu(pc);
        pc.Press("Change player");
        pc.Press("I am not Mia");
        pc.Game.Run(2);
        Trouble.Release(answer);
        pc.See("I am a student");

        Assert.False(pc.HasGameOf("mia"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_was_played_without_a_network_is_sent_after_the_next_start_though_nobody_plays_on(bool isGameOpen)
    {
        using var pc = new SchoolComputer(service);
        pc.SignIn("mia");
        pc.Settle();
        service.Unplug();
        Play(pc, apples: 2);
        pc.Restart();
        pc.See("Welcome back, Mia!");
        if (isGameOpen)
        {
            pc.Game.Click("Play");
            pc.ReachGame();
        }

        pc.Game.World.SetPaused(true);
        pc.Game.Run(10);
        service.Troubles.Reset();
        pc.Game.Run(64);

        Assert.Equal(File.ReadAllBytes(Path.Combine(pc.Folder, DataFolder.Saves, "profile_mia.json")), service.Get<Storage>().Read("mia", StatePath));
    }

    [Fact]
    public void Whom_the_server_throws_out_in_the_middle_of_a_game_finds_the_apples_again()
    {
        using var pc = new SchoolComputer(service);
        pc.SignIn("mia");
        pc.Settle();
        service.Unplug();
        Play(pc, apples: 2);
        service.Troubles.Reset();
        service.Troubles.Add("/v", Trouble.Cut);
        service.Troubles.Add(OAuthServer.TokenPath, Trouble.Named("400"));
        pc.LookAway(seconds: 24 * 60 * 60);
        pc.See("I am a student");
        service.Troubles.Reset();

        AssertNoahHasNoneAndMiaTwo(pc);
    }

    static void AssertNoahHasNoneAndMiaTwo(SchoolComputer pc)
    {
        pc.SignIn("noah");
        Play(pc, apples: 0);
        Assert.Equal(0, Apples);
        LogOut(pc);
        pc.SignIn("mia");
        Play(pc, apples: 0);
        Assert.Equal(2, Apples);
    }

    static void Play(SchoolComputer pc, int apples)
    {
        pc.ReachGame();
        pc.ReachForest();
        pc.PickApples(apples);
    }

    /// <summary>After a long lesson: the sign-in has grown old.</summary>
    static void LogOut(SchoolComputer pc)
    {
        pc.Game.WallClock.Advance(TimeSpan.FromHours(2));
        OpenMenu(pc);
        pc.Press("Log out");
        pc.See("Your teacher code");
        pc.Game.Type("2580");
        pc.Press("Yes");
    }

    static void OpenMenu(SchoolComputer pc) => pc.Game.Click(pc.Game.World.Scenes.FindObject("Status Button")!.GetBelow<Button>()!);
}
