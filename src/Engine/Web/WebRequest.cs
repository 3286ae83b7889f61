using System.Text;

namespace Quillfen.Engine;

/// <summary>How a request ended.</summary>
public enum WebResult
{
    InProgress,
    Success,

    /// <summary>No whole answer came: no network, a connection that broke, or the time ran out.</summary>
    ConnectionError,

    /// <summary>The answer's status is not one of success.</summary>
    ProtocolError,

    /// <summary>The answer cannot be taken: it is too large.</summary>
    DataProcessingError,
}

/// <summary>
/// One request to a server, and afterwards its answer. Every request has a time limit and a limit on the size of its answer,
/// speaks https unless it stays on this machine, and lets no frame wait.
/// </summary>
public sealed class WebRequest(string method, string url)
{
    WebAnswer answer = new(WebResult.InProgress);
    bool isSent;

    /// <summary>How many requests of this program wait for their answer.</summary>
    public static int Underway => WebExchange.Underway;

    public string Method { get; } = method;

    /// <summary>Its query can be a secret: never log it.</summary>
    public string Url { get; } = url;

    /// <summary>Sent in this order and exactly as they stand, those of the body among them.</summary>
    public OrderedDictionary<string, string> Headers { get; } = new(StringComparer.OrdinalIgnoreCase);

    public byte[]? Body { get; private set; }

    /// <summary>Seconds for the whole exchange, on the wall clock.</summary>
    public int Timeout
    {
        get;
        set => field = value > 0 ? value : throw new ArgumentOutOfRangeException(nameof(value), "Every request needs a time limit.");
    } = 30;

    /// <summary>The most bytes that an answer may have.</summary>
    public int AnswerLimit { get; set; } = 16 << 20;

    /// <summary>Without it a redirect is the answer, and a failure like any other status.</summary>
    public bool FollowsRedirects { get; init; } = true;

    public float UploadProgress { get; internal set; }
    public float DownloadProgress { get; internal set; }

    public WebResult Result => answer.Result;
    public bool IsDone => Result != WebResult.InProgress;

    /// <summary>The answer's status; 0 without an answer.</summary>
    public int ResponseCode => answer.Status;

    /// <summary>What went wrong, beginning with the status where that is the reason. Empty if nothing did.</summary>
    public string Error => answer.Error;

    /// <summary>All headers of the answer as they came, those of its body too. Names are found in any case.</summary>
    public Dictionary<string, string> ResponseHeaders => answer.Headers;

    public byte[] Data => answer.Data;
    public string Text => Encoding.UTF8.GetString(Data).TrimStart('\uFEFF');

    float Progress => Method switch { "GET" => DownloadProgress, "POST" or "PUT" => UploadProgress, _ => 0 };

    /// <summary>Whether nobody else can read what goes to this address: it is https, or on this machine.</summary>
    public static bool IsSafeAddress(string? address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == "https" || uri is { Scheme: "http", IsLoopback: true });

    public WebRequest SetBody(byte[] body, string? contentType = null)
    {
        Body = body;
        if (contentType != null)
            Headers["Content-Type"] = contentType;
        return this;
    }

    public WebRequest SetJson(string json) => SetBody(Encoding.UTF8.GetBytes(json), "application/json");

    public WebRequest SetForm(IEnumerable<KeyValuePair<string, string>> fields)
    {
        var pairs = fields.Select(static field => $"{Uri.EscapeDataString(field.Key)}={Uri.EscapeDataString(field.Value)}");
        return SetBody(Encoding.ASCII.GetBytes(string.Join('&', pairs)), "application/x-www-form-urlencoded");
    }

    /// <summary>Sends the request, once. Progress is told every frame, on the main loop.</summary>
    /// <exception cref="WebRequestException">Anything but success, also a time-out. A cancelled token stays a cancellation.</exception>
    public async Task Send(CancellationToken token, IProgress<float>? progress = null)
    {
        if (isSent)
            throw new InvalidOperationException("A request is sent only once. Make a new one.");
        isSent = true;
        using var abort = CancellationTokenSource.CreateLinkedTokenSource(token);
        using var limit = TimeLimit.OnWallClock(TimeSpan.FromSeconds(Timeout), abort.Token);
        try
        {
            var exchange = WebExchange.Start(this, limit.Token);
            if (progress != null)
                await After.Until(() =>
                {
                    progress.Report(Progress);
                    return exchange.IsCompleted;
                }, limit.Token);
            answer = await exchange;
        }
        catch (OperationCanceledException) when (limit.HasExpired)
        {
            answer = new(WebResult.ConnectionError, Error: "Request timeout");
        }
        finally
        {
            abort.Cancel(); // a receiver of the progress that fails must not leave the exchange running without its limit
        }
        token.ThrowIfCancellationRequested();
        progress?.Report(Progress);
        if (Result != WebResult.Success)
            throw new WebRequestException(this);
    }
}

/// <summary>A request that did not succeed. Its message holds the start of the answer, and never the address.</summary>
public sealed class WebRequestException(WebRequest request) : Exception(Describe(request.Error, WithoutSecrets(request)))
{
    const int MostQuoted = 2000, ShortestSecret = 16;

    public WebResult Result => request.Result;
    public string Error => request.Error;
    public string Text => request.Text;
    public int ResponseCode => request.ResponseCode;
    public Dictionary<string, string> ResponseHeaders => request.ResponseHeaders;

    static string Describe(string error, string text) => text.Length == 0 ? error : $"{error}\n{text[..Math.Min(text.Length, MostQuoted)]}";

    // An error page may quote the request, with its token or the signature of its address.
    static string WithoutSecrets(WebRequest request) =>
        request.Url.Split('?', '&').Skip(1).Select(static pair => pair[(pair.IndexOf('=') + 1)..])
            .SelectMany(static value => new[] { value, Uri.UnescapeDataString(value) })
            .Concat(request.Headers.GetValueOrDefault("Authorization", "").Split(' '))
            .Where(static secret => secret.Length >= ShortestSecret)
            .Aggregate(request.Text, static (text, secret) => text.Replace(secret, "…", StringComparison.OrdinalIgnoreCase));
}
