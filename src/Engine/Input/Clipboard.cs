using System.Runtime.InteropServices;
using static Quillfen.Engine.Sdl;

namespace Quillfen.Engine;

/// <summary>What was copied. A game without a window keeps it to itself.</summary>
public class Clipboard
{
    public virtual string Text { get; set; } = "";
}

/// <summary>The clipboard that all programs share.</summary>
sealed class SystemClipboard : Clipboard
{
    public override string Text
    {
        get
        {
            var bytes = SDL_GetClipboardText();
            var text = Marshal.PtrToStringUTF8(bytes) ?? "";
            SDL_free(bytes);
            return text;
        }
        set => _ = SDL_SetClipboardText(value);
    }
}
