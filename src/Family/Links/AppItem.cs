/*
 * Holds an app's ids and link, and picks those that fit the platform; whatever is not Android gets
 * the iOS values.
 */
namespace Zumlo.Family;

/// <summary>One of the maker's apps: how it is opened, and where the stores keep it.</summary>
public class AppItem
{
    public string iOSBundleId = "", androidPackageName = "", iOSAppId = "", path = "", deepLink = "";

    static bool IsAndroid => World.Current.Application.Platform == Platform.Android;

    public string IOSBundleId => iOSBundleId;
    public string AndroidPackageName => androidPackageName;
    public string IOSAppId => iOSAppId;
    public string Path { get => path; set => path = value; }
    /// <summary>
    /// Without a link of its own the app's id serves as the scheme.
    /// </summary>
    public string DeepLink { get => deepLink == "" ? $"{CurrentPlatformUri}://" : deepLink; set => deepLink = value; }

    public string CurrentPlatformUri => IsAndroid ? androidPackageName : iOSBundleId;
    public string AppInstalledComparisonString => IsAndroid ? androidPackageName : DeepLink.Split("://")[0];
}
