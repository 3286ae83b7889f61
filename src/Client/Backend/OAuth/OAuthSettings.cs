using Newtonsoft.Json;
using Vexo.Persistence;

namespace Vexo.Backend.OAuth;

/// <summary>One client of a sign-in service: where the service is, who we are to it, and how its answer comes back.</summary>
public sealed class OAuthSettings : IEngineJsonHooks
{
    public enum IOSBrowserSettings { VisibleStatusBars = 0, Fullscreen = 1 }
    public enum AndroidBrowserSettings { ExternalBrowserApp = 0, Fullscreen = 1 }

    public string authorizationEndpoint = "";
    public string tokenEndpoint = "";

    /// <summary>Empty: tokens are not revoked.</summary>
    public string revokeTokenEndpoint = "";

    // Or reading a list would add to the default one.
    [JsonProperty(ObjectCreationHandling = ObjectCreationHandling.Replace)]
    public List<string> scope = ["public"];

    public List<AdditionalAuthorizationParameter> additionalAuthorizationParameters = [];
    public bool disablePKCE;
    public string clientId = "";

    /// <summary>Empty for a public client.</summary>
    public string clientSecret = "";

    /// <summary>The text resource that the browser shows when it has brought the answer to a desktop. Without one it shows our own page.</summary>
    public string? redirectHtmlPage;

    public string redirectUri = "";

    /// <summary>The older form of <see cref="redirectUri"/>, in two parts.</summary>
    public string customUriScheme = "", redirectPath = "";

    /// <summary>Opened at a logout, so that the browser forgets the user too.</summary>
    public string sessionDestructionEndpoint = "";

    public IOSBrowserSettings iOSBrowserSettings;
    public AndroidBrowserSettings androidBrowserSettings;

    [JsonIgnore]
    public IEnumerable<KeyValuePair<string, string>> AdditionalAuthorizationParameters =>
        additionalAuthorizationParameters.Select(static parameter => KeyValuePair.Create(parameter.key, parameter.value));

    public OAuthSettings Clone()
    {
        var json = new EngineJsonSerializor();
        return json.Deserialize<OAuthSettings>(json.Serialize(this))!;
    }

    /// <summary>Whether this platform shows the sign-in page inside the app.</summary>
    public bool IsFullscreenOn(Platform platform) => platform switch
    {
        Platform.Android => androidBrowserSettings == AndroidBrowserSettings.Fullscreen,
        Platform.IPhone => iOSBrowserSettings == IOSBrowserSettings.Fullscreen,
        _ => false,
    };

    void IEngineJsonHooks.BeforeSerialize()
    {
        if (!string.IsNullOrEmpty(redirectUri))
            customUriScheme = redirectPath = "";
    }

    void IEngineJsonHooks.AfterDeserialize()
    {
        if (string.IsNullOrEmpty(redirectUri) && !string.IsNullOrEmpty(customUriScheme) && !string.IsNullOrEmpty(redirectPath))
            (redirectUri, customUriScheme, redirectPath) = ($"{customUriScheme}://{redirectPath}", "", "");
    }

    public sealed class AdditionalAuthorizationParameter(string key, string value)
    {
        public string key = key, value = value;
    }
}
