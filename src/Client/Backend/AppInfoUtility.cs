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
        if (Application.AndroidBridge is not { } bridge)
            return null;
        using var activity = bridge.CurrentActivity();
        using var intent = activity.Call("getIntent") as IAndroidObject;
        using var extras = intent?.Call("hasExtra", parameterName) is true ? intent.Call("getExtras") as IAndroidObject : null;
        var extra = extras?.Call("getString", parameterName) as string;
        Log.Info(extra == null
            ? $"ExtractLaunchParameter no {parameterName}"
            : $"ExtractLaunchParameter try getting extra {parameterName} value:{extra}");
        return extra;
    }

    // Not by the rules of the user's language: in Turkish an i is no I.
    static int PlaceInUrl(string parameterName) => Application.LaunchUrl.IndexOf($"{parameterName}=", StringComparison.OrdinalIgnoreCase);
}
