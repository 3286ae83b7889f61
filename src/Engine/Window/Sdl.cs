using System.Runtime.InteropServices;
using Microsoft.Xna.Framework;

namespace Quillfen.Engine;

/// <summary>What MonoGame does not offer comes from SDL, the library below its window. Each function has the name under which SDL explains it.</summary>
static unsafe partial class Sdl
{
    const string Name = "SDL2";

    internal static readonly nint Library = NativeLibrary.Load(
        OperatingSystem.IsWindows() ? "SDL2.dll" : OperatingSystem.IsMacOS() ? "libSDL2-2.0.0.dylib" : "libSDL2-2.0.so.0", typeof(Sdl).Assembly, null);

    /// <summary>The system that shows the window, such as "x11".</summary>
    public static string? Desktop => Marshal.PtrToStringUTF8(SDL_GetCurrentVideoDriver());

    static Sdl() => NativeLibrary.SetDllImportResolver(typeof(Sdl).Assembly, static (name, _, _) => name == Name ? Library : 0);

    [LibraryImport(Name, StringMarshalling = StringMarshalling.Utf8)] public static partial int SDL_SetHint(string name, string value);
    [LibraryImport(Name)] public static partial void SDL_AddEventWatch(delegate* unmanaged[Cdecl]<nint, nint, int> listener, nint data);
    [LibraryImport(Name)] public static partial void SDL_DelEventWatch(delegate* unmanaged[Cdecl]<nint, nint, int> listener, nint data);
    [LibraryImport(Name)] public static partial byte SDL_EventState(uint type, int state);
    [LibraryImport(Name)] public static partial void SDL_free(nint memory);
    [LibraryImport(Name, StringMarshalling = StringMarshalling.Utf8)] public static partial nint SDL_GL_GetProcAddress(string function);

    [LibraryImport(Name)] public static partial nint SDL_GetClipboardText();
    [LibraryImport(Name, StringMarshalling = StringMarshalling.Utf8)] public static partial int SDL_SetClipboardText(string text);
    [LibraryImport(Name)] public static partial void SDL_SetTextInputRect(Rectangle* caret);
    [LibraryImport(Name)] public static partial void SDL_StopTextInput();
    [LibraryImport(Name)] public static partial void SDL_StartTextInput();

    [LibraryImport(Name)] public static partial nint SDL_GetCurrentVideoDriver();
    [LibraryImport(Name)] public static partial int SDL_GetNumVideoDisplays();
    [LibraryImport(Name)] public static partial int SDL_GetDisplayUsableBounds(int screen, Rectangle* free);
    [LibraryImport(Name)] public static partial int SDL_GetDisplayDPI(int screen, nint diagonal, ref float horizontal, nint vertical);

    [LibraryImport(Name)] public static partial uint SDL_GetWindowFlags(nint window);
    [LibraryImport(Name)] public static partial int SDL_GetWindowWMInfo(nint window, WindowInfo* info);
    [LibraryImport(Name)] public static partial int SDL_GetWindowDisplayIndex(nint window);
    [LibraryImport(Name)] public static partial int SDL_GetWindowBordersSize(nint window, out int top, out int left, out int bottom, out int right);
    [LibraryImport(Name)] public static partial void SDL_GetWindowPosition(nint window, out int x, out int y);
    [LibraryImport(Name)] public static partial void SDL_SetWindowPosition(nint window, int x, int y);
    [LibraryImport(Name)] public static partial void SDL_GetWindowSize(nint window, out int width, out int height);
    [LibraryImport(Name)] public static partial void SDL_SetWindowSize(nint window, int width, int height);
    [LibraryImport(Name)] public static partial void SDL_HideWindow(nint window);

    /// <summary>What SDL tells of a window on an X server. Whoever asks fills in the version of SDL first.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 72)]
    public struct WindowInfo
    {
        [FieldOffset(0)] public byte Version;
        [FieldOffset(16)] public nint Number;
    }
}
