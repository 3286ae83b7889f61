using HarfBuzzSharp;
using SkiaSharp;

namespace Quillfen.Engine;

/// <summary>Writes a word of the scripts in which a letter joins its neighbours, changes with them or changes places.</summary>
static class JoinedWord
{
    /// <summary>Hebrew to Burmese, Khmer and what lies around them, and the two signs that tell letters to join or not.</summary>
    public static bool Has(char character) => character is >= '\u0590' and <= '\u109F' or >= '\u1700' and <= '\u1CFF' or >= '\uA800' and <= '\uABFF' or '\u200C' or '\u200D';

    /// <summary>A glyph for each character. What is drawn as one belongs to the first of them, and the others are empty. Null if the font lacks any.</summary>
    public static Glyph[]? Write(string word, SKFont font)
    {
        using var file = font.Typeface.OpenStream(out var index);
        if (file == null)
            return null;
        using var data = SKData.Create(file);
        using var blob = new Blob(data.Data, (int)data.Size, MemoryMode.ReadOnly);
        using var face = new Face(blob, index);
        using var shaper = new Font(face);
        using var glyphs = new HarfBuzzSharp.Buffer();
        shaper.SetScale((int)Glyph.Detail, (int)Glyph.Detail);
        glyphs.AddUtf16(word);
        glyphs.GuessSegmentProperties();
        shaper.Shape(glyphs);

        var (shapes, advances) = (new SKPathBuilder?[word.Length], new float[word.Length]);
        foreach (var (glyph, place) in glyphs.GlyphInfos.Zip(glyphs.GlyphPositions))
        {
            if (glyph.Codepoint == 0)
                return null;
            if (font.GetGlyphPath((ushort)glyph.Codepoint) is { } shape)
                (shapes[glyph.Cluster] ??= new()).AddPath(shape, advances[glyph.Cluster] + place.XOffset, -place.YOffset);
            advances[glyph.Cluster] += place.XAdvance;
        }
        return [.. shapes.Zip(advances, static (shape, advance) => new Glyph(shape?.Detach(), advance))];
    }
}
