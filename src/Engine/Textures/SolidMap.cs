namespace Quillfen.Engine;

/// <summary>Tells which parts of some pixels are empty and which are solid, in blocks of four by four.</summary>
sealed class SolidMap
{
    public const int BlockSize = 4;

    // Sums over all blocks to the upper left: the solid ones in the lower half of a number, the non-empty ones in the upper half.
    readonly uint[] sums;
    readonly int stride;

    /// <param name="pixels">Their highest byte is the alpha.</param>
    /// <param name="rowLength">Pixels from one row to the next.</param>
    public SolidMap(ReadOnlySpan<uint> pixels, int rowLength, int width, int height)
    {
        stride = (width - 1) / BlockSize + 2;
        sums = new uint[stride * ((height - 1) / BlockSize + 2)];
        for (var y = 0; y < height; y += BlockSize)
        {
            var row = (y / BlockSize + 1) * stride;
            var sum = 0u;
            for (var x = 0; x < width; x += BlockSize)
            {
                var (all, any) = (uint.MaxValue, 0u);
                for (var line = y; line < Math.Min(y + BlockSize, height); line++)
                    foreach (var pixel in pixels.Slice(line * rowLength + x, Math.Min(BlockSize, width - x)))
                        (all, any) = (all & pixel, any | pixel);
                sum += (all >> 24 == 255 ? 1u : 0) + (any != 0 ? 1u << 16 : 0);
                sums[row + x / BlockSize + 1] = sums[row - stride + x / BlockSize + 1] + sum;
            }
        }
    }

    public (bool IsEmpty, bool IsSolid) Look(int left, int top, int right, int bottom)
    {
        var sum = sums[bottom * stride + right] - sums[bottom * stride + left] - sums[top * stride + right] + sums[top * stride + left];
        return (sum >> 16 == 0, (sum & 0xFFFF) == (uint)((right - left) * (bottom - top)));
    }
}
