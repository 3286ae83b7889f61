using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using System.Text.RegularExpressions;

namespace Quillfen.Engine;

/// <summary>
/// Has the program ffmpeg turn a film into plain frames and sound, and reads them beside the game. It runs ahead
/// by a few frames only: then the pipe is full, and the program waits.
/// </summary>
sealed partial class FilmDecoder : IDisposable
{
    public const int FramesPerSecond = 30, SoundRate = 44100, FramesAhead = 8;

    const string Program = "ffmpeg";
    const int LargestSoundPiece = 1 << 20;

    readonly Process process;
    readonly FilmRelay? relay;
    readonly SemaphoreSlim room = new(FramesAhead);
    readonly CancellationTokenSource stop = new();
    readonly ConcurrentQueue<byte[]?> frames = new();
    readonly ConcurrentQueue<byte[]> spare = new();
    volatile float length;

    /// <param name="address">Of a stream, or the whole path of a file.</param>
    /// <exception cref="IOException">It cannot even begin.</exception>
    public FilmDecoder(string address, int width, int height, TimeSpan longestSilence)
    {
        if (!Path.IsPathFullyQualified(address))
            relay = WebRequest.IsSafeAddress(address) ? new(new(address)) : throw new IOException("A film's address must begin with https, or lead to this computer.");
        string[] source = relay == null ? ["file", "-i", $"file:{address}"] : ["http,tcp,crypto", "-i", relay.Address];
        var start = new ProcessStartInfo(Program, Arguments(source, width, height, longestSilence))
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            CreateNoWindow = true,
        };
        // An address that the relay has overlooked in a playlist ends there too.
        start.Environment["http_proxy"] = relay?.Home.AbsoluteUri;
        start.Environment.Remove("no_proxy");
        try
        {
            process = Process.Start(start)!;
        }
        catch (Win32Exception)
        {
            relay?.Dispose();
            throw new IOException($"Films need the program {Program}, which is not installed.");
        }
        Ended = Task.Factory.StartNew(() => Read(4 * width * height), CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default);
    }

    /// <summary>All has been read. The result says what went wrong, or is null.</summary>
    public Task<string?> Ended { get; }

    /// <summary>In seconds; 0 while it is not known.</summary>
    public float Length => length;

    public int FramesReady => frames.Count;

    /// <summary>Pieces of 16 bits in two channels.</summary>
    public ConcurrentQueue<byte[]> Sound { get; } = new();

    /// <summary>Puts the next frame on the screen, if there is one.</summary>
    public bool ShowNext(RenderTexture screen)
    {
        if (!frames.TryDequeue(out var frame))
            return false;
        if (frame != null && screen.Exchange(frame) is { } shown)
            spare.Enqueue(shown);
        room.Release();
        return true;
    }

    public void Dispose()
    {
        process.Kill();
        stop.Cancel();
        relay?.Dispose();
        Ended.ContinueWith(_ => process.Dispose(), TaskScheduler.Default);
    }

    /// <param name="source">The only protocols that are open to the film, and its address.</param>
    static string[] Arguments(string[] source, int width, int height, TimeSpan longestSilence) =>
    [
        .. "-nostdin -hide_banner -nostats -loglevel level+info -format_whitelist hls,mpegts,mov,aac,webvtt".Split(' '),
        .. $"-rw_timeout {(long)longestSilence.TotalMicroseconds} -protocol_whitelist".Split(' '),
        .. source,
        .. $"-map 0:v:0 -map 0:a:0? -vf fps={FramesPerSecond},scale={width}:{height} -af aresample=async=1:first_pts=0".Split(' '),
        .. $"-c:v rawvideo -pix_fmt rgba -c:a pcm_s16le -ar {SoundRate} -ac 2 -f avi pipe:1".Split(' '),
    ];

    [GeneratedRegex(@"Duration: (\d\d:\d\d:\d\d\.\d+)")]
    private static partial Regex Duration();

    string? Read(int frameSize)
    {
        var complaint = Task.Run(ReadMessages);
        try
        {
            ReadChunks(process.StandardOutput.BaseStream, frameSize);
        }
        catch (Exception e) when (e is IOException or OperationCanceledException) { } // the program was ended, or tells by itself what failed
        catch (InvalidDataException e)
        {
            return e.Message;
        }
        process.WaitForExit();
        return process.ExitCode == 0 ? null : relay?.Failure ?? complaint.Result;
    }

    async Task<string> ReadMessages()
    {
        var complaint = "The film cannot be played.";
        while (await process.StandardError.ReadLineAsync() is { } line)
            if (length == 0 && TimeSpan.TryParse(Duration().Match(line).Groups[1].Value, CultureInfo.InvariantCulture, out var time))
                length = (float)time.TotalSeconds;
            else if (line.Split("[error] ", 2) is [_, var error])
                complaint = error;
        return complaint;
    }

    // A chunk is a name of four letters, a size, and an even number of bytes. Lists are only entered: in a pipe their sizes are false.
    void ReadChunks(Stream pipe, int frameSize)
    {
        Span<byte> head = stackalloc byte[8];
        while (pipe.ReadAtLeast(head, head.Length, throwOnEndOfStream: false) == head.Length)
        {
            var size = BinaryPrimitives.ReadInt32LittleEndian(head[4..]);
            if (head.StartsWith("RIFF"u8) || head.StartsWith("LIST"u8))
                pipe.ReadExactly(head[..4]);
            else if (head.StartsWith("00dc"u8) && (size == frameSize || size == 0))
            {
                room.Wait(stop.Token);
                // An empty frame repeats the one before.
                var frame = size == 0 ? null : spare.TryDequeue(out var used) ? used : new byte[size];
                pipe.ReadExactly(frame.AsSpan());
                frames.Enqueue(frame);
            }
            else
            {
                var data = size is >= 0 and <= LargestSoundPiece ? new byte[size + size % 2] : throw new InvalidDataException("The film's frames cannot be read.");
                pipe.ReadExactly(data);
                if (head.StartsWith("01wb"u8) && size > 0)
                    Sound.Enqueue(data);
            }
        }
    }
}
