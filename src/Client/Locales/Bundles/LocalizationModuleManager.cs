/*
 * Collects the modules of a locale from its own list and from registered providers, and turns
 * their entries into bundles. Loading takes a bundle from the map if it is there and otherwise
 * reads it: a standard one as an asset, an external one through a parser chosen by file ending and
 * type name. Unloading drops a locale's entries from the map. Calls that name no locale need
 * OnLocaleSet to have run before; it just stores the two locales and loads nothing.
 */
namespace Vexo.Glocalization;

/// <summary>Makes the modules of a locale into bundles.</summary>
public sealed class LocalizationModuleManager : ILocaleHandler
{
    /// <summary>
    /// Entries are records, equal by value, and their settable property goes into the hash.
    /// Comparing by reference keeps an entry findable after that property changes, and keeps two
    /// equal entries apart. A provider must hand out the same entry objects each time for its
    /// bundles to be found again.
    /// </summary>
    readonly Dictionary<LocalizationBundleEntry, ILocalizationBundle> localizationBundleMap = new(ReferenceEqualityComparer.Instance);
    readonly List<ILocalizationBundleParser> bundleParsers = [];
    readonly List<ILocalizationModuleProvider> moduleProviders = [];
    Glocale? locale, localeUI;

    public LocalizationModuleManager(IEnumerable<ILocalizationModuleProvider> providers, IEnumerable<ILocalizationBundleParser> parsers)
    {
        foreach (var provider in providers)
            RegisterModuleProvider(provider);
        foreach (var parser in parsers)
            RegisterBundleParserNonGeneric(parser);
    }

    public void OnLocaleSet(Glocale locale, Glocale localeUI) => (this.locale, this.localeUI) = (locale, localeUI);

    public void RegisterModuleProvider(ILocalizationModuleProvider provider)
    {
        if (moduleProviders.Contains(provider))
            throw new ArgumentException($"The given module provider {provider} has already been registered");
        moduleProviders.Add(provider);
    }

    public void UnregisterModuleProvider(ILocalizationModuleProvider provider)
    {
        if (!moduleProviders.Remove(provider))
            throw new ArgumentException($"The given module provider {provider} has not yet been registered");
    }

    public void RegisterBundleParser<T>(ILocalizationBundleParser<T> parser) where T : class => RegisterBundleParserNonGeneric(parser);

    public void RegisterBundleParserNonGeneric(ILocalizationBundleParser parser)
    {
        if (bundleParsers.Contains(parser))
            throw new ArgumentException($"The parser '{parser.GetType().Name}' was already registered into the localization system");
        bundleParsers.Add(parser);
    }

    public void UnregisterBundleParser<T>(ILocalizationBundleParser<T> parser) where T : class
    {
        if (!bundleParsers.Remove(parser))
            throw new ArgumentException($"The parser '{parser.GetType().Name}' has not yet been registered into the localization system");
    }

    public IEnumerable<LocalizationModule> ObtainLocalizationModules() => ObtainLocalizationModules(Told(localeUI));

    /// <summary>
    /// The locale's own modules come first, then those of the providers in order of registration.
    /// The query is lazy, so providers are asked anew on each walk over the result.
    /// </summary>
    public IEnumerable<LocalizationModule> ObtainLocalizationModules(Glocale locale) =>
        locale.LocalizationModules.Concat(moduleProviders.SelectMany(provider => provider.GetLocalizationModules(locale)));

    public List<ILocalizationBundle> LoadLocalizationModules() => LoadLocalizationModules(Told(localeUI));

    /// <summary>All bundles of a locale, or a failure. A bundle is read once, so a locale takes away with it just what it brought.</summary>
    public List<ILocalizationBundle> LoadLocalizationModules(Glocale locale)
    {
        var bundles = new List<ILocalizationBundle>();
        // Each bundle goes into the map as soon as it is read, so if a later entry fails, the next
        // attempt reuses the earlier ones. An entry of an unknown mode reads as null and is left
        // out.
        foreach (var module in ObtainLocalizationModules(locale))
            foreach (var entry in module.LocalizationBundleEntries)
                if ((localizationBundleMap.GetValueOrDefault(entry) ?? Read(module, entry)) is { } bundle)
                    bundles.Add(localizationBundleMap[entry] = bundle);
        return bundles;
    }

    public void UnloadLocalizationModules() => UnloadLocalizationModules(Told(locale));

    public void UnloadLocalizationModules(Glocale locale)
    {
        // Just the map forgets the bundles here; no repository of a type manager is touched. An
        // entry that was not loaded is passed over.
        foreach (var entry in ObtainLocalizationModules(locale).SelectMany(static module => module.LocalizationBundleEntries))
            localizationBundleMap.Remove(entry);
    }

    ILocalizationBundle? Read(LocalizationModule module, LocalizationBundleEntry entry)
    {
        // This path has lost its ending, which is why ParserOf looks at the full path of the
        // entry.
        var path = entry.LocalizationBundleResourcePath;
        return entry.LocalizationBundleMode switch
        {
            LocalizationBundleMode.Standard =>
                World.Current.Resources.Asset<ILocalizationBundle>(path) ?? throw new InvalidOperationException($"The bundle with path {path} was not found"),
            LocalizationBundleMode.External when path == "" => throw new InvalidOperationException($"The path for bundle in module {module.Name} is null or empty"),
            LocalizationBundleMode.External => ParserOf(entry).Parse(path),
            _ => null,
        };
    }

    ILocalizationBundleParser ParserOf(LocalizationBundleEntry entry)
    {
        // A path that ends in "en.json" gives "json", since parsers name their ending without the
        // dot. The match is exact in case, and the parser registered first wins.
        var ending = Path.GetExtension(entry.LocalizationBundlePath).TrimStart('.');
        return bundleParsers.Find(parser => parser.ExternalBundleExtension == ending && parser.LocalizationType.Name == entry.LocalizationTypeName)
            ?? throw new InvalidOperationException($"No compatible parser for external localization bundle: '{entry.LocalizationBundlePath}'");
    }

    static Glocale Told(Glocale? locale) => locale ?? throw new InvalidOperationException("No locale was set yet. Name one.");
}
