using System.Runtime.InteropServices;

namespace Quillfen.Engine;

/// <summary>Draws pictures into the window, as one camera sees them.</summary>
sealed class ScreenPainter(PixelStore pixels, QuadBatch batch) : Painter
{
    readonly List<Quad> quads = [];
    readonly ScreenCover cover = new();

    public View View { get; set; }

    /// <summary>Set to false by the first picture whose pixels are still on their way.</summary>
    public bool HasAll { get; set; }

    /// <summary>Brings everything so far into the window.</summary>
    public void Flush(Vector2 size)
    {
        var parts = cover.Cut(quads, size);
        for (var i = parts.Length - 1; i >= 0; i--)
            batch.Add(CollectionsMarshal.AsSpan(quads)[parts[i].Quad], parts[i]);
        quads.Clear();
    }

    /// <summary>Something is painted over all of it.</summary>
    public void Clear() => quads.Clear();

    public override bool Draw(Picture picture, in Matrix3x2 place, Colour tint)
    {
        if (picture.IsEmpty || tint.A <= 0)
            return true;
        var toPixels = place * View.ToPixels;
        var raster = pixels.Choose(picture, View, toPixels, out var ready);
        var colour = tint.Premultiplied();
        foreach (var tile in raster.Tiles)
            if (tile.Region != null && (raster.Tiles.Length == 1 || View.Shows(tile.Area, toPixels, default)))
                quads.Add(new(tile.Region, tile.Shown, toPixels, colour));
        HasAll &= ready;
        return ready;
    }
}
