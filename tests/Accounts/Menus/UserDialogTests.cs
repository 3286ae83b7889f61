namespace Quillfen.Tallyvale.Tests.Menus;

public sealed class UserDialogTests : IDisposable
{
    readonly Classroom room = new();
    readonly List<string> heard = [];

    IUserDialogManager Dialogs => room.Resolve<IUserDialogManager>();

    public void Dispose() => room.Dispose();

    [Theory]
    [InlineData("Nay", "Aye", "True end")]
    [InlineData("Nay", "Nay", "False end")]
    [InlineData("Nay", "Close", "False end")]
    [InlineData("Nay", "beside", "False end")]
    [InlineData("Nay", "Escape", "False end")]
    [InlineData("", "Escape", "True end")]
    [InlineData(null, "beside", "")]
    public void A_question_is_answered_once_and_then_cleared_away(string? cancel, string deed, string answer)
    {
        Ask(cancel);
        Assert.Equal(cancel == "Nay", room.Shows("Nay"));

        if (deed == "Escape")
            room.Game.Strike(Key.Escape);
        else if (deed == "beside")
            room.Game.Tap(new Vector3(-6, -4, 0));
        else
            room.Game.Click(deed);
        if (answer != "")
            room.Game.Strike(Key.Escape);
        room.Game.Run(0.6);

        Assert.Equal(answer, string.Join(' ', heard));
        Assert.Equal(answer == "" ? 1 : 0, Dialogs.RequestCount);
        Assert.Equal(Dialogs.RequestCount, room.Game.World.Scenes.FindAll<UserChoiceDialog>(includeInactive: true).Count);
        Assert.False(room.Game.World.Application.IsQuitting);
    }

    [Theory]
    [InlineData("ja-JP", Fonts.Japanese)]
    [InlineData("zh-CN", Fonts.Chinese)]
    public void A_question_is_drawn_as_its_language_does_whatever_the_game_speaks(string language, string font)
    {
        room.Speak(language);

        Ask("Nay");

        Assert.All(room.Game.World.Scenes.Find<UserChoiceDialog>()!.Owner.GetAllBelow<Label>(), label => Assert.Equal(font, label.Font));
    }

    [Fact]
    public void A_withdrawn_question_goes_without_an_answer()
    {
        var first = Ask();
        Ask();
        Ask();
        first.Dispose();
        Assert.Equal(2, Dialogs.RequestCount);

        Dialogs.DestroyAllRequests();
        room.Game.Run(0.6);

        Assert.Equal(0, Dialogs.RequestCount);
        Assert.Empty(heard);
        Assert.Empty(room.Game.World.Scenes.FindAll<UserChoiceDialog>(includeInactive: true));
    }

    [Fact]
    public void Each_type_of_answer_has_exactly_one_provider_with_a_fitting_template()
    {
        var other = new UserChoiceDialogProvider(Dialogs, new("Blank", static _ => new("Blank")));
        Dialogs.Request<int>("", "", "", null).Subscribe(static _ => { }, e => heard.Add(e.Message));
        heard.Add(Assert.Throws<ArgumentException>(() => Dialogs.AddProvider(other)).Message);
        room.Game.World.Scenes.Find<UserChoiceDialogProvider>()!.Owner.DestroyNow();
        room.Game.Add(new("Other") { other });
        Ask();

        Assert.Equal(
        [
            "Impossible to create a user dialog request for type Int32",
            "The user dialog request type Boolean has already a provider",
            "The prefab Blank is not of the adequate type UserDialog`1",
        ], heard);
        Assert.Equal(0, Dialogs.RequestCount);
    }

    IDisposable Ask(string? cancel = "Nay")
    {
        var request = Dialogs.RequestChoice("Well?", "Shall we?", "Aye", cancel).Subscribe(answer => heard.Add($"{answer}"), e => heard.Add(e.Message), () => heard.Add("end"));
        room.Game.Run(0.3);
        return request;
    }
}
