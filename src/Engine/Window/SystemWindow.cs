using System.Runtime.InteropServices;
using Microsoft.Xna.Framework;

namespace Quillfen.Engine;

/// <summary>The window as the system has it, whatever is drawn there. What MonoGame does not tell comes from SDL below it.</summary>
sealed unsafe class SystemWindow(Microsoft.Xna.Framework.GameWindow window)
{
    const uint Full = 0x01, Hidden = 0x08, Minimised = 0x40, Maximised = 0x80;

    // Asked anew: MonoGame opens a second window in place of its first one.
    nint Handle => window.Handle;

    /// <summary>Minimised, or on no screen at all.</summary>
    public bool IsOutOfSight => Is(Hidden | Minimised);

    public bool IsFull => Is(Full);

    /// <summary>In sight, and not as large as the screen, whichever that is.</summary>
    public bool HasOwnPlace => !Is(Full | Hidden | Minimised | Maximised);

    /// <summary>The number of the screen that it is on, or was.</summary>
    public int Screen => ((delegate* unmanaged[Cdecl]<nint, int>)Find("SDL_GetWindowDisplayIndex"))(Handle);

    /// <summary>What taskbars leave free of each screen. Empty for one that was switched off.</summary>
    public static Rectangle[] Screens
    {
        get
        {
            var screens = new Rectangle[Math.Max(0, ((delegate* unmanaged[Cdecl]<int>)Find("SDL_GetNumVideoDisplays"))())];
            fixed (Rectangle* free = screens)
                for (var i = 0; i < screens.Length; i++)
                    _ = ((delegate* unmanaged[Cdecl]<int, Rectangle*, int>)Find("SDL_GetDisplayUsableBounds"))(i, free + i);
            return screens;
        }
    }

    /// <summary>The free part of its own screen, or of another if that was switched off. Empty if there is none.</summary>
    public Rectangle FreePart
    {
        get
        {
            var screens = Screens;
            return screens.ElementAtOrDefault(Screen) is { IsEmpty: false } own ? own : screens.FirstOrDefault(static other => !other.IsEmpty);
        }
    }

    /// <summary>Only Windows knows it before the window is shown.</summary>
    public Insets Frame
    {
        get
        {
            int top = 0, left = 0, bottom = 0, right = 0;
            _ = ((delegate* unmanaged[Cdecl]<nint, int*, int*, int*, int*, int>)Find("SDL_GetWindowBordersSize"))(Handle, &top, &left, &bottom, &right);
            return new(left, top, right, bottom);
        }
    }

    /// <summary>Of what is inside the frame.</summary>
    public Rectangle Place
    {
        get
        {
            Rectangle place;
            ((delegate* unmanaged[Cdecl]<nint, int*, int*, void>)Find("SDL_GetWindowPosition"))(Handle, &place.X, &place.Y);
            ((delegate* unmanaged[Cdecl]<nint, int*, int*, void>)Find("SDL_GetWindowSize"))(Handle, &place.Width, &place.Height);
            return place;
        }
        set
        {
            ((delegate* unmanaged[Cdecl]<nint, int, int, void>)Find("SDL_SetWindowSize"))(Handle, value.Width, value.Height);
            ((delegate* unmanaged[Cdecl]<nint, int, int, void>)Find("SDL_SetWindowPosition"))(Handle, value.X, value.Y);
        }
    }

    public void Hide() => ((delegate* unmanaged[Cdecl]<nint, void>)Find("SDL_HideWindow"))(Handle);

    bool Is(uint flags) => (((delegate* unmanaged[Cdecl]<nint, uint>)Find("SDL_GetWindowFlags"))(Handle) & flags) != 0;

    static nint Find(string function) => NativeLibrary.GetExport(InputDevices.Sdl, function);
}
