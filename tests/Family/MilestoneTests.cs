using Quillfen.Tallyvale.Tests.Service;

namespace Quillfen.Tallyvale.Tests;

public sealed class MilestoneTests : IDisposable
{
    readonly Household home = Household.Online(scene: Household.EmptyScene);

    public MilestoneTests()
    {
        home.BecomeParent();
        home.Manager.ProfileManager.Current = home.AddChild("Mila");
    }

    ZumloEventManager Events => home.Manager.ZumloEventManager;
    string QueueFile => Path.Combine(home.Folder, "queuedZumloEvents.json");
    string[] Arrived => [.. home.Service.Get<FamilyBackend>().Events.Select(static told => (string)told.Event["event_properties"]!["milestone_name"]!)];

    public void Dispose() => home.Dispose();

    void SendAll() => home.Game.WaitFor(() => Events.UnsentEvents.Count == 0);

    [Fact]
    public void Milestones_reached_offline_arrive_once_and_in_order_after_a_restart()
    {
        home.Service.Troubles.Add(FamilyBackend.EventsPath, Trouble.Cut);
        AppContextLayerHelper.implementation!.ReachMilestone("ten");
        Events.TriggerMilestoneEvent("hundred");
        home.Game.WaitFor(() => home.Logged("A milestone could not be sent"));
        home.Service.Troubles.Reset();

        home.Restart();
        SendAll();
        home.Restart();

        Assert.Empty(Events.UnsentEvents);
        Assert.Equal(["ten", "hundred"], Arrived);
        var (user, told) = home.Service.Get<FamilyBackend>().Events.First();
        Assert.Equal(("parent", "parent", "[FAM] Milestone Reached"), (user, (string?)told["user_id"], (string?)told["event_type"]));
        Assert.Equal("Mila", (string?)told["event_properties"]!["player_name"]);
    }

    [Fact]
    public void Milestones_that_come_during_a_pass_are_sent_once()
    {
        foreach (var name in new[] { "a", "b", "c" })
            Events.TriggerMilestoneEvent(name);

        SendAll();

        Assert.Equal(["a", "b", "c"], Arrived);
        Assert.Equal("[]", File.ReadAllText(QueueFile));
    }

    [Theory]
    [InlineData("[{\"event_type\":")]
    [InlineData("[null]")]
    [InlineData("[{}]")]
    [InlineData("")]
    public void A_queue_that_cannot_be_read_is_put_aside(string damaged)
    {
        Events.TriggerMilestoneEvent("before");
        SendAll();
        home.Close();
        File.WriteAllText(QueueFile, damaged);
        home.Restart();

        Events.TriggerMilestoneEvent("after");
        SendAll();

        Assert.Equal(["before", "after"], Arrived);
        Assert.Equal(damaged, File.ReadAllText(QueueFile + ".damaged"));
    }

    [Fact]
    public void A_queue_that_another_program_kept_from_its_place_is_sent_after_the_next_start()
    {
        home.Service.Troubles.Add(FamilyBackend.EventsPath, Trouble.Cut);
        Events.TriggerMilestoneEvent("a");
        home.Game.WaitFor(() => home.Logged("A milestone could not be sent"));
        home.Close();
        home.Service.Troubles.Reset();
        File.Move(QueueFile, QueueFile + ".new");
        File.WriteAllText(QueueFile, "[]");
        home.Restart();

        SendAll();

        Assert.Equal(["a"], Arrived);
    }

    [Fact]
    public void A_logout_leaves_no_milestone_behind()
    {
        home.Service.Troubles.Add(FamilyBackend.EventsPath, Trouble.Silence);
        Events.TriggerMilestoneEvent("a");
        Events.TriggerMilestoneEvent("b");
        var account = new ZumloAccountManagementView();
        var controller = new ZumloAccountManagementViewController(account);
        home.Game.Add(account.Build().With(controller));

        controller.Logout();

        SendAll();
        Assert.Empty(Directory.GetFiles(home.Folder, "queued*"));
    }

    [Fact]
    public void Without_an_address_nothing_is_tried()
    {
        home.Settings["family"]!["backendSettings"]!["zumloEventEndPoint"] = "";
        home.Restart();

        Events.TriggerMilestoneEvent("a");
        home.AddChild("Jonas"); // takes as long as a request would

        Assert.Single(Events.UnsentEvents);
        Assert.False(home.Logged("A milestone could not be sent"));
    }
}
