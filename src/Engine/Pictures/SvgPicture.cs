using SkiaSharp;

namespace Quillfen.Engine;

/// <summary>A picture of the game's content: SVG files, drawn from back to front.</summary>
sealed class SvgPicture : Picture
{
    readonly SvgFile[] layers;
    readonly Box[] places;
    readonly Lock loading = new();
    WeakReference<SKPicture[]>? drawings;

    public SvgPicture(SvgFile[] layers)
    {
        this.layers = layers;
        places = Array.ConvertAll(layers, static layer => layer.ReadBounds());
        Bounds = places.Aggregate(static (all, one) => all.Join(one));
    }

    public override Box Bounds { get; }

    internal override float FinestScale => 4 * SvgFile.UnitsPerWorldUnit;

    internal override void Draw(SKCanvas canvas)
    {
        foreach (var (drawing, place) in Load().Zip(places))
        {
            // The library moves and scales a file to the size that its head names.
            var page = drawing.CullRect;
            var matrix = SKMatrix.CreateScaleTranslation(place.Width / page.Width, place.Height / page.Height, place.Min.X, -place.Max.Y);
            canvas.DrawPicture(drawing, matrix);
        }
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
