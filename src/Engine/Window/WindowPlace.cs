using System.Globalization;
using System.Runtime.InteropServices;
using Microsoft.Xna.Framework;

namespace Quillfen.Engine;

/// <summary>Where a window opens: its frame too lies in the part of the screen that no taskbar takes.</summary>
static unsafe partial class WindowPlace
{
    const int Width = 1280, Height = 720;
    const float UsualDotsPerInch = 96;
    const string X11 = "libX11.so.6";

    /// <summary>The size of what is inside the frame, and the place to ask for.</summary>
    public static Rectangle For(nint window)
    {
        var display = ((delegate* unmanaged[Cdecl]<nint, int>)Find("SDL_GetWindowDisplayIndex"))(window);
        var usable = new Rectangle(0, 0, Width, Height);
        _ = ((delegate* unmanaged[Cdecl]<int, Rectangle*, int>)Find("SDL_GetDisplayUsableBounds"))(display, &usable);
        int top = 0, left = 0, bottom = 0, right = 0;
        _ = ((delegate* unmanaged[Cdecl]<nint, int*, int*, int*, int*, int>)Find("SDL_GetWindowBordersSize"))(window, &top, &left, &bottom, &right);
        var scale = MathF.Max(1, DotsPerInch(display) / UsualDotsPerInch);
        // Only Windows tells before a window is shown how wide its frame will be. Elsewhere few are wider than this.
        var frame = top > 0 ? new(left, top, right, bottom) : new Insets(10 * scale, 40 * scale, 10 * scale, 10 * scale);
        var place = In(usable, frame, scale);
        if (OperatingSystem.IsLinux())
            place.Offset(-frame.Left, -frame.Top); // a desktop there takes the place of a new window for that of its frame
        return place;
    }

    /// <param name="scale">How much larger than usual the system draws everything, as it does on a fine screen.</param>
    internal static Rectangle In(Rectangle usable, Insets frame, float scale)
    {
        var (roomX, roomY) = (usable.Width - (int)frame.Width, usable.Height - (int)frame.Height);
        var (width, height) = (Math.Min((int)(Width * scale), roomX), Math.Min((int)(Height * scale), roomY));
        return new(usable.X + (int)frame.Left + (roomX - width) / 2, usable.Y + (int)frame.Top + (roomY - height) / 2, width, height);
    }

    // Elsewhere the system reckons the size of a window in its own larger dots.
    static float DotsPerInch(int display)
    {
        var found = UsualDotsPerInch;
        var system = Marshal.PtrToStringUTF8(((delegate* unmanaged[Cdecl]<nint>)Find("SDL_GetCurrentVideoDriver"))());
        if (system == "windows")
            _ = ((delegate* unmanaged[Cdecl]<int, float*, float*, float*, int>)Find("SDL_GetDisplayDPI"))(display, null, &found, null);
        else if (system == "x11" && XOpenDisplay(0) is not 0 and var desktop)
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

    static nint Find(string function) => NativeLibrary.GetExport(InputDevices.Sdl, function);
}
