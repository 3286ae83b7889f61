using Vexo.Backend.Authenticator;

namespace Vexo.Backend.OAuth;

/// <summary>Signs with the manager's token, even with one that has expired: the server decides.</summary>
/// <param name="renew">For a session that has more to do than the manager when its token is renewed.</param>
public sealed class OAuthenticator(IOAuthManager? oauthManager, Func<CancellationToken, Task>? renew = null) : IAuthenticator
{
    public bool CanAuthenticate => oauthManager?.CurrentToken != null;

    public void AuthenticateRequestHeaders(IDictionary<string, string> headers) =>
        headers.Add("Authorization", $"Bearer {(oauthManager?.CurrentToken ?? throw new CannotAuthenticateException()).AccessToken}");

    // The server may end a sign-in early, and once this computer's clock has been put back, nothing here shows that an hour is over.
    public async Task<T> Send<T>(Func<Task<T>> request, CancellationToken cancellationToken)
    {
        var (token, sent) = (oauthManager?.CurrentToken, oauthManager?.CurrentToken?.AccessToken);
        try
        {
            return await Try();
        }
        catch (Exception e) when ((e as WebRequestException ?? e.InnerException as WebRequestException)?.ResponseCode == 401)
        {
            if (token == null || !await Renew(token, sent, cancellationToken))
                throw;
            return await Try();
        }

        async Task<T> Try()
        {
            var answer = await request();
            token?.isUntried = false;
            return answer;
        }
    }

    /// <returns>Whether the same user has a newer token than the refused one.</returns>
    async Task<bool> Renew(AuthorizationToken token, string? refused, CancellationToken cancellationToken)
    {
        if (token != oauthManager!.CurrentToken)
            return false;
        if (token.AccessToken != refused) // another request was faster
            return true;
        if (token.isUntried)
            return false;
        try
        {
            await (renew?.Invoke(cancellationToken) ?? oauthManager.RefreshTokenAsync(cancellationToken));
            return token == oauthManager.CurrentToken;
        }
        catch (Exception e) when (e is OAuthException or LoginException)
        {
            if (e is OAuthException { IsInvalidGrant: true })
                token.issued_at = 0; // it is over: whoever looks at the session next asks for another sign-in
            return false;
        }
    }
}
