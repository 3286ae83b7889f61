using Microsoft.Xna.Framework.Graphics;

namespace Quillfen.Engine;

/// <summary>Pixels that change too often for a place among the pictures: the frames of a film. They have a texture to themselves.</summary>
public sealed class RenderTexture(int width, int height) : IDisposable
{
    byte[]? pixels;
    Texture2D? texture;
    bool isUploaded;

    public int Width => width;
    public int Height => height;

    /// <summary>Red, green, blue and alpha, row by row from the top. Empty before the first frame.</summary>
    public ReadOnlySpan<byte> Pixels => pixels;

    public void Dispose()
    {
        texture?.Dispose();
        (texture, pixels) = (null, null);
    }

    /// <summary>Takes a frame, and gives the one before back.</summary>
    internal byte[]? Exchange(byte[] frame)
    {
        var before = pixels;
        (pixels, isUploaded) = (frame, false);
        return before;
    }

    internal Texture2D? Upload(GraphicsDevice device)
    {
        if (pixels != null && !isUploaded)
            (texture ??= new(device, width, height)).SetData(pixels);
        isUploaded = true;
        return texture;
    }
}

/// <summary>Fills its rectangle with a <see cref="RenderTexture"/>.</summary>
public sealed class RawImage : Visual, IRectContent
{
    Vector2 room;

    public RenderTexture? Texture { get; set; }

    public override Box LocalBounds => Box.Around(default, room);

    void IRectContent.Fit(Vector2 size) => room = size;

    internal override void Draw(Painter painter)
    {
        if (Texture != null)
            painter.Draw(Texture, LocalBounds, Place, Colour);
    }
}
