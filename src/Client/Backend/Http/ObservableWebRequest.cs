using System.Globalization;
using System.Reactive.Disposables;
using System.Reactive.Linq;

namespace Vexo.Net;

/// <summary>A request as a stream of its one answer. Each subscription sends it, and its end breaks the request off.</summary>
public static class ObservableWebRequest
{
    public static IObservable<string> Get(string url, IDictionary<string, string>? headers = null, IProgress<float>? progress = null, int timeout = 10) =>
        Observe(() => new("GET", url), headers, progress, timeout);

    /// <summary>A prepared request of any method. It serves one subscription.</summary>
    public static IObservable<string> Post(WebRequest request, IDictionary<string, string>? headers = null, IProgress<float>? progress = null, int timeout = 10) =>
        Observe(() => request, headers, progress, timeout);

    public static IObservable<string> Post(string url, IEnumerable<KeyValuePair<string, string>> content,
        IDictionary<string, string>? headers = null, IProgress<float>? progress = null, int timeout = 10) =>
        Observe(() => new WebRequest("POST", url).SetForm(content), headers, progress, timeout);

    static IObservable<string> Observe(Func<WebRequest> make, IDictionary<string, string>? headers, IProgress<float>? progress, int timeout) =>
        Observable.Create<string>(observer =>
        {
            var request = make();
            request.Timeout = timeout;
            request.TryAddExtraHeaders(headers);
            var subscription = new CancellationDisposable();
            Fetch(request, observer, progress, subscription.Token).Forget("an observed request");
            return subscription;
        });

    static async Task Fetch(WebRequest request, IObserver<string> observer, IProgress<float>? progress, CancellationToken token)
    {
        try
        {
            if (!request.IsDone)
                await request.Send(token, progress);
        }
        catch (WebRequestException) { } // the request itself tells what went wrong
        catch (Exception e) when (!token.IsCancellationRequested)
        {
            observer.OnError(e);
            return;
        }

        if (request.Error.Length > 0)
            observer.OnError(new WebRequestErrorException(request));
        else
        {
            observer.OnNext(request.Text);
            observer.OnCompleted();
        }
    }
}

/// <summary>An observed request that failed. Without an answer its status is 0.</summary>
public sealed class WebRequestErrorException(
    string rawErrorMessage, bool hasResponse, string? text, HttpStatusCode statusCode, Dictionary<string, string>? headers, string method) : Exception
{
    public WebRequestErrorException(WebRequest request)
        : this(request.Error, false, request.Text, (HttpStatusCode)request.ResponseCode, request.ResponseHeaders, request.Method)
    {
        WebRequest = request;
        if (int.TryParse(RawErrorMessage.Split(' ', ':')[0], CultureInfo.InvariantCulture, out var status))
            (HasResponse, StatusCode) = (true, (HttpStatusCode)status);
    }

    public string RawErrorMessage { get; } = rawErrorMessage;
    public bool HasResponse { get; } = hasResponse;
    public string? Text { get; } = text;
    public HttpStatusCode StatusCode { get; } = statusCode;
    public Dictionary<string, string>? ResponseHeaders { get; } = headers;
    public WebRequest? WebRequest { get; }
    public string Method { get; } = method;

    public override string ToString() => string.IsNullOrEmpty(Text) ? RawErrorMessage : $"{RawErrorMessage} {Text}";
}
