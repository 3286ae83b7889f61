using Zumlo.CloudStorage.Models;
using Zumlo.CloudStorage.Utilities;

namespace Zumlo.CloudStorage;

/// <summary>What the clients of the storage server share: its address, their headers and their time limit in seconds.</summary>
public abstract class Service(string uri, int timeout)
{
    /// <summary>How long the cloud may take for an answer, at school and at home.</summary>
    public const int Patience = 20;

    protected readonly int timeout = timeout;

    protected abstract string StorageVersion { get; }

    /// <summary>Asked anew for every request.</summary>
    protected abstract IEnumerable<KeyValuePair<string, string>> GetHeaders();

    protected WebRequest BuildRequest(string endpoint, string method, int seconds)
    {
        // A path holds ids that came from a server. With dots it would take our token to another address.
        if (Uri.UnescapeDataString(endpoint).Split(['/', '\\'], StringSplitOptions.TrimEntries).Any(static step => step is "." or ".."))
            throw new ArgumentException($"\"{endpoint}\" is no path of the storage.", nameof(endpoint));
        // Unescaped, these two would end the path and name another file.
        var path = endpoint.Replace("?", "%3F").Replace("#", "%23");
        var request = new WebRequest(method, $"{uri.TrimEnd('/')}/{StorageVersion}/{path}") { Timeout = seconds };
        request.AddExtraHeaders(GetHeaders());
        return request;
    }

    /// <summary>Sends a request, and fails in the words of the cloud storage.</summary>
    protected internal static async Task SendRequest(WebRequest request, IProgress<float>? progress, CancellationToken token)
    {
        request.AnswerLimit = CloudStorageUtility.MostAnswered;
        try
        {
            await request.Send(token, progress);
        }
        catch (WebRequestException e) when (e.Result is WebResult.ProtocolError or WebResult.DataProcessingError)
        {
            throw CloudStorageUtility.ParseBackendException(e);
        }
        catch (WebRequestException e) when (e.Result == WebResult.ConnectionError)
        {
            throw new CloudStorageNetworkException(e.Message, e);
        }
    }

    /// <summary>Sends a request and reads its answer.</summary>
    private protected static async Task<T> Ask<T>(WebRequest request, IProgress<float>? progress, CancellationToken token)
    {
        await SendRequest(request, progress, token);
        return Answers.Read<T>(request.Text);
    }
}
