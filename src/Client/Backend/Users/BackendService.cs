using Newtonsoft.Json;
using Vexo.Backend.Authenticator;
using Vexo.Persistence;

namespace Vexo.Backend.UserBackend;

/// <summary>What all clients of the user backend share. Only a sign-in that had to be renewed makes one try again, and none swallows a failure: the caller decides.</summary>
public abstract class BackendService(string endPoint, ISerializor<string> serializer, int timeout = 10) : IAuthenticable
{
    const int LargestAnswer = 4 << 20;

    /// <summary>Without a slash at its end.</summary>
    public string EndPoint => endPoint;

    public virtual IAuthenticator? Authenticator { get; set; }

    public static Exception ParseBackendException(WebRequestException failure) => failure.Result switch
    {
        WebResult.ProtocolError or WebResult.DataProcessingError => new BackendException((HttpStatusCode)failure.ResponseCode, failure.Message, failure),
        WebResult.ConnectionError => new BackendNetworkException($"Network Error: {failure.Message}", failure),
        _ => failure,
    };

    /// <summary>Each part is one segment of the path, whatever it holds: ids come from servers and files.</summary>
    public string BuildEndpoint(params string[] parts) => UrlUtility.Join([EndPoint, .. parts.Select(Segment)]);

    protected virtual Dictionary<string, string> AuthorizationHeaders()
    {
        Dictionary<string, string> headers = [];
        Authenticator?.AuthenticateRequestHeaders(headers);
        return headers;
    }

    protected virtual WebRequest BuildRequest(string url, string method)
    {
        var request = new WebRequest(method, url) { Timeout = timeout, AnswerLimit = LargestAnswer };
        request.AddExtraHeaders(AuthorizationHeaders());
        return request;
    }

    protected virtual async Task SendRequest(WebRequest request, CancellationToken cancellationToken)
    {
        try
        {
            await request.Send(cancellationToken);
        }
        catch (WebRequestException e)
        {
            throw ParseBackendException(e);
        }
    }

    protected T Deserialize<T>(string text) => serializer.Deserialize<T>(text) ?? throw new JsonSerializationException($"The answer holds no {typeof(T).Name}.");

    /// <summary>One whole operation below "api/v2", answered as text.</summary>
    protected async Task<string> Ask(string method, string[] path, string? json, CancellationToken cancellationToken)
    {
        this.AssertAuthenticationReady();
        return await Authenticator!.Send(Send, cancellationToken);

        async Task<string> Send()
        {
            var request = BuildRequest(BuildEndpoint(["api", "v2", .. path]), method);
            if (json != null)
                request.SetJson(json);
            await SendRequest(request, cancellationToken);
            return request.Text;
        }
    }

    protected async Task<T> Ask<T>(string method, string[] path, string? json, CancellationToken cancellationToken) =>
        Deserialize<T>(await Ask(method, path, json, cancellationToken));

    protected Task<T> Get<T>(string[] path, CancellationToken cancellationToken) => Ask<T>("GET", path, null, cancellationToken);

    // No escape keeps dots from leading to another route.
    static string Segment(string part) =>
        part is "" or "." or ".." ? throw new ArgumentException($"\"{part}\" is no id.", nameof(part)) : Uri.EscapeDataString(part);
}

public static class UrlUtility
{
    public static string Join(IEnumerable<string> parts) => string.Join('/', parts);
}
