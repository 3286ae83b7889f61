using System.Text;

namespace Quillfen.Engine;

/// <summary>What decides where the characters of a text stand.</summary>
readonly record struct TextStyle(string Text, string? Font, float Size, TextAlignment Alignment, float WrapWidth, float LineSpacing);

/// <summary>
/// Places the characters of a text. Its upper left corner is (0, 0), y points down, all in world units.
/// The same text has the same size with and without a window.
/// </summary>
sealed class TextLayout
{
    // The same for all fonts: a line does not move when one of its characters comes from another one.
    const float BaseLine = 0.95f;
    const float LineHeight = 1.2f;

    readonly List<(Glyph Glyph, Vector2 Place)> glyphs = [];

    public TextLayout(TextStyle style, Fonts fonts)
    {
        var lines = new List<(int Start, int End, float Width)>();
        var characters = new List<(Rune Character, Glyph Glyph)>();
        foreach (var character in style.Text.EnumerateRunes())
            if (character.Value != '\r')
                characters.Add((character, fonts.Find(style.Font, character)));
        CutLines(characters, style, lines);

        var width = 0f;
        foreach (var line in lines)
            width = Math.Max(width, line.Width);
        var step = LineHeight * style.LineSpacing * style.Size;
        for (var i = 0; i < lines.Count; i++)
        {
            var spare = width - lines[i].Width;
            var x = style.Alignment switch { TextAlignment.Left => 0, TextAlignment.Right => spare, _ => spare / 2 };
            for (var at = lines[i].Start; at < lines[i].End; at++)
            {
                var glyph = characters[at].Glyph;
                glyphs.Add((glyph, new(x, i * step + BaseLine * style.Size)));
                x += glyph.Advance * style.Size;
            }
        }
        Size = new(width, (lines.Count - 1) * step + LineHeight * style.Size);
        LineCount = lines.Count;
    }

    public IReadOnlyList<(Glyph Glyph, Vector2 Place)> Glyphs => glyphs;
    public Vector2 Size { get; }
    public int LineCount { get; }

    static void CutLines(List<(Rune Character, Glyph Glyph)> characters, TextStyle style, List<(int Start, int End, float Width)> lines)
    {
        var (start, lastBreak, x) = (0, 0, 0f);
        for (var i = 0; i < characters.Count; i++)
        {
            var (character, glyph) = characters[i];
            if (character.Value == '\n')
            {
                AddLine(i);
                (start, lastBreak, x) = (i + 1, i + 1, 0);
                continue;
            }
            if (i > start && LineBreaks.MayBreak(characters[i - 1].Character, character))
                lastBreak = i;
            x += glyph.Advance * style.Size;
            if (style.WrapWidth <= 0 || x <= style.WrapWidth || lastBreak == start || LineBreaks.IsSpace(character))
                continue;
            AddLine(lastBreak);
            (start, x) = (lastBreak, 0);
            i = start - 1; // measure the rest anew
        }
        AddLine(characters.Count);

        void AddLine(int end)
        {
            while (end > start && LineBreaks.IsSpace(characters[end - 1].Character))
                end--;
            var width = 0f;
            for (var i = start; i < end; i++)
                width += characters[i].Glyph.Advance * style.Size;
            lines.Add((start, end, width));
        }
    }
}
