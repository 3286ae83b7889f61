/*
 * Plays through the dialog that asks for a rating, from the request to the answer its subscriber
 * receives. Ask opens it and gathers the answers in a list; Complain takes the unhappy way, writes
 * a letter and sends it. Households with a fake service also show what reaches the relay and what
 * happens when it cannot be reached.
 */
using Autofac;
using Quillfen.Tallyvale.Tests.Service;

namespace Quillfen.Tallyvale.Tests;

public sealed class RatingTests
{
    /// <summary>
    /// Starts empty for each case, because xUnit creates a new instance of the class for each.
    /// </summary>
    readonly List<RateAppDialogResult> answers = [];

    void Ask(Household home)
    {
        var dialogs = home.Manager.UserDialogManager;
        home.Game.Step();
        dialogs.RequestRateApp().Subscribe(answers.Add);
        home.Game.Run(0.4);
    }

    static void Complain(Household home, string letter)
    {
        home.Game.Click("Not so much");
        home.Game.Run(0.3);
        // With an empty field the button cannot be clicked, so this has to be tried before
        // anything is typed.
        Assert.Throws<InvalidOperationException>(() => home.Game.Click("Send"));
        // Enter follows the last line too, so "Hello" arrives as "Hello\n".
        foreach (var line in letter.Split('\n'))
        {
            home.Game.Type(line);
            home.Game.Strike(Key.Enter);
        }
        // Escape leaves the field but not the dialog, as the click on Send right after it shows.
        home.Game.Strike(Key.Escape);
        home.Game.Click("Send");
    }

    [Theory]
    [InlineData("Yes", RateAppDialogResult.RatingRequested, "Rate Dialog Request Review")]
    [InlineData("Close", RateAppDialogResult.RateSkipped, "Rate Dialog Closed")]
    [InlineData("Escape Escape Close", RateAppDialogResult.FeedbackSkipped, "Rate Dialog Closed Negative Feedback")]
    public void Each_way_out_has_its_answer_and_all_fits_in_German(string steps, RateAppDialogResult answer, string analytics)
    {
        // A relay has to be named here: without one, "Not so much" ends the dialog at once and no
        // letter page could be checked.
        using var home = new Household(static settings => settings["family"]!["backendSettings"]!["feedbackRelay"] = "https://relay.example", Household.EmptyScene);
        home.Game.World.Screen.Resize(960, 720);
        LocalizationSettings.Instance.SelectedLocale = "de";
        Ask(home);
        // A tap into the world must not count as an answer; the list compared at the end has room
        // for one.
        home.Game.Tap(new System.Numerics.Vector3(-6, 4, 0));

        foreach (var step in steps.Split(' '))
        {
            // Checked before each step, so the pages on the way are measured in German on the
            // small screen, the first one included.
            Assert.Empty(home.Game.Misfits());
            if (step == "Escape")
                home.Game.Strike(Key.Escape);
            else
                home.Game.Click(step);
            home.Game.Run(0.3);
        }

        Assert.Equal([answer], answers);
        Assert.True(home.Logged(analytics));
    }

    [Fact]
    public void The_game_waits_for_the_answer()
    {
        using var home = new Household(scene: Household.EmptyScene);
        var (_, isAnswered) = (home.Manager, false);
        home.Game.Step();

        home.Game.World.Scope.Resolve<IAppContextServiceLayer>().RequestRateApp().Subscribe(_ => isAnswered = true);
        home.Game.Run(1);
        Assert.False(isAnswered);
        home.Game.Click("Yes, we do!");
        Assert.True(isAnswered);
    }

    /// <summary>
    /// The signed-in parent adds one field, zUserID, which makes 14 instead of 13.
    /// </summary>
    [Theory]
    [InlineData("parent")]
    [InlineData(null)]
    public void A_letter_reaches_the_relay_with_the_facts_of_the_device(string? user)
    {
        using var home = Household.Online(scene: Household.EmptyScene);
        if (user != null)
            home.BecomeParent(user);
        Ask(home);

        // Quotes, an accent and a line break have to survive the way through the form unchanged.
        Complain(home, "Trop de \"pommes\"\nà compter");

        home.Game.WaitFor(() => answers.Count > 0);
        Assert.Equal([RateAppDialogResult.FeedbackSubmitted], answers);
        var form = Assert.Single(home.Service.Get<FamilyBackend>().Reviews);
        Assert.Equal(("Trop de \"pommes\"\nà compter\n", "com.quillfen.tallyvale", user), (form["review"], form["app"], form.GetValueOrDefault("zUserID")));
        Assert.Equal(user == null ? 13 : 14, form.Count);
    }

    [Fact]
    public void Where_no_relay_could_pass_it_on_no_letter_is_asked_for()
    {
        using var home = new Household(scene: Household.EmptyScene);
        Ask(home);

        home.Game.Click("Not so much");

        Assert.Equal([RateAppDialogResult.FeedbackSkipped], answers);
    }

    [Theory]
    [InlineData("cut", "There is no internet connection")]
    [InlineData("500", "Something went wrong")]
    public void A_letter_that_cannot_be_sent_says_so_and_stays_in_its_field(string trouble, string message)
    {
        using var home = Household.Online(scene: Household.EmptyScene);
        home.Service.Troubles.Add(FamilyBackend.ReviewPath, Trouble.Named(trouble));
        Ask(home);

        Complain(home, "Hello");
        home.WaitForText(message);
        // A failed attempt is not an answer: the subscriber hears nothing until a later one
        // succeeds.
        Assert.Empty(answers);

        home.Service.Troubles.Reset();
        home.Press("OK");
        // Nothing is typed again, so the "Hello" that arrives was still in the field.
        home.Press("Send");
        home.Game.WaitFor(() => answers.Count > 0);
        Assert.Equal([RateAppDialogResult.FeedbackSubmitted], answers);
        Assert.Equal("Hello\n", home.Service.Get<FamilyBackend>().Reviews.Single()["review"]);
    }
}
