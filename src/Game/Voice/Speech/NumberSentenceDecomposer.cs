using System.Globalization;
using System.Text;
using static Vexo.NumberSentenceToSpeech.NumberSentenceToSpeechConfig;

namespace Vexo.NumberSentenceToSpeech;

/// <summary>
/// Turns a sentence into the words that are recorded. A number without a clip of its own is split at its places,
/// as the language does it.
/// </summary>
public sealed class NumberSentenceDecomposer(NumberSentenceToSpeechConfig config, INumberSentenceAudioClipProvider audioClipProvider)
    : INumberSentenceDecomposer
{
    public enum InitializationStatus { NotInitialized, InitializationInProgress, Initialized }

    InitializationStatus initializationStatus;
    SupportedLanguage currentLanguageConfig = new("", default);

    string twoLetterISOLanguageName => currentLanguageConfig.languageCode;

    /// <summary>The linking forms of the hundreds end in "og"; those of the thousands do not.</summary>
    bool HundredsHoldAnd => twoLetterISOLanguageName is "nb" or "nn" or "da";

    public bool IsInitialized => initializationStatus == InitializationStatus.Initialized;

    public async Task<string> InitializeLanguage(CultureInfo culture)
    {
        currentLanguageConfig = SelectConfigForLanguage(culture.TwoLetterISOLanguageName);
        initializationStatus = InitializationStatus.InitializationInProgress;
        try
        {
            await audioClipProvider.InitializeLanguage(culture);
        }
        catch (InitializeLanguageException e)
        {
            Log.Error(e.Message);
            currentLanguageConfig = SelectConfigForLanguage("en");
        }
        initializationStatus = InitializationStatus.Initialized;
        return twoLetterISOLanguageName;
    }

    public SupportedLanguage SelectConfigForLanguage(string code) => config.supportedLanguages.Find(language => language.languageCode == code)
        ?? throw new LanguageSupportException($"no support for language:{code}. Check NumberSentenceToSpeechConfig for supported languages");

    public List<NumberInfo> DecomposeSentenceIntoNumberInfos(List<string> numberSentence, Option endingStyle)
    {
        var words = new List<NumberInfo>();
        for (var i = 0; i < numberSentence.Count; i++)
        {
            var isLast = i == numberSentence.Count - 1;
            var linking = LinksWithinNumberOnly(numberSentence[i]) ? Option.BASE : Option.LIAISON;
            words.AddRange(DecomposeWord(new(numberSentence[i], isLast || endingStyle == Option.TIME ? endingStyle : linking)));
        }
        return words;
    }

    /// <summary>"Hundre og", "cento e", "mil e" and "ciento" call for the rest of their number, and a sum goes on with a sign.</summary>
    bool LinksWithinNumberOnly(string word) => twoLetterISOLanguageName switch
    {
        "pt" => word.EndsWith("00", StringComparison.Ordinal),
        "es" => word == "100",
        _ => HundredsHoldAnd && word is [_, '0', '0'],
    };

    public List<NumberInfo> DecomposeWord(NumberInfo word) =>
        twoLetterISOLanguageName is "zh" or "ja" ? DecomposeWord_zhcn(word) : Decompose(word, SplitAtThousands);

    /// <summary>For languages that count in ten thousands.</summary>
    public List<NumberInfo> DecomposeWord_zhcn(NumberInfo word) => Decompose(word, SplitAtTenThousands);

    List<NumberInfo> Decompose(NumberInfo word, Action<List<NumberInfo>, int> splitAboveHundred)
    {
        if (word.Option == Option.TIME)
            word = new(ToUpperWithoutDiacritics(word.Name), word.Option);
        if (HasClip(word))
            return [word];

        var words = new List<NumberInfo>();
        if (!int.TryParse(word.Name, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number))
        {
            Log.Error($"Unknown sound ({word.Name}) in current language ({twoLetterISOLanguageName})");
            Try(words, "PLUS", word.Option);
            return words;
        }
        splitAboveHundred(words, number);
        if (number % 100 != 0)
            Try(words, number % 100, word.Option);
        return words;
    }

    /// <summary>345,600: 300, 45, thousand, 600.</summary>
    void SplitAtThousands(List<NumberInfo> words, int number)
    {
        int belowThousand = number % 1000, rest = number % 100, hundreds = belowThousand - rest;
        // "Doze mil e trezentos", but "doze mil trezentos e dez": Portuguese says "e" before the last part only.
        var isPortuguese = twoLetterISOLanguageName == "pt";
        var onePartFollows = belowThousand != 0 && (hundreds == 0 || rest == 0);
        if (number >= 10000)
        {
            int thousands = number / 1000 % 100, hundredThousands = number / 100000 % 10;
            var ending = Before(belowThousand);
            if (hundredThousands != 0)
                Try(words, hundredThousands * 100, Before(thousands));
            // Some thousands are more than their two words: "veintiún mil".
            if (!Try(words, $"{thousands} MILLIER", ending))
            {
                if (thousands != 0)
                    Try(words, thousands, ending);
                Try(words, "1000 MILLIER", ending);
            }
            if (isPortuguese && onePartFollows)
                Try(words, "AND", Option.MATH);
        }
        else if (number >= 1000)
            Try(words, number - belowThousand, (isPortuguese ? onePartFollows : belowThousand != 0) ? Option.LIAISON : Option.BASE);
        if (number >= 1000 && hundreds == 0 && rest != 0 && HundredsHoldAnd) // "tusen og fem"
            Try(words, "AND", Option.MATH);
        if (hundreds != 0)
            Try(words, twoLetterISOLanguageName == "sv" && number is >= 100 and < 200 ? "100 CENTAINE" : hundreds, Before(rest));
    }

    /// <summary>345,600: 34, ten thousand, 5000, 600.</summary>
    void SplitAtTenThousands(List<NumberInfo> words, int number)
    {
        int thousands = number / 1000 % 10 * 1000, hundreds = number % 1000 / 100 * 100, rest = number % 100;
        var isChinese = twoLetterISOLanguageName == "zh";
        if (number >= 100000)
        {
            Try(words, number / 10000 % 100, Option.LIAISON);
            Try(words, "10000 MILLIER", Before(number % 10000));
        }
        else if (number >= 10000)
            Try(words, number / 10000 * 10000, Before(number % 10000));
        if (thousands != 0)
            Try(words, thousands, Before(number % 1000));
        else if (isChinese && number >= 10000 && number % 1000 != 0)
            Try(words, 0, Option.LIAISON);
        if (hundreds != 0)
            Try(words, hundreds, Before(rest));

        // Chinese says a zero for the empty places inside a number, or 105 would sound like 150; and "one ten" after other parts.
        if (isChinese && (hundreds == 0 ? thousands != 0 && rest != 0 : rest is > 0 and < 10))
            Try(words, 0, Option.LIAISON);
        if (isChinese && number > 100 && rest is >= 10 and < 20)
            Try(words, 1, Option.LIAISON);
    }

    static Option Before(int rest) => rest != 0 ? Option.LIAISON : Option.BASE;

    /// <summary>Words without a clip are left out.</summary>
    bool Try(List<NumberInfo> words, object name, Option option)
    {
        var word = new NumberInfo(Convert.ToString(name, CultureInfo.InvariantCulture)!, option);
        if (!HasClip(word))
            return false;
        words.Add(word);
        return true;
    }

    bool HasClip(NumberInfo word) => audioClipProvider.HasAudioClipForNumber(word, currentLanguageConfig);

    /// <summary>The names of the clips for times: "midi et demi" is "MIDI ET DEMI".</summary>
    public static string ToUpperWithoutDiacritics(string text)
    {
        var name = new StringBuilder();
        foreach (var letter in text.Normalize(NormalizationForm.FormD))
            switch (CharUnicodeInfo.GetUnicodeCategory(letter))
            {
                case UnicodeCategory.NonSpacingMark: break;
                case UnicodeCategory.OtherPunctuation: name.Append('_'); break;
                default: name.Append(char.ToUpperInvariant(letter)); break;
            }
        return name.ToString().Normalize(NormalizationForm.FormC);
    }

    // What a sentence is made of, for developers.

    /// <summary>{"5","PLUS","7"}</summary>
    public static string DumpOperation(IEnumerable<string> words) => "{" + string.Join(",", words.Select(static word => $"\"{word}\"")) + "}";

    public static string DumpNumberInfoListAsPaths(List<NumberInfo> words) => DumpOperation(words.Select(static word => word.Path));

    /// <summary>300(LIAISON) | 45(WIN) | </summary>
    public static string DumpNumberInfoListAsNameAndOption(List<NumberInfo> words) =>
        string.Concat(words.Select(static word => $"{word.Name}({word.Option}) | "));

    /// <summary>Source text that makes the list again.</summary>
    public static string DumpNumberInfoListAsCode(List<NumberInfo> words) =>
        $"new List<NumberInfo> {{ {string.Join(", ", words.Select(static word => $"new(\"{word.Name}\", Option.{word.Option})"))} }}";
}
