using System.Runtime.InteropServices;

namespace Quillfen.Engine;

/// <summary>What was copied. A game without a window keeps it to itself.</summary>
public class Clipboard
{
    public virtual string Text { get; set; } = "";
}

/// <summary>The clipboard that all programs share.</summary>
sealed unsafe class SystemClipboard : Clipboard
{
    public override string Text
    {
        get
        {
            var bytes = ((delegate* unmanaged[Cdecl]<nint>)Find("SDL_GetClipboardText"))();
            var text = Marshal.PtrToStringUTF8(bytes) ?? "";
            ((delegate* unmanaged[Cdecl]<nint, void>)Find("SDL_free"))(bytes);
            return text;
        }
        set
        {
            var bytes = Marshal.StringToCoTaskMemUTF8(value);
            ((delegate* unmanaged[Cdecl]<nint, int>)Find("SDL_SetClipboardText"))(bytes);
            Marshal.FreeCoTaskMem(bytes);
        }
    }

    static nint Find(string function) => NativeLibrary.GetExport(InputDevices.Sdl, function);
}
