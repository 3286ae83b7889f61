using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Quillfen.Engine;

/// <summary>Draws the overlay. Everything in it is cut from the picture of a white disc.</summary>
sealed class OverlayPainter : IDisposable
{
    const int DiscSize = 64;

    static readonly Vector2 middle = new(0.5f);

    readonly QuadBatch batch;
    readonly Texture2D disc;

    public OverlayPainter(GraphicsDevice device, QuadBatch batch)
    {
        this.batch = batch;
        disc = new(device, DiscSize, DiscSize, mipmap: true, SurfaceFormat.Color);
        // Each size is drawn by itself, so that thin lines have clean edges.
        for (var (level, size) = (0, DiscSize); size > 0; level++, size /= 2)
            disc.SetData(level, null, DrawDisc(size), 0, size * size * 4);
    }

    public void Draw(Overlay overlay, Vector2 size)
    {
        foreach (var shape in overlay.Shapes)
        {
            var toPixels = Matrix3x2.CreateRotation(shape.Angle) * Matrix3x2.CreateTranslation(shape.Centre) * new Matrix3x2(1, 0, 0, -1, 0, size.Y);
            var tint = shape.Colour.Premultiplied();
            var half = shape.Size / 2;
            if (!shape.IsRound)
            {
                batch.Add(disc, new(-half, half), middle, middle, toPixels, tint);
                continue;
            }
            var straight = half.X - half.Y;
            batch.Add(disc, new(-half, new(-straight, half.Y)), new(0, 0), new(0.5f, 1), toPixels, tint);
            if (straight > 0)
                batch.Add(disc, new(new(-straight, -half.Y), new(straight, half.Y)), new(0.5f, 0), new(0.5f, 1), toPixels, tint);
            batch.Add(disc, new(new(straight, -half.Y), half), new(0.5f, 0), new(1, 1), toPixels, tint);
        }
    }

    public void Dispose() => disc.Dispose();

    static byte[] DrawDisc(int size)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Premul));
        bitmap.Erase(SKColors.Transparent);
        using var canvas = new SKCanvas(bitmap);
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
        canvas.DrawCircle(size / 2f, size / 2f, size / 2f, paint);
        return bitmap.Bytes;
    }
}
