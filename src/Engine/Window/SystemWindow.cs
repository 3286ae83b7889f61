using Microsoft.Xna.Framework;
using static Quillfen.Engine.Sdl;

namespace Quillfen.Engine;

/// <summary>The window as the system has it, whatever is drawn there.</summary>
sealed unsafe class SystemWindow(Microsoft.Xna.Framework.GameWindow window)
{
    const uint Full = 0x01, Hidden = 0x08, Minimised = 0x40, Maximised = 0x80;

    // Asked anew: MonoGame opens a second window in place of its first one.
    nint Handle => window.Handle;

    /// <summary>By which an X server knows it.</summary>
    public nint? Number
    {
        get
        {
            var known = new WindowInfo { Version = 2 };
            return SDL_GetWindowWMInfo(Handle, &known) == 0 ? null : known.Number;
        }
    }

    /// <summary>Minimised, or on no screen at all.</summary>
    public bool IsOutOfSight => Is(Hidden | Minimised);

    public bool IsFull => Is(Full);

    /// <summary>In sight, and not as large as the screen, whichever that is.</summary>
    public bool HasOwnPlace => !Is(Full | Hidden | Minimised | Maximised);

    /// <summary>The number of the screen that it is on, or was.</summary>
    public int Screen => SDL_GetWindowDisplayIndex(Handle);

    /// <summary>What taskbars leave free of each screen. Empty for one that was switched off.</summary>
    public static Rectangle[] Screens
    {
        get
        {
            var screens = new Rectangle[Math.Max(0, SDL_GetNumVideoDisplays())];
            fixed (Rectangle* free = screens)
                for (var i = 0; i < screens.Length; i++)
                    _ = SDL_GetDisplayUsableBounds(i, free + i);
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
            _ = SDL_GetWindowBordersSize(Handle, out var top, out var left, out var bottom, out var right);
            return new(left, top, right, bottom);
        }
    }

    /// <summary>Of what is inside the frame.</summary>
    public Rectangle Place
    {
        get
        {
            SDL_GetWindowPosition(Handle, out var x, out var y);
            SDL_GetWindowSize(Handle, out var width, out var height);
            return new(x, y, width, height);
        }
        set
        {
            SDL_SetWindowSize(Handle, value.Width, value.Height);
            SDL_SetWindowPosition(Handle, value.X, value.Y);
        }
    }

    public void Hide() => SDL_HideWindow(Handle);

    bool Is(uint flags) => (SDL_GetWindowFlags(Handle) & flags) != 0;
}
