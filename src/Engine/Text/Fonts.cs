using System.Text;
using SkiaSharp;

namespace Quillfen.Engine;

/// <summary>
/// The outline of a character, y pointing down from its base line, and how far the next one stands away.
/// The character size is 1000: in much smaller shapes curves become corners.
/// </summary>
sealed class Glyph(SKPath? shape, float advance, SKFont? font = null)
{
    public const float Detail = 1000;

    /// <summary>Null when there is nothing to see, as in a space.</summary>
    public SKPath? Shape { get; } = shape is { IsEmpty: false } ? shape : null;

    public SKRect Ink { get; } = shape?.TightBounds ?? default;

    /// <summary>As a share of the character size.</summary>
    public float Advance { get; } = advance / Detail;

    /// <summary>Null when it comes from none.</summary>
    public SKFont? Font => font;

    public Glyph Mirrored()
    {
        using var mirrored = new SKPathBuilder();
        if (Shape != null)
            mirrored.AddPath(Shape, SKMatrix.CreateScale(-1, 1, advance / 2, 0));
        return new(mirrored.Detach(), advance);
    }
}

/// <summary>
/// Finds the shape of every character: in the asked font, else in the one that comes with the content,
/// else in the usual font for its language, else in any font of the system.
/// </summary>
public sealed class Fonts(string? contentFolder)
{
    /// <summary>The usual font with the characters drawn as in that language, whatever <see cref="Language"/> says.</summary>
    public const string Japanese = "Fonts/Japanese", Chinese = "Fonts/Chinese";

    /// <summary>Height of a digit as a share of the character size.</summary>
    internal const float DigitHeight = 0.7f;

    readonly Lazy<SKFont?> own = new(() => contentFolder == null ? null : ToFont(SKTypeface.FromFile(Path.Combine(contentFolder, "fonts", "Quicksand-Bold.ttf"))));
    readonly Dictionary<string, PenFont> penFonts = [];
    readonly Dictionary<(string? Font, Rune Character), Glyph> glyphs = [];
    readonly Dictionary<string, Glyph[]> joinedWords = [];
    readonly Dictionary<string, SKFont?> opened = [];

    /// <summary>Two letters. Japanese draws some characters otherwise than Chinese does.</summary>
    public string Language
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            glyphs.Clear();
            joinedWords.Clear();
        }
    } = "en";

    /// <summary>Finds a first character: for that the system's list of fonts must be read.</summary>
    internal void WarmUp() => new Fonts(contentFolder).Find(null, new('a'));

    /// <summary>Makes a font of pen strokes known under a resource path.</summary>
    public void Add(string path, PenFont font)
    {
        penFonts[path] = font;
        glyphs.Clear();
    }

    /// <summary>Of a part of a line with all its spaces, as a share of the character size.</summary>
    internal float WidthOf(ReadOnlySpan<char> line, int from, int to)
    {
        var width = 0f;
        foreach (var character in line[from..to].EnumerateRunes())
        {
            width += Find(null, character, line, from).Advance;
            from += character.Utf16SequenceLength;
        }
        return width;
    }

    /// <summary>The shape of a character at its place in a text: it may depend on the whole word.</summary>
    internal Glyph Find(string? font, Rune character, ReadOnlySpan<char> text, int at)
    {
        if (!JoinedWord.Has(text[at]))
            return Find(font, character);
        var (start, end) = (at, at + 1);
        while (start > 0 && JoinedWord.Has(text[start - 1]))
            start--;
        while (end < text.Length && JoinedWord.Has(text[end]))
            end++;
        var known = joinedWords.GetAlternateLookup<ReadOnlySpan<char>>();
        if (!known.TryGetValue(text[start..end], out var word))
            known[text[start..end]] = word = Join(text[start..end].ToString());
        return word[at - start];
    }

    Glyph[] Join(string word)
    {
        var joined = Find(null, new(word[0])).Font is { } font ? JoinedWord.Write(word, font) : null;
        return joined ?? [.. word.Select(letter => Find(null, new(letter)))];
    }

    Glyph Find(string? font, Rune character)
    {
        if (!glyphs.TryGetValue((font, character), out var glyph))
            glyphs[(font, character)] = glyph = Make(font, character);
        return glyph;
    }

    Glyph Make(string? font, Rune character)
    {
        if (font != null && character.IsBmp && penFonts.TryGetValue(font, out var pen) && pen.Glyphs.TryGetValue((char)character.Value, out var drawn))
            return drawn.ToGlyph(pen.PenWidth);
        var face = Candidates(font, character.Value).FirstOrDefault(face => face?.ContainsGlyph(character.Value) == true);
        return Make(face ?? own.Value ?? new(), character);
    }

    // One after the other: the large fonts are opened only for a character that needs them.
    IEnumerable<SKFont?> Candidates(string? font, int character)
    {
        yield return own.Value;
        yield return Open(font == Japanese || font != Chinese && Language == "ja" ? "Noto Sans CJK JP" : "Noto Sans CJK SC");
        var system = SKFontManager.Default;
        yield return ToFont(system.MatchCharacter(null, SKFontStyle.Bold, [Language], character));
        // Not every system names a stand-in for each character that one of its fonts has.
        foreach (var family in system.FontFamilies)
            yield return ToFont(system.MatchFamily(family, SKFontStyle.Bold));
    }

    SKFont? Open(string family)
    {
        if (!opened.TryGetValue(family, out var font))
            opened[family] = font = SKFontManager.Default.MatchFamily(family, SKFontStyle.Bold) is { } face && face.FamilyName == family ? ToFont(face) : null;
        return font;
    }

    static SKFont? ToFont(SKTypeface? face) => face == null ? null : new(face, Glyph.Detail) { Hinting = SKFontHinting.None, LinearMetrics = true };

    static Glyph Make(SKFont font, Rune character)
    {
        var glyph = font.GetGlyph(character.Value);
        return new(font.GetGlyphPath(glyph), font.GetGlyphWidths([glyph])[0], font);
    }
}
