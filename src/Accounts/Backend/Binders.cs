using Vexo.Backend.Authenticator;
using Vexo.Backend.OAuth;
using Vexo.Backend.UserBackend.Stubs;

namespace Quillfen.AccountServices;

/// <summary>Hands the doubles of the backend their network, for as long as the container lives.</summary>
public sealed class NetworkStubBinder(INetworkStub network, IEnumerable<INetworkServiceStub> services) : IInitializable, IDisposable
{
    public void Initialize() => Hand(network);
    public void Dispose() => Hand(null);

    void Hand(INetworkStub? value)
    {
        foreach (var service in services)
            service.Network = value;
    }
}

/// <summary>Hands the clients of the backend the signer of their requests, for as long as the container lives.</summary>
public sealed class AuthenticatorBinder(IAuthenticator authenticator, IEnumerable<IAuthenticable> clients) : IInitializable, IDisposable
{
    public void Initialize() => Hand(authenticator);
    public void Dispose() => Hand(null);

    void Hand(IAuthenticator? value)
    {
        foreach (var client in clients)
            client.Authenticator = value;
    }
}

/// <summary>Has the sign-in page speak the language of the screens.</summary>
public sealed class OAuthLocaleParameterBinder(OAuthSettings settings) : ILocaleHandler
{
    public void OnLocaleSet(Glocale locale, Glocale localeUI) => settings.SetParameter("locale", localeUI.CultureInfo.TwoLetterISOLanguageName);
}

/// <summary>Tells the sign-in page whether a child or a grown-up is coming.</summary>
public sealed class OAuthUserTypeParameterBinder(OAuthSettings settings) : IUserTypeObserver
{
    public void OnUserType(UserType userType) => settings.SetParameter("user_type", userType switch
    {
        UserType.Student => "profile",
        UserType.Teacher or UserType.Parent => "user",
        _ => throw new ArgumentException("unknown value"),
    });
}

static class OAuthParameters
{
    public static void SetParameter(this OAuthSettings settings, string key, string value)
    {
        if (settings.additionalAuthorizationParameters.Find(parameter => parameter.key == key) is { } present)
            present.value = value;
        else
            settings.additionalAuthorizationParameters.Add(new(key, value));
    }
}
