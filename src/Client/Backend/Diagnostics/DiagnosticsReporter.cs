using Vexo.Backend.Authenticator;

namespace Vexo.Diagnostics;

/// <summary>Sends the makers what they need to understand a user's trouble.</summary>
public interface IDiagnosticsReporter
{
    Task Report(string message, CancellationToken cancellationToken, IProgress<float>? progress = null);
}

/// <summary>Uploads a report as one form, signed if somebody is signed in. A sign-in that is no longer taken may be the very trouble, and holds up no report.</summary>
public class DiagnosticsReporter(DiagnosticsReporter.Settings settings, IDiagnosticReportBuilder reportBuilder) : IDiagnosticsReporter, IAuthenticable
{
    /// <summary>Long enough for some megabytes on a school's slow line.</summary>
    const int TimeoutSeconds = 120;

    public virtual IAuthenticator? Authenticator { get; set; }

    public virtual async Task Report(string message, CancellationToken cancellationToken, IProgress<float>? progress = null)
    {
        var (archive, fileName) = reportBuilder.GetData();
        using var form = new MultipartFormDataContent
        {
            { new ByteArrayContent(archive) { Headers = { ContentType = new("application/octet-stream") } }, Quoted("File"), Quoted(fileName) },
            { new StringContent(message), Quoted("message") },
        };
        foreach (var (key, value) in reportBuilder.GetMetadata())
            form.Add(new StringContent(value ?? ""), Quoted(key));

        var body = await form.ReadAsByteArrayAsync(cancellationToken);
        try
        {
            await Send(Authenticator is { CanAuthenticate: true } ? AuthorizationHeaders() : []);
        }
        catch (WebRequestException e)
        {
            throw e.Result == WebResult.ConnectionError
                ? new DiagnosticsReporterNetworkException(e.ResponseCode, $"Network Error: {e.Message}", e)
                : new DiagnosticsReporterException(e.ResponseCode, e.Message, e);
        }

        async Task Send(Dictionary<string, string> signature)
        {
            var request = new WebRequest("POST", settings.endPoint) { Timeout = TimeoutSeconds };
            request.AddExtraHeaders(signature);
            try
            {
                await request.SetBody(body, form.Headers.ContentType!.ToString()).Send(cancellationToken, progress);
            }
            catch (WebRequestException e) when (e.ResponseCode == 401 && signature.Count > 0)
            {
                await Send([]);
            }
        }
    }

    protected virtual Dictionary<string, string> AuthorizationHeaders()
    {
        Dictionary<string, string> headers = [];
        Authenticator?.AuthenticateRequestHeaders(headers);
        return headers;
    }

    // As browsers write names; some servers read no others.
    static string Quoted(string name) => $"\"{name}\"";

    public sealed class Settings
    {
        public string endPoint = "";
    }
}

/// <summary>A report that the service did not take.</summary>
public class DiagnosticsReporterException(long statusCode, string message, Exception? innerException) : Exception(message, innerException)
{
    /// <summary>0 without an answer.</summary>
    public long StatusCode => statusCode;
}

/// <summary>A report that did not reach the service.</summary>
public sealed class DiagnosticsReporterNetworkException(long statusCode, string message, Exception? innerException)
    : DiagnosticsReporterException(statusCode, message, innerException);
