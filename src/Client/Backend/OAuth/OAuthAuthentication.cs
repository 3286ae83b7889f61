using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Newtonsoft.Json;
using Vexo.Backend.Browser;
using Vexo.Persistence;

namespace Vexo.Backend.OAuth;

/// <summary>Speaks OAuth 2 for one sign-in, one renewal or one revoke. It tells the outcome by its events.</summary>
public class OAuthAuthentication(OAuthSettings settings, IDictionary<string, string>? additionalHeadersParameters = null)
{
    const string grantType = "authorization_code";
    const string CODE_VERIFIER_VALID_CHARACTERS = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-_.~";
    const int CODE_VERIFIER_LENGTH = 43;
    const int TimeoutSeconds = 20, LargestAnswer = 1 << 20;

    readonly CryptoRandom secureRandom = new();
    string codeVerifier = "";
    string? state;

    public event AuthorizationTokenEvent? AccountTokenReceived;
    public event AuthorizationErrorEvent? AccountTokenError;
    public event RevokeTokenEvent? RevokeTokenComplete;
    public event RevokeTokenErrorEvent? RevokeTokenError;

    /// <summary>All that is known of the failure whose text <see cref="AccountTokenError"/> has told.</summary>
    public OAuthException? TokenFailure { get; private set; }

    public static string ShaAndUrlEncode(string verifier) => Base64Url.Encode(SHA256.HashData(Encoding.ASCII.GetBytes(verifier)));

    public static T? ParseFromJson<T>(string text)
    {
        try
        {
            return new EngineJsonSerializor().Deserialize<T>(text);
        }
        catch (JsonException e)
        {
            // Not the text itself: half an answer can hold a whole token.
            throw new ArgumentException($"{nameof(OAuthAuthentication)} : Failed to parse data : ' {text.Length} characters ' into {typeof(T).FullName}", e);
        }
    }

    /// <summary>Opens the page on which the user signs in.</summary>
    public void SendAuthorizationRequest(string redirectUri, string clientId, string authorizationEndpoint, IEnumerable<string> scopes,
        IEnumerable<KeyValuePair<string, string>>? additionalParameters = null)
    {
        var scope = Uri.EscapeDataString(string.Join(' ', scopes));
        if (settings.disablePKCE)
        {
            SendAuthorizationRequestWithoutPKCE(redirectUri, clientId, authorizationEndpoint, scope, additionalParameters ?? []);
            return;
        }

        state = secureRandom.Next(int.MaxValue).ToString(CultureInfo.InvariantCulture);
        OrderedDictionary<string, string> query = new()
        {
            ["response_type"] = "code",
            ["client_id"] = clientId,
            ["code_challenge"] = ShaAndUrlEncode(GenerateCodeVerifier()),
            ["code_challenge_method"] = "S256",
            ["state"] = state,
        };
        AddUnlessEmpty(query, "redirect_uri", redirectUri);
        AddUnlessEmpty(query, "scope", scope);
        OpenURLInBrowser(Address(authorizationEndpoint, query.Concat(additionalParameters ?? [])));
    }

    /// <summary>Whether an answer belongs to this sign-in. Without PKCE there is no state, and every answer does.</summary>
    public bool IsOwnState(string? receivedState) => state == null || state == receivedState;

    public bool VerifyAndResetState(string? receivedState)
    {
        var isOwn = IsOwnState(receivedState);
        state = null;
        return isOwn;
    }

    public Task DoTokenRequest(string code, string redirectUri, string clientId, string? clientSecret, string tokenEndpoint, CancellationToken cancellation) =>
        GetToken(WithClient(new() { ["grant_type"] = grantType, ["code"] = code, ["redirect_uri"] = redirectUri }, clientId, clientSecret), tokenEndpoint, cancellation);

    public Task DoRefreshRequest(string clientId, string? clientSecret, string tokenEndpoint, AuthorizationToken token, CancellationToken cancellation) =>
        GetToken(WithClient(new() { ["grant_type"] = "refresh_token", ["refresh_token"] = token.RefreshToken ?? "" }, clientId, clientSecret), tokenEndpoint, cancellation);

    /// <summary>Posts a form to the token endpoint, and tells the token or the error.</summary>
    public async Task GetToken(IEnumerable<KeyValuePair<string, string>> form, string tokenEndpoint, CancellationToken cancellation)
    {
        var request = new WebRequest("POST", tokenEndpoint) { Headers = { ["Accept"] = "application/json" } };
        var failure = await Post(request.SetForm(form), cancellation);
        AuthorizationToken token;
        try
        {
            token = ReadToken(request, failure, form);
        }
        catch (OAuthException e)
        {
            TokenFailure = e;
            AccountTokenError?.Invoke(e.Message);
            return;
        }
        OnAccountTokenReceived(token);
    }

    /// <summary>Revokes the access token, then the refresh token. The first failure ends it.</summary>
    public async Task DoRevokeToken(string? revokeEndpoint, AuthorizationToken? token, CancellationToken cancellation)
    {
        if (string.IsNullOrEmpty(revokeEndpoint))
        {
            Log.Error("revokeToken endpoint is null");
            return;
        }
        if (token == null)
        {
            Log.Info("no token to revoke");
            return;
        }

        await RevokeToken(revokeEndpoint, $"Bearer {token.AccessToken}", "access_token", cancellation);
        // A standard server answers 200 to the form above and leaves the token valid.
        if (await TryRevoke(revokeEndpoint, token.AccessToken ?? "", "access_token", cancellation) is { } failure)
            Log.Warning(failure.Message);
        if (!string.IsNullOrEmpty(token.RefreshToken))
            await RevokeToken(revokeEndpoint, token.RefreshToken, "refresh_token", cancellation);
        Log.Info("RevokeToken complete");
        RevokeTokenComplete?.Invoke();
    }

