using SkiaSharp;

namespace Quillfen.Engine;

/// <summary>A picture of the game's content: SVG files, drawn from back to front.</summary>
sealed class SvgPicture : Picture
{
    readonly SvgFile[] layers;
    readonly Lock loading = new();
    WeakReference<SKPicture[]>? drawings;

    public SvgPicture(SvgFile[] layers)
    {
        this.layers = layers;
        Bounds = layers[0].ReadBounds();
        foreach (var layer in layers.AsSpan(1))
            Bounds = Bounds.Join(layer.ReadBounds());
    }

    public override Box Bounds { get; }

    internal override float FinestScale => 4 * SvgFile.UnitsPerWorldUnit;

    internal override void Draw(SKCanvas canvas)
    {
        canvas.Scale(1 / SvgFile.UnitsPerWorldUnit);
        foreach (var drawing in Load())
            canvas.DrawPicture(drawing);
    }

    // Reading a file takes longer than drawing it, and the tiles of a landscape come one after another.
    SKPicture[] Load()
    {
        lock (loading)
        {
            if (drawings == null || !drawings.TryGetTarget(out var loaded))
                drawings = new(loaded = Array.ConvertAll(layers, static layer => layer.Load()));
            return loaded;
        }
    }
}
