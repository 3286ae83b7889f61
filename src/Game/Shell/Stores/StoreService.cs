/*
 * Turns an app's ids into a page address that fits the platform, and asks the system to open it.
 * Rating has its own address on the iPhone; elsewhere it shares the path of OpenBuyAppDialog. On
 * Android the address also depends on the store that ResourceBasedAndroidStoreService names.
 */
namespace Quillfen.Tallyvale;

/// <summary>Opens the pages of apps in the store of this system. Where there is no store, the maker's own page stands for them.</summary>
public sealed class StoreService : IStoreService
{
    const string AffiliateToken = "Rq3wZv";
    const string AppleStore = "itunes.apple.com", AmazonStore = "www.amazon.com";

    static Application Application => World.Current.Application;

    /// <summary>
    /// An id is asked for on the iPhone and Android alone; a Mac app without one still counts as
    /// present, since the maker's page opens for it.
    /// </summary>
    public bool IsOnStore(IApp app) => Application.Platform switch
    {
        Platform.IPhone => app.GetAppIdIOS() != "",
        Platform.Android => app.GetAppIdAndroid() != "",
        _ => true,
    };

    public void OpenRateDialog(IApp app)
    {
        if (Application.Platform == Platform.IPhone)
            Open($"itms-apps://{AppleStore}/app/id{app.GetAppIdIOS()}?at={AffiliateToken}");
        else
            OpenBuyAppDialog(app);
    }

    public void OpenBuyAppDialog(IApp app)
    {
        switch (Application.Platform)
        {
            case Platform.IPhone:
                break;
            case Platform.Android:
                ViewOnAndroid(AndroidPage(app.GetAppIdAndroid()));
                break;
            // With an empty id the guard fails and the Mac takes the default branch.
            case Platform.Mac when app.GetAppIdOSX() != "":
                Open($"macappstore://{AppleStore}/app/id{app.GetAppIdOSX()}");
                break;
            default:
                Open(BuildEnv.MakersPage);
                break;
        }
    }

    /// <summary>
    /// GooglePlay takes the last arm, whose market scheme leads to the store's app and not to a
    /// browser.
    /// </summary>
    static string AndroidPage(string id) => ResourceBasedAndroidStoreService.GetAndroidStore() switch
    {
        AndroidStore.Amazon => $"http://{AmazonStore}/gp/mas/dl/android?p={id}",
        AndroidStore.AndroidPit => $"appcenter://package/{id}",
        _ => $"market://details?id={id}",
    };

    static void ViewOnAndroid(string address)
    {
        try
        {
            // Without an Android object nothing happens, and a failure ends in the log, so the
            // caller learns of neither.
            Application.Android?.View(address);
        }
        catch (Exception e) // the device may lack that store
        {
            Log.Write(new(LogLevel.Error, "Exception occurred while attempting to start the activity", e));
        }
    }

    static void Open(string address)
    {
        Log.Info($"opening {address}");
        Application.OpenPage(address);
    }
}
