namespace Vexo.NumberSentenceToSpeech;

/// <summary>The languages that the voice can speak.</summary>
public sealed class NumberSentenceToSpeechConfig
{
    /// <summary>Where a language's clips lie: all of them with the game, or whole numbers above 100 on the web.</summary>
    public enum LanguageAssetsSource { Resources, CatalogPlusWeb }

    public sealed record SupportedLanguage(string languageCode, LanguageAssetsSource assetsSource);

    public List<SupportedLanguage> supportedLanguages = [];

    /// <summary>Where the web service begins: "https://" and its name. Nothing is fetched over an open connection.</summary>
    public string webAddress = "";
}
