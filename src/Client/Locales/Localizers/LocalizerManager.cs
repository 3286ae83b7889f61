/*
 * Keeps lists of the localizers and localizable objects in use and writes the resources of the UI
 * locale into them. Registering resolves the members of a newcomer and, if localizing has begun,
 * fills them at once. Until both Initialize and OnLocaleSet have been called, newcomers are only
 * collected; whichever comes second runs UpdateAll over everything. Resources come from the
 * LocalizationManager, which must have loaded the locale before a pass starts.
 */
namespace Vexo.Glocalization;

/// <summary>Has everything on the screens rewritten when their language changes.</summary>
public sealed class LocalizerManager(LocalizationManager localizationManager) : ILocaleHandler, IInitializable, IPrioritizable
{
    readonly Dictionary<Type, List<IComponentLocalizer>> componentLocalizerMap = [];
    readonly List<ILocalizer> localizers = [];
    readonly List<ILocalizable> localizables = [];
    Glocale? localeUI;
    bool initialized;

    /// <summary>Last of all: the new bundles must be there.</summary>
    public int Priority => -10;

    /// <summary>Null until localizing can begin.</summary>
    Glocale? Current => initialized ? localeUI : null;

    public void Initialize()
    {
        if (initialized)
            return;
        initialized = true;
        UpdateAll();
    }

    public void OnLocaleSet(Glocale locale, Glocale localeUI)
    {
        // Only the UI locale counts here, so a change of the other locale alone rewrites nothing.
        if (this.localeUI == localeUI)
            return;
        this.localeUI = localeUI;
        UpdateAll();
    }

    /// <summary>One that is localizable too is kept as such, and leaves as such.</summary>
    public void Register(ILocalizer localizer)
    {
        if (localizer is ILocalizable localizable)
        {
            Register(localizable);
            return;
        }
        localizer.Initialize();
        localizers.Add(localizer);
        // Without force, a localizer whose last pass was in this locale may skip it: a widget that
        // is hidden and shown again is rewritten only if the language changed meanwhile.
        if (Current is { } locale)
            UpdateLocalizer(locale, localizer, force: false);
    }

    public void Register(ILocalizable localizable)
    {
        localizables.Add(localizable);
        Initialize(localizable);
        Localize(localizable);
    }

    public void Unregister(ILocalizer localizer) => localizers.Remove(localizer);
    public void Unregister(ILocalizable localizable) => localizables.Remove(localizable);

    // These two walk a copy: a new text may show or hide other localized things.
    public void UpdateLocalizers(Glocale locale)
    {
        foreach (var localizer in localizers.ToArray())
            UpdateLocalizer(locale, localizer, force: false);
    }

    public void UpdateLocalizables(Glocale locale)
    {
        foreach (var localizable in localizables.ToArray())
        {
            Localize(locale, localizable);
            (localizable as ILocalizer)?.Localize(locale, localizationManager, force: false);
        }
    }

    public void UpdateLocalizer(Glocale locale, ILocalizer localizer, bool force) => localizer.Localize(locale, localizationManager, force);

    /// <summary>
    /// Must come before Localize, because a field finds its member only once it knows its
    /// container. A name that the container lacks throws.
    /// </summary>
    public void Initialize(ILocalizable localizable)
    {
        foreach (var field in localizable.LocalizedFields)
            field.InitializeHierarchy(localizable);
    }

    public void Localize(ILocalizable? localizable)
    {
        if (Current is { } locale)
            Localize(locale, localizable);
    }

    public void Localize(Glocale locale, ILocalizable? localizable)
    {
        foreach (var field in localizable?.LocalizedFields ?? [])
            field.Localize(locale, localizationManager);
    }

    public object? GetObject(Type type, string key, Glocale locale) => localizationManager.GetObject(type, key, locale);

    public void Register(IComponentLocalizer componentLocalizer)
    {
        // Adds an empty list only for the first localizer of a component class; later ones join
        // the list that is there.
        componentLocalizerMap.TryAdd(componentLocalizer.ComponentType, []);
        componentLocalizerMap[componentLocalizer.ComponentType].Add(componentLocalizer);
    }

    public void Unregister(IComponentLocalizer componentLocalizer)
    {
        // The conditions run in order: the localizer is removed first, and the class leaves the
        // map only when its list has become empty.
        if (componentLocalizerMap.TryGetValue(componentLocalizer.ComponentType, out var list) && list.Remove(componentLocalizer) && list.Count == 0)
            componentLocalizerMap.Remove(componentLocalizer.ComponentType);
    }

    /// <summary>
    /// Goes by the exact class of the component, so a localizer for its base class is not called.
    /// </summary>
    public void BeforeLocalize(ILocalizer localizer, Component component) =>
        componentLocalizerMap.GetValueOrDefault(component.GetType())?.ForEach(one => one.BeforeLocalize(localizer, component));

    public void AfterLocalize(ILocalizer localizer, Component component) =>
        componentLocalizerMap.GetValueOrDefault(component.GetType())?.ForEach(one => one.AfterLocalize(localizer, component));

    void UpdateAll()
    {
        if (Current is not { } locale)
            return;
        UpdateLocalizers(locale);
        UpdateLocalizables(locale);
    }
}
