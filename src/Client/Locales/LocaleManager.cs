/*
 * Holds the available locales, a default and a current pair of content and UI locale, and the
 * handlers that follow the current pair. SetLocale and SetLocaleUI check that the locale is
 * available, store it and tell the handlers in order; setting the same one again does nothing.
 * Overloads for names and cultures look the locale up first and pass it on. The constructor takes
 * the settings before the handlers, because a handler is told the current locales on registration.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Vexo.Glocalization;

/// <summary>Keeps the available and the current locales, and tells all handlers when a current one changes.</summary>
public sealed class LocaleManager : IInitializable
{
    /// <summary>
    /// Sorted by falling priority; handlers of equal priority stay in order of registration.
    /// </summary>
    readonly List<ILocaleHandler> localeHandlers = [];
    readonly List<Glocale> locales = [];

    public LocaleManager(LocaleSettings localeSettings, IEnumerable<ILocaleHandler> handlers)
    {
        SetLocaleSettings(localeSettings);
        foreach (var handler in handlers)
            RegisterLocaleHandler(handler);
    }

    public LocaleSettings LocaleSettings { get; private set; }
    public Glocale DefaultLocale { get; private set; }
    public Glocale DefaultLocaleUI { get; private set; }
    public Glocale CurrentLocale { get; private set; }
    public Glocale CurrentLocaleUI { get; private set; }
    public IReadOnlyList<Glocale> AvailableLocales => locales;
    public bool Initialized => CurrentLocale != null && CurrentLocaleUI != null;

    /// <summary>
    /// Handlers given to the constructor have heard the locales on registration already, so they
    /// must bear being told the same pair again.
    /// </summary>
    public void Initialize() => NotifyLocaleHandlers();

    /// <summary>Begins anew with these locales; no handler is told.</summary>
    [MemberNotNull(nameof(LocaleSettings), nameof(DefaultLocale), nameof(DefaultLocaleUI), nameof(CurrentLocale), nameof(CurrentLocaleUI))]
    public void SetLocaleSettings(LocaleSettings localeSettings)
    {
        // Both defaults are checked before anything changes, so settings that lack one leave the
        // present state as it is.
        var locale = localeSettings.DefaultLocale ?? throw new ArgumentException("Invalid locale settings: default locale must be defined");
        var localeUI = localeSettings.DefaultLocaleUI ?? throw new ArgumentException("Invalid locale settings: default locale UI must be defined");
        LocaleSettings = localeSettings;
        locales.Clear();
        foreach (var available in localeSettings.Locales)
            RegisterLocale(available);
        DefaultLocale = CurrentLocale = locale;
        DefaultLocaleUI = CurrentLocaleUI = localeUI;
    }

    public void RegisterLocale(Glocale locale)
    {
        // Compares objects and not names: another locale with the same culture name gets in, and
        // GetLocale then finds the one added first.
        if (IsAvailable(locale))
            throw new ArgumentException($"The given locale {locale.CultureName} was already added");
        locales.Add(locale);
    }

    public void UnregisterLocale(Glocale locale)
    {
        // Neither current locale may leave the list; another one has to be set before.
        var objection = !IsAvailable(locale) ? "cannot be removed: not found"
            : locale == CurrentLocale ? "is the current locale, it cannot be removed"
            : locale == CurrentLocaleUI ? "is the current UI locale, it cannot be removed"
            : null;
        if (objection != null)
            throw new ArgumentException($"The given locale {locale.CultureName} {objection}");
        locales.Remove(locale);
    }

    public bool IsAvailable(Glocale locale) => locales.Contains(locale);
    public bool IsAvailable(string localeName) => GetLocale(localeName) != null;
    public bool IsAvailable(CultureInfo culture) => GetLocale(culture) != null;

    /// <summary>
    /// The name must match exactly, case included, with no step to a parent or child culture: "de"
    /// does not find "de-DE".
    /// </summary>
    public Glocale? GetLocale(string localeName) => locales.Find(locale => locale.CultureName == localeName);
    public Glocale? GetLocale(CultureInfo culture) => GetLocale(culture.Name);

    public void SetLocale(string localeName) => SetLocale(Existing(localeName));
    public void SetLocale(CultureInfo culture) => SetLocale(Existing(culture));

    public void SetLocale(Glocale locale)
    {
        // An unavailable locale throws here, before anything is changed or told.
        if (Available(locale) == CurrentLocale)
            return;
        // Stored first, because NotifyLocaleHandlers hands out the property.
        CurrentLocale = locale;
        NotifyLocaleHandlers();
    }

    public void SetLocaleUI(string localeName) => SetLocaleUI(GetLocale(localeName) ?? throw NotAvailable(localeName));
    public void SetLocaleUI(CultureInfo culture) => SetLocaleUI(culture.Name);

    public void SetLocaleUI(Glocale locale)
    {
        if (Available(locale) == CurrentLocaleUI)
            return;
        CurrentLocaleUI = locale;
        // Handlers get both locales, so the call itself does not tell them which of the two
        // changed.
        NotifyLocaleHandlers();
    }

    public void SetDefaultLocale(string localeName) => SetDefaultLocale(Existing(localeName));
    public void SetDefaultLocale(CultureInfo culture) => SetDefaultLocale(Existing(culture));
    /// <summary>
    /// Changes the default alone: the current locale stays and no handler is told.
    /// </summary>
    public void SetDefaultLocale(Glocale locale) => DefaultLocale = Available(locale);

    public void SetDefaultLocaleUI(string localeName) => SetDefaultLocaleUI(Existing(localeName));
    public void SetDefaultLocaleUI(CultureInfo culture) => SetDefaultLocaleUI(Existing(culture));
    public void SetDefaultLocaleUI(Glocale locale) => DefaultLocaleUI = Available(locale);

    /// <summary>The handler hears the current locales at once. Not to be called while handlers are being told.</summary>
    public void RegisterLocaleHandler(ILocaleHandler localeHandler)
    {
        if (IsLocaleHandlerRegistered(localeHandler))
            throw new ArgumentException($"Locale Handler '{localeHandler}' is already registered");
        // Finds the first handler of lower priority, to go in before it. With priorities 10, 0, 0,
        // a new 5 gets place 1; a new 0 finds none lower, so FindIndex gives -1 and it goes to the
        // end.
        var place = localeHandlers.FindIndex(other => other.Priority() < localeHandler.Priority());
        localeHandlers.Insert(place < 0 ? localeHandlers.Count : place, localeHandler);
        localeHandler.OnLocaleSet(CurrentLocale, CurrentLocaleUI);
    }

    /// <summary>
    /// This changes the list that NotifyLocaleHandlers walks, so a handler must not call it while
    /// being told.
    /// </summary>
    public void UnregisterLocaleHandler(ILocaleHandler localeHandler)
    {
        if (!localeHandlers.Remove(localeHandler))
            throw new ArgumentException($"Impossible to unregister locale handler '{localeHandler}' because it is not registered");
    }

    public bool IsLocaleHandlerRegistered(ILocaleHandler localeHandler) => localeHandlers.Contains(localeHandler);

    void NotifyLocaleHandlers()
    {
        // The pair is read anew for each handler: if one of them sets another locale, those after
        // it get the new one.
        foreach (var handler in localeHandlers)
            handler.OnLocaleSet(CurrentLocale, CurrentLocaleUI);
    }

    Glocale Available(Glocale locale) => IsAvailable(locale) ? locale : throw NotAvailable(locale.CultureName);
    Glocale Existing(string name) => GetLocale(name) ?? throw Unknown("locale name", name);
    Glocale Existing(CultureInfo culture) => GetLocale(culture) ?? throw Unknown("culture info", culture.Name);

    static ArgumentOutOfRangeException NotAvailable(string name) => new($"The given locale ({name}) is not available in the current settings");
    static ArgumentOutOfRangeException Unknown(string kind, string name) => new($"The given {kind} ({name}) does not correspond to any existing locale");
}
