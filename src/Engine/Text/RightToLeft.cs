using System.Text;

namespace Quillfen.Engine;

/// <summary>Writes Hebrew and Arabic the way they are read, so that a child finds its name.</summary>
static class RightToLeft
{
    /// <summary>Short vowels and doublings. They stand above or below a letter, and letters join past them.</summary>
    const string Marks = "\u064B\u064C\u064D\u064E\u064F\u0650\u0651\u0652";

    /// <summary>The shapes of each Arabic letter: alone, at the end of a word, at its beginning and inside. Those without the last two never join the next letter.</summary>
    static readonly Dictionary<string, char[]> shapes = Enumerable.Range(0xFB50, 98).Concat(Enumerable.Range(0xFBFC, 4)).Concat(Enumerable.Range(0xFE80, 125))
        .Select(static code => (char)code).GroupBy(static shape => shape.ToString().Normalize(NormalizationForm.FormKC))
        .ToDictionary(static letter => letter.Key, static letter => letter.ToArray());

    public static bool HasJoining(ReadOnlySpan<char> text) => text.ContainsAnyInRange('\u0621', '\u06D3');

    /// <summary>Gives each Arabic letter the shape that joins its neighbours. Lam and alif become one.</summary>
    public static string Join(string text)
    {
        if (!HasJoining(text))
            return text;
        var (joined, isJoined) = (new StringBuilder(), false);
        for (var at = 0; at < text.Length;)
        {
            if (Marks.Contains(text[at]))
            {
                joined.Append(text[at++]);
                continue;
            }
            var length = at + 1 < text.Length && shapes.ContainsKey(text[at..(at + 2)]) ? 2 : 1;
            var own = shapes.GetValueOrDefault(text[at..(at + length)], [text[at]]);
            at += length;
            var rest = text.AsSpan(at).TrimStart(Marks);
            var joinsNext = own.Length == 4 && rest.Length > 0 && shapes.TryGetValue(rest[..1].ToString(), out var next) && next.Length > 1;
            joined.Append(own[(isJoined ? 1 : 0) + (joinsNext ? 2 : 0)]);
            isJoined = joinsNext;
        }
        return joined.ToString();
    }

    /// <summary>Turns round whatever is read from the right in a line, with the spaces in it. Numbers begin at the left, also in it.</summary>
    public static void Order(List<Letter> letters, int start, int end)
    {
        for (var first = start; first < end; first++)
        {
            if (!IsFromRight(letters[first].Character))
                continue;
            var last = first;
            for (var at = first + 1; at < end && (IsFromRight(letters[at].Character) || !Rune.IsLetter(letters[at].Character)); at++)
                if (IsFromRight(letters[at].Character) || Rune.IsDigit(letters[at].Character))
                    last = at;
            letters.Reverse(first, last - first + 1);
            for (; first < last; first++)
            {
                var number = first;
                while (Rune.IsDigit(letters[first].Character))
                    first++;
                letters.Reverse(number, first - number);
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

    static bool IsFromRight(Rune character) => character.Value is >= 0x590 and <= 0x8FF or >= 0xFB1D and <= 0xFDFF or >= 0xFE70 and <= 0xFEFC && !Rune.IsDigit(character);
}
