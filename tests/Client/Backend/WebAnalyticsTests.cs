using Quillfen.Tallyvale.Tests.Service;
using Vexo.Persistence;

namespace Quillfen.Tallyvale.Tests;

public sealed class WebAnalyticsTests : SignInRig
{
    readonly AmplitudeWebService.Settings settings = new() { ApiKey = AnalyticsRoutes.ApiKey };
    FileBaseDataStorage storage;
    int logged;

    public WebAnalyticsTests() => (storage, settings.endpoint) = (AppFile(), Server.Endpoint);

    AnalyticsRoutes Server => service.Get<AnalyticsRoutes>();
    int Stored => storage.Get<AmplitudeWebUnsentEventStorer.State>("amplitudeQueue")!.unsentEvents.Count;

    [Fact]
    public void The_fifth_event_sends_the_first_batch_and_every_tenth_the_next()
    {
        using var analytics = Start();

        foreach (var (count, left) in new[] { (4, 4), (1, 0), (9, 9), (1, 0) })
        {
            LogEvents(analytics, count);
            game.WaitFor(() => Stored == left);
        }

        Assert.Equal([5, 10], Server.Batches.Select(static batch => batch.Count));
    }

    [Fact]
    public void While_a_send_is_slow_no_event_is_posted_twice_and_only_a_full_queue_loses_any()
    {
        var release = new TaskCompletionSource();
        service.Troubles.Add("/", Trouble.HeldUntil(release.Task));
        using var analytics = Start();

        LogEvents(analytics, 103);
        release.SetResult();
        game.WaitFor(() => Stored == 68);

        Assert.Equal(Enumerable.Range(0, 35).Select(static number => $"event {number}"), Server.EventNames);
    }

    [Theory]
    [InlineData("500")]
    [InlineData("cut")]
    public void What_was_not_taken_goes_out_after_a_restart_as_it_was_logged(string trouble)
    {
        TroubleOnce("/", trouble);
        using (var analytics = Start())
        {
            analytics.SetUserID("mia");
            analytics.SetUserProperty("level", 2);
            analytics.LogEvent("tap", new() { ["f"] = 1.5f, ["text"] = "a;b", ["yes"] = true, ["big"] = 1L << 40, ["none"] = null! });
            analytics.SetUserProperty("level", 3);
            LogEvents(analytics, 4);
            game.WaitFor(() => game.Lines.Any(static line => line.Text.Contains("batch of 5 not sent")));
        }
        storage.Get<AmplitudeWebUnsentEventStorer.State>("amplitudeQueue")!.unsentEvents[^1].userProperties = ["damaged;System.Int32;x"];
        storage.Save();
        (storage = AppFile()).Load();

        using var restarted = Start();
        game.WaitFor(() => Stored == 0);

        Assert.Equal(["tap", "event 0", "event 1", "event 2"], Server.EventNames);
        var tap = Server.Batches.Single()[0]!;
        Assert.Equal("""{"f":1.5,"text":"a;b","yes":true,"big":1099511627776,"none":"null"}""", tap["event_properties"]!.ToJsonString());
        Assert.Equal(("mia", 2, "Tallyvale"), ((string?)tap["user_id"], (int)tap["user_properties"]!["level"]!, (string?)tap["user_properties"]!["app_name"]));
    }

    AmplitudeWebAnalytics Start()
    {
        var storer = new AmplitudeWebUnsentEventStorer(storage);
        storer.Initialize();
        var analytics = new AmplitudeWebAnalytics(new(settings), storer, settings);
        analytics.Initialize("unused", "Tallyvale");
        return analytics;
    }

    void LogEvents(AmplitudeWebAnalytics analytics, int count)
    {
        for (var i = 0; i < count; i++)
            analytics.LogEvent($"event {logged++}");
    }
}
