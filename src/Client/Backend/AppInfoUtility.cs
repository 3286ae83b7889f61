namespace Quillfen.Tallyvale;

/// <summary>What services ask about this app: its build, its system, and what it was started with.</summary>
public static class AppInfoUtility
{
    static Application Application => World.Current.Application;

    public static string GetBundleId() => BuildEnv.instance.GetBundleId() ?? "";
    public static string GetVersion() => BuildEnv.instance.GetBuildVersion() ?? "";
    public static string GetFullVersion() => BuildEnv.instance.GetFullVersionNumber() ?? "";

    public static string GetPlatformName() => GetPlatformName(Application.Platform);

    public static string GetPlatformName(Platform runtimePlatform) => runtimePlatform switch
    {
        Platform.Mac => "mac",
        Platform.Windows => "windows",
        Platform.IPhone => "ios",
        Platform.Android => "android",
        Platform.Linux => "linux",
        _ => throw new NotSupportedException($"{runtimePlatform} is not a platform supported by the AppUpdateService"),
    };

    public static bool IsLaunchParameterPresent(string parameterName) => PlaceInUrl(parameterName) >= 0;

    /// <summary>A value from the link that started the game, or else from the Android app that did. Null: there is none.</summary>
    public static string? ExtractLaunchParameter(string parameterName)
    {
        if (PlaceInUrl(parameterName) is >= 0 and var place)
            return Application.LaunchUrl[place..].Split('=', '?', '&')[1];
        if (Application.Android is not { } activity)
            return null;
        var extra = activity.LaunchExtra(parameterName);
        Log.Info(extra == null
            ? $"ExtractLaunchParameter no {parameterName}"
            : $"ExtractLaunchParameter try getting extra {parameterName} value:{extra}");
        return extra;
    }

    // Not by the rules of the user's language: in Turkish an i is no I.
    static int PlaceInUrl(string parameterName) => Application.LaunchUrl.IndexOf($"{parameterName}=", StringComparison.OrdinalIgnoreCase);
}
