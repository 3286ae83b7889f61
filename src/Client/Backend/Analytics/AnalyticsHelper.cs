/*
 * Holds the one analytics client of the process and passes events and user properties to it.
 * InitAnalytics moves the state from NotInitialized through Pending to Initialized, and LogEvent
 * chooses by that state whether to drop, queue or send. User properties are not queued: without a
 * client they are dropped.
 */
namespace Quillfen.Tallyvale;

/// <summary>Starts the analytics service's library, once in the life of the process. What was said before that is lost.</summary>
public static class AnalyticsHelper
{
    public enum InitializationState { NotInitialized, Pending, Initialized }

    /// <summary>
    /// Filled only while initialization is under way, for example when a call made inside it logs
    /// an event.
    /// </summary>
    static readonly List<(string Name, Dictionary<string, object>? Properties)> pendingEvents = [];
    static IAmplitude? amplitude;
    static InitializationState initializationState;
    static string appName = "";

    public static IAmplitude? API => amplitude;

    public static void InitAnalytics(string apiKey, string appName)
    {
        // The name is stored before the check for an earlier start, so a second call still changes
        // what SetDefaultUserProperties sends, though the client is not initialized again.
        AnalyticsHelper.appName = appName;
        InitAnalytics(apiKey);
    }

    public static void InitAnalytics(string apiKey)
    {
        if (initializationState != InitializationState.NotInitialized)
            return;
        initializationState = InitializationState.Pending;
        amplitude = Amplitude.Instance;
        amplitude.Logging = World.Current.Application.IsDebugBuild;
        amplitude.ForChildren = true;
        amplitude.Initialize(apiKey);
        // The defaults are set before the waiting events are sent, so that those events can
        // already carry them.
        SetDefaultUserProperties();
        // The state changes before the loop below. An event logged during the loop then goes
        // straight to the client instead of being added to the list that is being enumerated,
        // which would throw.
        initializationState = InitializationState.Initialized;
        Log.Info("Analytics initialization completed");

        foreach (var (name, properties) in pendingEvents)
            amplitude.LogEvent(name, properties);
        pendingEvents.Clear();
    }

    public static void LogEvent(string evt, Dictionary<string, object>? properties = null)
    {
        // Initialized is reached only after the client is assigned, so it cannot be null here.
        if (initializationState == InitializationState.Initialized)
            amplitude!.LogEvent(evt, properties);
        else if (initializationState == InitializationState.Pending)
            pendingEvents.Add((evt, properties));
    }

    public static void SetUserProperty(string propertyName, string value) => amplitude?.SetUserProperty(propertyName, value);
    public static void SetUserProperty(string propertyName, int value) => amplitude?.SetUserProperty(propertyName, value);
    public static void SetUserProperty(string propertyName, bool value) => amplitude?.SetUserProperty(propertyName, value);
    public static void SetUserID(string userID) => amplitude?.SetUserID(userID);

    public static void SetDefaultUserProperties()
    {
        foreach (var (name, value) in DefaultUserProperties(appName))
            amplitude?.SetUserProperty(name, value);
    }

    /// <summary>What every event says of the app.</summary>
    internal static (string Name, object Value)[] DefaultUserProperties(string appName) =>
    [
        ("app_name", appName),
        ("app_version", World.Current.Application.Version),
        ("app_identifier", AppInfoUtility.GetBundleId()),
        // No desktop knows who installed a program.
        ("app_installer_name", ""),
        ("app_install_mode", "Unknown"),
        ("app_bundle_id", AppInfoUtility.GetBundleId()),
        ("app_full_version", AppInfoUtility.GetFullVersion()),
        ("app_is_debug_build", World.Current.Application.IsDebugBuild),
    ];
}
