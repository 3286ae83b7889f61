/*
 * Decides what a tap on an app does: the running app calls back, an installed one is opened by a
 * link, and a missing one leads to its store page. The link tells the other app who sent the user,
 * and under which profile. The parent gate stands only before the store, never before an installed
 * app.
 */
using System.Text;

namespace Zumlo.Family;

/// <summary>Leads to another of the maker's apps, or past the gate to its page in the store.</summary>
public static class ZumloFamilyManagerAppSwitchExtension
{
    static Application Application => World.Current.Application;

    /// <summary>
    /// The additional parameters reach only an installed app; the store page does not get them.
    /// </summary>
    public static void OpenApp(
        this ZumloFamilyManager manager, AppItem item, Action onThisAppButtonClicked, bool useParentGate, Dictionary<string, string>? additionalQueryParams = null)
    {
        // Tested first, since the running app is installed too and would otherwise be sent a link
        // to itself. The test is by prefix, so an id that merely continues the running app's id
        // also counts.
        if (item.CurrentPlatformUri.StartsWith(AppInfoUtility.GetBundleId(), StringComparison.Ordinal))
            onThisAppButtonClicked();
        else if (AppInstalledChecker.IsAppInstalled(item.AppInstalledComparisonString))
        {
            manager.Analytics?.LogEvent("AppsHub Open Installed App", new() { ["app"] = item.DeepLink });
            manager.TaskSwitchToApp(item.DeepLink, item.path, additionalQueryParams);
        }
        else if (useParentGate)
            manager.GoTroughParentGate(() => manager.OnParentGateVerified(item), null, showCloseButton: true);
        else
            manager.OnParentGateVerified(item);
    }

    /// <summary>Nothing is escaped: the parameters must be plain words.</summary>
    public static void TaskSwitchToApp(this ZumloFamilyManager manager, string url, string? path, Dictionary<string, string>? additionalQueryParams)
    {
        if (Application.IsEditor)
            return;
        var link = new StringBuilder(url);
        if (!string.IsNullOrWhiteSpace(path) && url.EndsWith("://", StringComparison.Ordinal))
            link.Append(path).Append(path.EndsWith('/') ? "" : "/");
        // This opens the query, so the address must not bring one along; everything later is
        // joined with an ampersand.
        link.Append($"?{DeepLinkParameters.ReferrerApp}=").Append(AppInfoUtility.GetBundleId());
        if (manager.ProfileManager.Current is { } profile)
            Add(DeepLinkParameters.ReferrerProfile, profile.Id);
        if (QAGUI.Active)
            Add(DeepLinkParameters.EnableQAGUI, "true");
        foreach (var (key, value) in additionalQueryParams ?? [])
            Add(key, value);

        // Only phones open the link; elsewhere it is dropped with a warning.
        if (Application.Platform is Platform.IPhone or Platform.Android)
            Application.OpenPage(link.ToString());
        else
            Log.Warning($"Not available on this platform {Application.Platform}");

        void Add(string key, string value) => link.Append('&').Append(key).Append('=').Append(value);
    }

    /// <summary>
    /// Runs once the gate is passed, or straight away when the caller asked for none.
    /// </summary>
    public static void OnParentGateVerified(this ZumloFamilyManager manager, AppItem item)
    {
        manager.Analytics?.LogEvent("AppsHub See Uninstalled App", new() { ["app"] = item.DeepLink });
        OpenStorePage(item);
    }

    /// <summary>A desktop has no store: the maker's own page stands for it.</summary>
    public static void OpenStorePage(AppItem item) => Application.OpenPage(Application.Platform switch
    {
        Platform.IPhone when !Application.IsEditor => $"itms-apps://itunes.apple.com/app/id{item.IOSAppId}",
        Platform.IPhone or Platform.Android => $"https://play.google.com/store/apps/details?id={item.CurrentPlatformUri}",
        _ => BuildEnv.MakersPage,
    });
}
