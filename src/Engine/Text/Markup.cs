using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Quillfen.Engine;

/// <summary>
/// The tags of a text that is marked as markup: &lt;b&gt; and &lt;size=43&gt;, in hundredths of a world unit, each with its end.
/// Anything else in pointed brackets is text.
/// </summary>
public static partial class Markup
{
    /// <summary>The text as it is read.</summary>
    public static string Strip(string text) => Tag().Replace(text, "");

    /// <summary>The characters of a text and their places in it; one without a size has the usual one.</summary>
    internal static IEnumerable<(int At, Rune Character, float? Size, bool IsBold)> Read(string text, bool hasTags)
    {
        var sizes = new Stack<float?>([null]);
        var bold = 0;
        for (var at = 0; at < text.Length;)
        {
            if (hasTags && text[at] == '<' && Tag().Match(text, at) is { Success: true } tag && tag.Index == at)
            {
                at += tag.Length;
                if (tag.Groups["size"] is { Success: true } size)
                    sizes.Push(float.Parse(size.Value.Replace(',', '.'), CultureInfo.InvariantCulture) / 100);
                else if (tag.Value != "</size>")
                    bold = Math.Max(0, bold + (tag.Value == "<b>" ? 1 : -1));
                else if (sizes.Count > 1)
                    sizes.Pop();
                continue;
            }
            Rune.DecodeFromUtf16(text.AsSpan(at), out var character, out var length);
            if (character.Value != '\r')
                yield return (at, character, sizes.Peek(), bold > 0);
            at += length;
        }
    }

    [GeneratedRegex(@"</?b>|</size>|<size=(?<size>[0-9]{1,3}([.,][0-9]+)?)>")]
    private static partial Regex Tag();
}
