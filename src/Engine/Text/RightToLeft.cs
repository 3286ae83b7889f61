using System.Globalization;
using System.Text;

namespace Quillfen.Engine;

/// <summary>Writes Hebrew and Arabic the way they are read, so that a child finds its name.</summary>
static class RightToLeft
{
    /// <summary>Turns round whatever is read from the right in a line, with the spaces and brackets in it. Numbers begin at the left, also in it.</summary>
    public static void Order(List<Letter> letters, int start, int end)
    {
        for (var first = start; first < end; first++)
        {
            if (!IsFromRight(letters[first].Character))
                continue;
            var (last, open) = (first, 0);
            for (var at = first + 1; at < end && open >= 0 && (IsFromRight(letters[at].Character) || !Rune.IsLetter(letters[at].Character)); at++)
            {
                var bracket = Bracket(letters[at].Character);
                open += bracket;
                if (IsFromRight(letters[at].Character) || Rune.IsDigit(letters[at].Character) || bracket < 0 && open >= 0)
                    last = at;
            }
            letters.Reverse(first, last - first + 1);
            for (; first < last; first++)
            {
                var number = first;
                while (Rune.IsDigit(letters[first].Character))
                    first++;
                letters.Reverse(number, first - number);
                if (Bracket(letters[first].Character) != 0)
                    letters[first] = letters[first] with { Glyph = letters[first].Glyph.Mirrored() };
            }
        }
    }

    /// <summary>Whether all letters of a line are read from the right.</summary>
    public static bool Fills(ReadOnlySpan<char> line)
    {
        var fills = false;
        foreach (var character in line.EnumerateRunes())
            if (IsFromRight(character))
                fills = true;
            else if (Rune.IsLetter(character))
                return false;
        return fills;
    }

    static int Bracket(Rune character) => Rune.GetUnicodeCategory(character) switch { UnicodeCategory.OpenPunctuation => 1, UnicodeCategory.ClosePunctuation => -1, _ => 0 };

    static bool IsFromRight(Rune character) => character.Value is >= 0x590 and <= 0x8FF or >= 0xFB1D and <= 0xFDFF or >= 0xFE70 and <= 0xFEFC && !Rune.IsDigit(character);
}
