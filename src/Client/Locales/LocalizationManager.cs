/*
 * Keeps the bundles of the needed locales in one manager per resource type and answers lookups
 * through those managers. OnLocaleSet and Initialize may come in either order; loading starts once
 * both have happened, and runs again at each later OnLocaleSet. Load works out the needed locales
 * from the UI locale and the policy, unloads what the policy drops, loads what is missing, and
 * only then tells the type managers, so that they hold the new bundles when they hear of the
 * locale.
 */
namespace Vexo.Glocalization;

/// <summary>Loads the bundles of the UI locale into the managers of their types, and finds a resource by its key.</summary>
public sealed class LocalizationManager : ILocaleHandler, IInitializable
{
    readonly LocalizationModuleManager localizationModuleManager;
    readonly List<Glocale> loadedLocales = [];
    /// <summary>
    /// The order of registration is kept because it decides which manager answers first when a key
    /// is looked up without its type.
    /// </summary>
    readonly OrderedDictionary<Type, ILocalizationTypeManager> localizationTypeManagerMap = [];
    Glocale? locale, localeUI;
    bool initialized, deferredInitialization;

    public LocalizationManager(LocalizationModuleManager localizationModuleManager, LocaleSettings settings, IEnumerable<ILocalizationTypeManager> localizationTypeManagers)
    {
        this.localizationModuleManager = localizationModuleManager;
        LocaleManagementPolicy = settings.LocaleManagementPolicy;
        foreach (var manager in localizationTypeManagers)
            RegisterLocalizationManagerNonGeneric(manager);
    }

    /// <summary>
    /// A new value takes effect at the next Load; setting it loads and unloads nothing by itself.
    /// </summary>
    public LocaleManagementPolicy LocaleManagementPolicy { get; set; }

    /// <summary>Whether it was told a locale.</summary>
    public bool Initialized => locale != null;

    public IEnumerable<Type> SupportedLocalizationTypes => localizationTypeManagerMap.Keys;

    IEnumerable<ILocalizationTypeManager> TypeManagers => localizationTypeManagerMap.Values;

    public void Initialize()
    {
        if (initialized)
            return;
        initialized = true;
        if (deferredInitialization)
            Load();
    }

    /// <summary>
    /// Before Initialize the locales are only remembered, so a second call then replaces the first,
    /// and Initialize loads just the last pair.
    /// </summary>
    public void OnLocaleSet(Glocale locale, Glocale localeUI)
    {
        (this.locale, this.localeUI) = (locale, localeUI);
        if (initialized)
            Load();
        else
            deferredInitialization = true;
    }

    public void RegisterLocalizationManager<T>(ILocalizationTypeManager<T> manager) where T : class => RegisterLocalizationManagerNonGeneric(manager);

    /// <summary>A manager that comes late gets nothing of the locales that are loaded already.</summary>
    public void RegisterLocalizationManagerNonGeneric(ILocalizationTypeManager manager)
    {
        var type = manager.LocalizationType;
        // The first manager of a type stays; a later one is reported and dropped, so bundles
        // already handed over remain reachable.
        if (!localizationTypeManagerMap.TryAdd(type, manager))
            Log.Error($"The localization type {type.Name} was already registered by manager {localizationTypeManagerMap[type].GetType().Name}");
        else if (locale != null && localeUI != null)
            manager.OnLocaleSet(locale, localeUI);
    }

    public ILocalizationTypeManager<T>? GetLocalizationManager<T>() where T : class => (ILocalizationTypeManager<T>?)GetLocalizationManager(typeof(T));

    public bool IsLocaleLoaded(Glocale locale) => loadedLocales.Contains(locale);

    /// <summary>Brings the loaded locales in line with the UI locale and the policy.</summary>
    public void Load()
    {
        if (locale == null || localeUI == null)
            return;
        Glocale[] needed = LocaleManagementPolicy == LocaleManagementPolicy.Manual ? [localeUI] : [.. localeUI.Chain];
        // ToArray makes a copy, since UnloadLocalizations takes entries out of the list that
        // Except would still be reading. With A and B loaded and B and C needed, A goes, B is left
        // alone and C is loaded below.
        if (LocaleManagementPolicy == LocaleManagementPolicy.AutoCascade)
            foreach (var unneeded in loadedLocales.Except(needed).ToArray())
                UnloadLocalizations(unneeded);
        foreach (var missing in needed.Except(loadedLocales).ToArray())
            LoadLocalizations(missing);
        foreach (var manager in TypeManagers)
            manager.OnLocaleSet(locale, localeUI);
    }

    public void LoadLocalizations(Glocale locale)
    {
        foreach (var bundle in localizationModuleManager.LoadLocalizationModules(locale))
            KeeperOf(bundle)?.Add(bundle, locale);
        // Noted even if the locale had no bundle or none found a keeper, so that Load does not try
        // it again.
        loadedLocales.Add(locale);
    }

    public void UnloadLocalizations(Glocale locale)
    {
        if (!IsLocaleLoaded(locale))
        {
            Log.Error($"Impossible to unload locale '{locale.CultureName}' because it is not loaded");
            return;
        }
        foreach (var bundle in localizationModuleManager.LoadLocalizationModules(locale))
            KeeperOf(bundle)?.Remove(bundle, locale);
        loadedLocales.Remove(locale);
    }

    /// <summary>The resource of a key in the UI locale or one of its bases. A missing key is an error.</summary>
    public T? Get<T>(string key) where T : class => GetLocalizationManager<T>()?.Get(key);
    public T? Get<T>(string key, Glocale locale) where T : class => GetLocalizationManager<T>()?.Get(key, locale);
    public object? GetObject(Type type, string key, Glocale locale) => GetLocalizationManager(type)?.GetObject(key, locale);

    /// <summary>The resource of a key, whatever its type. A missing key gives nothing.</summary>
    public object? GetObject(string key, Glocale locale)
    {
        // If resources of two types share a key, the one whose manager was registered first is
        // returned.
        if (TypeManagers.FirstOrDefault(manager => manager.ContainsKey(key, locale)) is { } holder)
            return holder.GetObject(key, locale);
        Log.Info($"Key {key} not found in locale {locale.CultureName}");
        return null;
    }

    public bool ContainsKey(string key, Glocale locale) => TypeManagers.Any(manager => manager.ContainsKey(key, locale));

    public IEnumerable<string> GetKeys(Glocale locale) => TypeManagers.SelectMany(manager => manager.GetKeys(locale));
    public IEnumerable<string> GetKeys<T>(Glocale locale) => GetKeys(locale, typeof(T));
    public IEnumerable<string> GetKeys(Glocale locale, Type type) => GetLocalizationManager(type)?.GetKeys(locale) ?? [];

    /// <summary>
    /// Finds only the exact type, not a base or derived one. The callers turn the null into a null
    /// or empty result.
    /// </summary>
    ILocalizationTypeManager? GetLocalizationManager(Type type)
    {
        if (!localizationTypeManagerMap.TryGetValue(type, out var manager))
            Log.Info($"{type.Name} localization is not supported");
        return manager;
    }

    /// <summary>
    /// Null also for a registered manager that keeps no bundles; the bundle is then skipped and the
    /// others go on.
    /// </summary>
    ILocalizationBundleKeeper? KeeperOf(ILocalizationBundle bundle)
    {
        var keeper = localizationTypeManagerMap.GetValueOrDefault(bundle.LocalizationType) as ILocalizationBundleKeeper;
        if (keeper == null)
            Log.Error($"The localization type '{bundle.LocalizationType.Name}' is not supported, consider registering the corresponding localization type manager");
        return keeper;
    }
}
