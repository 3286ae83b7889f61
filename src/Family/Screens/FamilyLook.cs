namespace Zumlo.Family;

/// <summary>What all of the family's screens are drawn with.</summary>
static class FamilyLook
{
    /// <summary>For words on a sign or a board.</summary>
    public static readonly Colour Wood = Colour.FromHex("6B4150");

    /// <summary>The game may speak another language than these screens do.</summary>
    public static string? Font => LocalizationUtility.GetApplicationLanguageCode() == "ja" ? Fonts.Japanese : null;

    public static SceneObject Drawing(string picture, float x = 0, float y = 0, float scale = 1) => Sprite.Still(Path.GetFileName(picture), picture, x, y, scale: scale);
}
