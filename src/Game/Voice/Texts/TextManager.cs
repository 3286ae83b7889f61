namespace Quillfen.Tallyvale.Localization;

/// <summary>The game's texts in the language that the family has chosen.</summary>
public sealed class TextManager
{
    public enum Language
    {
        English, French, Norwegian, Swedish, Spanish, Italian, Portuguese, Danish, German, ChineseSimplified, Finnish, Dutch, Turkish, Polish, Japanese,
    }

    public enum SubLanguage { None, Switzerland, Belgium, Riksmal }
}
