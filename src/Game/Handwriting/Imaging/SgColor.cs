using System.Diagnostics.CodeAnalysis;
using System.Globalization;

/// <summary>Turns grids into pictures and back. A result that is missing or of another size is made anew.</summary>
public static class SgColor
{
    public static void ColorFromFloat([NotNull] ref SgSignal<Colour>? result, SgSignal<float> grid, float fMin, float fMax, Colour CMin, Colour CMax) =>
        result = SgCalcul.Map(result, grid, value => Colour.Mix(CMin, CMax, Math.Clamp((value - fMin) / (fMax - fMin), 0, 1)));

    public static void ColorFromByte([NotNull] ref SgSignal<Colour>? result, SgSignal<byte> grid, Colour CMin, Colour CMax) =>
        result = SgCalcul.Map(result, grid, value => Colour.Mix(CMin, CMax, value / 255f));

    /// <summary>A weighted sum of each colour's parts. Blue comes before green.</summary>
    public static void FloatFromColor([NotNull] ref SgSignal<float>? result, SgSignal<Colour> grid, float _RFact, float _BFact, float _GFact, float _AFact) =>
        result = SgCalcul.Map(result, grid, colour => colour.A * _AFact + (colour.G * _GFact + (colour.R * _RFact + colour.B * _BFact)));

    /// <summary>Black where there is no area, and for each label a colour of its own.</summary>
    public static void ColorFromRegion<T>([NotNull] ref SgSignal<Colour>? result, SgSignal<T> labels) where T : IConvertible =>
        result = SgCalcul.Map(result, labels, static label => ColourOf(label.ToInt32(CultureInfo.InvariantCulture)));

    /// <summary>The same through a table, for labels up to a known one.</summary>
    public static void ColorFromRegion<T>([NotNull] ref SgSignal<Colour>? result, SgSignal<T> labels, int _NbRegionMax) where T : IConvertible =>
        ColorFromLUT(ref result, labels, [.. Enumerable.Range(0, _NbRegionMax + 1).Select(ColourOf)]);

    public static void ColorFromLUT<T>([NotNull] ref SgSignal<Colour>? result, SgSignal<T> labels, Colour[] _LUT) where T : IConvertible =>
        result = SgCalcul.Map(result, labels, label => _LUT[label.ToInt32(CultureInfo.InvariantCulture)]);

    public static void ColorFromTexture(out SgSignal<Colour> result, PixelPicture texture) => result = new(texture.Width, texture.Height, texture.Pixels);

    public static void TextureFromColor([NotNull] ref PixelPicture? texture, SgSignal<Colour> grid)
    {
        if (texture == null || new P2i(texture.Width, texture.Height) != grid.GetSize())
            texture = new(grid.GetWidth(), grid.GetHeight());
        texture.Pixels = grid.GetData();
    }

    static Colour ColourOf(int label)
    {
        return label == 0 ? Colour.Black : new(Part(31), Part(63), Part(19));

        float Part(int step) => label * step % 256 / 255f * 0.75f + 0.25f;
    }
}
