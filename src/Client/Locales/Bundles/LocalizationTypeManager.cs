/*
 * Keeps one repository per locale for resources of type T and looks keys up along the chain of
 * base locales. Loading code adds and removes whole bundles through ILocalizationBundleKeeper,
 * whose untyped calls are cast and passed to the typed ones. OnLocaleSet remembers both locales
 * and keeps the UI locale's repository at hand for GetRepository. Before it has run, Get without a
 * locale throws and ContainsKey without one returns false.
 */
using Vexo.Glocalization.Internal;

namespace Vexo.Glocalization;

/// <summary>Finds the resources of one type, in a locale or else in its bases.</summary>
public interface ILocalizationTypeManager : ILocaleHandler
{
    Type LocalizationType { get; }
    Type LocalizationBundleType { get; }
    object? GetObject(string key);
    object? GetObject(string key, Glocale locale);
    bool ContainsKey(string key);
    bool ContainsKey(string key, Glocale locale);
    IEnumerable<string> GetKeys(Glocale locale);
}

public interface ILocalizationTypeManager<out T> : ILocalizationTypeManager where T : class
{
    T? Get(string key);
    T? Get(string key, Glocale locale);
}

/// <summary>The side of a type manager that only loading sees.</summary>
interface ILocalizationBundleKeeper
{
    void Add(ILocalizationBundle bundle, Glocale locale);
    void Remove(ILocalizationBundle bundle, Glocale locale);
}

public abstract class LocalizationTypeManager<T> : ILocalizationTypeManager<T>, ILocalizationBundleKeeper where T : class
{
    /// <summary>
    /// Glocale defines no equality of its own, so the object is the key: two locales with the same
    /// culture name have separate repositories.
    /// </summary>
    readonly Dictionary<Glocale, LocalizationRepository<T>> localeRepositoryMap = [];
    LocalizationRepository<T>? localeRepository;
    Glocale? locale, localeUI;

    public Type LocalizationType => typeof(T);
    public abstract Type LocalizationBundleType { get; }

    /// <summary>
    /// The right side is worked out before any field changes, and it has to be: GetRepository
    /// compares with the old UI locale. On a switch from A to B with localeUI already set to B, it
    /// would return A's repository as B's. A UI locale without bundles gets an empty repository
    /// here.
    /// </summary>
    public void OnLocaleSet(Glocale locale, Glocale localeUI) => (localeRepository, this.locale, this.localeUI) = (ObtainRepository(localeUI), locale, localeUI);

    /// <summary>Asks the content locale, while <see cref="Get(string)"/> reads the UI locale.</summary>
    public bool ContainsKey(string key) => Find(key, locale) != null;
    public bool ContainsKey(string key, Glocale locale) => Find(key, locale) != null;

    public T? Get(string key) => Get(key, localeUI);

    /// <summary>
    /// A missing key throws, whereas a key whose resource is null returns null.
    /// </summary>
    public T? Get(string key, Glocale? locale) =>
        (Find(key, locale) ?? throw new ArgumentException($"The key {key} was not found for locale {locale?.CultureName}.")).Resource;

    public object? GetObject(string key) => Get(key);
    public object? GetObject(string key, Glocale locale) => Get(key, locale);

    /// <summary>The keys of the first locale of the chain that has a repository.</summary>
    public IEnumerable<string> GetKeys(Glocale locale) =>
        locale.Chain.Select(GetRepository).FirstOrDefault(static repository => repository != null)?.Keys
        ?? throw new ArgumentException($"{GetType().FullName}Impossible to get keys: no repository found for {locale.CultureName} locale");

    public void Add(ILocalizationBundle<T> bundle, Glocale locale)
    {
        var repository = ObtainRepository(locale);
        // Items go in one by one, so a key that is there already throws and leaves the bundle's
        // earlier items in place.
        foreach (var item in bundle.Localizations)
            repository.Add(item);
    }

    public void Remove(ILocalizationBundle<T> bundle, Glocale locale)
    {
        var repository = GetRepository(locale)
            ?? throw new ArgumentException($"Impossible to remove Localization Bundle {bundle.Name}: no repository found for {locale.CultureName} locale");
        foreach (var item in bundle.Localizations)
            repository.Remove(item);
    }

    public LocalizationRepository<T>? GetRepository() => localeRepository;
    public LocalizationRepository<T>? GetRepository(Glocale locale) => locale == localeUI ? localeRepository : localeRepositoryMap.GetValueOrDefault(locale);
    public LocalizationRepository<T> ObtainRepository(Glocale locale) => GetRepository(locale) ?? (localeRepositoryMap[locale] = []);

    void ILocalizationBundleKeeper.Add(ILocalizationBundle bundle, Glocale locale) => Add((ILocalizationBundle<T>)bundle, locale);
    void ILocalizationBundleKeeper.Remove(ILocalizationBundle bundle, Glocale locale) => Remove((ILocalizationBundle<T>)bundle, locale);

    /// <summary>
    /// The nearest locale that has the key wins, even if its resource is null. If "en-GB" is built
    /// on "en" and just "en" has the key "ok", the first step finds nothing and the second returns
    /// the item of "en".
    /// </summary>
    ILocalization<T>? Find(string key, Glocale? first)
    {
        for (var at = first; at != null; at = at.BaseLocale)
            if (GetRepository(at)?.GetLocalization(key) is { } item)
                return item;
        return null;
    }
}
