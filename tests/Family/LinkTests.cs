using Zumlo.Profiles;

namespace Quillfen.Tallyvale.Tests;

public sealed class LinkTests : IDisposable
{
    const string Referrer = "?referrerApp=com.quillfen.tallyvale";

    readonly Household home = new(scene: Household.EmptyScene);
    readonly AppItem sister = new() { iOSBundleId = "com.quillfen.sailshape", androidPackageName = "com.quillfen.sailshape.android", iOSAppId = "42" };

    Application Application => home.Game.World.Application;

    public void Dispose()
    {
        QAGUI.Active = false;
        home.Dispose();
    }

    [Fact]
    public void Links_reach_the_listeners_in_turn_until_the_manager_ends()
    {
        var (links, heard) = (home.Manager.DeepLinkManager, new List<string>());
        links.AddListener(new Listener("a", heard));
        links.AddListener(new Listener("b", heard));

        links.HandleLaunchUrl(); // there is none
        Application.LaunchUrl = "one://";
        links.HandleLaunchUrl();
        Application.ActivateLink("two://");
        links.Dispose();
        Application.ActivateLink("three://");

        Assert.Equal(["a launched one://", "b launched one://", "a got two://", "b got two://", "a ended", "b ended"], heard);
    }

    [Theory]
    [InlineData("two://", "play", false, $"two://play/{Referrer}")]
    [InlineData("two://", "play/", true, $"two://play/{Referrer}&referrerProfile=p1&QA=true&k=42")]
    [InlineData("two://", " ", false, $"two://{Referrer}")]
    [InlineData("two://open", "play", false, $"two://open{Referrer}")]
    public void An_installed_app_is_told_who_sends_without_a_gate(string link, string path, bool withAll, string expected)
    {
        if (withAll)
            home.Manager.ProfileManager.AddAndSelect(new Profile("p1", "Mila"));
        var manager = home.Manager;
        (Application.Platform, Application.AndroidBridge, QAGUI.Active) = (Platform.Android, new PhoneWithEveryApp(), withAll);
        (sister.DeepLink, sister.Path) = (link, path);

        manager.OpenApp(sister, static () => Assert.Fail("It is another app."), useParentGate: true, withAll ? new() { ["k"] = "42" } : null);

        Assert.Equal([expected], home.Game.OpenedPages);
    }

    [Theory]
    [InlineData(Platform.Linux, "https://quillfen.example/")]
    [InlineData(Platform.IPhone, "/app/id42")]
    [InlineData(Platform.Android, "/store/apps/details?id=com.quillfen.sailshape.android")]
    public void A_store_lies_behind_the_gate_and_this_game_does_not(Platform platform, string page)
    {
        var (manager, plays) = (home.Manager, 0);
        home.Game.Step();
        Application.Platform = platform;
        manager.OpenApp(new() { iOSBundleId = "com.quillfen.tallyvale", androidPackageName = "com.quillfen.tallyvale" }, () => plays++, useParentGate: true);
        manager.OpenApp(sister, () => plays++, useParentGate: true);
        home.Game.Run(0.3);
        Assert.Empty(home.Game.OpenedPages);
        Assert.False(home.Logged("AppsHub See Uninstalled App"));

        home.Game.Type("1985");
        home.Game.Step();

        Assert.EndsWith(page, Assert.Single(home.Game.OpenedPages));
        Assert.True(home.Logged("AppsHub See Uninstalled App"));
        Assert.Equal(1, plays);
    }

    sealed class Listener(string name, List<string> heard) : IDeepLinkListener
    {
        public void OnLaunchWithDeepLink(string url) => heard.Add($"{name} launched {url}");
        public void OnDeepLinkActivated(string url) => heard.Add($"{name} got {url}");
        public void Dispose() => heard.Add($"{name} ended");
    }

    sealed class PhoneWithEveryApp : IAndroidBridge, IAndroidObject
    {
        public IAndroidObject Class(string name) => this;
        public IAndroidObject CurrentActivity() => this;
        public object? Call(string method, params object?[] arguments) => this;
        public object? Get(string field) => null;
        public void Set(string field, object? value) { }
        public void Dispose() { }
    }
}
