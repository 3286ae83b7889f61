using Quillfen.Tallyvale.Tests.Service;

namespace Quillfen.Tallyvale.Tests;

public sealed class AnalyticsTests : IDisposable
{
    readonly HeadlessGame game = new(contentFolder: ContentFolder.Find());

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_services_library_starts_once_and_then_hears_everything()
    {
        var library = new Library();
        Amplitude.Instance = library;
        var analytics = new AmplitudeAnalytics();
        analytics.LogEvent("before the start");
        analytics.SetUserID("nobody");

        analytics.Initialize("first key", "Tallyvale");
        analytics.Initialize("second key", "Tallyvale");
        analytics.LogEvent("tap", new() { ["apples"] = 3 });
        analytics.SetUserProperty("isTeacher", true);
        analytics.SetUserID("mia");

        Assert.Equal(
            [
                "children", "start first key",
                "app_name = Tallyvale", "app_version = 1.0.0", "app_identifier = com.quillfen.tallyvale", "app_installer_name = ", "app_install_mode = Unknown",
                "app_bundle_id = com.quillfen.tallyvale", "app_full_version = 1.0.0.1", $"app_is_debug_build = {game.World.Application.IsDebugBuild}",
                "event while starting", "event tap apples", "isTeacher = True", "user mia",
            ],
            library.Calls);
    }

    [Fact]
    public void Nothing_leaves_the_device_unless_the_build_names_an_address()
    {
        var service = TestService.Fresh();
        var client = new Amplitude();
        client.Initialize("key");
        client.SetUserProperty("level", 2);
        client.LogEvent("first");

        BuildEnv.instance.Dict["ANALYTICS_ADDRESS"] = service.Get<AnalyticsRoutes>().Endpoint;
        client.LogEvent("second");
        client.SetUserProperty("level", 3);
        game.WaitFor(() => game.Lines.Any(static line => line.Level == LogLevel.Warning)); // the service does not know this key
        var sent = Assert.Single(service.Requests).Text;
        Assert.StartsWith("""{"api_key":"key","events":[{"event_type":"second",""", sent, StringComparison.Ordinal);
        Assert.EndsWith("""{"level":2}}]}""", sent, StringComparison.Ordinal);
    }

    [Theory]
    [InlineData("app://open?userId=abc&QA=true", "userId", "abc")]
    [InlineData("app://open?userid=abc&QA=true", "userId", "abc")]
    [InlineData("app://open?QA=true&userId=", "userId", "")]
    [InlineData("app://open?userId", "userId", null)]
    [InlineData("", "userId", null)]
    public void A_link_starts_the_game_with_parameters(string link, string name, string? value)
    {
        game.World.Application.LaunchUrl = link;
        Assert.Equal(value, AppInfoUtility.ExtractLaunchParameter(name));
        Assert.Equal(value != null, AppInfoUtility.IsLaunchParameterPresent(name));
    }

    sealed class Library : IAmplitude
    {
        public readonly List<string> Calls = [];

        public bool Logging { get; set; }
        public bool ForChildren { get => true; set => Calls.Add("children"); }

        public void Initialize(string apiKey)
        {
            Calls.Add($"start {apiKey}");
            AnalyticsHelper.LogEvent("while starting");
        }

        public void LogEvent(string eventName, Dictionary<string, object>? properties = null) =>
            Calls.Add($"event {eventName} {properties?.Keys.Single()}".Trim());

        public void SetUserProperty(string propertyName, object value) => Calls.Add($"{propertyName} = {value}");
        public void SetUserID(string userID) => Calls.Add($"user {userID}");
    }
}
