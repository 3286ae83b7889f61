using System.Runtime.InteropServices;
using SkiaSharp;

namespace Quillfen.Engine;

/// <summary>Pixels with a rim of one pixel on every side, which smooths the edges; the area does not count the rim.</summary>
readonly record struct PixelBlock(byte[] Pixels, SKRectI Area, SolidMap? Solid)
{
    public int Width => Area.Width + 2;
    public int Height => Area.Height + 2;
}

/// <summary>Turns pictures into pixels: red, green, blue and alpha, multiplied by the alpha.</summary>
static class Rasterizer
{
    /// <summary>Draws a tile without the empty space around it. Null: there is nothing in it.</summary>
    public static PixelBlock? Draw(Tile tile)
    {
        var raster = tile.Raster;
        var cell = tile.Cell;
        using var bitmap = new SKBitmap(new SKImageInfo(cell.Width + 2, cell.Height + 2, SKColorType.Rgba8888, SKAlphaType.Premul));
        bitmap.Erase(SKColors.Transparent);
        using (var canvas = new SKCanvas(bitmap))
        {
            var bounds = raster.Picture.Bounds;
            canvas.Translate(1 - cell.Left, 1 - cell.Top);
            canvas.Scale(raster.Width / bounds.Width, raster.Height / bounds.Height);
            canvas.Translate(-bounds.Min.X, bounds.Max.Y);
            raster.Picture.Draw(canvas);
        }
        var pixels = MemoryMarshal.Cast<byte, uint>(bitmap.GetPixelSpan());
        CloseEdges(pixels, raster, cell);
        return Trim(pixels, cell, raster.Picture.IsQuick);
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

    static PixelBlock? Trim(ReadOnlySpan<uint> pixels, SKRectI cell, bool isQuick)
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
            return null;

        // One empty pixel stays, so that the shape's own edge is smooth.
        var area = new SKRectI(Math.Max(0, left - 1), Math.Max(0, top - 1), Math.Min(cell.Width, right + 1), Math.Min(cell.Height, bottom + 1));
        var kept = new byte[(area.Width + 2) * (area.Height + 2) * sizeof(uint)];
        var rows = MemoryMarshal.Cast<byte, uint>(kept.AsSpan());
        for (var y = 0; y < area.Height + 2; y++)
            pixels.Slice((area.Top + y) * width + area.Left, area.Width + 2).CopyTo(rows[(y * (area.Width + 2))..]);
        var solid = isQuick ? null : new SolidMap(kept, area.Width + 2, area.Height + 2);
        area.Offset(cell.Left, cell.Top);
        return new(kept, area, solid);
    }
}
