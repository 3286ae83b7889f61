using System.Runtime.InteropServices;

namespace Quillfen.Engine;

/// <summary>Draws pictures into the window, as one camera sees them.</summary>
sealed class ScreenPainter(PixelStore pixels, QuadBatch batch) : Painter
{
    readonly List<Quad> quads = [];
    readonly ScreenCover cover = new();

    public Viewpoint View { get; set; }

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
        var raster = pixels.Choose(picture, View, place * View.ToPixels, out var ready);
        Add(raster, null, place, tint);
        HasAll &= ready;
        return ready;
    }

    public override bool Draw(Picture picture, ReadOnlySpan<Piece> pieces, in Matrix3x2 place, Colour tint)
    {
        if (tint.A <= 0)
            return true;
        // Any part of the picture may be stretched into the view, so all of it is asked for.
        var raster = pixels.Choose(picture, View, (place * View.ToPixels) with { Translation = View.Size / 2 }, out var ready);
        foreach (var (source, target) in pieces)
            if (source.HasArea && target.HasArea)
                Add(raster, source, Matrix3x2.CreateTranslation(-source.Min) * Matrix3x2.CreateScale(target.Size / source.Size) * Matrix3x2.CreateTranslation(target.Min) * place, tint);
        HasAll &= ready;
        return ready;
    }

    // They lie in no atlas: what is behind them goes out first.
    public override void Draw(RenderTexture texture, Box area, in Matrix3x2 place, Colour tint)
    {
        if (tint.A <= 0 || texture.Upload(batch.Device) is not { } uploaded)
            return;
        Flush(View.Size);
        batch.Add(uploaded, area, Vector2.Zero, Vector2.One, place * View.ToPixels, tint.WithAlpha(tint.A * Inherited.Alpha).Premultiplied());
        batch.Flush();
    }

    /// <param name="part">Of the picture, in its own space; null: all of it.</param>
    void Add(Raster raster, Box? part, in Matrix3x2 place, Colour tint)
    {
        if (Inherited.Window is { } window && Matrix3x2.Invert(place, out var toPicture))
            part = window.Transform(toPicture).Meet(part ?? raster.Picture.Bounds);
        var (toPixels, colour) = (place * View.ToPixels, tint.WithAlpha(tint.A * Inherited.Alpha).Premultiplied());
        foreach (var tile in raster.Tiles)
            if (tile.Region != null && (!raster.IsCut || View.Shows(tile.Area, toPixels, default)) && part?.Meet(tile.Shown) is var shown && shown is not { HasArea: false })
                quads.Add(new(tile.Region, tile.Shown, toPixels, colour, shown));
    }
}
