using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Quillfen.Engine;

/// <summary>Draws the overlay. Everything in it is cut from the picture of a white disc.</summary>
sealed class OverlayPainter : IDisposable
{
    const int DiscSize = 64;

    /// <summary>How much of its picture the disc spans: the clear margin gives a slanting line soft edges.</summary>
    const float DiscShare = 0.75f;

    static readonly Vector2 middle = new(0.5f);

    readonly QuadBatch batch;
    readonly ScreenPainter pictures;
    readonly Texture2D disc;

    public OverlayPainter(GraphicsDevice device, QuadBatch batch, ScreenPainter pictures)
    {
        (this.batch, this.pictures) = (batch, pictures);
        disc = new(device, DiscSize, DiscSize, mipmap: true, SurfaceFormat.Color);
        // Each size is drawn by itself, so that thin lines have clean edges.
        for (var (level, size) = (0, DiscSize); size > 0; level++, size /= 2)
            disc.SetData(level, null, DrawDisc(size), 0, size * size * 4);
    }

    public void Draw(Overlay overlay, Vector2 size)
    {
        pictures.View = new(new(1, 0, 0, -1, 0, size.Y), Scale: 1, size);
        foreach (var shape in overlay.Shapes)
        {
            var place = Matrix3x2.CreateRotation(shape.Angle) * Matrix3x2.CreateTranslation(shape.Centre);
            if (shape.Picture is { } picture)
            {
                Draw(picture, shape, place, size);
                continue;
            }
            var toPixels = place * pictures.View.ToPixels;
            var tint = shape.Colour.Premultiplied();
            var half = shape.Size / 2;
            if (!shape.IsRound)
            {
                batch.Add(disc, new(-half, half), middle, middle, toPixels, tint);
                continue;
            }
            var straight = half.X - half.Y;
            half = new(straight + half.Y / DiscShare, half.Y / DiscShare);
            batch.Add(disc, new(-half, new(-straight, half.Y)), new(0, 0), new(0.5f, 1), toPixels, tint);
            if (straight > 0)
                batch.Add(disc, new(new(-straight, -half.Y), new(straight, half.Y)), new(0.5f, 0), new(0.5f, 1), toPixels, tint);
            batch.Add(disc, new(new(straight, -half.Y), half), new(0.5f, 0), new(1, 1), toPixels, tint);
        }
    }

    void Draw(Picture picture, in OverlayShape shape, in Matrix3x2 place, Vector2 size)
    {
        var bounds = picture.Bounds;
        pictures.Draw(picture, Matrix3x2.CreateTranslation(-bounds.Centre) * Matrix3x2.CreateScale(shape.Size / bounds.Size) * place, shape.Colour);
        pictures.Flush(size); // what comes next lies over it
    }

    public void Dispose() => disc.Dispose();

    static byte[] DrawDisc(int size)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Premul));
        bitmap.Erase(SKColors.Transparent);
        using var canvas = new SKCanvas(bitmap);
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
        canvas.DrawCircle(size / 2f, size / 2f, DiscShare * size / 2, paint);
        return bitmap.Bytes;
    }
}
