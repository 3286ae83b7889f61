namespace Quillfen.Tallyvale;

/// <summary>What the game needs of the analytics service's own library.</summary>
public interface IAmplitude
{
    /// <summary>Whether each event is also written to the log.</summary>
    bool Logging { get; set; }

    /// <summary>Whether the law that protects the data of children holds.</summary>
    bool ForChildren { get; set; }

    void Initialize(string apiKey);
    void LogEvent(string eventName, Dictionary<string, object>? properties = null);

    /// <param name="propertyName">From now on part of every event.</param>
    /// <param name="value">A text, a whole number or a boolean.</param>
    void SetUserProperty(string propertyName, object value);

    void SetUserID(string userID);
}
