using Vexo.Backend.Authenticator;

namespace Vexo.Backend.OAuth;

/// <summary>Signs with the manager's token, even with one that has expired: the server decides.</summary>
public sealed class OAuthenticator(IOAuthManager? oauthManager) : IAuthenticator
{
    public bool CanAuthenticate => oauthManager?.CurrentToken != null;

    public void AuthenticateRequestHeaders(IDictionary<string, string> headers) =>
        headers.Add("Authorization", $"Bearer {(oauthManager?.CurrentToken ?? throw new CannotAuthenticateException()).AccessToken}");
}
