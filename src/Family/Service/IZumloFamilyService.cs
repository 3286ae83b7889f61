using Vexo.Backend.OAuth;

namespace Zumlo.Family;

/// <summary>What a family asks of its backend. A stream sends its request when it is subscribed to, and gives one answer or fails.</summary>
public interface IZumloFamilyService : IDisposable
{
    IObservable<string?> GetEmail();
    IObservable<UserData?> GetUserData(string userId);

    /// <summary>The WebVTT text of a streamed film in one language.</summary>
    IObservable<string> LoadSubtitles(string manifestUrl, string languageCode);

    /// <summary>A token of this app for an account that a sister app has signed in.</summary>
    IObservable<AuthorizationToken> SharedLoginTokenExchange(string idToken, string deviceSecret, string clientId);

    Task<AuthorizationToken> CreateStubUser(CancellationToken cancellationToken = default);
    Task MigrateStubUser(string sourceUserId, string sourceUserToken, string destinationUserId, CancellationToken cancellationToken = default);
    IObservable<string> UploadAppReport(string userId, string profileId, string reportJson);
}

public sealed class AuthenticateData
{
    public string? access_token;
    public long expires;
    public User? user;
}

/// <summary>The body in which the backend tells a failure. A record, not something to throw.</summary>
public sealed class ZumloBackendException
{
    public Dictionary<string, string>? fields;
    public string? error;
    public long timestamp;
    public int errorCode;
    public string? errorId;
}
