/*
 * Turns the family's questions into web requests and their answers into records or text. The
 * login's provider announces an authenticator, OnAuthenticatorSet keeps it, and AuthorisedHeaders
 * uses it for the requests made in a user's name. Those are built inside
 * HandleWebRequestException, which starts them on subscription and logs their failures.
 * LoadSubtitles instead walks through a film's playlists without the login, and the anonymous
 * accounts are left to StubUserService. Dispose ends the tie to the provider.
 */
using System.Text.RegularExpressions;
using Vexo.Backend.Authenticator;
using Vexo.Backend.OAuth;
using Vexo.Net;

namespace Zumlo.Family;

/// <summary>Speaks to the family's backend in the name of whoever the login last announced.</summary>
public sealed partial class ZumloFamilyServiceBackend : IZumloFamilyService
{
    public const string TrackingHeader = "X-Zumlo-Tracking";

    const int RequestSeconds = 10;

    readonly string audience;

    /// <param name="timeout">Seconds for each request of the anonymous accounts.</param>
    public ZumloFamilyServiceBackend(IEndPointSettings endPoints, IAuthenticatorProvider authenticatorProvider, string xZumloTracking, OAuthSettings oauthSettings, int timeout)
    {
        // StubUserService keeps these addresses for good: setting UserDataEndPoint or
        // TokenEndPoint later changes the requests of this class, not those of the anonymous
        // accounts.
        StubUserService = new(oauthSettings.clientId, oauthSettings.redirectUri, endPoints.UserDataEndPoint, endPoints.TokenEndPoint, timeout);
        (AuthenticateEndPoint, UserDataEndPoint, TokenEndPoint) = (endPoints.AuthenticateEndPoint, endPoints.UserDataEndPoint, endPoints.TokenEndPoint);
        (audience, XZumloTracking, AuthenticatorProvider) = (endPoints.TokenExchangeAudience, xZumloTracking, authenticatorProvider);
        authenticatorProvider.OnAuthenticatorSet += OnAuthenticatorSet;
    }

    public interface IEndPointSettings
    {
        string AuthenticateEndPoint { get; }
        string UserDataEndPoint { get; }
        string TokenEndPoint { get; }
        string TokenExchangeAudience { get; }
    }

    public string AuthenticateEndPoint { get; set; }
    public string UserDataEndPoint { get; set; }
    public string TokenEndPoint { get; set; }
    public string XZumloTracking { get; set; }
    public IAuthenticator? Authenticator { get; set; }
    public IAuthenticatorProvider AuthenticatorProvider { get; set; }
    public StubUserService StubUserService { get; set; }

    /// <summary>
    /// Without this the provider's event would keep the object alive and go on changing its
    /// Authenticator.
    /// </summary>
    public void Dispose() => AuthenticatorProvider.OnAuthenticatorSet -= OnAuthenticatorSet;

    /// <summary>
    /// The headers are made inside the lambda, so each subscription uses the authenticator of that
    /// moment. With nobody signed in, CannotAuthenticateException comes through the stream and is
    /// not thrown at the caller.
    /// </summary>
    public IObservable<string?> GetEmail() => HandleWebRequestException(nameof(GetEmail), () =>
        Get(AuthenticateEndPoint, AuthorisedHeaders()).Select(static text => StubUserService.ParseFromJson<AuthenticateData>(text)?.user?.email));

    public IObservable<UserData?> GetUserData(string userId) => HandleWebRequestException(nameof(GetUserData), () =>
        Get(UrlFor(UserDataEndPoint, userId, "data"), AuthorisedHeaders()).Select(StubUserService.ParseFromJson<UserData>));

    public IObservable<string> UploadAppReport(string userId, string profileId, string reportJson) => HandleWebRequestException(nameof(UploadAppReport), () =>
    {
        var url = UrlFor(UserDataEndPoint, userId, "family", profileId, "report", AppInfoUtility.GetBundleId());
        Log.Info($"Post : {url}");
        return ObservableWebRequest.Post(new WebRequest("POST", url).SetJson(reportJson), AuthorisedHeaders(), timeout: RequestSeconds);
    });

    public IObservable<AuthorizationToken> SharedLoginTokenExchange(string idToken, string deviceSecret, string clientId)
    {
        Log.Info(nameof(SharedLoginTokenExchange));
        OrderedDictionary<string, string> form = new()
        {
            ["client_id"] = clientId,
            ["grant_type"] = "urn:ietf:params:oauth:grant-type:token-exchange",
            ["subject_token"] = idToken,
            ["subject_token_type"] = "urn:ietf:params:oauth:token-type:id_token",
            ["actor_token"] = deviceSecret,
            ["actor_token_type"] = "urn:x-oath:params:oauth:token-type:device-secret",
            ["audience"] = audience,
        };
        // Sent without AuthorisedHeaders, since the form itself carries the proof of identity.
        // ParseToken runs inside the logged stream, so an answer without a token is logged and
        // fails like a broken request.
        return HandleWebRequestException(nameof(SharedLoginTokenExchange), () =>
            ObservableWebRequest.Post(TokenEndPoint, form, timeout: RequestSeconds).Select(StubUserService.ParseToken));
    }

