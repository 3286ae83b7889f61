namespace Quillfen.Engine;

/// <summary>A colour of four parts from 0 to 1, not multiplied by its alpha.</summary>
public readonly record struct Colour(float R, float G, float B, float A = 1)
{
    public static readonly Colour White = new(1, 1, 1);
    public static readonly Colour Black = new(0, 0, 0);
    public static readonly Colour Clear = new(0, 0, 0, 0);

    /// <summary>From six hexadecimal digits, as the palette has them, or eight with the alpha.</summary>
    public static Colour FromHex(string digits)
    {
        var value = Convert.ToUInt32(digits, 16);
        if (digits.Length == 6)
            value = value << 8 | 0xFF;
        return new((value >> 24) / 255f, (value >> 16 & 0xFF) / 255f, (value >> 8 & 0xFF) / 255f, (value & 0xFF) / 255f);
    }

    /// <summary>From a place on the colour wheel, a saturation and a brightness, each from 0 to 1.</summary>
    public static Colour FromHsv(float hue, float saturation, float value)
    {
        return new(Part(5), Part(3), Part(1));

        float Part(int start)
        {
            var sixths = (start + hue * 6) % 6;
            return value * (1 - saturation * Math.Clamp(Math.Min(sixths, 4 - sixths), 0, 1));
        }
    }

    /// <summary>Eight hexadecimal digits, the alpha last.</summary>
    public string ToHex() => Convert.ToHexString([.. new[] { R, G, B, A }.Select(static part => (byte)MathF.Round(Math.Clamp(part, 0, 1) * 255))]);

    /// <summary>As textures and their blending have it.</summary>
    internal Microsoft.Xna.Framework.Color Premultiplied() => new(R * A, G * A, B * A, A);

    public Colour WithAlpha(float alpha) => this with { A = alpha };

    /// <summary>One colour seen through another, as a tint works.</summary>
    public static Colour operator *(Colour a, Colour b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public static Colour Mix(Colour from, Colour to, float share) => new(
        from.R + (to.R - from.R) * share,
        from.G + (to.G - from.G) * share,
        from.B + (to.B - from.B) * share,
        from.A + (to.A - from.A) * share);
}
