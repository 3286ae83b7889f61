using Vexo.Glocalization.Plugin;

namespace Vexo.Glocalization;

/// <summary>The languages of the account screens. English stands in for whatever another one lacks.</summary>
public static class AccountLocales
{
    static readonly (string Culture, string Name)[] others =
    [
        ("fr-FR", "Français"), ("nb-NO", "Norsk"), ("sv-SE", "Svenska"), ("es-ES", "Español"), ("it-IT", "Italiano"),
        ("pt-BR", "Português"), ("da-DK", "Dansk"), ("de-DE", "Deutsch"), ("zh-CN", "中文"), ("fi-FI", "Suomi"),
        ("nl-NL", "Nederlands"), ("tr-TR", "Türkçe"), ("pl-PL", "Polski"), ("ja-JP", "日本語"),
    ];

    /// <param name="language">Two letters: the language to begin with, where it is one of ours.</param>
    public static LocaleSettings Settings(string language = "en")
    {
        var english = Make("en-US", "English", null);
        Glocale[] all = [english, .. others.Select(other => Make(other.Culture, other.Name, english))];
        var wanted = language is "no" or "nn" ? "nb" : language;
        var first = Array.Find(all, locale => locale.CultureName[..2] == wanted) ?? english;
        return new() { DefaultLocale = first, DefaultLocaleUI = first, Locales = all, LocaleManagementPolicy = LocaleManagementPolicy.AutoCascade };
    }

    /// <summary>Binds all that screens need to show their texts in these languages.</summary>
    public static GlocalizationScriptableInstaller Installer(string language = "en") => new(Settings(language), new LocalizationTextPluginScriptableInstaller());

    static Glocale Make(string culture, string name, Glocale? baseLocale)
    {
        var flag = $"Std/Flag/Flag_{culture}";
        var texts = new LocalizationBundleEntry(LocalizationBundleMode.External, $"Texts/Resources/account/Account_{culture}.txt", nameof(String));
        return new(culture)
        {
            DisplayName = name,
            BaseLocale = baseLocale,
            FlagSmall = flag,
            FlagMedium = flag,
            FlagBig = flag,
            LocalizationModules = [new($"Account {culture}", texts)],
        };
    }
}
