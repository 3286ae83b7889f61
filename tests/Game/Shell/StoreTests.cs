namespace Quillfen.Tallyvale.Tests;

public class StoreTests
{
    static readonly AppConfig app = new() { m_AppIdIOS = "11", m_AppIdAndroid = "com.app", m_AppIdOSX = "22" };

    [Theory]
    [InlineData(Platform.Linux, null, true, "https://quillfen.example/", "https://quillfen.example/")]
    [InlineData(Platform.Mac, null, true, "macappstore://itunes.apple.com/app/id22", "macappstore://itunes.apple.com/app/id22")]
    [InlineData(Platform.IPhone, null, false, "itms-apps://itunes.apple.com/app/id11?at=Rq3wZv", null)]
    [InlineData(Platform.Android, "GooglePlay", false, "market://details?id=com.app", "market://details?id=com.app")]
    [InlineData(Platform.Android, "Amazon", false, "http://www.amazon.com/gp/mas/dl/android?p=com.app", "http://www.amazon.com/gp/mas/dl/android?p=com.app")]
    [InlineData(Platform.Android, "AndroidPit", false, "appcenter://package/com.app", "appcenter://package/com.app")]
    public void Each_system_has_its_own_store(Platform platform, string? androidStore, bool hasAppsWithoutId, string? pageToRate, string? pageToBuy)
    {
        using var game = new HeadlessGame();
        game.World.Application.Platform = platform;
        game.World.Application.Android = new Activity(game.OpenedPages);
        ResourceBasedAndroidStoreService.OverrideAndroidStore(androidStore);
        var store = new StoreService();

        Assert.Equal((true, hasAppsWithoutId), (store.IsOnStore(app), store.IsOnStore(new AppConfig())));
        store.OpenRateDialog(app);
        store.OpenBuyAppDialog(app);

        Assert.Equal(new[] { pageToRate, pageToBuy }.OfType<string>(), game.OpenedPages);
        ResourceBasedAndroidStoreService.OverrideAndroidStore(null);
    }

    [Fact]
    public void Whoever_changes_the_apps_names_changes_only_a_copy()
    {
        using var game = new HeadlessGame(contentFolder: ContentFolder.Find());
        var service = new AppConfigService();
        service.GetAppConfig().m_AppName = "Other";
        Assert.Equal("Tallyvale", service.GetAppConfig().GetAppName());
    }

    [Theory]
    [InlineData("Amazon", AndroidStore.Amazon, false)]
    [InlineData("amazon", AndroidStore.GooglePlay, true)]
    [InlineData(null, AndroidStore.GooglePlay, false)]
    public void The_build_tells_the_store_that_it_was_made_for(string? setting, AndroidStore expected, bool isMistake)
    {
        using var game = new HeadlessGame(contentFolder: ContentFolder.Find());
        BuildEnv.instance.Dict.Remove("ANDROID_STORE");
        if (setting != null)
            BuildEnv.instance.Dict["ANDROID_STORE"] = setting;
        Assert.Equal(expected, ResourceBasedAndroidStoreService.GetAndroidStore());
        Assert.Equal(isMistake, game.Lines.Any(static line => line.Level == LogLevel.Error));
    }

    sealed class Activity(List<string> viewed) : IAndroidActivity
    {
        public void View(string address) => viewed.Add(address);
    }
}
