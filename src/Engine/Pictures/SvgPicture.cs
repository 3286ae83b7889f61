using SkiaSharp;

namespace Quillfen.Engine;

/// <summary>A picture of the game's content: SVG files, drawn from back to front.</summary>
sealed class SvgPicture : Picture
{
    readonly SvgFile[] layers;
    readonly Box[] places;
    readonly Lock loading = new();
    SKPicture[]? drawings;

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

    // Not disposed of: a worker may still be drawing.
    internal override void Unload() => drawings = null;

    // Reading a file takes longer than drawing it and leaves a megabyte of garbage, and a picture is drawn again for each tile, size and return into the view.
    SKPicture[] Load()
    {
        lock (loading)
            return drawings ??= Array.ConvertAll(layers, static layer => layer.Load());
    }
}
