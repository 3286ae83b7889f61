using System.Globalization;
using System.Runtime.InteropServices;
using Microsoft.Xna.Framework;
using static Quillfen.Engine.Sdl;

namespace Quillfen.Engine;

/// <summary>Where a window opens: its frame too lies in the part of the screen that no taskbar takes.</summary>
static partial class WindowPlace
{
    const int Width = 1280, Height = 720;
    const float UsualDotsPerInch = 96;
    const string X11 = "libX11.so.6";

    /// <summary>The size of what is inside the frame, and the place to ask for.</summary>
    public static Rectangle For(SystemWindow window)
    {
        var scale = MathF.Max(1, DotsPerInch(window.Screen) / UsualDotsPerInch);
        // Only Windows tells before a window is shown how wide its frame will be. Elsewhere few are wider than this.
        var frame = window.Frame is { Top: > 0 } known ? known : new Insets(10 * scale, 40 * scale, 10 * scale, 10 * scale);
        var place = In(window.FreePart is { IsEmpty: false } free ? free : new(0, 0, Width, Height), frame, scale);
        if (OperatingSystem.IsLinux())
            place.Offset(-frame.Left, -frame.Top); // a desktop there takes the place of a new window for that of its frame
        return place;
    }

    /// <param name="scale">How much larger than usual the system draws everything, as it does on a fine screen.</param>
    internal static Rectangle In(Rectangle usable, Insets frame, float scale)
    {
        var room = Inside(usable, frame);
        var (width, height) = (Math.Min((int)(Width * scale), room.Width), Math.Min((int)(Height * scale), room.Height));
        return new(room.X + (room.Width - width) / 2, room.Y + (room.Height - height) / 2, width, height);
    }

    /// <summary>For a window that is there already: no farther away than it must be, and no smaller.</summary>
    internal static Rectangle Nearest(Rectangle window, Rectangle usable, Insets frame)
    {
        var room = Inside(usable, frame);
        var (width, height) = (Math.Min(window.Width, room.Width), Math.Min(window.Height, room.Height));
        return new(Math.Clamp(window.X, room.X, room.Right - width), Math.Clamp(window.Y, room.Y, room.Bottom - height), width, height);
    }

    static Rectangle Inside(Rectangle usable, Insets frame) =>
        new(usable.X + (int)frame.Left, usable.Y + (int)frame.Top, usable.Width - (int)frame.Width, usable.Height - (int)frame.Height);

    // Elsewhere the system reckons the size of a window in its own larger dots.
    static float DotsPerInch(int display)
    {
        var found = UsualDotsPerInch;
        if (Desktop == "windows")
            _ = SDL_GetDisplayDPI(display, 0, ref found, 0);
        else if (Desktop == "x11" && XOpenDisplay(0) is not 0 and var desktop)
        {
            if (float.TryParse(Marshal.PtrToStringUTF8(XGetDefault(desktop, "Xft", "dpi")), CultureInfo.InvariantCulture, out var set))
                found = set;
            _ = XCloseDisplay(desktop);
        }
        return found;
    }

    [LibraryImport(X11)]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport(X11, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XGetDefault(nint display, string program, string option);

    [LibraryImport(X11)]
    private static partial int XCloseDisplay(nint display);
}
