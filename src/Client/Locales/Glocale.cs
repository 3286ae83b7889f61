using System.Globalization;

namespace Vexo.Glocalization;

/// <summary>One language of the account screens. Two locales are the same only when they are the same object.</summary>
public sealed class Glocale(string cultureName)
{
    CultureInfo? cultureInfo;

    [CultureInfo]
    public string CultureName { get; } = cultureName;

    public string DisplayName { get => string.IsNullOrEmpty(field) ? CultureName : field; init; }

    /// <summary>Stands in for the keys that this locale lacks.</summary>
    public Glocale? BaseLocale { get; init; }

    // Resource paths of pictures.
    public string? FlagSmall { get; init; }
    public string? FlagMedium { get; init; }
    public string? FlagBig { get; init; }

    public List<LocalizationModule> LocalizationModules { get; init; } = [];

    public CultureInfo CultureInfo => cultureInfo ??= new(CultureName);

    /// <summary>Draws letters as this language does. The game may speak another one than these screens do.</summary>
    public string? Font => CultureName switch { "ja-JP" => Fonts.Japanese, "zh-CN" => Fonts.Chinese, _ => null };

    /// <summary>This locale, then its base, then that one's. A base is older than what is built on it, so the chain ends.</summary>
    public IEnumerable<Glocale> Chain
    {
        get
        {
            for (var locale = this; locale != null; locale = locale.BaseLocale)
                yield return locale;
        }
    }

    public static implicit operator string(Glocale locale) => locale.CultureName;
    public static implicit operator CultureInfo(Glocale locale) => locale.cultureInfo ?? new(locale.CultureName);

    public override string ToString() => CultureName;
}

/// <summary>A settings record without content. Nothing in the game uses this class.</summary>
public sealed class Locale;
