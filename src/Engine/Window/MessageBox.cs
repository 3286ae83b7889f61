using System.Runtime.InteropServices;

namespace Quillfen.Engine;

/// <summary>Tells in a window of its own why there is no game. Only on Windows, where such a program has no console; whoever can read one is not kept waiting.</summary>
public static partial class MessageBox
{
    const uint Error = 0x10;

    /// <summary>Comes back when it has been read.</summary>
    public static void Show(string title, string text)
    {
        if (OperatingSystem.IsWindows())
            _ = MessageBoxW(0, text, title, Error);
    }

    // The system's own: a program that was moved away from its folder has no other.
    [LibraryImport("user32", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBoxW(nint owner, string text, string title, uint kind);
}