    /// <summary>
    /// Each step needs the one before: the film's link gives the master playlist's address, that
    /// playlist the one for the language, and this the subtitle file. An exception from the parsing
    /// helpers ends the stream as its error.
    /// </summary>
    public IObservable<string> LoadSubtitles(string manifestUrl, string languageCode) =>
        from masterUrl in MasterPlaylistOf(manifestUrl)
        from master in HandleWebRequestException(nameof(LoadSubtitles), () => Get(masterUrl))
        let playlistUrl = SubtitlePlaylistIn(master, languageCode)
        from playlist in Get(playlistUrl)
        from subtitles in Get(SubtitleFileIn(playlist, playlistUrl))
        select subtitles;

    public Task<AuthorizationToken> CreateStubUser(CancellationToken cancellationToken = default) => StubUserService.CreateStubUser(cancellationToken);

    public Task MigrateStubUser(string sourceUserId, string sourceUserToken, string destinationUserId, CancellationToken cancellationToken = default) =>
        StubUserService.MigrateStubUser(sourceUserId, sourceUserToken, destinationUserId, cancellationToken);

    static string UrlFor(string endPoint, params string[] parts) => UrlPath.Join(endPoint, parts);

    static IObservable<string> Get(string url, Dictionary<string, string>? headers = null) => ObservableWebRequest.Get(url, headers, timeout: RequestSeconds);

    /// <summary>
    /// Defer calls the request anew for each subscription and turns an exception thrown while
    /// building it into a stream failure. Do logs that failure and passes it on, so subscribers
    /// must still handle it.
    /// </summary>
    static IObservable<T> HandleWebRequestException<T>(string context, Func<IObservable<T>> request) => Observable.Defer(request).Do(static _ => { }, failure =>
    {
        if (failure is not WebRequestErrorException refusal)
        {
            Log.Write(new(LogLevel.Error, $"HandleWebRequestException2-{context}", failure));
            return;
        }
        // Not the answer's text: an error page may quote the request.
        var url = UrlPath.WithoutQuery(refusal.WebRequest?.Url);
        Log.Info($"HandleWebRequestException-{context} for request with url: {url}    message:{refusal.RawErrorMessage}     StatusCode:{refusal.StatusCode}");
        Log.Error($"HandleWebRequestException-{context}: {refusal.RawErrorMessage}");
    });

    // A film's link only redirects.
    static IObservable<string> MasterPlaylistOf(string manifestUrl) => Observable.Defer(() =>
    {
        // The request stays in a variable because its answer is read from the headers, not the
        // text. With redirects off, a 3xx status arrives as an error; Catch replaces it with an
        // empty text, which Select drops in favour of Location. Other errors go on.
        var request = new WebRequest("GET", manifestUrl) { FollowsRedirects = false };
        return ObservableWebRequest.Post(request, timeout: RequestSeconds)
            .Catch((WebRequestErrorException e) => request.ResponseCode is >= 300 and < 400 ? Observable.Return("") : Observable.Throw<string>(e))
            .Select(_ => request.ResponseHeaders.GetValueOrDefault("Location", ""));
    }).Do(static _ => { }, e => Log.Error($"Failed to load subtitles metadata from: {UrlPath.WithoutQuery(manifestUrl)}. Error:{e}"));

    /// <summary>
    /// The first fitting line wins. The closing quote is part of the search, so "en" does not match
    /// LANGUAGE="en-US". The URI is used as it stands and not resolved against the master playlist.
    /// </summary>
    static string SubtitlePlaylistIn(string master, string languageCode) =>
        Array.Find(Lines(master), line => line.StartsWith("#EXT-X-MEDIA:TYPE=SUBTITLES", StringComparison.Ordinal) && line.Contains($"LANGUAGE=\"{languageCode}\"")) is { } found
            ? PlaylistAddress().Match(found).Groups[1].Value
            : throw new InvalidDataException($"no subtitle for language:{languageCode}");

    static string SubtitleFileIn(string playlist, string playlistUrl)
    {
        var path = Array.Find(Lines(playlist), static line => line.Contains("texttrack/")) ?? throw new InvalidDataException("The playlist names no subtitle file.");
        var folder = Above(playlistUrl);
        // Each leading "../" takes one folder off. From host/a/b/list.m3u8 the folder is host/a/b,
        // and "../texttrack/en.vtt" gives host/a/texttrack/en.vtt. Math.Max lets an address
        // without a slash become empty where the slice would throw.
        for (; path.StartsWith("../", StringComparison.Ordinal); path = path[3..])
            folder = Above(folder);
        return $"{folder}/{path}";

        static string Above(string address) => address[..Math.Max(0, address.LastIndexOf('/'))];
    }

    /// <summary>
    /// A "\r\n" leaves an empty line between two others, which does no harm to callers that search
    /// for a text.
    /// </summary>
    static string[] Lines(string text) => text.Split('\r', '\n');

    /// <summary>
    /// The lazy group ends at the first quote after the address, so later attributes stay out.
    /// NonBacktracking keeps the time linear in the length of a server's line.
    /// </summary>
    [GeneratedRegex(".*URI=\"(.*?)\".*", RegexOptions.NonBacktracking)]
    private static partial Regex PlaylistAddress();

    void OnAuthenticatorSet(IAuthenticator? authenticator) => Authenticator = authenticator;

    Dictionary<string, string> AuthorisedHeaders()
    {
        var headers = new Dictionary<string, string>();
        (Authenticator ?? throw new CannotAuthenticateException()).AuthenticateRequestHeaders(headers);
        // Set after the authenticator has run, so this value wins if both write the same header.
        headers[TrackingHeader] = XZumloTracking;
        return headers;
    }
}
