/*
 * Keeps the interface language and the current profile's stored language the same, in both
 * directions. Selecting or updating a profile leads to RefreshProfileLocale, and choosing a
 * language leads to OnLocaleSet, which stores and synchronises it.
 */
namespace Quillfen.AccountServices;

/// <summary>The screens speak the language of the current profile, and a language that is chosen becomes that profile's.</summary>
public sealed class ProfileLocaleManager(ISyncProfileManager profileManager, Lazy<LocaleManager> localeManager) : ILocaleHandler, IInitializable, IDisposable
{
    bool listens;

    public void Initialize()
    {
        if (profileManager.Current is { } current)
            RefreshProfileLocale(current);
        profileManager.onSelected += RefreshProfileLocale;
        profileManager.onUpdated += OnUpdated;
        listens = true;
    }

    public void RefreshProfileLocale(IProfile profile)
    {
        var locales = localeManager.Value;
        // A profile with no language, or one that is not offered, takes over that of the screens.
        if (locales.GetLocale(profile.GetCultureName() ?? "") is { } own)
            locales.SetLocaleUI(own);
        else
            profile.SetCulture(locales.CurrentLocaleUI.CultureInfo);
    }

    public void OnLocaleSet(Glocale locale, Glocale localeUI)
    {
        // Equal names end the circle: a language set from the profile comes back here and must not
        // be stored again.
        if (!listens || profileManager.Current is not { } profile || profile.GetCultureName() == localeUI.CultureName)
            return;
        // Set before any update, since OnUpdated would otherwise bring the old language back.
        profile.SetCulture(localeUI.CultureInfo);
        if (profile.IsOnline())
        {
            profile.GetOrCreate<UnsentChoice>().madeAt = Clock.UtcNow;
            profileManager.Update(profile); // stored now, for the network may be away
        }
        profileManager.SynchronizedUpdate(profile, default).ForgetSynchronization();
    }

    public void Dispose()
    {
        listens = false;
        profileManager.onSelected -= RefreshProfileLocale;
        profileManager.onUpdated -= OnUpdated;
    }

    void OnUpdated(IProfile profile)
    {
        if (profile.Equals(profileManager.Current))
            RefreshProfileLocale(profile);
    }
}
