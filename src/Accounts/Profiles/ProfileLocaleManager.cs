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
        profileManager.onUpdated += RefreshProfileLocale;
        listens = true;
    }

    public void RefreshProfileLocale(IProfile profile)
    {
        var locales = localeManager.Value;
        if (locales.GetLocale(profile.GetCultureName() ?? "") is not { } own)
        {
            profile.SetCulture(locales.CurrentLocaleUI.CultureInfo);
            return;
        }
        // Nobody has chosen this: the language of a child who is edited must not become that of the current one.
        var listened = listens;
        listens = false;
        locales.SetLocaleUI(own);
        listens = listened;
    }

    public void OnLocaleSet(Glocale locale, Glocale localeUI)
    {
        if (!listens || profileManager.Current is not { } profile || profile.GetCultureName() == localeUI.CultureName)
            return;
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
        profileManager.onUpdated -= RefreshProfileLocale;
    }
}
