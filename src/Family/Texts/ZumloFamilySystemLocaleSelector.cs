using System.Globalization;

namespace Zumlo.Family;

/// <summary>Finds the locale that is nearest to the device's language.</summary>
public sealed class ZumloFamilySystemLocaleSelector
{
    static CultureInfo DeviceLanguage => World.Current.Application.Language;

    public static string GetCurrentCulture() =>
        World.Current.Application.IsEditor && CultureInfo.CurrentCulture.Name is not "" and var name ? name : GetCurrentCultureFromLanguage();

    public static string GetCurrentCultureFromLanguage() => DeviceLanguage.TwoLetterISOLanguageName switch
    {
        "nb" or "nn" or "no" => "nb",
        "pt" => "pt-BR",
        ("nl" or "fr" or "de" or "it" or "ja" or "pl" or "es" or "sv" or "tr" or "uk") and var language => language,
        _ => "en",
    };

    public string? GetStartupLocale(IReadOnlyList<string> availableLocales)
    {
        var culture = GetCurrentCulture();
        if (availableLocales.Contains(culture))
            return culture;
        culture = culture.Split('-')[0];
        var found = Nearest(culture);
        if (found != null || DeviceLanguage.Name == "")
            return found;
        Log.Info($"failed to retrieve locale for culture: {culture}, try with Language");
        return Nearest(DeviceLanguage.TwoLetterISOLanguageName);

        string? Nearest(string language) =>
            availableLocales.Contains(language) ? language : availableLocales.FirstOrDefault(code => code.StartsWith($"{language}-", StringComparison.Ordinal));
    }
}
