namespace Vexo.Glocalization;

/// <summary>Which locales have their resources in memory.</summary>
public enum LocaleManagementPolicy
{
    /// <summary>The UI locale is loaded without its bases, and stays.</summary>
    Manual = 0,

    /// <summary>The UI locale is loaded with its bases, and they stay.</summary>
    ManualCascade = 1,

    /// <summary>The UI locale is loaded with its bases, and all others go.</summary>
    AutoCascade = 2,
}

/// <summary>The languages that an application offers, and the ones it begins with.</summary>
public sealed record LocaleSettings
{
    public Glocale? DefaultLocale { get; init; }
    public Glocale? DefaultLocaleUI { get; init; }
    public LocaleManagementPolicy LocaleManagementPolicy { get; init; }

    /// <summary>In the order in which they are offered.</summary>
    public IReadOnlyList<Glocale> Locales { get; init; } = [];

    /// <summary>Only declared: nothing downloads them.</summary>
    public IReadOnlyList<RemoteLocale> RemoteLocales { get; init; } = [];

    public IEnumerable<Glocale?> DownloadableLocales => RemoteLocales.Select(static remote => remote.locale);
}

/// <summary>A locale that lies in a downloadable bundle.</summary>
public sealed record RemoteLocale(Glocale? locale, string assetBundleName)
{
    public string name => locale?.CultureName ?? "none";
}
