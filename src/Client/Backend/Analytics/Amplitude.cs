using Newtonsoft.Json;

namespace Quillfen.Tallyvale;

/// <summary>
/// Our own client of the analytics service, where its library does not run. It sends each event with what is known of the user,
/// and only if the build names an address for that under ANALYTICS_ADDRESS.
/// </summary>
public sealed class Amplitude : IAmplitude
{
    const string AddressKey = "ANALYTICS_ADDRESS";

    readonly Dictionary<string, object> userProperties = [];
    string? apiKey, userId;

    /// <summary>The one that the whole program uses.</summary>
    public static IAmplitude Instance { get; set; } = new Amplitude();

    public bool Logging { get; set; }

    // Nothing is ever told but what the game says, so there is nothing more to hold back.
    public bool ForChildren { get; set; }

    public void Initialize(string apiKey) => this.apiKey = apiKey;
    public void SetUserProperty(string propertyName, object value) => userProperties[propertyName] = value;
    public void SetUserID(string userID) => userId = userID;

    public void LogEvent(string eventName, Dictionary<string, object>? properties = null)
    {
        if (Logging)
            Log.Info($"Analytics: {eventName}");
        if (!BuildEnv.instance.ContainsPref(AddressKey))
            return;
        var happened = new
        {
            event_type = eventName,
            user_id = userId,
            time = new DateTimeOffset(Clock.UtcNow).ToUnixTimeMilliseconds(),
            event_properties = properties,
            user_properties = userProperties,
        };
        Send(JsonConvert.SerializeObject(new { api_key = apiKey, events = new[] { happened } })).Forget("analytics");
    }

    static async Task Send(string json)
    {
        try
        {
            await new WebRequest("POST", BuildEnv.instance.GetPref(AddressKey) ?? "") { Timeout = 5 }.SetJson(json).Send(CancellationToken.None);
        }
        catch (WebRequestException e)
        {
            Log.Warning($"An event did not reach the analytics service: {e.Error}");
        }
    }
}
