namespace Vexo.Backend.OAuth;

public delegate void AuthorizationTokenEvent(AuthorizationToken token);
public delegate void AuthorizationErrorEvent(string error);
public delegate void AuthorizationCodeEvent(string code, string? state);
public delegate void AuthorizationRefusalEvent(string error, string? state);
public delegate void AuthenticationEvent();
public delegate void RevokeTokenEvent();
public delegate void RevokeTokenErrorEvent(string error);

/// <summary>Signs a user in and holds the token. Results come only as events: await or observe them through its wrappers.</summary>
public interface IOAuthManager
{
    OAuthSettings Settings { get; }
    AuthorizationToken? CurrentToken { get; set; }

    event AuthorizationTokenEvent? AuthorizationTokenReady;
    event AuthenticationEvent? AuthenticationCancelled;

    void Authenticate();
    void CancelAuthentication();
    void RefreshToken();
    void RevokeToken();
}