    /// <exception cref="OAuthException">With the text that <see cref="RevokeTokenError"/> has told.</exception>
    public async Task RevokeToken(string endpoint, string token, string tokenTypeHint, CancellationToken cancellation)
    {
        if (await TryRevoke(endpoint, token, tokenTypeHint, cancellation) is not { } failure)
            return;
        RevokeTokenError?.Invoke(failure.Message);
        throw failure;
    }

    protected virtual void OnAccountTokenReceived(AuthorizationToken token)
    {
        if (token.IssuedAtIsNull)
            token.IssuedAt = Clock.LocalNow;
        AccountTokenReceived?.Invoke(token);
    }

    static void AddUnlessEmpty(OrderedDictionary<string, string> pairs, string name, string? value)
    {
        if (!string.IsNullOrEmpty(value))
            pairs[name] = value;
    }

    static string Address(string endpoint, IEnumerable<KeyValuePair<string, string>> query) =>
        endpoint + (endpoint.Contains('?') ? '&' : '?') + string.Join('&', query.Select(static pair => $"{pair.Key}={pair.Value}"));

    static AuthorizationToken ReadToken(WebRequest request, WebRequestException? failure, IEnumerable<KeyValuePair<string, string>> form)
    {
        var status = request.ResponseCode;
        if (request.Result == WebResult.ConnectionError)
            throw new OAuthException("Error 0 --> ", new BackendNetworkException($"Network Error: {request.Error}", failure));
        try
        {
            var told = ParseFromJson<JsonError>(request.Text) ?? new();
            told.error_description = WithoutSecrets(told.error_description ?? "", form);
            if (status != 200 || failure != null)
                throw new OAuthException($"Error {status} --> {told.error_description}") { Status = status, Error = told.error };
            if (told.error != null)
                throw new OAuthException($"Error : {told.error}\n{told.error_description}") { Status = status, Error = told.error };
            return ParseFromJson<AuthorizationToken>(request.Text) is { AccessToken.Length: > 0 } token
                ? token
                : throw new OAuthException($"Error {status} --> The answer holds no token") { Status = status };
        }
        catch (ArgumentException e)
        {
            throw new OAuthException(e.Message, e) { Status = status };
        }
    }

    // Some services quote what they refuse: "Invalid refresh token: …".
    static string WithoutSecrets(string text, IEnumerable<KeyValuePair<string, string>> form) =>
        form.Where(static field => field.Value != "" && field.Key.Split('_')[^1] is "code" or "verifier" or "token" or "secret")
            .Aggregate(text, static (text, secret) => text.Replace(secret.Value, "…", StringComparison.Ordinal));

    void SendAuthorizationRequestWithoutPKCE(string redirectUri, string clientId, string endpoint, string scope, IEnumerable<KeyValuePair<string, string>> additional)
    {
        OrderedDictionary<string, string> query = new()
        {
            ["response_type"] = "code",
            ["scope"] = scope,
            ["redirect_uri"] = redirectUri,
            ["client_id"] = clientId,
            ["access_type"] = "offline",
            ["prompt"] = "consent",
        };
        foreach (var (name, value) in additional)
            query[name] = value;
        OpenURLInBrowser(Address(endpoint, query));
    }

    string GenerateCodeVerifier() => codeVerifier = RandomNumberGenerator.GetString(CODE_VERIFIER_VALID_CHARACTERS, CODE_VERIFIER_LENGTH);

    void OpenURLInBrowser(string url)
    {
        if (!WebRequest.IsSafeAddress(url))
            throw new OAuthException("The sign-in page is neither https nor on this machine");
        BrowserUtils.PlatformBrowser.OpenURL(url, autoClose: false, settings.IsFullscreenOn(World.Current.Application.Platform));
    }

    OrderedDictionary<string, string> WithClient(OrderedDictionary<string, string> form, string clientId, string? clientSecret)
    {
        form["client_id"] = clientId;
        AddUnlessEmpty(form, "client_secret", clientSecret);
        AddUnlessEmpty(form, "code_verifier", codeVerifier);
        return form;
    }

    async Task<OAuthException?> TryRevoke(string endpoint, string token, string hint, CancellationToken cancellation)
    {
        var request = new WebRequest("POST", endpoint).SetForm([new("token", token), new("token_type_hint", hint)]);
        return await Post(request, cancellation) == null && request.ResponseCode == 200
            ? null
            : new($"Error revoking {hint} {request.ResponseCode} --> {request.Error}") { Status = request.ResponseCode };
    }

    async Task<WebRequestException?> Post(WebRequest request, CancellationToken cancellation)
    {
        (request.Timeout, request.AnswerLimit) = (TimeoutSeconds, LargestAnswer);
        request.TryAddExtraHeaders(additionalHeadersParameters);
        try
        {
            await request.Send(cancellation);
            return null;
        }
        catch (WebRequestException e)
        {
            return e;
        }
    }
}
