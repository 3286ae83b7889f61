using System.Globalization;

namespace Quillfen.AccountServices.Localization;

/// <summary>The texts of the screens' language, for code that gets no services handed in. It answers while the container's one instance lives.</summary>
public sealed class LegacyLocalizationManager : IDisposable
{
    static LocaleManager? localeManager;
    static LocalizationManager? localizationManager;

    public LegacyLocalizationManager(LocaleManager locales, LocalizationManager localizations) => (localeManager, localizationManager) = (locales, localizations);

    /// <summary>For labels that show these texts.</summary>
    public static string? Font => localeManager?.CurrentLocaleUI.Font;

    public static bool IsReady => localeManager != null && localizationManager != null;

    /// <summary>Nothing for a key without a text.</summary>
    public static string? Get(string key) => IsReady
        ? localizationManager!.GetObject(key, localeManager!.CurrentLocaleUI) as string
        : throw new InvalidOperationException($"There are no texts yet. Ask {nameof(GetWithFallback)}.");

    /// <summary>The key itself where there is no text, so that a dialog is never empty.</summary>
    public static string Get(string key, params object?[] arguments) => Get(key) is { Length: > 0 } text ? string.Format(CultureInfo.InvariantCulture, text, arguments) : key;

    /// <summary>The form with arguments, also where there are none.</summary>
    public static string Text(string key, params object?[] arguments) => Get(key, arguments);

    public static string? GetWithFallback(string key, string fallback) => IsReady ? Get(key) : fallback;

    public void Dispose() => (localeManager, localizationManager) = (null, null);
}

public class LegacyLocalizationManagerInstaller : Module
{
    protected override void Load(ContainerBuilder builder) => builder.RegisterType<LegacyLocalizationManager>().AsSelf().SingleInstance().AutoActivate();
}

/// <summary>The same for a scene that brings its own texts. Nothing in the game uses this class.</summary>
public sealed class LegacyLocalizationManagerMonoInstaller : LegacyLocalizationManagerInstaller;

/// <summary>Offers the language menu only where there is a choice.</summary>
public sealed class LocaleSelectionMenuActivator(LocaleManager localeManager, SceneObject menuLauncher) : Component
{
    protected override void OnStarted() => menuLauncher.Active = localeManager.AvailableLocales.Count > 1;
}
