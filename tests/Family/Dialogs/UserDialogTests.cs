using UserDialogSystem;
using Zumlo.Family.Synchronization;

namespace Quillfen.Tallyvale.Tests;

public sealed class UserDialogTests : IDisposable
{
    readonly Household home = new(scene: Household.EmptyScene);
    readonly UserDialogManager dialogs;
    readonly List<bool> answers = [];

    public UserDialogTests()
    {
        dialogs = home.Manager.UserDialogManager;
        Game.Step();
    }

    HeadlessGame Game => home.Game;
    int Shown => Game.World.Scenes.FindAll<UserChoiceDialog>().Count;

    public void Dispose() => home.Dispose();

    [Theory]
    [InlineData("alert", "Yes", true)]
    [InlineData("alert", "escape", true)]
    [InlineData("alert", "beside", null)]
    [InlineData("closable", "Close", false)]
    [InlineData("closable", "beside", false)]
    [InlineData("closable", "escape", true)]
    [InlineData("choice", "Yes", true)]
    [InlineData("choice", "No", false)]
    [InlineData("choice", "escape", false)]
    [InlineData("choice", "beside", null)]
    public void A_dialog_answers_once_and_goes(string kind, string action, bool? expected)
    {
        Show(kind switch
        {
            "alert" => dialogs.RequestAlert("Well?", "Yes"),
            "closable" => dialogs.RequestCancellableAlert("Well?", "Yes"),
            _ => dialogs.RequestChoice("Title", "Well?", "Yes", "No"),
        });
        Assert.Equal(kind == "choice" ? ["Title", "Well?", "No", "Yes"] : ["Well?", "Yes"], Game.Texts());
        Assert.Empty(Game.Misfits());

        if (action == "escape")
            Game.Strike(Key.Escape);
        else if (action == "beside")
            Game.Tap(new Vector3(-6, 4, 0));
        else
            Game.Click(action);
        if (expected != null)
            Game.Strike(Key.Escape); // while it fades
        Game.Run(0.6);

        Assert.Equal(expected is { } answer ? [answer] : [], answers);
        Assert.Equal(expected == null ? (1, 1) : (0, 0), (Shown, dialogs.RequestCount));
    }

    [Fact]
    public void A_dialog_is_drawn_as_its_language_does_whatever_the_game_speaks()
    {
        LocalizationSettings.Instance.SelectedLocale = "ja";

        Show(dialogs.RequestChoice("Title", "Well?", "Yes", "No"));

        Assert.Equal([Fonts.Japanese], Game.World.Scenes.Find<UserChoiceDialog>()!.Owner.GetAllBelow<Label>().Select(static label => label.Font).Distinct());
    }

    [Fact]
    public void Every_subscription_has_a_dialog_of_its_own_which_can_be_taken_back()
    {
        var question = dialogs.RequestChoice("Title", "Well?", "Yes", null, progress: true);
        var first = Show(question);
        Show(question);
        Show(question);
        Assert.Equal((3, 3), (Shown, dialogs.RequestCount));
        Assert.True(Game.World.Scenes.Find<UserChoiceDialog>()!.Owner.Child("Panel/Progress").Active);

        first.Dispose();
        Game.Run(0.6);
        Assert.Equal((2, 2), (Shown, dialogs.RequestCount));

        dialogs.DestroyAllRequests();
        Game.Run(0.6);
        Assert.Equal((0, 0), (Shown, dialogs.RequestCount));
        Assert.Empty(answers);
    }

    [Fact]
    public void A_request_that_cannot_be_shown_fails_and_leaves_nothing_in_the_way()
    {
        Assert.Equal("Impossible to create a user dialog request for type Int32", Failure(dialogs.Request<int>()).Message);
        Assert.IsType<KeyNotFoundException>(Failure(dialogs.Request<bool>(new() { ["message"] = "No button" })));
        Assert.IsType<InvalidCastException>(Failure(dialogs.Request<bool>(new() { ["message"] = 7, ["ok"] = "Yes" })));
        Assert.Throws<ArgumentException>(() => dialogs.AddProvider(new UserChoiceDialogProvider()));

        Game.Add(new("Mistaken") { new MistakenProvider() });
        Game.Step();
        Assert.Contains(UserChoiceDialog.Template, Failure(dialogs.Request<int>()).Message);

        Game.Run(0.6);
        Assert.Equal((0, 0), (Shown, dialogs.RequestCount));
        Assert.Null(Game.World.Modals.Top);
    }

    [Fact]
    public void The_alert_of_an_outdated_game_ends_it()
    {
        ZumloFamilySynchronizerDefaults.DisplayOutdatedClientDialog();
        home.WaitForText("install the new version");
        Assert.False(Game.World.Application.IsQuitting);

        Game.Click("OK");

        Assert.True(Game.World.Application.IsQuitting);
    }

    [Fact]
    public void The_browser_dialog_is_closed_only_by_its_button()
    {
        var closed = new List<BrowserDialogResult>();
        dialogs.RequestBrowserDialog("https://family.example").Subscribe(closed.Add);
        Game.Run(0.3);
        Game.Strike(Key.Escape);
        Assert.Empty(closed);

        Game.Click("Close");

        Assert.Equal([BrowserDialogResult.ClosedByUser], closed);
        Assert.True(home.Logged("Browser Dialog Shown") && home.Logged("Browser Dialog Closed"));
    }

    IDisposable Show(IObservable<bool> request)
    {
        var subscription = request.Subscribe(answers.Add);
        Game.Run(0.3);
        return subscription;
    }

    static Exception Failure<T>(IObservable<T> request) => Assert.ThrowsAny<Exception>(() => request.Subscribe(static _ => { }));

    sealed class MistakenProvider() : UserDialogProvider<int>(UserChoiceDialog.Template);
}
