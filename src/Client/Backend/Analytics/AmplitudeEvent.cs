using Newtonsoft.Json;

namespace Quillfen.Tallyvale;

/// <summary>Something that happened, with what was known of the user then. Its JSON is what the analytics service is sent.</summary>
[JsonObject(MemberSerialization.OptIn, ItemNullValueHandling = NullValueHandling.Ignore)]
public sealed class AmplitudeEvent(string? eventType, Dictionary<string, object>? eventProperties, AmplitudeUserState userState, long time)
{
    readonly AmplitudeUserState userState = userState.Clone();

    [JsonProperty("event_type")]
    readonly string? eventType = eventType;

    [JsonProperty("event_properties")]
    readonly Dictionary<string, object>? eventProperties = eventProperties == null ? null : new(eventProperties);

    [JsonProperty]
    readonly long time = time;

    public AmplitudeEvent(string? eventType, Dictionary<string, object>? eventProperties, AmplitudeUserState userState)
        : this(eventType, eventProperties, userState, new DateTimeOffset(Clock.UtcNow).ToUnixTimeMilliseconds()) { }

    [JsonProperty("user_properties")]
    public Dictionary<string, object> CustomUserProperties => userState.CustomUserProperties;

    public AmplitudeGeneralUserProperties GeneralUserProperties => userState.GeneralUserProperties;

    [JsonProperty]
    public Dictionary<string, object>? EventProperties => eventProperties;

    [JsonProperty]
    public string? EventType => eventType;

    /// <summary>Milliseconds since 1970.</summary>
    public long Time => time;

    // The service takes no event without one of these two. The other facts of a child's device stay at home.
    [JsonProperty("user_id")]
    string? UserId => GeneralUserProperties.userId;

    [JsonProperty("device_id")]
    string? DeviceId => GeneralUserProperties.deviceId;
}

/// <summary>Who plays, and on what.</summary>
public sealed class AmplitudeUserState
{
    public AmplitudeGeneralUserProperties GeneralUserProperties;
    public Dictionary<string, object> CustomUserProperties = [];
}

public static class AmplitudeUserStateExtension
{
    public static AmplitudeUserState Clone(this AmplitudeUserState state) =>
        new() { GeneralUserProperties = state.GeneralUserProperties, CustomUserProperties = new(state.CustomUserProperties) };
}

public record struct AmplitudeGeneralUserProperties
{
    public string? userId, deviceId, platform, osName, osVersion, country, language, deviceModel, deviceBrand, deviceManufacturer;
}
