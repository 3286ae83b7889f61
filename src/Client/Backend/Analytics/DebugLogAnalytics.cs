/*
 * Stands in for a sending analytics service by turning each call into one log line, with no state
 * and no required order of calls.
 */
using System.Globalization;

namespace Quillfen.Tallyvale;

/// <summary>Writes every event to the log and sends nothing.</summary>
public sealed class DebugLogAnalytics : IAnalytics
{
    /// <summary>
    /// The key itself is kept out of the log; only the project name is written.
    /// </summary>
    public void Initialize(string apiKey, string appName) => Log.Info($"Set API Key : (hidden); Set Project Name : {appName}");

    public void LogEvent(string eventName) => Log.Info($"Analytics Event: {eventName}");

    public void LogEvent(string eventName, Dictionary<string, object> properties)
    {
        // The invariant culture makes 1.5 read "1.5" on every device, also where the local decimal
        // sign is a comma.
        var pairs = properties.Select(static pair => string.Create(CultureInfo.InvariantCulture, $"[{pair.Key}] = {pair.Value}"));
        Log.Info($"Analytics Event: {eventName} with properties {string.Join(", ", pairs)}");
    }

    public void SetUserProperty(string propertyName, string value) => Log.Info($"User property: {propertyName} = {value}");
    public void SetUserProperty(string propertyName, int value) => Log.Info(string.Create(CultureInfo.InvariantCulture, $"User property: {propertyName} = {value}"));
    public void SetUserProperty(string propertyName, bool value) => Log.Info($"User property: {propertyName} = {value}");
    public void SetUserID(string userID) => Log.Info($"Set user ID : {userID}");
}
