using Vexo.Backend.Authenticator;
using Vexo.Net;
using Vexo.Persistence;
using Zumlo.Profiles.Synchronization;

namespace ZumloFamily.Profiles;

/// <summary>The backend's answer to the question who belongs to a family.</summary>
public sealed class ProfileList
{
    public List<Profile?>? profiles;
}

/// <summary>The children of the signed-in parent, as the family backend keeps them.</summary>
public class ProfileServiceBackend : IProfileService, IDisposable
{
    const int Seconds = 10;

    static readonly EngineJsonSerializor json = new();

    readonly string domain, xZumloTracking;

    public ProfileServiceBackend(string xZumloTracking, string domain, IAuthenticatorProvider? authenticatorProvider, IUserIdProvider userIdProvider)
    {
        (this.domain, this.xZumloTracking, AuthenticatorProvider, UserIdProvider) = (domain, xZumloTracking, authenticatorProvider, userIdProvider);
        authenticatorProvider?.OnAuthenticatorSet += OnAuthenticatorSet;
        userIdProvider.OnUserIdModified += OnUserIdModified;
        UserId = userIdProvider.GetUserId();
    }

    public string? UserId { get; private set; }
    public IAuthenticator? Authenticator { get; private set; }
    public IAuthenticatorProvider? AuthenticatorProvider { get; }
    public IUserIdProvider UserIdProvider { get; }

    public async Task<IProfile> Create(string nickname, CancellationToken token) => ReadProfile(await Send("POST", null, nickname, token));

    public async Task<IProfile> Delete(IProfile profile, CancellationToken token)
    {
        await Send("DELETE", profile.Id, null, token);
        return profile;
    }

    public async Task<IProfile> Update(IProfile profile, CancellationToken token) => ReadProfile(await Send("PUT", profile.Id, profile.Nickname, token));

    public async Task<IProfile> Get(string id, CancellationToken token) => ReadProfile(await Send("GET", id, null, token));

    // An answer without a list is not an empty family: that would take every child off this device.
    public async Task<List<IProfile>> GetProfiles(CancellationToken token) =>
        json.Deserialize<ProfileList>(await Send("GET", null, null, token))?.profiles is { } profiles
            ? [.. profiles.Select(Checked)]
            : throw new InvalidDataException("The answer holds no list of profiles.");

    public void Dispose()
    {
        AuthenticatorProvider?.OnAuthenticatorSet -= OnAuthenticatorSet;
        UserIdProvider.OnUserIdModified -= OnUserIdModified;
    }

    protected virtual WebRequest BuildRequest(string address, string method, int timeout)
    {
        var request = new WebRequest(method, address) { Timeout = timeout };
        request.AddExtraHeaders(GetHeaders());
        return request;
    }

    protected Dictionary<string, string> GetHeaders()
    {
        var headers = new Dictionary<string, string>();
        Authenticator!.AuthenticateRequestHeaders(headers);
        headers.Add(ZumloFamilyServiceBackend.TrackingHeader, xZumloTracking);
        return headers;
    }

    Task<string> Send(string method, string? id, string? nickname, CancellationToken token) =>
        (Authenticator ?? throw new CannotAuthenticateException()).Send(() => SendOnce(method, id, nickname, token), token);

    async Task<string> SendOnce(string method, string? id, string? nickname, CancellationToken token)
    {
        var family = UrlPath.Join(domain, UserId ?? throw new CannotAuthenticateException(), "family");
        var request = BuildRequest(id == null ? family : UrlPath.Join(family, id), method, Seconds);
        if (nickname != null)
            request.SetJson(Newtonsoft.Json.JsonConvert.SerializeObject(new { nickname }));
        try
        {
            await request.Send(token);
            return request.Text;
        }
        catch (WebRequestException e)
        {
            // The message is the error and then the answer, without any secret that the answer quotes.
            Log.Error($"Error{e.Error} | StatusCode : {(HttpStatusCode)e.ResponseCode} | Description : {e.Message[e.Error.Length..].TrimStart('\n')}");
            throw;
        }
    }

    static IProfile ReadProfile(string text) => Checked(json.Deserialize<Profile>(text));

    // Without an id it would read as the default profile, and share its saved game.
    static IProfile Checked(Profile? profile)
    {
        if (profile?.Id is null or "" or Profile.DefaultId)
            throw new InvalidDataException("The answer holds a profile without an id.");
        profile.Nickname ??= "";
        return profile;
    }

    void OnAuthenticatorSet(IAuthenticator? authenticator) => Authenticator = authenticator;
    void OnUserIdModified(string? userId) => UserId = userId;
}
