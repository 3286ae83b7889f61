/*
 * Carries an app's settings from its JSON section to the code that asks for them, partly as plain
 * fields and partly as values worked out from screen, platform and environment. ReadFrom takes the
 * section out of an edition and checks its backend and video parts, while Load fetches an asset by
 * its path without these checks. Serialization goes by fields, private ones too, so whatever JSON
 * must not fill is marked as ignored and is left to code. Copy gives a run its own version to
 * change.
 */
using Newtonsoft.Json;
using Quillfen.Commands;
using ZumloFamily.Profiles;

namespace Zumlo.Family;

/// <summary>All that differs between the maker's family apps: the section "family" of an edition, and the game's own commands.</summary>
[JsonObject(MemberSerialization.Fields)]
public sealed class ZumloFamilyProductSettings
{
    public const string ResourcePath = "ZumloFamilyProductSettings";

    const string Section = "family";
    const float LargestPhoneInInches = 6.5f;

    [JsonRequired] public string zumloAppName = "";
    [JsonRequired] public BackendSettings backendSettings = new();

    /// <summary>
    /// Null until code sets it; Copy calls a method on it and throws if that has not happened.
    /// </summary>
    [JsonIgnore] public ProfileSystemInstaller profileSystemInstaller = null!;
    [JsonIgnore] public CommandAsset? clearDataCommand, logoutCommand;

    public bool showAppsHubAtStart, logoutEnabled, deleteAccountEnabled, sharedLogInEnabled;
    public int sessionsBeforeShowingAppsHub;
    public OrientationSettings orientationSettings = new();
    public string amplitudeProductionAPIKey = "", amplitudeExperimentalAPIKey = "";

    /// <summary>They come first in the tracking header.</summary>
    public List<SerializableKeyValueStringPair> xZumloTrackingParameters = [];

    public string oauthClientIdMobile = "", oauthRedirectUriMobile = "";
    public bool quickGameProfileOnFocusEnabled;
    public List<string> quickMenuLauncherUnaffectedScenes = [];
    public string googleAuthWebClientId = "";
    public VideoSettings video = new();

    [JsonIgnore] string? xZumloTracking;

    [JsonConstructor]
    public ZumloFamilyProductSettings() { }

    public string ZumloAppName => zumloAppName;
    public ProfileSystemInstaller ProfileSystemInstaller { get => profileSystemInstaller; set => profileSystemInstaller = value; }
    public bool LogoutEnabled => logoutEnabled;
    public bool DeleteAccountEnabled => deleteAccountEnabled;
    public bool SharedLogInEnabled => sharedLogInEnabled;
    public bool ShowAppsHubAtStart => showAppsHubAtStart;
    public int SessionsBeforeShowingAppsHub => sessionsBeforeShowingAppsHub;
    public OrientationSettings OrientationSettings => orientationSettings;
    public string OauthClientIdMobile => oauthClientIdMobile;
    public string OauthRedirectUriMobile => oauthRedirectUriMobile;
    public string GoogleAuthWebClientId => googleAuthWebClientId;
    public bool QuickGameProfileOnFocusEnabled => quickGameProfileOnFocusEnabled;
    public List<string> QuickMenuLauncherUnaffectedScenes => quickMenuLauncherUnaffectedScenes;
    public CommandAsset? LogoutCommand => logoutCommand;
    public CommandAsset? ClearDataCommand => clearDataCommand;
    public BackendSettings BackendSettings { get => backendSettings; set => backendSettings = value; }
    public BackendEnvironment BackendEnvironment { get => backendSettings.backendEnvironment; set => backendSettings.BackendEnvironment = value; }

    /// <summary>
    /// Only production gets the production key; any other environment gets the experimental one.
    /// </summary>
    public string AmplitudeAPIKey => BackendEnvironment == BackendEnvironment.production ? amplitudeProductionAPIKey : amplitudeExperimentalAPIKey;

    /// <summary>The value of the header "X-Zumlo-Tracking". It stays as it was first asked for.</summary>
    public string XZumloTracking => xZumloTracking ??= BuildTracking();

    public static ZumloFamilyProductSettings? Load() => World.Current.Resources.Asset<ZumloFamilyProductSettings>(ResourcePath);

    public static ZumloFamilyProductSettings ReadFrom(Edition edition)
    {
        var settings = edition.Get<ZumloFamilyProductSettings>(Section);
        settings.backendSettings.Check(edition, $"{Section}.{nameof(backendSettings)}");
        settings.video.Check(edition, $"{Section}.{nameof(video)}");
        return settings;
    }

    public static float DeviceDiagonalSizeInInches()
    {
        var screen = World.Current.Screen;
        // Pixels divided by dots per inch give the sides in inches, and the length of that vector
        // is the diagonal: 2048 x 1536 at 264 dpi is about 7.76 x 5.82, so 9.7 inches.
        return (new Vector2(screen.Width, screen.Height) / screen.Dpi).Length();
    }

    public string GetDeviceType()
    {
        var (width, height) = (World.Current.Screen.Width, World.Current.Screen.Height);
        // Size alone does not make a tablet; the long side must also be less than twice the short
        // one. 2048 x 1536 at 9.7 inches passes both tests, but 2400 x 1080 is a phone at any
        // diagonal, as 2400 is not below 2160.
        return DeviceDiagonalSizeInInches() > LargestPhoneInInches && Math.Max(width, height) < 2 * Math.Min(width, height) ? "tablet" : "phone";
    }

    /// <summary>Settings that a run may change as it likes.</summary>
    public ZumloFamilyProductSettings Copy()
    {
        // The clone shares what is not replaced below: orientation, video, the commands and the
        // list of unaffected scenes stay common to both, so a change inside one shows in the
        // other. A tracking value already built is carried over as well.
        var copy = (ZumloFamilyProductSettings)MemberwiseClone();
        copy.backendSettings = backendSettings.Copy();
        copy.profileSystemInstaller = profileSystemInstaller.Copy();
        copy.xZumloTrackingParameters = [.. xZumloTrackingParameters];
        return copy;
    }

    string BuildTracking()
    {
        var application = World.Current.Application;
        // This appends to the settings' own list, so a second run would double the four pairs; the
        // cache in XZumloTracking prevents that. With one configured pair Store/x the result
        // starts "Store/x;Platform/iOS;AppVersion/".
        xZumloTrackingParameters.AddRange(
            new("Platform", application.Platform switch { Platform.Android => "Android", Platform.IPhone => "iOS", _ => "Editor" }),
            new("AppVersion", application.Version),
            new("AppName", zumloAppName),
            new("DeviceType", GetDeviceType()));
        return string.Join(';', xZumloTrackingParameters.Select(static pair => $"{pair.Key}/{pair.Value}"));
    }

    public sealed record SerializableKeyValueStringPair(string Key, string Value);
}
