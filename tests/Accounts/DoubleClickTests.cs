using Quillfen.Tallyvale.Tests.Service;

namespace Quillfen.Tallyvale.Tests;

/// <summary>Many grown-ups click everything twice.</summary>
public sealed class DoubleClickTests
{
    [Theory]
    [InlineData(AccountScenes.MainMenu, "gear", "Settings")]
    [InlineData(AccountScenes.MainMenu, "gear|Language", "Deutsch")]
    [InlineData(AccountScenes.ProfileManagement, "delete", "Yes")]
    public void What_a_click_has_opened_is_still_there_after_a_second_one(string scene, string way, string shown)
    {
        using var room = new Classroom();
        room.Add("Ann");
        room.Open(scene);

        var clicks = way.Split('|');
        foreach (var click in clicks[..^1])
            room.Press(click);
        ClickTwice(room, clicks[^1]);

        Assert.Contains(shown, room.Game.Texts());
        Assert.Single(room.Profiles);
    }

    [Fact]
    public void A_teacher_who_clicks_the_carriage_twice_is_signed_in()
    {
        var service = TestService.Fresh();
        using var pc = new SchoolComputer(service);
        pc.See("I am a teacher");

        ClickTwice(pc, "I am a teacher");
        pc.Game.WaitFor(() => pc.Game.OpenedPages.Count > 0);
        pc.Game.Await(OAuthServer.Pick(pc.Game.OpenedPages[^1], "teacher"));

        pc.Reach(AccountScenes.MainMenu);
    }

    /// <summary>On its words, if it has any.</summary>
    static void ClickTwice(Classroom room, string textOrName)
    {
        var control = room.Game.Find<Control>(textOrName).Owner;
        var place = (control.GetBelow<TextMesh>()?.Owner ?? control).Position;
        room.Game.Tap(place);
        room.Game.Run(0.2);
        room.Game.Tap(place);
        room.Game.Run(1);
    }
}
