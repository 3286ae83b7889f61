using System.Text.Json.Nodes;

namespace Quillfen.Tallyvale.Tests;

/// <summary>The family edition as it is shipped. A busy machine may miss a click, so each is repeated until the log tells of it.</summary>
public sealed class FamilyWindowTests(VirtualScreen screen) : IClassFixture<VirtualScreen>, IDisposable
{
    const string Folder = "editions/family/", Mila = "0", Jonas = "1";

    readonly PlayedGame game = new(screen, edition: "family");

    string Log => game.Saved(Folder + "log.txt");

    public void Dispose() => game.Dispose();

    [Fact]
    public void Two_children_get_their_places_behind_the_gate_and_each_keeps_its_own_apples()
    {
        PassGate();
        Name("Mila");
        Assert.Equal(0, EnterForest(Mila));
        var hers = GatherApples(Mila);

        RestartAndGoToTree();
        Name("Jonas", firstClick: (640, 205));
        Assert.Equal(0, EnterForest(Jonas));
        var his = GatherApples(Jonas);

        RestartAndGoToTree();
        Repeat(() => game.Click(326, 215), () => Log.Contains("Choose Profile"));
        Assert.Equal(hers, EnterForest(Mila));
        Assert.Equal(his, Apples(Jonas));
        Assert.Matches("Mila.*Jonas", game.Saved(Folder + "preferences.json"));
        Assert.DoesNotMatch("Warning:|Error:|Fault:", Log);
    }

    void RestartAndGoToTree()
    {
        Assert.DoesNotMatch("Warning:|Error:|Fault:", Log);
        game.Restart();
        Repeat(() => { }, () => Log.Contains("GoToGameStartProfile"));
        Repeat(() => game.Click(808, 540), () => Log.Contains("GoToGameMenu"));
        PassGate();
    }

    void PassGate()
    {
        Repeat(() => { }, () => Log.Contains("Reach Parent Gate Screen"));
        Repeat(() => screen.Do("key", "Return", "1", "9", "8", "5"), () => Log.Contains("Parent Gate Passed"));
        Repeat(() => { }, () => Log.Contains("CreationEnabled"));
    }

    void Name(string nickname, (int X, int Y)? firstClick = null) => Repeat(() =>
    {
        if (firstClick is var (x, y))
            game.Click(x, y);
        Thread.Sleep(300);
        game.Click(800, 315);
        screen.Do("sleep", "0.1", "key", "ctrl+a", "type", nickname);
        screen.Do("key", "Return");
        Thread.Sleep(1000);
    }, () => Log.Contains("Create Profile"));

    /// <returns>The apples that the child has there.</returns>
    int EnterForest(string child)
    {
        var before = Saved(child);
        Repeat(() =>
        {
            game.Click(640, 480);
            LookAway();
        }, () => Saved(child) != before && Saved(child).Contains("AppleStage"));
        return Apples(child);
    }

    // They hang and fall by chance: shake the crown, then rake the grass.
    int GatherApples(string child)
    {
        Repeat(() =>
        {
            Tap(Enumerable.Range(0, 12).Select(static i => (565 + 62 * (i % 4), 300 + 58 * (i / 4))));
            Thread.Sleep(2000);
            Tap(Enumerable.Range(0, 16).Select(static i => (300 + 50 * i, 570)));
            LookAway();
        }, () => Apples(child) > 0);
        Thread.Sleep(1000); // the last may still be on its way to the basket
        LookAway();
        return Apples(child);
    }

    void Tap(IEnumerable<(int X, int Y)> places) =>
        screen.Do([.. places.SelectMany(static at => $"mousemove {at.X} {at.Y} sleep 0.03 mousedown 1 sleep 0.04 mouseup 1 sleep 0.03".Split(' '))]);

    // That saves.
    void LookAway()
    {
        Thread.Sleep(700);
        game.Minimise();
        game.Restore();
    }

    string Saved(string child) => game.Saved($"{Folder}data/profile_{child}.json");

    int Apples(string child) => (int)JsonNode.Parse(Saved(child))!["_data"]!["Status"]!["m_DataBkCounterMgr"]!["m_LDataCounter"]!["Apple"]!["m_TotalUnknown"]!;

    void Repeat(Action act, Func<bool> isDone)
    {
        PlayedGame.WaitFor(() =>
        {
            act();
            Thread.Sleep(400);
            return "";
        }, _ => isDone());
        Assert.True(isDone(), Log);
    }
}
