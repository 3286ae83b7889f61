/*
 * Creates an anonymous account and signs it in with OAuth's authorization code flow and PKCE.
 * CreateStubUser runs two requests in order: RequestAuthorizationCode makes the account and
 * receives a code, and GetOAuthTokens trades that code for a token. They share the verifier and
 * challenge made in the constructor, so both must run on the same instance. MigrateStubUser stands
 * apart and needs the token of an existing anonymous account.
 */
using System.Globalization;
using Quillfen.Net.Http;
using Vexo.Backend.OAuth;

namespace Zumlo.Family;

/// <summary>Makes the anonymous account under which a family plays until a parent signs in.</summary>
public sealed class StubUserService
{
    const string PRIMARY_USAGE = "social", PRIMARY_USAGE_TYPE = "FAMILY";
    const string RESPONSE_TYPE = "code", SCOPE = "openid device_sso", CODE_CHALLENGE_METHOD = "S256";
    const string CODE_VERIFIER_VALID_CHARACTERS = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-_.~";
    /// <summary>
    /// PKCE allows a verifier of 43 to 128 characters, so 43 is the shortest that a server accepts.
    /// </summary>
    const int CODE_VERIFIER_LENGTH = 43, PasswordLength = 12;

    readonly string oAuthClientId, redirectUri, userDataEndPoint, tokenEndPoint;
    readonly int timeout;
    readonly CryptoRandom random = new();
    readonly int state;
    readonly string codeVerifier, codeChallenge;

    public StubUserService(string oAuthClientId, string redirectUri, string userDataEndPoint, string tokenEndPoint, int timeout)
    {
        (this.oAuthClientId, this.redirectUri, this.userDataEndPoint, this.tokenEndPoint, this.timeout) = (oAuthClientId, redirectUri, userDataEndPoint, tokenEndPoint, timeout);
        state = random.Next(int.MaxValue);
        // The verifier must exist before its hash. The challenge goes out with the first request
        // and the verifier with the second, where the server compares them: a new verifier in
        // between would spoil the code.
        codeVerifier = GenerateCodeVerifier();
        codeChallenge = ComputeUrlEncodedSha256Hash(codeVerifier);
    }

    public static string ComputeUrlEncodedSha256Hash(string verifier) => OAuthAuthentication.ShaAndUrlEncode(verifier);

    public static T? ParseFromJson<T>(string text) => OAuthAuthentication.ParseFromJson<T>(text);

    /// <summary>The address with further pairs after its own query.</summary>
    public static string BuildUri(string address, params (string Key, string Value)[] pairs) =>
        address + (address.Contains('?') ? '&' : '?') + string.Join('&', pairs.Select(static pair => $"{HttpUtility.UrlEncode(pair.Key)}={HttpUtility.UrlEncode(pair.Value)}"));

    public async Task<AuthorizationToken> CreateStubUser(CancellationToken cancellationToken)
    {
        var answer = await RequestAuthorizationCode(cancellationToken);
        // The code arrives in the field named access_token. A missing answer or field stops here,
        // before the token request.
        return await GetOAuthTokens(answer?.access_token ?? throw new InvalidDataException("The answer holds no code."), cancellationToken);
    }

    /// <summary>Makes the account. The answer's access token is the code that signs it in.</summary>
    public async Task<AuthenticateData?> RequestAuthorizationCode(CancellationToken cancellationToken)
    {
        var uri = BuildUri(UrlFor("stub"),
            ("client_id", oAuthClientId), ("redirect_uri", redirectUri), ("response_type", RESPONSE_TYPE), ("scope", SCOPE),
            ("state", state.ToString(CultureInfo.InvariantCulture)), ("code_challenge", codeChallenge), ("code_challenge_method", CODE_CHALLENGE_METHOD));
        Log.Info($"RequestAuthorizationCode creating stub user. Uri: {uri}");
        // The backend takes these single quotes.
        var body = $"{{'password':'{PasswordGenerator.GeneratePassword(PasswordLength)}','primary_usage':'{PRIMARY_USAGE}','primary_usage_type':'{PRIMARY_USAGE_TYPE}'}}";
        var request = BuildRequest(uri).SetJson(body);
        await request.Send(cancellationToken);
        return ParseFromJson<AuthenticateData>(request.Text);
    }

    public async Task<AuthorizationToken> GetOAuthTokens(string code, CancellationToken cancellationToken)
    {
        Log.Info(nameof(GetOAuthTokens));
        // OAuth wants the redirect_uri and client_id of the first request repeated here, or the
        // code is refused.
        var request = BuildRequest(tokenEndPoint).SetForm(
            [new("grant_type", "authorization_code"), new("code", code), new("redirect_uri", redirectUri), new("client_id", oAuthClientId), new("code_verifier", codeVerifier)]);
        Log.Info($"contentType: {request.Headers["Content-Type"]}");
        await request.Send(cancellationToken);
        return ParseToken(request.Text);
    }

    /// <summary>Has all of an anonymous account moved to a parent's.</summary>
    public async Task MigrateStubUser(string sourceUserId, string sourceUserToken, string destinationUserId, CancellationToken cancellationToken)
    {
        Log.Info(nameof(MigrateStubUser));
        // The source id becomes one escaped path segment, as in stub/ID/migrate. An id of one or
        // two dots throws before anything is sent.
        var request = BuildRequest(BuildUri(UrlFor("stub", sourceUserId, "migrate"), ("destUserId", destinationUserId)));
        // The anonymous account's own token authorises the move, not that of the parent who
        // receives it.
        request.Headers["Authorization"] = $"Bearer {sourceUserToken}";
        request.Headers["Content-Type"] = "application/json";
        Log.Info($"{request.Method}: {request.Url}");
        await request.Send(cancellationToken);
        Log.Info($"{nameof(MigrateStubUser)} ended with {request.ResponseCode}");
    }

    public string GenerateCodeVerifier() => random.GetString(CODE_VERIFIER_VALID_CHARACTERS, CODE_VERIFIER_LENGTH);

    /// <summary>
    /// The pattern fails alike for a null record and for a null or empty access_token, so callers
    /// get a token with text in it or an exception. The backend's SharedLoginTokenExchange relies
    /// on this too.
    /// </summary>
    internal static AuthorizationToken ParseToken(string text) =>
        ParseFromJson<AuthorizationToken>(text) is { access_token.Length: > 0 } token ? token : throw new InvalidDataException("The answer holds no token.");

    string UrlFor(params string[] parts) => UrlPath.Join(userDataEndPoint, parts);

    WebRequest BuildRequest(string url) => new("POST", url) { Timeout = timeout };
}

public static class PasswordGenerator
{
    /// <summary>
    /// Holds no quote and no backslash: the password goes unescaped into a body quoted with single
    /// quotes, and either would break it.
    /// </summary>
    const string Alphabet = "abcdefghijklmnopqrstuvwxyz0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_<>!:";

    public static string GeneratePassword(int length) => new CryptoRandom().GetString(Alphabet, length);
}
