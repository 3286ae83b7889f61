using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.RegularExpressions;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Tests;

/// <summary>Handwriting samples as text, and the developers' server that collects them.</summary>
public sealed partial class SampleTests : IDisposable
{
    readonly HeadlessGame game = new(contentFolder: ContentFolder.Find());
    readonly HttpClient web = new(new SocketsHttpHandler { UseProxy = false });
    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly FtpMgr server;

    public SampleTests()
    {
        listener.Start();
        server = FtpMgr.FromSettings(game.World.Resources, web);
        game.Add(new("Server") { server });
        game.Step();
    }

    public void Dispose()
    {
        game.Dispose();
        web.Dispose();
        listener.Dispose();
    }

    [Fact]
    public void A_sample_is_read_back_as_it_was_written_but_moved()
    {
        var sample = new NbrRecoFile.Info(true) { m_LLPnt = [[new(0.5f, -0.25f), new(1.5f, 0.25f)], []], m_ScaleLetterFound = 0.5f, m_TimeDrawingStrokeInTicks = [7, 8] };
        var read = new NbrRecoFile.Info(false);

        read.Parse(sample.ToString());

        Assert.StartsWith("V2\r\n2\r\n2\r\n(.5000,-.2500);(1.5000,.2500)\r\n0\r\n\r\nFalse\r\n\r\n0.5\r\n", sample.ToString(), StringComparison.Ordinal);
        Assert.EndsWith("\r\n-1\r\n0\r\n0\r\n\r\n2\r\n7;8\r\n", sample.ToString(), StringComparison.Ordinal);
        sample.MoveLetter(-3, 10);
        Assert.Equal(sample.ToString(), read.ToString());
    }

    [Theory]
    [InlineData("de-DE", "02.01.2020 15:30:00")]
    [InlineData("ar-SA", "01/02/2020 15:30:00")]
    public void A_sample_keeps_its_date_from_country_to_country(string reader, string date)
    {
        CultureInfo.CurrentCulture = new(reader);
        var read = new NbrRecoFile.Info(false);

        read.Parse($"1\n1\n(1,2)\ntrue\n4\n1\n{date}");

        Assert.Contains("\r\n01/02/2020 15:30:00\r\n", read.ToString());
    }

    [Theory]
    [InlineData("1\n1\n(1,2)\ntrue\n4\n1\n01/02/2020 15:30:00", "-1")]
    [InlineData("V1\n1\n1\n(1,2)\ntrue\n4\n1\n01/02/2020 15:30:00\n9\n1", "9")]
    [InlineData("V2\n1\n1\n(1,2)\ntrue\n4\n1\n01/02/2020 15:30:00\n9\n1", null)]
    [InlineData("V1\n1\n2\n(1,2)\ntrue\n4\n1\n01/02/2020 15:30:00\n9\n1", null)]
    [InlineData("V1\n1\n1\n1 2\ntrue\n4\n1\n01/02/2020 15:30:00\n9\n1", null)]
    public void Older_samples_are_shorter_and_broken_ones_fail(string text, string? target)
    {
        var read = new NbrRecoFile.Info(false);

        var failure = Record.Exception(() => read.Parse(text));

        Assert.Equal(target, failure is FormatException ? null : read.m_NameLetterTarget);
    }

    [Fact]
    public void As_shipped_the_server_is_not_asked()
    {
        NbrRecoFile.SaveInfoOnline(new(true));

        Assert.Contains("no address", Assert.Throws<WebException>(() => Await(server.GetFileList(""))).Message, StringComparison.Ordinal);
        Assert.False(server.IsLocalComputed());
    }

    [Theory]
    [InlineData("127.0.0.1", true)]
    [InlineData("127.0.0.2", false)]
    public void Who_shares_the_servers_public_address_is_in_its_network_and_a_post_goes_there(string own, bool isLocal)
    {
        var here = listener.LocalEndpoint.ToString()!;
        (server.addressEcho, server.m_FtpWeb, server.m_FtpLocal) = ($"http://{here}/", here, here);

        server.ComputeIsLocal();
        Answer($"<body>Current address: {own} </body>");
        Until(server.IsLocalComputed);
        server.SendData("Größe");
        var post = Answer("", until: "Größe");

        Assert.Equal(isLocal, FtpMgr.m_IsLocal);
        Assert.StartsWith("POST /nums.php", post, StringComparison.Ordinal);
        Assert.Contains("Content-Type: text\r\nContent-Length: 7\r\n", post, StringComparison.Ordinal);
    }

    [Fact]
    public void A_silent_server_holds_up_no_frame_and_no_transfer_for_ever()
    {
        server.m_FtpLocal = listener.LocalEndpoint.ToString()!;
        var list = server.GetFileList("");
        Until(listener.Pending);
        Assert.False(list.IsCompleted);

        game.WallClock.RingTimers();

        Assert.Equal(WebExceptionStatus.Timeout, Assert.Throws<WebException>(() => Await(list)).Status);
    }

    [Fact]
    public void Files_are_listed_and_fetched_from_a_real_server_with_the_account_of_the_settings()
    {
        Assert.SkipUnless(Directory.Exists("/usr/lib/python3/dist-packages/pyftpdlib"), "There is no FTP server to talk to.");
        var folder = game.World.Application.DataFolder;
        File.WriteAllText(Path.Combine(Directory.CreateDirectory(Path.Combine(folder, "kept", "samples")).FullName, "a.txt"), "Größe");
        FileSystemUtil.copyDirectory(Path.Combine(folder, "kept"), Path.Combine(folder, "served"));
        string[] command = ["-m", "pyftpdlib", "-i", "127.0.0.1", "-p", "0", "-d", Path.Combine(folder, "served"), "-u", server.m_User, "-P", server.m_PassWord];
        using var ftp = Process.Start(new ProcessStartInfo("/usr/bin/python3", command) { RedirectStandardError = true })!;
        try
        {
            while (server.m_FtpLocal == "")
                server.m_FtpLocal = Address().Match(ftp.StandardError.ReadLine()!).Value;

            Assert.Equal(["a.txt"], Await(server.GetFileList("samples/")));
            Assert.Equal("Größe", Await(server.DownLoadData("samples/a.txt")));
            Assert.Throws<WebException>(() => Await(server.DownLoadData("samples/b.txt")));
            Assert.DoesNotContain(game.Lines, line => line.ToString().Contains(server.m_PassWord, StringComparison.Ordinal));
        }
        finally
        {
            ftp.Kill();
        }
    }

    /// <summary>Takes one request, up to some text of it, and answers with a page.</summary>
    string Answer(string page, string until = "\r\n\r\n")
    {
        Until(listener.Pending);
        using var client = listener.AcceptSocket();
        var request = new List<byte>();
        for (var next = new byte[1]; !Encoding.UTF8.GetString([.. request]).EndsWith(until, StringComparison.Ordinal) && client.Receive(next) > 0;)
            request.Add(next[0]);
        client.Send(Encoding.UTF8.GetBytes($"HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: {page.Length}\r\n\r\n{page}"));
        return Encoding.UTF8.GetString([.. request]);
    }

    T Await<T>(Task<T> work)
    {
        Until(() => work.IsCompleted);
        return work.GetAwaiter().GetResult();
    }

    void Until(Func<bool> condition) => game.RunUntil(() =>
    {
        Thread.Sleep(5);
        return condition();
    }, atMost: 120);

    [GeneratedRegex(@"127\.0\.0\.1:\d+")]
    private static partial Regex Address();
}
