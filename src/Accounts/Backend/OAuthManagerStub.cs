using Vexo.Backend.OAuth;

namespace Quillfen.AccountServices;

/// <summary>Signs in without a browser: it answers at once with its token, or never.</summary>
public sealed class OAuthManagerStub : IOAuthManager
{
    public AuthorizationToken? token = new AuthorizationTokenStub();
    public OAuthSettings settings = new();
    public bool error;

    public event AuthorizationTokenEvent? AuthorizationTokenReady;
    public event AuthenticationEvent? AuthenticationCancelled;

    public OAuthSettings Settings => settings;
    public AuthorizationToken? CurrentToken { get => token; set => token = value; }
    public IOAuthManager BaseManager => this;

    public void Authenticate()
    {
        if (!error)
            AuthorizationTokenReady?.Invoke(token ??= new AuthorizationTokenStub());
    }

    public void CancelAuthentication() => AuthenticationCancelled?.Invoke();
    public void RefreshToken() => Authenticate();
    public void RevokeToken() => throw new NotImplementedException("A token that no server gave cannot be revoked.");
}
