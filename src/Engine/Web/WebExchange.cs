using System.Net;

namespace Quillfen.Engine;

/// <summary>What came back for a request.</summary>
sealed record WebAnswer(WebResult Result, int Status = 0, string Error = "")
{
    public Dictionary<string, string> Headers { get; init; } = new(StringComparer.OrdinalIgnoreCase);
    public byte[] Data { get; init; } = [];
}

/// <summary>Carries a request over the wire, away from the main loop.</summary>
static class WebExchange
{
    const int MostRedirects = 5, Chunk = 16 << 10;

    static readonly HttpClient toThisMachine = NewClient(useProxy: false), toOthers = NewClient(useProxy: true);

    static int underway;

    public static int Underway => Volatile.Read(ref underway);

    public static Task<WebAnswer> Start(WebRequest request, CancellationToken token)
    {
        Interlocked.Increment(ref underway);
        var answer = new TaskCompletionSource<WebAnswer>();
        Task.Run(() => Run(request, token), token).ContinueWith(exchange =>
        {
            answer.SetFromTask(exchange); // who awaits it is told within this call
            Interlocked.Decrement(ref underway);
        }, TaskScheduler.Default);
        return answer.Task;
    }

    /// <summary>Up to the head of the answer, which may be a redirect. Whether the address is safe, and all limits, are the caller's affair.</summary>
    public static Task<HttpResponseMessage> Open(HttpRequestMessage message, CancellationToken token) =>
        (message.RequestUri!.IsLoopback ? toThisMachine : toOthers).SendAsync(message, HttpCompletionOption.ResponseHeadersRead, token);

    static async Task<WebAnswer> Run(WebRequest request, CancellationToken token)
    {
        try
        {
            var address = request.Url;
            for (var redirects = 0; WebRequest.IsSafeAddress(address); redirects++)
            {
                var uri = new Uri(address);
                using var message = Compose(request, uri);
                using var response = await Open(message, token);
                request.UploadProgress = 1;
                if (redirects == MostRedirects || RedirectOf(request, response) is not { } next)
                    return await Read(request, response, token);
                address = new Uri(uri, next).AbsoluteUri;
            }
            return new(WebResult.ConnectionError, Error: "The address is neither https nor on this machine");
        }
        // The last one comes where a proxy asks who is there, and a Linux without libgssapi cannot tell.
        catch (Exception e) when (e is OperationCanceledException or HttpRequestException or IOException or UriFormatException or TypeInitializationException)
        {
            token.ThrowIfCancellationRequested(); // anew: the library's own holds the connection that it has closed, as if we had made a mistake
            return new(WebResult.ConnectionError, Error: e.Message);
        }
    }

    // Redirects are followed here, not by the library: each new address must pass the same test as the first.
    static HttpClient NewClient(bool useProxy) => new(new SocketsHttpHandler
    {
        AllowAutoRedirect = false,
        UseCookies = false,
        UseProxy = useProxy,
        DefaultProxyCredentials = CredentialCache.DefaultCredentials, // a school's proxy may ask who is there
        PooledConnectionLifetime = TimeSpan.FromMinutes(5),
    })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    // A body is never sent on: it can hold a sign-in.
    static Uri? RedirectOf(WebRequest request, HttpResponseMessage response) =>
        request is { Method: "GET" or "HEAD", FollowsRedirects: true } && (int)response.StatusCode is 301 or 302 or 303 or 307 or 308 ? response.Headers.Location : null;

    static HttpRequestMessage Compose(WebRequest request, Uri uri)
    {
        var message = new HttpRequestMessage(new(request.Method), uri) { Content = request.Body == null ? null : new Upload(request) };
        var isFirstServer = uri.GetLeftPart(UriPartial.Authority) == new Uri(request.Url).GetLeftPart(UriPartial.Authority);
        if (!isFirstServer)
            return message;
        foreach (var (name, value) in request.Headers)
        {
            // Values can come from a server, and a line break in one would begin a header of its own.
            if (value.AsSpan().ContainsAny('\r', '\n'))
                throw new HttpRequestException($"The header {name} holds a line break");
            if (!message.Headers.TryAddWithoutValidation(name, value) && !(message.Content ??= new Upload(request)).Headers.TryAddWithoutValidation(name, value))
                throw new HttpRequestException($"\"{name}\" is no name of a header");
        }
        return message;
    }

    static async Task<WebAnswer> Read(WebRequest request, HttpResponseMessage response, CancellationToken token)
    {
        var status = (int)response.StatusCode;
        var answer = response.IsSuccessStatusCode ? new WebAnswer(WebResult.Success, status) : new(WebResult.ProtocolError, status, $"{status} {response.ReasonPhrase}");
        foreach (var (name, values) in response.Headers.NonValidated.Concat(response.Content.Headers.NonValidated))
            answer.Headers[name] = values.ToString();

        var length = response.Content.Headers.ContentLength;
        await using var body = await response.Content.ReadAsStreamAsync(token);
        using var data = new MemoryStream();
        var chunk = new byte[Chunk];
        while (await body.ReadAsync(chunk, token) is > 0 and var count)
        {
            if (data.Length + count > request.AnswerLimit)
                return answer with { Result = WebResult.DataProcessingError, Error = $"The answer is larger than {request.AnswerLimit} bytes" };
            data.Write(chunk, 0, count);
            if (length > 0)
                request.DownloadProgress = (float)data.Length / length.Value;
        }
        request.DownloadProgress = 1;
        return answer with { Data = data.ToArray() };
    }

    /// <summary>A body that tells how much of it has left.</summary>
    sealed class Upload(WebRequest request) : HttpContent
    {
        readonly byte[] body = request.Body ?? [];

        protected override Task SerializeToStreamAsync(Stream stream, TransportContext? context) => SerializeToStreamAsync(stream, context, default);

        protected override async Task SerializeToStreamAsync(Stream stream, TransportContext? context, CancellationToken cancellationToken)
        {
            var sent = 0;
            foreach (var chunk in body.Chunk(Chunk))
            {
                await stream.WriteAsync(chunk, cancellationToken);
                sent += chunk.Length;
                request.UploadProgress = (float)sent / body.Length;
            }
        }

        protected override bool TryComputeLength(out long length)
        {
            length = body.Length;
            return true;
        }
    }
}
