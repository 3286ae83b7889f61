using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>The systems whose stores differ.</summary>
enum StoreSystem { Desktop, Mac, IPhone, Android }

/// <summary>Opens the pages of apps in the store of this system. Where there is no store, the maker's own page stands for them.</summary>
public sealed class StoreService : IStoreService
{
    const string AffiliateToken = "Rq3wZv";
    const string AppleStore = "itunes.apple.com", AmazonStore = "www.amazon.com";

    readonly StoreSystem system;

    public StoreService() : this(
        OperatingSystem.IsMacOS() ? StoreSystem.Mac
        : OperatingSystem.IsIOS() ? StoreSystem.IPhone
        : OperatingSystem.IsAndroid() ? StoreSystem.Android
        : StoreSystem.Desktop)
    {
    }

    internal StoreService(StoreSystem system) => this.system = system;

    public bool IsOnStore(IApp app) => system switch
    {
        StoreSystem.IPhone => app.GetAppIdIOS() != "",
        StoreSystem.Android => app.GetAppIdAndroid() != "",
        _ => true,
    };

    public void OpenRateDialog(IApp app) =>
        Open(system == StoreSystem.IPhone ? $"itms-apps://{AppleStore}/app/id{app.GetAppIdIOS()}?at={AffiliateToken}" : Page(app));

    public void OpenBuyAppDialog(IApp app)
    {
        if (system != StoreSystem.IPhone)
            Open(Page(app));
    }

    string Page(IApp app) => system switch
    {
        StoreSystem.Android => AndroidPage(app.GetAppIdAndroid()),
        StoreSystem.Mac when app.GetAppIdOSX() != "" => $"macappstore://{AppleStore}/app/id{app.GetAppIdOSX()}",
        _ => OpenURL.MakersPage,
    };

    static string AndroidPage(string id) => ResourceBasedAndroidStoreService.GetAndroidStore() switch
    {
        AndroidStore.Amazon => $"http://{AmazonStore}/gp/mas/dl/android?p={id}",
        AndroidStore.AndroidPit => $"appcenter://package/{id}",
        _ => $"market://details?id={id}",
    };

    static void Open(string address)
    {
        Log.Info($"opening {address}");
        World.Current.Application.OpenPage(address);
    }
}
