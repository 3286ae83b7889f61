using System.Runtime.InteropServices;
using Microsoft.Xna.Framework;

namespace Quillfen.Engine;

/// <summary>Where a window opens: its frame too lies in the part of the screen that no taskbar takes.</summary>
static unsafe class WindowPlace
{
    const int Width = 1280, Height = 720;

    /// <summary>Only Windows tells before a window is shown how wide its frame will be. Elsewhere few are wider than this.</summary>
    static readonly Insets usualFrame = new(10, 40, 10, 10);

    /// <summary>The size of what is inside the frame, and the place to ask for.</summary>
    public static Rectangle For(nint window)
    {
        var display = ((delegate* unmanaged[Cdecl]<nint, int>)Find("SDL_GetWindowDisplayIndex"))(window);
        var usable = new Rectangle(0, 0, Width, Height);
        _ = ((delegate* unmanaged[Cdecl]<int, Rectangle*, int>)Find("SDL_GetDisplayUsableBounds"))(display, &usable);
        int top = 0, left = 0, bottom = 0, right = 0;
        _ = ((delegate* unmanaged[Cdecl]<nint, int*, int*, int*, int*, int>)Find("SDL_GetWindowBordersSize"))(window, &top, &left, &bottom, &right);
        var frame = top > 0 ? new(left, top, right, bottom) : usualFrame;
        var place = In(usable, frame);
        if (OperatingSystem.IsLinux())
            place.Offset(-frame.Left, -frame.Top); // a desktop there takes the place of a new window for that of its frame
        return place;
    }

    internal static Rectangle In(Rectangle usable, Insets frame)
    {
        var (roomX, roomY) = (usable.Width - (int)frame.Width, usable.Height - (int)frame.Height);
        var (width, height) = (Math.Min(Width, roomX), Math.Min(Height, roomY));
        return new(usable.X + (int)frame.Left + (roomX - width) / 2, usable.Y + (int)frame.Top + (roomY - height) / 2, width, height);
    }

    static nint Find(string function) => NativeLibrary.GetExport(InputDevices.Sdl, function);
}
