using System.Runtime.InteropServices;

namespace Quillfen.Engine;

/// <summary>Tells in a window of its own why there is no game. Only on Windows, where such a program has no console; whoever can read one is not kept waiting.</summary>
public static unsafe class MessageBox
{
    const uint Error = 0x10;

    /// <summary>Comes back when it has been read.</summary>
    public static void Show(string title, string text)
    {
        if (!OperatingSystem.IsWindows())
            return;
        var (titleBytes, textBytes) = (Marshal.StringToCoTaskMemUTF8(title), Marshal.StringToCoTaskMemUTF8(text));
        _ = ((delegate* unmanaged[Cdecl]<uint, nint, nint, nint, int>)NativeLibrary.GetExport(InputDevices.Sdl, "SDL_ShowSimpleMessageBox"))(Error, titleBytes, textBytes, 0);
        Marshal.FreeCoTaskMem(titleBytes);
        Marshal.FreeCoTaskMem(textBytes);
    }
}
