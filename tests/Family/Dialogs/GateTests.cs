namespace Quillfen.Tallyvale.Tests;

public sealed class GateTests : IDisposable
{
    static readonly Dictionary<string, string> colours = new()
    {
        ["WHITE"] = "FFFDF2",
        ["YELLOW"] = "FFD02A",
        ["GREEN"] = "52CC85",
        ["RED"] = "CC2929",
        ["BLUE"] = "2A5FDA",
        ["BLACK"] = "241E30",
    };

    readonly Household home = new(scene: Household.EmptyScene);
    readonly List<string> outcomes = [];

    HeadlessGame Game => home.Game;

    public void Dispose() => home.Dispose();

    [Theory]
    [InlineData("2008", true)] // it is 2026
    [InlineData("2009", false)]
    [InlineData("1877", true)]
    [InlineData("1876", false)]
    [InlineData("0000", false)]
    public void The_fourth_digit_of_a_grown_ups_year_opens_the_gate(string year, bool opens)
    {
        Knock();

        Game.Type(year[..3]);
        Game.Run(1);
        Assert.False(home.Logged("Age Validation"));
        Game.Type(year[3..]);
        Game.Run(0.6);

        Assert.Equal(opens ? ["passed"] : [], outcomes);
        Assert.True(home.Logged(opens ? "Parent Gate Passed Age Validation" : "Parent Gate Failed Age Validation"));
    }

    [Fact]
    public void A_child_who_tries_everything_stays_outside_and_a_parent_can_still_type()
    {
        Knock(showCloseButton: false);
        Assert.Throws<InvalidOperationException>(() => Game.Click("Close"));
        Assert.Throws<InvalidOperationException>(() => Game.Click("OK"));
        Game.Strike(Key.Enter);
        Game.Strike(Key.Escape);
        Game.Tap(new Vector3(-7, 0, 0));
        Game.Type("abc");
        Assert.False(home.Logged("Age Validation"));

        Game.Type("5");
        Game.Click("OK");
        Game.Type("198");
        Game.Strike(Key.Enter);
        Assert.Equal(2, Game.Lines.Count(static line => line.Text.Contains("Failed Age Validation")));
        Assert.Empty(outcomes);

        Game.Type("1985");
        Game.Step();
        Assert.Equal(["passed"], outcomes);
    }

    [Fact]
    public void A_parent_without_a_keyboard_gets_there_by_finger()
    {
        home.Scene = null;
        home.Restart();
        home.Manager.GoToGame();
        home.WaitForScene(SceneNames.MainMenu);
        Game.Run(1);
        Game.Finger = 1;
        var bubble = Game.World.Scenes.FindAll<BubbleChild>().Find(static bubble => bubble.Owner.Name == "Parents")!.Owner.Position;
        Game.Drag(bubble, bubble + 0.1f * Vector3.UnitX);
        home.WaitForText("For grown-ups");

        foreach (var key in (string[])["1", "9", "9", "Delete", "8"])
            Game.Click(key);
        Assert.False(home.Logged("Age Validation"));
        Game.Type("5");

        Assert.True(home.Logged("Parent Gate Passed"));
    }

    [Theory]
    [InlineData(4.2f, 3.66f)]
    [InlineData(-7, 0)]
    public void The_cross_and_the_shade_close_it_and_the_board_does_not(float x, float y)
    {
        Knock();
        Game.Tap(new Vector3(-3, 0.5f, 0));
        Assert.Empty(outcomes);

        Game.Tap(new Vector3(x, y, 0));
        Game.Tap(new Vector3(x, y, 0));

        Assert.Equal(["closed"], outcomes);
    }

    [Fact]
    public void A_gate_stays_open_until_the_game_is_entered()
    {
        Knock();
        Game.Type("1985");
        Knock();
        Assert.Equal(["passed", "passed"], outcomes);

        home.Manager.GoToGame();
        home.WaitForScene(SceneNames.MainMenu);
        Knock();

        Assert.Equal(2, outcomes.Count);
        Assert.Contains("For grown-ups", Game.Texts());
    }

    [Fact]
    public void Every_wrong_shape_is_counted_and_the_one_that_is_named_leads_on()
    {
        home.Scene = "ZumloFamilyParentGate";
        home.Restart();
        home.WaitForText("Tap the");

        for (var retries = 1; retries <= 2; retries++)
        {
            Assert.Distinct(Buttons().Select(static button => button.Shape));
            Game.Tap(Buttons().First(button => !IsNamed(button)).Owner);
            Assert.True(home.Logged($"Parental Gate Retry with properties [retries:] = {retries}, [requested_shape] = shape-"));
        }
        Game.Tap(Buttons().Single(IsNamed).Owner);

        home.WaitForScene(SceneNames.MainMenu);

        List<ParentGateButton> Buttons() => Game.World.Scenes.FindAll<ParentGateButton>();

        bool IsNamed(ParentGateButton button) => Game.Texts().Single(static text => text.StartsWith("Tap", StringComparison.Ordinal)).Split(' ') is [.., var colour, var shape]
            && button.Color == Colour.FromHex(colours[colour]) && button.Shape!.EndsWith(shape, StringComparison.OrdinalIgnoreCase);
    }

    [Fact]
    public void Both_gates_fit_a_narrow_window_in_every_language()
    {
        home.Scene = "ZumloFamilyParentGate";
        home.Restart();
        Game.World.Screen.Resize(960, 720);
        home.WaitForText("Tap the");
        Knock();

        var english = new List<string>();
        foreach (var locale in LocalizationSettings.Instance.AvailableLocales)
        {
            LocalizationSettings.Instance.SelectedLocale = locale;
            Assert.Empty(Game.Misfits());
            if (Game.Texts().Exists(static text => text.StartsWith("Tap the", StringComparison.Ordinal)))
                english.Add(locale);
        }
        Assert.Equal(["en"], english);
    }

    void Knock(bool showCloseButton = true)
    {
        var manager = home.Manager;
        Game.Step();
        manager.GoTroughParentGate(() => outcomes.Add("passed"), () => outcomes.Add("closed"), showCloseButton);
        Game.Run(0.3);
    }
}
