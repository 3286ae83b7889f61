using Newtonsoft.Json;
using Vexo.Backend.OAuth;

namespace Zumlo.Family.Login;

/// <summary>The sign-in of the stub environment: it always succeeds, and never expires.</summary>
public sealed class LoginAccessControllerStub(ISharedLoginStorage sharedLoginStorage, Session session) : ILoginAccessController
{
    const string StubUserId = "UserStub";

    string? userId = StubUserId;

    public event Action<AuthorizationToken>? OnSuccessfulAuthentication;
    public event CurrentUserEvent? OnCurrentUserChanged { add { } remove { } }
    public event Action<string>? OnFailedAuthentication { add { } remove { } }
    public event Action<string>? OnFailedGetUserInfo { add { } remove { } }
    public event Action? OnCancelLogin { add { } remove { } }

    public string? CurrentUserID { get => userId; set => userId = value; }
    public bool CurrentUserIsStubUser => false;
    public string? PreviousUserID => "";
    public bool PreviousUserWasStubUser { get; set; }
    public bool LoggedIn { get; private set; }
    public bool LoggingIn => false;
    public bool SessionExpired => false;

    /// <summary>It has the form of a token, names the made-up parent, and opens nothing.</summary>
    public static AuthorizationToken FakeToken()
    {
        string[] parts = ["""{"alg":"HS256","typ":"JWT"}""", $$"""{"sub":"{{StubUserId}}"}""", "signed by nobody"];
        var accessToken = string.Join('.', parts.Select(static part => Base64Url.Encode(System.Text.Encoding.UTF8.GetBytes(part))));
        return new(accessToken, 1234, "dummyRefreshToken", "dummyScope", "dummyTokenType");
    }

    public void LoadSession() => LoggedIn = !string.IsNullOrEmpty(session.Data.userId);

    public void SetTokenAndUser(AuthorizationToken token)
    {
        LoggedIn = true;
        (session.Data.token, session.Data.deviceSecret, session.Data.idToken) = (token, token.device_secret, token.id_token);
    }

    public void AttemptAuthenticate() => Authenticate();
    public void CancelAttempt() { }

    public IObservable<AuthorizationToken> Authenticate()
    {
        if (LoggedIn)
            return Refuse<AuthorizationToken>("Already logged in");
        LoggedIn = true;
        return RefreshSession();
    }

    public IObservable<AuthorizationToken> RefreshSession()
    {
        if (!LoggedIn)
            return Refuse<AuthorizationToken>("No logged in");
        var token = FakeToken();
        OnSuccessfulAuthentication?.Invoke(token);
        return Observable.Return(token);
    }

    public IObservable<string> Logout()
    {
        if (!LoggedIn)
            return Refuse<string>("No logged in");
        (LoggedIn, session.Data.userData) = (false, null);
        return Observable.Return(userId ?? "");
    }

    public SharedLoginUsersList GetUsersFromSharedKeystore(bool clearCache, string backendEnvironment)
    {
        var text = sharedLoginStorage.GetUsersListJson();
        try
        {
            return SharedLoginUsersList.Parse(text);
        }
        catch (JsonException e)
        {
            Log.Error($"unable to parse TestSettings usersListJson:{text}\n{e}");
            return new([], []);
        }
    }

    public void AddUserToSharedKeystore(SharedLoginUser user) { }
    public void RemoveUserFromSharedKeystore(string? uuid) { }
    public void ClearSharedKeystore() { }

    static IObservable<T> Refuse<T>(string why) => Observable.Throw<T>(new LoginException(why));
}
