using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Microsoft.Xna.Framework.Graphics;

namespace Quillfen.Engine;

/// <summary>
/// Makes textures whose pixels lie in memory as those of the window do, blue first.
/// PERF: only from these can software drawing fill rectangles row by row, in half the time. MonoGame has no such
/// format, so its texture gets new memory from OpenGL itself.
/// </summary>
static unsafe class PageTexture
{
    const int Texture2D = 0x0DE1, Rgba = 0x1908, Bgra = 0x80E1, UnsignedByte = 0x1401;

    public static Texture2D Create(GraphicsDevice device, int width, int height)
    {
        var texture = new Texture2D(device, width, height);
        ((delegate* unmanaged<int, int, void>)Find("glBindTexture"))(Texture2D, IdOf(texture));
        ((delegate* unmanaged<int, int, int, int, int, int, int, int, nint, void>)Find("glTexImage2D"))(Texture2D, 0, Rgba, width, height, 0, Bgra, UnsignedByte, 0);
        device.Textures[0] = null; // it no longer knows what is bound
        return texture;
    }

    static nint Find(string function)
    {
        var name = Marshal.StringToCoTaskMemUTF8(function);
        var found = ((delegate* unmanaged<nint, nint>)NativeLibrary.GetExport(InputDevices.Sdl, "SDL_GL_GetProcAddress"))(name);
        Marshal.FreeCoTaskMem(name);
        return found;
    }

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "glTexture")]
    static extern ref int IdOf(Texture texture);
}
