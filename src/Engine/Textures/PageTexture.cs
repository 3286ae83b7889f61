using System.Runtime.CompilerServices;
using Microsoft.Xna.Framework.Graphics;
using static Quillfen.Engine.Sdl;

namespace Quillfen.Engine;

/// <summary>
/// Makes and fills textures whose pixels lie in memory as those of the window do, blue first.
/// PERF: only from these can software drawing fill rectangles row by row, in half the time. MonoGame has no such
/// format, so its texture gets new memory from OpenGL itself; pixels then go there without any copy.
/// </summary>
static unsafe class PageTexture
{
    const int Texture2D = 0x0DE1, Rgba = 0x1908, Bgra = 0x80E1, UnsignedByte = 0x1401, UnpackRowLength = 0x0CF2;

    static readonly delegate* unmanaged<int, int, void> bindTexture = (delegate* unmanaged<int, int, void>)SDL_GL_GetProcAddress("glBindTexture");
    static readonly delegate* unmanaged<int, int, void> pixelStore = (delegate* unmanaged<int, int, void>)SDL_GL_GetProcAddress("glPixelStorei");
    static readonly delegate* unmanaged<int, int, int, int, int, int, int, int, nint, void> texImage2D =
        (delegate* unmanaged<int, int, int, int, int, int, int, int, nint, void>)SDL_GL_GetProcAddress("glTexImage2D");
    static readonly delegate* unmanaged<int, int, int, int, int, int, int, int, nint, void> texSubImage2D =
        (delegate* unmanaged<int, int, int, int, int, int, int, int, nint, void>)SDL_GL_GetProcAddress("glTexSubImage2D");

    public static Texture2D Create(GraphicsDevice device, int width, int height)
    {
        // PERF: MonoGame's own memory would be fetched and cleared for nothing. It never asks for the size again.
        var texture = new Texture2D(device, 1, 1);
        Bind(texture);
        texImage2D(Texture2D, 0, Rgba, width, height, 0, Bgra, UnsignedByte, 0);
        return texture;
    }

    /// <summary>Fills a rectangle from pixels that lie in rows of this length.</summary>
    public static void Fill(Texture2D texture, int x, int y, int width, int height, nint pixels, int rowLength)
    {
        Bind(texture);
        pixelStore(UnpackRowLength, rowLength);
        texSubImage2D(Texture2D, 0, x, y, width, height, Bgra, UnsignedByte, pixels);
        pixelStore(UnpackRowLength, 0);
    }

    static void Bind(Texture2D texture)
    {
        bindTexture(Texture2D, IdOf(texture));
        texture.GraphicsDevice.Textures[0] = null; // it no longer knows what is bound
    }

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "glTexture")]
    static extern ref int IdOf(Texture texture);
}
