using System.Globalization;
using Quillfen.Tallyvale.Localization.NbrUtil;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Localization.TextManager;

namespace Quillfen.Tallyvale;

/// <summary>The book of glyphs: gives the letter of a number as children of the present country write it.</summary>
public static class NbDrawLetterBk
{
    /// <summary>From one digit of a number to the next, in letter units.</summary>
    const float DigitWidth = 0.6f;

    public static readonly IReadOnlyDictionary<Language, string[]> m_LCountryNbr = NbrTexMgr.GetDictionnaryUsed();
    public static readonly string[] m_LDefaultNbr = m_LCountryNbr[Language.English];

    /// <summary>The names of the glyphs of all countries, by digit.</summary>
    public static IReadOnlyList<string> Glyphs { get; } = [.. m_LCountryNbr.Values.SelectMany(static names => names).Distinct().Order(StringComparer.Ordinal)];

    /// <summary>A tutor spacing of -1 means that of the finger. A negative number has no strokes.</summary>
    public static NbrDrawLetter GetLetter(int number, float spacing = NbrDrawLetter.UsualSpacing, float tutorSpacing = -1)
    {
        if (number < 0)
        {
            BugFix.Report($"There is no letter for the number {number}.");
            return new();
        }
        if (number > 9)
            return GetCompositeNumber_LL(number);
        var names = m_LCountryNbr.GetValueOrDefault(NbrAutoFont.CurrentStyle, m_LDefaultNbr);
        return GetLetter_LL(names[number], spacing, tutorSpacing == -1 ? spacing : tutorSpacing);
    }

    /// <summary>The glyph of this name. When its template is lost, another way to write the same digit must do.</summary>
    public static NbrDrawLetter GetLetter_LL(string name, float spacing = NbrDrawLetter.UsualSpacing, float tutorSpacing = NbrDrawLetter.UsualSpacing)
    {
        var letter = new NbrDrawLetter();
        letter.SetLengthBetweenPoint(spacing, tutorSpacing);
        foreach (var variant in Glyphs.Where(other => other != name && name.StartsWith(other[0])).Prepend(name))
        {
            letter.m_Name = variant;
            if (letter.LoadLPnt())
                break;
        }
        return letter;
    }

    /// <summary>The digits side by side around the origin, to be written from the left.</summary>
    public static NbrDrawLetter GetCompositeNumber_LL(int number)
    {
        var digits = number.ToString(CultureInfo.InvariantCulture);
        var letter = new NbrDrawLetter { m_Name = digits, m_NbLetter = 0 };
        for (var place = 0; place < digits.Length; place++)
        {
            var digit = digits[^(place + 1)] - '0';
            var glyph = GetLetter(digit);
            if (place == 1 && digit == 1)
                glyph.SetAllStrokeColor(Colour.Black);
            letter.Concat(glyph, new(((digits.Length - 1) / 2f - place) * DigitWidth, 0));
        }
        return letter;
    }
}
