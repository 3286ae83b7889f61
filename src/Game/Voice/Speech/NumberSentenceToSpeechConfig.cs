namespace Vexo.NumberSentenceToSpeech;

/// <summary>The languages that the voice can speak.</summary>
public sealed class NumberSentenceToSpeechConfig
{
    /// <summary>Where a language's clips lie.</summary>
    public enum LanguageAssetsSource { Resources }

    public sealed record SupportedLanguage(string languageCode, LanguageAssetsSource assetsSource);

    public List<SupportedLanguage> supportedLanguages = [];
}
