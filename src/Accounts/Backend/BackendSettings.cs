using Vexo.Backend.OAuth;
using Vexo.Persistence;

namespace Quillfen.AccountServices;

/// <summary>Where the user backend is, and how one signs in there.</summary>
public sealed class BackendSettings
{
    public string host = "";
    public OAuthSettings oauthSettings = new();

    public static BackendSettings Clone(BackendSettings settings)
    {
        var json = new EngineJsonSerializor();
        return json.Deserialize<BackendSettings>(json.Serialize(settings))!;
    }
}

public enum IOSBrowserOverrideSettings { Default = -1, VisibleStatusBars = 0, Fullscreen = 1 }

public enum AndroidBrowserOverrideSettings { Default = -1, ExternalBrowserApp = 0, Fullscreen = 1 }

/// <summary>A backend's address in parts, for a developer's tools. Nothing in the game uses this class.</summary>
public sealed class BackendEnvironment
{
    public string scheme = "https", subdomain = "", domain = "", topLevelDomain = "", url = "", path = "";
    public int port;
    public bool test;
}

/// <summary>The place for a build that brings sign-in settings of its own. Nothing in the game uses this class.</summary>
public abstract class OAuthSettingsOverrideInstaller(OAuthSettings settings) : Module
{
    public OAuthSettings oAuthSettings = settings;

    public abstract void Override();
}
