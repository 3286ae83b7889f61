using SkiaSharp;

namespace Quillfen.Engine;

/// <summary>A picture whose pixels code reads and sets. As a thing of the world it has a hundred of them to a unit.</summary>
public sealed class PixelPicture(int width, int height) : Picture
{
    readonly SKColor[] pixels = new SKColor[width * height];

    public int Width => width;
    public int Height => height;

    /// <summary>Row by row from the lower left corner. Each part of a colour is kept in eight bits.</summary>
    public Colour[] Pixels
    {
        get => Array.ConvertAll(pixels, static pixel => new Colour(pixel.Red / 255f, pixel.Green / 255f, pixel.Blue / 255f, pixel.Alpha / 255f));
        set
        {
            if (value.Length != pixels.Length)
                throw new ArgumentException($"{value.Length} colours do not fill {width} x {height} pixels.", nameof(value));
            for (var i = 0; i < value.Length; i++)
                pixels[i] = new(ToByte(value[i].R), ToByte(value[i].G), ToByte(value[i].B), ToByte(value[i].A));
            Rasters.Clear();
        }
    }

    public override Box Bounds { get; } = Box.Around(default, new Vector2(width, height) / SvgFile.UnitsPerWorldUnit);

    internal override float FinestScale => SvgFile.UnitsPerWorldUnit;

    // Drawn on the main loop, so that nobody sets pixels meanwhile.
    internal override bool IsQuick => true;

    /// <summary>The pixels of any picture on a ground, as they are when it fills so many of them.</summary>
    public static PixelPicture Of(Picture picture, int width, int height, Colour ground)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear(new SKColorF(ground.R, ground.G, ground.B, ground.A));
            // Upside down: our rows begin at the bottom.
            canvas.Scale(width / picture.Bounds.Width, -height / picture.Bounds.Height);
            canvas.Translate(-picture.Bounds.Min.X, picture.Bounds.Min.Y);
            picture.Draw(canvas);
        }
        var copy = new PixelPicture(width, height);
        bitmap.Pixels.CopyTo(copy.pixels, 0);
        return copy;
    }

    internal override void Draw(SKCanvas canvas)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul)) { Pixels = pixels };
        // The canvas has y pointing down, as the rows of a bitmap do.
        canvas.Scale(1, -1);
        canvas.DrawBitmap(bitmap, new SKRect(Bounds.Min.X, Bounds.Min.Y, Bounds.Max.X, Bounds.Max.Y), SKSamplingOptions.Default);
    }

    static byte ToByte(float share) => (byte)MathF.Round(Math.Clamp(share, 0, 1) * 255);
}
