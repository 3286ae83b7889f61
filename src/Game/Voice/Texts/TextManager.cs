using System.Globalization;
using static Quillfen.Tallyvale.Localization.TextManager.Language;

namespace Quillfen.Tallyvale.Localization;

/// <summary>The game's texts in the language that the family has chosen.</summary>
public sealed class TextManager
{
    public enum Language
    {
        English, French, Norwegian, Swedish, Spanish, Italian, Portuguese, Danish, German, ChineseSimplified, Finnish, Dutch, Turkish, Polish, Japanese,
    }

    public enum SubLanguage { None, Switzerland, Belgium, Riksmal }

    static readonly Dictionary<Language, CultureInfo> languageToCultureInfo = new()
    {
        [English] = new("en-US"),
        [French] = new("fr-FR"),
        [Norwegian] = new("nb-NO"),
        [Swedish] = new("sv-SE"),
        [Spanish] = new("es-ES"),
        [Italian] = new("it-IT"),
        [Portuguese] = new("pt-BR"),
        [Danish] = new("da-DK"),
        [German] = new("de-DE"),
        [ChineseSimplified] = new("zh-CN"),
        [Finnish] = new("fi-FI"),
        [Dutch] = new("nl-NL"),
        [Turkish] = new("tr-TR"),
        [Polish] = new("pl-PL"),
        [Japanese] = new("ja-JP"),
    };

    static readonly Language[] LanguagesWithForceSplitLines = [Japanese, ChineseSimplified];

    readonly Engine.Resources resources;
    readonly Dictionary<Language, Dictionary<string, string>> m_Dictionaries = [];
    readonly HashSet<string> m_LUnknownKey = [];

    /// <summary>Tells the current language; the preferences hand themselves over as soon as they are loaded.</summary>
    public AppPrefManager? appPrefManager;

    public TextManager(Engine.Resources resources)
    {
        this.resources = resources;
        Initialize();
    }

    /// <summary>Reads the texts of all languages, unless they are there already.</summary>
    public void Initialize()
    {
        if (m_Dictionaries.Count > 0)
            return;
        foreach (var language in Enum.GetValues<Language>())
        {
            var path = $"Text/Trad_{GetExtension(language)}";
            var text = resources.Text(path) ?? throw new InvalidOperationException($"No text found for resource: {path}");
            m_Dictionaries[language] = TranslationParser.parse(text);
        }
        CheckDictionaries();
    }

    Language CurrentLanguage => appPrefManager?.CurrentLanguage ?? English;

    /// <summary>The text of a key, its {0}, {1} ... filled in. A key without a text shows itself.</summary>
    public string Get(string key, params object[] arguments) =>
        string.Format(languageToCultureInfo[CurrentLanguage], GetParametrisedWord(key), arguments);

    public string GetParametrisedWord(string key)
    {
        if (m_Dictionaries[CurrentLanguage].TryGetValue(key, out var text))
            return text;
        if (m_LUnknownKey.Add(key))
            Log.Error($"Localization : Key unknown : {key}");
        return key;
    }

    public IReadOnlyDictionary<string, string> GetDictionary(Language language) => m_Dictionaries[language];

    /// <summary>The language's name in resource paths: "fr-FR".</summary>
    public static string GetExtension(Language language) => languageToCultureInfo[language].Name;

    public bool IsPresent(Language language) => m_Dictionaries.ContainsKey(language);

    /// <summary>Whether lines can be broken between any two letters, because there are no blanks.</summary>
    public bool IsLanguageWithRequiresForceSplitLine() => LanguagesWithForceSplitLines.Contains(CurrentLanguage);

    /// <summary>What the voice has to speak for a language and its region.</summary>
    public static CultureInfo GetCultureInfoFromTextMgrLanguagePair(Language language, SubLanguage subLanguage) => (language, subLanguage) switch
    {
        (Norwegian, SubLanguage.Riksmal) => new("nn-NO"),
        (French, SubLanguage.Switzerland or SubLanguage.Belgium) => new("fr-BE"),
        _ => languageToCultureInfo[language],
    };

    /// <summary>The game's language that the device is set to; none when the game does not have it.</summary>
    public static Language? SystemLanguage
    {
        get
        {
            var device = World.Current.Application.Language;
            foreach (var (language, culture) in languageToCultureInfo)
                if (Speaks(device, culture))
                    return language;
            return null;
        }
    }

    public static CultureInfo GetCurrentCultureFromSystemLanguage() => languageToCultureInfo[SystemLanguage ?? English];

    // Bokmål, Nynorsk and plain "no" are all Norwegian; the two Chinese scripts are two languages.
    static bool Speaks(CultureInfo device, CultureInfo culture) => culture.TwoLetterISOLanguageName switch
    {
        "nb" => device.TwoLetterISOLanguageName is "nb" or "nn" or "no",
        "zh" => device.TwoLetterISOLanguageName == "zh" && !IsTraditional(device),
        var code => device.TwoLetterISOLanguageName == code,
    };

    static bool IsTraditional(CultureInfo chinese) => chinese.Name.Contains("Hant") || chinese.Parent.Name == "zh-Hant";

    void CheckDictionaries()
    {
        var first = m_Dictionaries[English];
        foreach (var other in m_Dictionaries.Values)
        {
            ReportMissing(first, other);
            ReportMissing(other, first);
        }
    }

    static void ReportMissing(Dictionary<string, string> all, Dictionary<string, string> lacking)
    {
        foreach (var key in all.Keys.Where(key => !lacking.ContainsKey(key)))
            Log.Error($"Dictionary {lacking.GetValueOrDefault("LanguageName", "Unknown Dico")} missing key {key}");
    }
}
