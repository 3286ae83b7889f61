using static Quillfen.Tallyvale.Localization.TextManager;

namespace Quillfen.Tallyvale.Localization.NbrUtil;

/// <summary>Pictures of the digits as children of the present country write them.</summary>
public static class NbrTexMgr
{
    static readonly Dictionary<Language, string[]> m_LCountryNbr = new()
    {
        [Language.French] = Digits("1bis", "4ter", "7", "9"),
        [Language.English] = Digits("1bis", "4bis", "7bis", "9"),
        [Language.Norwegian] = Digits("1", "4quad", "7bis", "9bis"),
        [Language.Finnish] = Digits("1", "4bis", "7", "9bis"),
        [Language.ChineseSimplified] = Digits("1", "4ter", "7bis", "9bis"),
    };

    static string[] Digits(string one, string four, string seven, string nine) => ["0", one, "2quad", "3", four, "5", "6", seven, "8", nine];

    /// <summary>The ten glyphs of each style of writing.</summary>
    public static IReadOnlyDictionary<Language, string[]> GetDictionnaryUsed() => m_LCountryNbr;

    /// <summary>Resource path of a digit's picture; a longer number gives its last digit.</summary>
    public static string GetTexture(int digit) => $"NumberTex/{m_LCountryNbr[NbrAutoFont.CurrentStyle][digit % 10]}";

    public static Sprite GetSprite(int digit) => new(GetTexture(digit)) { Pivot = new(0.5f) };

    public static SceneObject CreateSprite(int digit, float red, float green, float blue, float alpha)
    {
        var sprite = GetSprite(digit);
        sprite.Colour = new(red, green, blue, alpha);
        return new($"Sprite_{digit}") { sprite };
    }
}
