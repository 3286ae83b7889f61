using System.Net;
using System.Text;

namespace Vexo.Backend.OAuth;

/// <summary>
/// Receives the answer of a sign-in on a desktop, where the browser is sent on to a port of this machine.
/// A browser may come again, so it answers until it is closed. Its events come on its own thread.
/// </summary>
public class OAuthHttpListener : IDisposable
{
    readonly SynchronizationContext home = SynchronizationContext.Current ?? new();
    HttpListener? http;
    Thread? listeningThread;
    TaskCompletionSource stop = new();
    string redirectHtmlPageContent = "";

    ~OAuthHttpListener() => Close();

    public event AuthorizationCodeEvent? AuthCodeReceived;
    public event AuthorizationRefusalEvent? AuthorizationRefused;

    public bool ListeningThreadIsWorking => listeningThread is { IsAlive: true };

    public static bool CanServe(string? redirectUri) => Uri.TryCreate(redirectUri, UriKind.Absolute, out var uri) && uri is { Scheme: "http", IsLoopback: true };

    /// <exception cref="HttpListenerException">The port is busy.</exception>
    public void Initialize(string redirectUri, string pageText)
    {
        if (http != null)
            throw new InvalidOperationException("OAuthHttpListener already Initialized");
        if (!HttpListener.IsSupported)
            throw new PlatformNotSupportedException("Unsupported Operating System");
        redirectHtmlPageContent = pageText;
        StartHttpListener(redirectUri);
    }

    public void StartHttpListener(string prefix)
    {
        if (!CanServe(prefix))
            throw new ArgumentException("A sign-in is received on the loopback address only.", nameof(prefix));
        if (!prefix.EndsWith('/'))
            prefix += "/";
        Log.Info($"Initializing with {prefix}");
        var listener = new HttpListener { Prefixes = { prefix } };
        listener.Start();
        (http, stop) = (listener, new());
    }

    /// <summary>Begins to wait for the browser, and returns at once.</summary>
    public void GetAuthCodeAsync()
    {
        if (ListeningThreadIsWorking)
            throw new LoginException("Authentication has already been started !");
        var listener = http ?? throw new InvalidOperationException($"Call {nameof(Initialize)} first.");
        var stopped = stop.Task;
        listeningThread = new(() => Listen(listener, stopped)) { IsBackground = true, Name = "Sign-in listener" };
        listeningThread.Start();
    }

    /// <summary>Frees the port, and waits until the thread has ended.</summary>
    public void Destroy()
    {
        if (listeningThread != null)
            Log.Info("Destroying thread");
        if (http is { IsListening: true })
            Log.Info("Stopping HttpListener");
        if (http != null)
            Log.Info("Closing HttpListener");
        Close();
        if (listeningThread != Thread.CurrentThread)
            listeningThread?.Join();
        listeningThread = null;
        Log.Info("oauthHttpListener destroyed");
    }

    public void Dispose()
    {
        Close();
        GC.SuppressFinalize(this);
    }

    protected virtual void OnAuthCodeReceived(string code, string? state) => AuthCodeReceived?.Invoke(code, state);

    void Close()
    {
        stop.TrySetResult();
        Interlocked.Exchange(ref http, null)?.Close();
    }

    void Listen(HttpListener listener, Task stopped)
    {
        try
        {
            while (!stopped.IsCompleted)
            {
                // A plain GetContext can miss a Close that comes in the same moment, and then waits for ever.
                var next = listener.BeginGetContext(null, null);
                if (WaitHandle.WaitAny([((IAsyncResult)stopped).AsyncWaitHandle, next.AsyncWaitHandle]) == 1)
                    Serve(listener.EndGetContext(next));
            }
        }
        catch (Exception e) when (stopped.IsCompleted && e is HttpListenerException or InvalidOperationException) { } // closed meanwhile
        catch (Exception e)
        {
            home.Post(_ => Log.Fault(e, "the sign-in listener"), null);
        }
    }

    void Serve(HttpListenerContext call)
    {
        var query = call.Request.QueryString;
        var (code, state, error) = (query["code"], query["state"], query["error"]);
        Answer(call.Response, isRedirect: code != null || error != null);
        if (!string.IsNullOrEmpty(code))
            OnAuthCodeReceived(code, state);
        else if (error != null)
            AuthorizationRefused?.Invoke(error, state);
        else if (code != null)
            home.Post(static _ => Log.Warning("Received authorization code was empty"), null);
    }

    void Answer(HttpListenerResponse response, bool isRedirect)
    {
        try
        {
            var page = Encoding.UTF8.GetBytes(isRedirect ? redirectHtmlPageContent : "");
            response.StatusCode = isRedirect ? 200 : 404; // a browser also asks for an icon
            response.ContentType = "text/html; charset=utf-8";
            response.ContentLength64 = page.Length;
            response.KeepAlive = false;
            response.OutputStream.Write(page);
            response.Close();
        }
        catch (Exception e) when (e is HttpListenerException or IOException or ObjectDisposedException) { } // the tab was closed: its code still counts
    }
}
