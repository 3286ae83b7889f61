using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Web;

namespace Vexo.Backend.OAuth;

/// <summary>
/// Receives the answer of a sign-in on a desktop, where the browser is sent on to a port of this machine.
/// Its events come on other threads.
/// </summary>
public class OAuthHttpListener : IDisposable
{
    readonly SynchronizationContext home = SynchronizationContext.Current ?? new();

    // No HttpListener: on Linux and macOS its end sends an empty page to each connection that a browser keeps in reserve.
    // The browser takes that for the answer to the next sign-in, whose code then never comes.
    TcpListener? http;

    Thread? listeningThread;
    CancellationTokenSource stop = new();
    string redirectHtmlPageContent = "";

    ~OAuthHttpListener() => Close();

    public event AuthorizationCodeEvent? AuthCodeReceived;
    public event AuthorizationRefusalEvent? AuthorizationRefused;

    /// <summary>A browser may come again. Without this the first code closes the listener.</summary>
    public bool StaysOpen { get; init; }

    public bool ListeningThreadIsWorking => listeningThread is { IsAlive: true };

    public static bool CanServe(string? redirectUri) => Uri.TryCreate(redirectUri, UriKind.Absolute, out var uri) && uri is { Scheme: "http", IsLoopback: true };

    /// <exception cref="SocketException">The port is busy.</exception>
    public void Initialize(string redirectUri, string pageText)
    {
        if (http != null)
            throw new InvalidOperationException("OAuthHttpListener already Initialized");
        redirectHtmlPageContent = pageText;
        StartHttpListener(redirectUri);
    }

    public void StartHttpListener(string prefix)
    {
        if (!CanServe(prefix))
            throw new ArgumentException("A sign-in is received on the loopback address only.", nameof(prefix));
        Log.Info($"Initializing with {prefix.TrimEnd('/')}/");
        var address = new Uri(prefix);
        var listener = new TcpListener(IPAddress.TryParse(address.Host, out var own) ? own : IPAddress.Loopback, address.Port);
        listener.Start();
        (http, stop) = (listener, new());
    }

    /// <summary>Begins to wait for the browser, and returns at once.</summary>
    public void GetAuthCodeAsync()
    {
        if (ListeningThreadIsWorking)
            throw new LoginException("Authentication has already been started !");
        var listener = http ?? throw new InvalidOperationException($"Call {nameof(Initialize)} first.");
        var stopped = stop.Token;
        listeningThread = new(() => Listen(listener, stopped)) { IsBackground = true, Name = "Sign-in listener" };
        listeningThread.Start();
    }

    /// <summary>Frees the port, and waits until the thread has ended.</summary>
    public void Destroy()
    {
        if (listeningThread != null)
            Log.Info("Destroying thread");
        if (http != null)
        {
            Log.Info("Stopping HttpListener");
            Log.Info("Closing HttpListener");
        }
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

    protected virtual TcpClient Accept(TcpListener listener) => listener.AcceptTcpClient();

    protected virtual void OnAuthCodeReceived(string code, string? state) => AuthCodeReceived?.Invoke(code, state);

    void Close()
    {
        stop.Cancel();
        Interlocked.Exchange(ref http, null)?.Dispose();
    }

    void Listen(TcpListener listener, CancellationToken stopped)
    {
        while (!stopped.IsCancellationRequested)
            try
            {
                _ = Serve(Accept(listener), stopped);
            }
            catch (Exception e) when (stopped.IsCancellationRequested || e is SocketException)
            {
                // Closed meanwhile, or under Windows a caller has hung up before it was heard: the next one may be the browser.
                stopped.WaitHandle.WaitOne(10); // should every call fail
            }
    }

    async Task Serve(TcpClient browser, CancellationToken stopped)
    {
        using (browser)
            try
            {
                var stream = browser.GetStream();
                using var request = new StreamReader(stream);
                var target = (await request.ReadLineAsync(stopped))?.Split(' ').ElementAtOrDefault(1) ?? "";
                while (await request.ReadLineAsync(stopped) is { Length: > 0 }) { } // a browser shows no page from one who has not heard it out
                var query = HttpUtility.ParseQueryString(target[(target.IndexOf('?') + 1)..]);
                var (code, state, error) = (query["code"], query["state"], query["error"]);
                Tell(code, state, error);
                if (!StaysOpen && !string.IsNullOrEmpty(code))
                    Close(); // first: whoever has its answer may call again at once
                await stream.WriteAsync(Answer(isRedirect: code != null || error != null), CancellationToken.None);
            }
            catch (Exception e) when (e is IOException or OperationCanceledException) { } // the tab was closed: its code still counts
    }

    void Tell(string? code, string? state, string? error)
    {
        if (!string.IsNullOrEmpty(code))
            OnAuthCodeReceived(code, state);
        else if (error != null)
            AuthorizationRefused?.Invoke(error, state);
        else if (code != null)
            home.Post(static _ => Log.Warning("Received authorization code was empty"), null);
    }

    byte[] Answer(bool isRedirect)
    {
        var page = Encoding.UTF8.GetBytes(isRedirect ? redirectHtmlPageContent : "");
        var status = isRedirect ? "200 OK" : "404 Not Found"; // a browser also asks for an icon
        return [.. Encoding.ASCII.GetBytes($"HTTP/1.1 {status}\r\nContent-Type: text/html; charset=utf-8\r\nContent-Length: {page.Length}\r\nConnection: close\r\n\r\n"), .. page];
    }
}
