using System.Text;

namespace Quillfen.Engine;

/// <summary>What decides where the characters of a text stand.</summary>
/// <param name="Shrink">Makes all characters smaller, also those with a size of their own.</param>
/// <param name="BreaksWords">A word that is wider than a line is broken anywhere.</param>
readonly record struct TextStyle(string Text, string? Font, float Size, TextAlignment Alignment, float WrapWidth, float LineSpacing,
    bool IsMarkup = false, float Shrink = 1, bool BreaksWords = false);

/// <summary>A character as it stands in a text.</summary>
readonly record struct Letter(Rune Character, Glyph Glyph, float Size, bool IsBold)
{
    /// <summary>The font has one weight: bold is a rim in the letter's own colour, of this share of its size.</summary>
    public const float BoldRim = 0.022f;

    public float Advance => (Glyph.Advance + (IsBold && Glyph.Advance > 0 ? 2 * BoldRim : 0)) * Size;
}

/// <summary>
/// Places the characters of a text. Its upper left corner is (0, 0), y points down, all in world units.
/// The same text has the same size with and without a window.
/// </summary>
sealed class TextLayout
{
    // The same for all fonts: a line does not move when one of its characters comes from another one.
    public const float LineHeight = 1.2f;
    const float BaseLine = 0.95f;

    readonly List<(Letter Letter, Vector2 Place)> letters = [];

    public TextLayout(TextStyle style, Fonts fonts)
    {
        var all = new List<Letter>(style.Text.Length);
        foreach (var (at, character, size, isBold) in Markup.Read(style.Text, style.IsMarkup))
            all.Add(new(character, fonts.Find(style.Font, character, style.Text, at), (size ?? style.Size) * style.Shrink, isBold));
        var lines = CutLines(all, style);

        var (width, top, bottom) = (lines.Max(static line => line.Width), 0f, 0f);
        foreach (var line in lines)
        {
            var spare = width - line.Width;
            var x = style.Alignment switch { TextAlignment.Left => 0, TextAlignment.Right => spare, _ => spare / 2 };
            RightToLeft.Order(all, line.Start, line.End);
            for (var at = line.Start; at < line.End; x += all[at++].Advance)
                letters.Add((all[at], new(x, top + BaseLine * line.Size)));
            bottom = top + LineHeight * line.Size;
            top += LineHeight * style.LineSpacing * line.Size;
        }
        Size = new(width, bottom);
        LineCount = lines.Count;
    }

    public IReadOnlyList<(Letter Letter, Vector2 Place)> Letters => letters;
    public Vector2 Size { get; }
    public int LineCount { get; }

    static List<Line> CutLines(List<Letter> all, TextStyle style)
    {
        var lines = new List<Line>();
        var (start, lastBreak, x) = (0, 0, 0f);
        for (var i = 0; i < all.Count; i++)
        {
            var character = all[i].Character;
            if (character.Value == '\n')
            {
                AddLine(i);
                (start, lastBreak, x) = (i + 1, i + 1, 0);
                continue;
            }
            if (i > start && LineBreaks.MayBreak(all[i - 1].Character, character))
                lastBreak = i;
            x += all[i].Advance;
            if (style.WrapWidth <= 0 || x <= style.WrapWidth || LineBreaks.IsSpace(character))
                continue;
            if (lastBreak == start && style.BreaksWords)
                lastBreak = i;
            if (lastBreak == start)
                continue;
            AddLine(lastBreak);
            (start, x) = (lastBreak, 0);
            i = start - 1; // measure the rest anew
        }
        AddLine(all.Count);
        return lines;

        void AddLine(int end)
        {
            while (end > start && LineBreaks.IsSpace(all[end - 1].Character))
                end--;
            var (width, size) = (0f, end > start ? 0 : style.Size * style.Shrink);
            for (var i = start; i < end; i++)
                (width, size) = (width + all[i].Advance, Math.Max(size, all[i].Size));
            lines.Add(new(start, end, width, size));
        }
    }

    readonly record struct Line(int Start, int End, float Width, float Size);
}
