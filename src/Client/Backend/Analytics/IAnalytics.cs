namespace Quillfen.Tallyvale;

/// <summary>Where screens and services tell what happens in them.</summary>
public interface IAnalytics
{
    void Initialize(string apiKey, string appName);
    void LogEvent(string eventName);

    /// <param name="eventName">What happened.</param>
    /// <param name="properties">Texts, numbers or booleans by name.</param>
    void LogEvent(string eventName, Dictionary<string, object> properties);

    void SetUserProperty(string propertyName, string value);
    void SetUserProperty(string propertyName, int value);
    void SetUserProperty(string propertyName, bool value);
    void SetUserID(string userID);
}
