using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.RegularExpressions;

namespace Quillfen.Engine;

/// <summary>
/// Fetches a film for the decoder, and hands it over on this machine. By itself ffmpeg (5.1) checks the certificate
/// of a playlist, but of nothing that the playlist names: anybody on the way could show the children other pictures.
/// </summary>
sealed partial class FilmRelay : IDisposable
{
    const int LargestPlaylist = 4 << 20;

    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly CancellationTokenSource stop = new();
    readonly ConcurrentDictionary<Uri, Uri> sources = new();
    readonly bool isOnThisMachine;
    int named;

    public FilmRelay(Uri film)
    {
        listener.Start();
        (isOnThisMachine, Home) = (film.IsLoopback, new($"http://{listener.LocalEndpoint}/"));
        Address = Relayed(film);
        _ = Task.Run(Listen);
    }

    public Uri Home { get; }

    /// <summary>Where the decoder finds the film.</summary>
    public string Address { get; }

    /// <summary>Why something could not be fetched, which the decoder cannot know.</summary>
    public string? Failure { get; private set; }

    static ReadOnlySpan<byte> PlaylistMark => "#EXTM3U"u8;

    public void Dispose()
    {
        stop.Cancel();
        listener.Dispose();
    }

    /// <summary>A line of a playlist that is no tag, or the attribute URI of a tag.</summary>
    [GeneratedRegex("""(?<=^|[\r\n])[^#\s][^\r\n]*|(?<=[:,]URI=")[^"\r\n]*""")]
    private static partial Regex NamedAddress();

    // The ending stays, since the decoder goes by it. The query, which can be a secret, stays here.
    string Relayed(Uri source)
    {
        var relayed = new Uri(Home, $"{Interlocked.Increment(ref named)}{Path.GetExtension(source.AbsolutePath)}");
        sources[relayed] = source;
        return relayed.AbsoluteUri;
    }

    async Task Listen()
    {
        try
        {
            while (true)
                _ = Serve(await listener.AcceptTcpClientAsync(stop.Token));
        }
        catch (Exception e) when (e is OperationCanceledException or SocketException or InvalidOperationException) { } // the film is over
    }

    async Task Serve(TcpClient decoder)
    {
        using (decoder)
            try
            {
                var line = decoder.GetStream();
                using var request = await ReadRequest(line);
                using var answer = await WebExchange.Open(request, stop.Token);
                await PassOn(answer, request.RequestUri!, line);
            }
            catch (HttpRequestException e)
            {
                Failure = e.GetBaseException().Message;
            }
            catch (Exception e) when (e is IOException or OperationCanceledException or UriFormatException) { } // the decoder tells of a line that breaks
    }

    async Task<HttpRequestMessage> ReadRequest(Stream line)
    {
        using var reader = new StreamReader(line, leaveOpen: true);
        if ((await reader.ReadLineAsync(stop.Token))?.Split(' ') is not ["GET", var target, _] || !sources.TryGetValue(new(Home, target), out var source))
            throw new IOException("The film does not name this address.");
        if (!(source.Scheme == "https" || isOnThisMachine && WebRequest.IsSafeAddress(source.AbsoluteUri)))
            throw new HttpRequestException("The film names an address that does not begin with https.");

        var request = new HttpRequestMessage(HttpMethod.Get, source);
        while (await reader.ReadLineAsync(stop.Token) is { Length: > 0 } header)
            if (header.Split(": ", 2) is ["Range", var range])
                request.Headers.TryAddWithoutValidation("Range", range);
        return request;
    }

    async Task PassOn(HttpResponseMessage answer, Uri source, Stream line)
    {
        await using var body = await answer.Content.ReadAsStreamAsync(stop.Token);
        var first = new byte[PlaylistMark.Length];
        Array.Resize(ref first, await body.ReadAtLeastAsync(first, first.Length, throwOnEndOfStream: false, stop.Token));
        if (answer.IsSuccessStatusCode && PlaylistMark.SequenceEqual(first))
        {
            using var rest = new StreamContent(body);
            await rest.LoadIntoBufferAsync(LargestPlaylist, stop.Token);
            var text = Encoding.ASCII.GetString(first) + await rest.ReadAsStringAsync(stop.Token);
            var playlist = Encoding.UTF8.GetBytes(NamedAddress().Replace(text, name => Relayed(new(source, name.Value))));
            await Send(HttpStatusCode.OK, playlist, ("Content-Length", playlist.Length));
            return;
        }
        await Send(answer.StatusCode, first,
            ("Location", answer.Headers.Location is { } next ? Relayed(new(source, next)) : null),
            ("Content-Length", answer.Content.Headers.ContentLength),
            ("Content-Range", answer.Content.Headers.ContentRange));
        await body.CopyToAsync(line, stop.Token);

        ValueTask Send(HttpStatusCode status, byte[] data, params (string Name, object? Value)[] headers)
        {
            var head = string.Concat(headers.Where(static header => header.Value != null).Select(static header => $"{header.Name}: {header.Value}\r\n"));
            return line.WriteAsync((byte[])[.. Encoding.ASCII.GetBytes($"HTTP/1.1 {(int)status} {status}\r\nConnection: close\r\n{head}\r\n"), .. data], stop.Token);
        }
    }
}
