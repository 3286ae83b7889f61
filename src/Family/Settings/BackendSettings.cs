using Newtonsoft.Json;
using Vexo.Backend.OAuth;

namespace Zumlo.Family;

/// <summary>The numbers stand in stored sessions; the names in the shared keystore, in links and in domains.</summary>
public enum BackendEnvironment { production = 0, experimental = 1, stage = 2, qa = 3, stub = 4 }

/// <summary>Where the family's backend is. Its addresses are written for production, and rewritten for any other environment.</summary>
[JsonObject(MemberSerialization.Fields)]
public sealed class BackendSettings : ZumloFamilyServiceBackend.IEndPointSettings
{
    [JsonRequired] public BackendEnvironment backendEnvironment;

    /// <summary>Both hold a query already.</summary>
    public string loginEndPoint = "", signupEndPoint = "";

    public string userDataEndPoint = "", authenticateEndPoint = "", zumloEventEndPoint = "", deleteAccountEndpoint = "";
    public OAuthSettings oauthSettings = new();
    public bool useAnalytics;

    /// <summary>Scheme and host of the relay for the parents' feedback. Empty: none is sent.</summary>
    public string feedbackRelay = "";

    /// <summary>What other environments change in the addresses. Empty: they all have the same ones.</summary>
    public string productionDomain = "";

    /// <summary>Whom a token from the shared keystore is asked for: the REST API of production.</summary>
    public string tokenExchangeAudience = "";

    // Read from a file, a class of fields is made without any constructor unless one is named.
    [JsonConstructor]
    public BackendSettings() { }

    public string LoginEndPoint { get => loginEndPoint; set => loginEndPoint = value; }
    public string SignupEndPoint { get => signupEndPoint; set => signupEndPoint = value; }
    public string UserDataEndPoint { get => userDataEndPoint; set => userDataEndPoint = value; }
    public string AuthenticateEndPoint { get => authenticateEndPoint; set => authenticateEndPoint = value; }
    public string ZumloEventEndpoint { get => zumloEventEndPoint; set => zumloEventEndPoint = value; }
    public string DeleteAccountEndpoint { get => deleteAccountEndpoint; set => deleteAccountEndpoint = value; }
    public string TokenEndPoint { get => oauthSettings.tokenEndpoint; set => oauthSettings.tokenEndpoint = value; }
    public string TokenExchangeAudience => tokenExchangeAudience;
    public OAuthSettings OAuthSettings => oauthSettings;
    public bool UseAnalytics => useAnalytics;

    /// <summary>Without them there is only the stub.</summary>
    public bool HasAddresses => userDataEndPoint != "";

    public bool UseFullScreenBrowser => World.Current.Application is { IsEditor: false } application && oauthSettings.IsFullscreenOn(application.Platform);

    /// <summary>The first environment other than production decides the addresses for good: set it on a copy.</summary>
    public BackendEnvironment BackendEnvironment
    {
        get => backendEnvironment;
        set
        {
            backendEnvironment = value;
            if (value != BackendEnvironment.production)
                UpdateEndPoints(value);
        }
    }

    /// <summary>"api.family.example" becomes "api-qa.family.example".</summary>
    public static string ConvertEndpoint(string address, BackendEnvironment environment, string productionDomain) => productionDomain == ""
        ? address
        : address.Replace(productionDomain, productionDomain.Insert(productionDomain.Split('.')[0].Length, $"-{environment}"), StringComparison.Ordinal);

    public void UpdateEndPoints(BackendEnvironment environment)
    {
        Convert(ref loginEndPoint);
        Convert(ref signupEndPoint);
        Convert(ref authenticateEndPoint);
        Convert(ref userDataEndPoint);
        Convert(ref zumloEventEndPoint);
        Convert(ref deleteAccountEndpoint);
        Convert(ref oauthSettings.authorizationEndpoint);
        Convert(ref oauthSettings.tokenEndpoint);
        Convert(ref oauthSettings.revokeTokenEndpoint);

        void Convert(ref string address) => address = ConvertEndpoint(address, environment, productionDomain);
    }

    public BackendSettings Copy()
    {
        var copy = (BackendSettings)MemberwiseClone();
        copy.oauthSettings = oauthSettings.Clone();
        return copy;
    }

    /// <summary>Refuses at the start what would fail only at a parent's sign-in.</summary>
    internal void Check(Edition edition, string section)
    {
        if (!Enum.IsDefined(backendEnvironment))
            throw edition.Wrong($"{section}.{nameof(backendEnvironment)}", "has a value that cannot be used");
        if (backendEnvironment == BackendEnvironment.stub && !HasAddresses)
            return;
        (string Name, string Address)[] needed =
        [
            (nameof(loginEndPoint), loginEndPoint), (nameof(signupEndPoint), signupEndPoint),
            (nameof(userDataEndPoint), userDataEndPoint), (nameof(authenticateEndPoint), authenticateEndPoint),
            ($"{nameof(oauthSettings)}.{nameof(oauthSettings.tokenEndpoint)}", TokenEndPoint),
        ];
        foreach (var (name, address) in needed)
            if (!WebRequest.IsSafeAddress(address))
                throw edition.Wrong($"{section}.{name}", "must begin with https, or lead to this computer");
        foreach (var (name, address) in needed[..2])
            if (!address.Contains('?'))
                throw edition.Wrong($"{section}.{name}", "must hold a query");
    }
}
