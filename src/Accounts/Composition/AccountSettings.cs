using System.Globalization;
using Newtonsoft.Json;
using Quillfen.Accessibility;
using Quillfen.AccountServices.AppVersion.Releases;
using Vexo.Backend.OAuth;
using Vexo.Diagnostics;

namespace Quillfen.AccountServices;

/// <summary>The section "accounts" of an edition's settings file: all that differs between a classroom and a school.</summary>
public sealed class AccountSettings
{
    const string Section = "accounts";

    /// <summary>The name of a <see cref="LoginAccessMode"/>.</summary>
    [JsonRequired] public string loginAccessMode = "";

    [JsonRequired] public List<int> teacherCodes = [];

    /// <summary>Whether profiles can be made on this device, without a class.</summary>
    [JsonRequired] public bool localProfilesEnabled;

    public int profileCapacity = 20;
    public AccessibilityInstaller.Settings accessibility = new() { isReaderEnabled = true, saveEnabledState = true };

    // The servers. A mode that signs nobody in needs none of them.
    public BackendSettings backend = new();
    public CloudSettings cloud = new();
    public ProfileImportSettings profileImport = new();
    public TeacherWeb.Settings teacherWeb = new();
    public ConnectionChecker.Settings connectionChecker = new();
    public BackendScriptableInstaller.OAuthOverrideSettings oAuthOverride = new();

    // Servers that a school can do without.
    public AppReleaseServiceSettings releases = new();
    public DiagnosticsReporter.Settings diagnostics = new();
    public AmplitudeWebService.Settings analytics = new();

    [JsonIgnore]
    public LoginAccessMode Mode => LoginAccessMode.Named(loginAccessMode)!;

    /// <summary>Fails with a sentence that names the first setting that cannot be used.</summary>
    public static AccountSettings Of(Edition edition)
    {
        var settings = edition.Get<AccountSettings>(Section);
        return settings.Check().FirstOrDefault() is ({ } setting, var what) ? throw edition.Wrong($"{Section}.{setting}", what) : settings;
    }

    IEnumerable<(string Setting, string What)> Check()
    {
        if (LoginAccessMode.Named(loginAccessMode) == null)
            yield return (nameof(loginAccessMode), $"must be one of {string.Join(", ", LoginAccessMode.All)}");
        if (profileCapacity is < 1 or > 1000)
            yield return (nameof(profileCapacity), "must be a number from 1 to 1000");
        if (teacherCodes.Exists(static code => code is < 1 or > 99999))
            yield return (nameof(teacherCodes), "may hold only numbers from 1 to 99999");

        // The keypad takes a code as soon as it is typed, so the longer one could never be finished.
        var codes = teacherCodes.ConvertAll(static code => code.ToString(CultureInfo.InvariantCulture));
        if (codes.Exists(code => codes.Count(longer => longer.StartsWith(code, StringComparison.Ordinal)) > 1))
            yield return (nameof(teacherCodes), "must not hold a code that is the beginning of another");

        (string Name, object? Section)[] sections =
            [(nameof(accessibility), accessibility), (nameof(profileImport), profileImport), (nameof(releases), releases), (nameof(diagnostics), diagnostics), (nameof(analytics), analytics)];
        foreach (var (name, _) in sections.Where(static entry => entry.Section == null))
            yield return (name, "is missing");
        if (Mode.IsOffline)
            yield break;
        if (localProfilesEnabled)
            yield return (nameof(localProfilesEnabled), "must be false where people sign in, since a logout removes all children from the computer");
        if (Addresses().Where(static entry => string.IsNullOrEmpty(entry.Address)).Select(static entry => entry.Setting).ToList() is [var first, .. var others])
            yield return (first, others is [] ? "is missing" : $"is missing, as well as {string.Join(", ", others.Select(static other => $"\"{other}\""))}");
        foreach (var (setting, address) in Addresses().Concat(OptionalAddresses()))
            if (!string.IsNullOrEmpty(address) && !WebRequest.IsSafeAddress(address))
                yield return (setting, "must begin with https, unless it is an address of this computer");
        if (string.IsNullOrEmpty(backend.oauthSettings.clientId))
            yield return ("backend.oauthSettings.clientId", "is missing");
        if (!OAuthHttpListener.CanServe(oAuthOverride?.desktopRedirectUri))
            yield return ("oAuthOverride.desktopRedirectUri", "must be an http address of this computer");
    }

    IEnumerable<(string Setting, string? Address)> OptionalAddresses() =>
    [
        ("backend.oauthSettings." + nameof(OAuthSettings.revokeTokenEndpoint), backend.oauthSettings.revokeTokenEndpoint),
        ("releases.host", releases.host),
        ("diagnostics.endPoint", diagnostics.endPoint),
        ("analytics.endpoint", analytics.endpoint),
        ("teacherWeb.home", teacherWeb?.home),
        ("teacherWeb.teacherGuide", teacherWeb?.teacherGuide),
    ];

    IEnumerable<(string Setting, string? Address)> Addresses() =>
    [
        ("backend.host", backend?.host),
        ("backend.oauthSettings." + nameof(OAuthSettings.authorizationEndpoint), backend?.oauthSettings?.authorizationEndpoint),
        ("backend.oauthSettings." + nameof(OAuthSettings.tokenEndpoint), backend?.oauthSettings?.tokenEndpoint),
        ("backend.oauthSettings." + nameof(OAuthSettings.sessionDestructionEndpoint), backend?.oauthSettings?.sessionDestructionEndpoint),
        ("cloud.address", cloud?.address),
        ("connectionChecker.endpoint", connectionChecker?.endpoint),
    ];
}
