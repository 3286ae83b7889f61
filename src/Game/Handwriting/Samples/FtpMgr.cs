/*
 * Sends sample text to one server by HTTP and lists or downloads its files by FTP, choosing
 * between two host addresses through the static m_IsLocal. OnStarted publishes the component as
 * Inst and may start FindNetwork, which settles that choice in the background. Until it has
 * finished, m_IsLocal is true and requests go to the inside address. SendData swallows failed or
 * late posts, while GetFileList and DownLoadData share Transfer and pass failures to their caller.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Quillfen.Tallyvale.Utilities;

/// <summary>
/// The developers' own server, which has one address inside their network and one outside: takes samples, and lists and hands out files.
/// Without these addresses, as the game is shipped, it does nothing.
/// </summary>
public sealed class FtpMgr(HttpClient web) : Component
{
    const string SettingsPath = "DeveloperServer";

    public static FtpMgr? Inst;
    public static bool m_IsLocal = true, m_IsLocalComputed;

    public string m_FtpLocal = "", m_FtpWeb = "", m_User = "", m_PassWord = "";

    /// <summary>A page that tells its caller's public address.</summary>
    public string addressEcho = "";

    public bool m_AutoComputeIsLocal;
    public TimeSpan timeLimit = TimeSpan.FromSeconds(20);

    /// <summary>With the addresses and the account of the developers' settings.</summary>
    public static FtpMgr FromSettings(Resources resources, HttpClient web)
    {
        // The indexer throws on a missing key, so all five must be in the table; an address that
        // is not wanted is left empty instead.
        var settings = resources.Table<Dictionary<string, string>>(SettingsPath);
        return new(web)
        {
            m_FtpLocal = settings["localAddress"],
            m_FtpWeb = settings["webAddress"],
            addressEcho = settings["addressEcho"],
            m_User = settings["user"],
            m_PassWord = settings["password"],
            m_AutoComputeIsLocal = true,
        };
    }

    protected override void OnStarted()
    {
        Inst = this;
        if (m_AutoComputeIsLocal)
            ComputeIsLocal();
    }

    protected override void OnDestroyed()
    {
        // An instance that has since been replaced as Inst leaves the shared answer alone, since
        // it now serves its successor.
        if (Inst == this)
            (Inst, m_IsLocal, m_IsLocalComputed) = (null, true, false);
    }

    public bool IsLocalComputed() => m_IsLocalComputed;
    /// <summary>
    /// Read anew for each request, so the host can change once FindNetwork has its answer.
    /// </summary>
    public string GetFtpWeb_Adresse() => m_IsLocal ? m_FtpLocal : m_FtpWeb;
    public string GetPassKey() => $"{m_User}:{m_PassWord}";
    public string ComputePath(string path) => $"ftp://{GetFtpWeb_Adresse()}/{path}";

    public void ComputeIsLocal()
    {
        if (!m_IsLocalComputed && addressEcho != "" && m_FtpWeb != "")
            this.Run(FindNetwork);
    }

    /// <summary>Nobody waits for the answer, and a sample that does not arrive is not missed.</summary>
    public void SendData(string text)
    {
        if (GetFtpWeb_Adresse() != "")
            this.Run(token => Post(text, token));
    }

    /// <exception cref="WebException">No connection, a refused account, no such folder, or no answer in time.</exception>
    public async Task<List<string>> GetFileList(string path) =>
        [.. (await Transfer(WebRequestMethods.Ftp.ListDirectory, path)).Split(['\r', '\n'], StringSplitOptions.RemoveEmptyEntries)];

    /// <inheritdoc cref="GetFileList"/>
    public Task<string> DownLoadData(string filePath) => Transfer(WebRequestMethods.Ftp.DownloadFile, filePath);

    /// <summary>Whoever has the same public address as the server is in its network.</summary>
    async Task FindNetwork(CancellationToken token)
    {
        using var limit = TimeLimit.OnWallClock(timeLimit, token);
        try
        {
            var page = await web.GetStringAsync(addressEcho, limit.Token);
            Log.Info(page);
            // The text after the first colon and before the next tag is taken: "Address: X</body>"
            // gives "X". Without a colon IndexOf gives -1, and the slice starts at 0 with the
            // whole page.
            var afterColon = page[(page.IndexOf(':') + 1)..];
            if (!afterColon.Contains('<'))
                return;
            var own = afterColon[..afterColon.IndexOf('<')].Trim(' ');
            // Going through Uri strips a port or folder from the configured address, as DNS takes
            // only the host name.
            var server = await Dns.GetHostAddressesAsync(new Uri($"ftp://{m_FtpWeb}").Host, limit.Token);
            m_IsLocal = server.Any(address => address.ToString() == own);
            Log.Info(m_IsLocal ? "Local network" : "Distant network");
        }
        catch (Exception e) when (e is HttpRequestException or SocketException || limit.HasExpired)
        {
            Log.Warning("Error during IP request");
        }
        // Also reached after a caught failure, which leaves m_IsLocal as it was; ComputeIsLocal
        // then does not ask again until OnDestroyed resets the flag.
        m_IsLocalComputed = true;
    }

    async Task Post(string text, CancellationToken token)
    {
        using var limit = TimeLimit.OnWallClock(timeLimit, token);
        using var body = new ByteArrayContent(Encoding.UTF8.GetBytes(text));
        // "text" has no subtype, so the validating Add would throw a FormatException.
        body.Headers.TryAddWithoutValidation("Content-Type", "text");
        try
        {
            (await web.PostAsync($"http://{GetFtpWeb_Adresse()}/nums.php", body, limit.Token)).Dispose();
        }
        catch (Exception e) when (e is HttpRequestException || limit.HasExpired) { }
    }

    async Task<string> Transfer(string method, string path)
    {
        if (GetFtpWeb_Adresse() == "")
            throw new WebException($"The developers' server has no address: enter one in {SettingsPath}.json.");
#pragma warning disable SYSLIB0014 // the newer web client speaks no FTP
        // The ftp scheme makes Create return an FTP request, which understands the method names
        // passed in.
        var request = System.Net.WebRequest.Create(ComputePath(path));
#pragma warning restore SYSLIB0014
        (request.Method, request.Credentials, request.Proxy) = (method, new NetworkCredential(m_User, m_PassWord), null);
        using var limit = TimeLimit.OnWallClock(timeLimit, LifeToken);
        // GetResponseAsync takes no token, so only Abort can end that wait early; the read below
        // gets the token directly.
        using var abort = limit.Token.Register(request.Abort);
        try
        {
            using var answer = await request.GetResponseAsync();
            using var reader = new StreamReader(answer.GetResponseStream());
            return await reader.ReadToEndAsync(limit.Token);
        }
        catch (Exception e) when (limit.HasExpired)
        {
            // An aborted request fails with an error of its own, which becomes a Timeout here;
            // when the limit has not expired, exceptions pass through unchanged.
            throw new WebException("The developers' server does not answer in time.", e, WebExceptionStatus.Timeout, null);
        }
    }
}
