using System.Runtime.InteropServices;
using SkiaSharp;

namespace Quillfen.Engine;

/// <summary>
/// Pixels of a picture: blue, green, red and alpha, multiplied by the alpha. The block has a rim of one pixel
/// on every side, which smooths the edges; the area does not count the rim.
/// </summary>
/// <param name="Sheet">Holds more than the block.</param>
/// <param name="Corner">Where in the sheet the block begins.</param>
/// <param name="Area">The pixels of the raster that the block shows.</param>
sealed record PixelBlock(SKBitmap Sheet, SKPointI Corner, SKRectI Area, SolidMap? Solid) : IDisposable
{
    public int Width => Area.Width + 2;
    public int Height => Area.Height + 2;
    public nint Start => Sheet.GetAddress(Corner.X, Corner.Y);

    public void Dispose() => Sheet.Dispose();
}

/// <summary>Turns pictures into pixels.</summary>
static class Rasterizer
{
    /// <summary>Draws a tile without the empty space around it. Null: there is nothing in it.</summary>
    public static PixelBlock? Draw(Tile tile)
    {
        var raster = tile.Raster;
        var cell = tile.Cell;
        var sheet = new SKBitmap(new SKImageInfo(cell.Width + 2, cell.Height + 2, SKColorType.Bgra8888, SKAlphaType.Premul));
        sheet.Erase(SKColors.Transparent);
        using (var canvas = new SKCanvas(sheet))
        {
            var bounds = raster.Picture.Bounds;
            canvas.Translate(1 - cell.Left, 1 - cell.Top);
            canvas.Scale(raster.Width / bounds.Width, raster.Height / bounds.Height);
            canvas.Translate(-bounds.Min.X, bounds.Max.Y);
            raster.Picture.Draw(canvas);
        }
        var pixels = MemoryMarshal.Cast<byte, uint>(sheet.GetPixelSpan());
        CloseEdges(pixels, raster, cell);
        var area = FindInk(pixels, cell);
        if (area.IsEmpty)
        {
            sheet.Dispose();
            return null;
        }
        var corner = area.Location;
        var solid = raster.Picture.IsQuick ? null : new SolidMap(pixels[(corner.Y * sheet.Width + corner.X)..], sheet.Width, area.Width + 2, area.Height + 2);
        area.Offset(cell.Left, cell.Top);
        return new(sheet, corner, area, solid);
    }

    // Beyond the picture's own edge there is nothing to smooth with: the last pixels go on.
    static void CloseEdges(Span<uint> pixels, Raster raster, SKRectI cell)
    {
        var width = cell.Width + 2;
        var height = cell.Height + 2;
        for (var y = 0; y < height; y++)
        {
            var row = pixels.Slice(y * width, width);
            if (cell.Left == 0)
                row[0] = row[1];
            if (cell.Right == raster.Width)
                row[^1] = row[^2];
        }
        if (cell.Top == 0)
            pixels.Slice(width, width).CopyTo(pixels);
        if (cell.Bottom == raster.Height)
            pixels.Slice((height - 2) * width, width).CopyTo(pixels[((height - 1) * width)..]);
    }

    /// <summary>The part of a cell in which there is something to see.</summary>
    static SKRectI FindInk(ReadOnlySpan<uint> pixels, SKRectI cell)
    {
        var width = cell.Width + 2;
        var (left, top, right, bottom) = (int.MaxValue, int.MaxValue, 0, 0);
        for (var y = 0; y < cell.Height; y++)
        {
            var row = pixels.Slice((y + 1) * width + 1, cell.Width);
            var first = row.IndexOfAnyExcept(0u);
            if (first < 0)
                continue;
            left = Math.Min(left, first);
            right = Math.Max(right, row.LastIndexOfAnyExcept(0u) + 1);
            top = Math.Min(top, y);
            bottom = y + 1;
        }
        if (bottom == 0)
            return SKRectI.Empty;
        // One empty pixel stays, so that the shape's own edge is smooth.
        return new(Math.Max(0, left - 1), Math.Max(0, top - 1), Math.Min(cell.Width, right + 1), Math.Min(cell.Height, bottom + 1));
    }
}
