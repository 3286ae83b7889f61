using System.Text;

namespace Quillfen.Engine;

/// <summary>Tells where a line of text may be broken: after spaces and hyphens, and between most Chinese and Japanese characters.</summary>
static class LineBreaks
{
    const string NeverFirst = "、。，．・：；！？）］｝」』】〉》〕”’…ー々ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ,.!?:;)]}%";
    const string NeverLast = "（［｛「『【〈《〔“‘([{";

    /// <summary>Whether a new line may begin between two neighbours.</summary>
    public static bool MayBreak(Rune before, Rune after)
    {
        if (IsSpace(after) || Has(NeverFirst, after) || Has(NeverLast, before))
            return false;
        return IsSpace(before) || before.Value == '-' && Rune.IsLetter(after) || IsEastAsian(before) || IsEastAsian(after);
    }

    // A non-breaking space holds its neighbours together.
    public static bool IsSpace(Rune character) => character.Value is ' ' or '\t' or 0x3000;

    static bool IsEastAsian(Rune character) => character.Value is >= 0x2E80 and <= 0x9FFF or >= 0xF900 and <= 0xFAFF or >= 0xFF00 and <= 0xFFEF or >= 0x20000 and <= 0x3FFFF;

    static bool Has(string characters, Rune character) => character.IsBmp && characters.Contains((char)character.Value);
}
