namespace Quillfen.Tallyvale.Tests;

public sealed class AnalyticsTests : IDisposable
{
    readonly HeadlessGame game = new();
    readonly AnalyticsMgr analytics = new();
    readonly Listener listener = new();

    public AnalyticsTests()
    {
        GamingStatsMgr.GetInstance().Add(listener);
        game.World.Scenes.Define(new("Menu", static _ => []));
        game.Load("Menu");
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_page_tells_how_long_it_was_looked_at_without_the_pauses()
    {
        analytics.LeaveMenuPage();
        analytics.EnterMenuPage("Shop", askFirstEntry: true);
        game.Run(3);
        analytics.Pause();
        game.Run(30);
        analytics.UnPause();
        game.Run(2);
        analytics.EnterMenuPage("Garden", askFirstEntry: false);

        Assert.Equal(["Design FirstEntry:Menu:MenuEnter:Shop", "Design FirstEntry:Menu:MenuQuit:Shop 5", "Design Menu:MenuEnter:Garden"], listener.Events);
    }

    [Fact]
    public void A_level_that_is_left_counts_as_failed()
    {
        analytics.EnterALevel("ParentsGate", "Menu", "Rate");
        game.Run(1);
        analytics.EnterALevel("ParentsGate", "Menu", "Buy");
        game.Run(2);
        analytics.WinCurrentLevel();
        analytics.FailCurrentLevel();

        Assert.Equal(
            ["ProgressionStart ParentsGate:Menu:Rate", "ProgressionFail ParentsGate:Menu:Rate 1", "ProgressionStart ParentsGate:Menu:Buy", "ProgressionComplete ParentsGate:Menu:Buy 2"],
            listener.Events);
    }

    [Fact]
    public void Each_diamond_tells_the_time_since_the_one_before()
    {
        game.Run(10);
        analytics.UnPause(); // without a pause before it
        analytics.StartGame();
        game.Run(4);
        analytics.AchieveStar(0, 2);
        game.Run(1);
        analytics.AchieveStar(1, 0);

        Assert.Equal(["ProgressionComplete Diamond:C1:D3 4", "ProgressionComplete Diamond:C2:D1 1"], listener.Events);
    }

    sealed class Listener : StatisticService
    {
        public readonly List<string> Events = [];

        public void Init() { }
        public void NotifyGamePlay() { }
        public void NotifyGameQuit() { }
        public void NotifyCustomMetric(string metric, string group) => Events.Add($"{group} {metric}");
        public void NotifyCustomMetricValue(string metric, string group, float value) => Events.Add($"{group} {metric} {MathF.Round(value)}");
        public void NotifyBuyEvent(string currency, int amount, string itemId) { }
    }
}
