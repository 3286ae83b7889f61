using System.Runtime.InteropServices;

namespace Quillfen.Engine;

/// <summary>One piece of a texture on its way to the window.</summary>
/// <param name="Only">The part of the area that is drawn; null: all of it.</param>
readonly record struct Quad(AtlasRegion Region, Box Area, Matrix3x2 ToPixels, Microsoft.Xna.Framework.Color Tint, Box? Only = null)
{
    /// <summary>What is left of a part when nothing else is drawn.</summary>
    public QuadPart Limit(QuadPart part) => Only is not { } only ? part : part with
    {
        From = Vector2.Max(part.From, new Vector2(only.Min.X - Area.Min.X, Area.Max.Y - only.Max.Y) / Area.Size),
        To = Vector2.Min(part.To, new Vector2(only.Max.X - Area.Min.X, Area.Max.Y - only.Min.Y) / Area.Size),
    };
}

/// <summary>The visible part of a quad: shares of its width and height, from the upper left corner.</summary>
readonly record struct QuadPart(int Quad, Vector2 From, Vector2 To);

/// <summary>
/// Leaves out what nobody can see: the empty parts of pictures, and all that lies behind something solid.
/// PERF: without a graphics card every pixel counts, and a landscape alone paints the window four times over.
/// </summary>
sealed class ScreenCover
{
    const int CellSize = 8;

    readonly List<QuadPart> parts = [];
    bool[] covered = [];
    (int Start, int End)[] blocksOfColumns = [];
    int columns, rows;

    /// <summary>Cuts quads, given from back to front, to their visible parts; these come from front to back.</summary>
    public ReadOnlySpan<QuadPart> Cut(List<Quad> quads, Vector2 size)
    {
        columns = (int)MathF.Ceiling(size.X / CellSize);
        rows = (int)MathF.Ceiling(size.Y / CellSize);
        if (covered.Length != columns * rows || blocksOfColumns.Length != columns)
            (covered, blocksOfColumns) = (new bool[columns * rows], new (int, int)[columns]);
        Array.Clear(covered);
        parts.Clear();
        for (var i = quads.Count - 1; i >= 0; i--)
            Cut(quads[i], i);
        return CollectionsMarshal.AsSpan(parts);
    }

    void Cut(in Quad quad, int index)
    {
        var box = quad.Area.Transform(quad.ToPixels);
        var drawn = quad.Only?.Transform(quad.ToPixels) ?? box;
        var (left, right) = (Math.Max(0, (int)MathF.Floor(drawn.Min.X / CellSize)), Math.Min(columns, (int)MathF.Ceiling(drawn.Max.X / CellSize)));
        var (top, bottom) = (Math.Max(0, (int)MathF.Floor(drawn.Min.Y / CellSize)), Math.Min(rows, (int)MathF.Ceiling(drawn.Max.Y / CellSize)));
        if (left >= right || top >= bottom)
            return;
        if (quad.ToPixels.M12 != 0 || quad.ToPixels.M21 != 0)
        {
            if (IsAnyFree(left, top, right, bottom))
                parts.Add(quad.Limit(new(index, Vector2.Zero, Vector2.One)));
            return;
        }

        var solid = quad.Region.Solid;
        var covers = quad.Tint.A == 255;
        var flipX = quad.ToPixels.M11 < 0;
        var flipY = quad.ToPixels.M22 > 0;
        if (solid != null)
            for (var column = left; column < right; column++)
                blocksOfColumns[column] = Blocks(column, box.Min.X, box.Width, quad.Region.Width, flipX);

        // One span of cells for each row; rows with like spans go together.
        var (from, to, first) = (0, 0, top);
        for (var row = top; row < bottom; row++)
        {
            var (start, end) = (right, left);
            var (blockTop, blockBottom) = solid == null ? default : Blocks(row, box.Min.Y, box.Height, quad.Region.Height, flipY);
            var rowFits = covers && row * CellSize >= drawn.Min.Y && (row + 1) * CellSize <= drawn.Max.Y;
            for (var column = left; column < right; column++)
            {
                ref var cell = ref covered[row * columns + column];
                if (cell)
                    continue;
                if (solid != null)
                {
                    var (blockLeft, blockRight) = blocksOfColumns[column];
                    var (isEmpty, isSolid) = solid.Look(blockLeft, blockTop, blockRight, blockBottom);
                    if (isEmpty)
                        continue;
                    cell = isSolid && rowFits && column * CellSize >= drawn.Min.X && (column + 1) * CellSize <= drawn.Max.X;
                }
                start = Math.Min(start, column);
                end = column + 1;
            }
            if (start >= end)
                (start, end) = (0, 0);
            if (Math.Abs(start - from) + Math.Abs(end - to) <= 2 && from < to && start < end)
            {
                (from, to) = (Math.Min(from, start), Math.Max(to, end));
                continue;
            }
            Add(quad, index, box, flipX, flipY, from, first, to, row);
            (from, to, first) = (start, end, row);
        }
        Add(quad, index, box, flipX, flipY, from, first, to, bottom);
    }

    void Add(in Quad quad, int index, Box box, bool flipX, bool flipY, int left, int top, int right, int bottom)
    {
        if (left >= right || top >= bottom)
            return;
        var from = Vector2.Clamp((new Vector2(left, top) * CellSize - box.Min) / box.Size, Vector2.Zero, Vector2.One);
        var to = Vector2.Clamp((new Vector2(right, bottom) * CellSize - box.Min) / box.Size, Vector2.Zero, Vector2.One);
        if (flipX)
            (from.X, to.X) = (1 - to.X, 1 - from.X);
        if (flipY)
            (from.Y, to.Y) = (1 - to.Y, 1 - from.Y);
        parts.Add(quad.Limit(new(index, from, to)));
    }

    bool IsAnyFree(int left, int top, int right, int bottom)
    {
        for (var row = top; row < bottom; row++)
            if (covered.AsSpan(row * columns + left, right - left).Contains(false))
                return true;
        return false;
    }

    /// <summary>The blocks of a texture that a row or column of cells shows, with one pixel more on each side for the smoothing.</summary>
    static (int Start, int End) Blocks(int cell, float start, float length, int pixels, bool isFlipped)
    {
        var scale = (pixels - 2) / length;
        var from = (cell * CellSize - start) * scale;
        var to = from + CellSize * scale;
        if (isFlipped)
            (from, to) = (pixels - 2 - to, pixels - 2 - from);
        var first = Math.Clamp((int)from, 0, pixels - 1);
        var last = Math.Clamp((int)MathF.Ceiling(to) + 1, first, pixels - 1);
        return (first / SolidMap.BlockSize, last / SolidMap.BlockSize + 1);
    }
}
