using System.Buffers.Binary;
using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;

namespace Quillfen.Tallyvale.Tests;

/// <summary>A screen that nobody sees, with a mouse and a keyboard of its own.</summary>
public sealed partial class VirtualScreen : IDisposable
{
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("virtual-screen-");
    readonly Process server;

    public VirtualScreen() : this(1600, 1000) { }

    internal VirtualScreen(int width, int height)
    {
        try
        {
            // It chooses a free number and tells it; the picture lies in a file that we can read.
            // Without -noreset it starts afresh whenever its last program leaves: it forgets its keyboard and turns away whoever comes just then.
            // With -r no key repeats itself because a busy machine lets go of it late.
            server = Start("Xvfb", "-r", "-displayfd", "1", "-screen", "0", $"{width}x{height}x24", "-fbdir", folder.FullName, "-nolisten", "tcp", "-noreset");
        }
        catch (Win32Exception)
        {
            Assert.Skip("There is no Xvfb for a virtual screen.");
            throw;
        }
        Name = ":" + server.StandardOutput.ReadLine();
        // For a letter that has no key, xdotool borrows one for a moment, and a busy program looks it up too late. This keyboard has an "ä".
        Run("setxkbmap", "de");
    }

    public string Name { get; }

    /// <summary>Starts a program that sees only this screen.</summary>
    public Process Start(string program, params string[] arguments)
    {
        var start = new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true, RedirectStandardError = true };
        if (Name != null)
        {
            start.Environment["DISPLAY"] = Name;
            start.Environment["SDL_VIDEODRIVER"] = "x11";
        }
        return Process.Start(start)!;
    }

    /// <summary>Moves, presses and types like a player, and does to windows what a desktop does.</summary>
    public string Do(params string[] commands) => Run("xdotool", commands);

    /// <summary>Tells the windows how much of the screen they may cover, as a desktop does when another screen or a taskbar has come.</summary>
    public void LeaveFree(int width, int height)
    {
        const nint cardinal = 6;
        var display = XOpenDisplay(Name);
        _ = XChangeProperty(display, XDefaultRootWindow(display), XInternAtom(display, "_NET_WORKAREA", false), cardinal, 32, 0, [0, 0, width, height], 4);
        _ = XCloseDisplay(display);
    }

    /// <summary>Asks a window to close, as the cross in its corner does.</summary>
    public void Close(string window) => Tell(window, "WM_PROTOCOLS", "WM_DELETE_WINDOW");

    /// <summary>Drags something over a window, out of a program that has gone when it gets its answer: no window has the number of a word.</summary>
    public void DragOver(string window) => Tell(window, "XdndPosition", "XdndStatus");

    void Tell(string window, string kind, string word)
    {
        var display = XOpenDisplay(Name);
        var message = new ClientMessage
        {
            Type = 33,
            Window = nint.Parse(window, CultureInfo.InvariantCulture),
            Kind = XInternAtom(display, kind, false),
            Format = 32,
            Data = XInternAtom(display, word, false),
        };
        _ = XSendEvent(display, message.Window, false, 0, message);
        _ = XCloseDisplay(display);
    }

    /// <summary>The colour of a pixel as RRGGBB, counted from the upper left corner.</summary>
    public string PixelAt(int x, int y)
    {
        // An X window dump: a head of big-endian numbers, a table of colours, then the pixels.
        using var dump = new FileStream(Path.Combine(folder.FullName, "Xvfb_screen0"), FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        Span<byte> head = stackalloc byte[100];
        dump.ReadExactly(head);
        var (headSize, lineSize, colours) = (Number(head, 0), Number(head, 12), Number(head, 19));
        dump.Position = headSize + colours * 12 + y * lineSize + x * 4;
        Span<byte> pixel = stackalloc byte[4];
        dump.ReadExactly(pixel);
        return $"{pixel[2]:X2}{pixel[1]:X2}{pixel[0]:X2}";

        static int Number(Span<byte> head, int index) => BinaryPrimitives.ReadInt32BigEndian(head[(index * 4)..]);
    }

    /// <summary>Takes the screen away from the programs on it, as a computer does that is shut down.</summary>
    public void End()
    {
        server.Kill();
        server.WaitForExit();
    }

    public void Dispose()
    {
        End();
        server.Dispose();
        folder.Delete(recursive: true);
    }

    string Run(string program, params string[] arguments)
    {
        using var process = Start(program, arguments);
        var output = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        return output.Trim();
    }

    [StructLayout(LayoutKind.Sequential, Size = 192)]
    struct ClientMessage
    {
        public int Type;
        public nint Serial;
        public int IsSent;
        public nint Display, Window, Kind;
        public int Format;
        public nint Data;
    }

    const string X11 = "libX11.so.6";

    [LibraryImport(X11, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string name);

    [LibraryImport(X11, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XInternAtom(nint display, string name, [MarshalAs(UnmanagedType.Bool)] bool onlyIfExists);

    [LibraryImport(X11)]
    private static partial int XSendEvent(nint display, nint window, [MarshalAs(UnmanagedType.Bool)] bool propagate, nint mask, in ClientMessage message);

    [LibraryImport(X11)]
    private static partial nint XDefaultRootWindow(nint display);

    [LibraryImport(X11)]
    private static partial int XChangeProperty(nint display, nint window, nint property, nint type, int bits, int mode, nint[] data, int count);

    [LibraryImport(X11)]
    private static partial int XCloseDisplay(nint display);
}
