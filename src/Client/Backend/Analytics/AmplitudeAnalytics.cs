/*
 * Passes each call on to the static AnalyticsHelper and keeps no state, so all instances share one
 * library and one initialization. Initialize has to come first, because the helper drops events
 * and user properties that arrive before it.
 */
namespace Quillfen.Tallyvale;

/// <summary>Tells everything to the analytics service through its own library.</summary>
public sealed class AmplitudeAnalytics : IAnalytics
{
    public void Initialize(string apiKey, string appName) => AnalyticsHelper.InitAnalytics(apiKey, appName);
    public void LogEvent(string eventName) => AnalyticsHelper.LogEvent(eventName);
    public void LogEvent(string eventName, Dictionary<string, object> properties) => AnalyticsHelper.LogEvent(eventName, properties);
    public void SetUserProperty(string propertyName, string value) => AnalyticsHelper.SetUserProperty(propertyName, value);
    public void SetUserProperty(string propertyName, int value) => AnalyticsHelper.SetUserProperty(propertyName, value);
    public void SetUserProperty(string propertyName, bool value) => AnalyticsHelper.SetUserProperty(propertyName, value);
    public void SetUserID(string userID) => AnalyticsHelper.SetUserID(userID);
}
