namespace Vexo.Glocalization;

/// <summary>Fills the menu with the available languages, makes the chosen one that of the screens, and lets the launcher show it.</summary>
public abstract class LocaleSelectionMenuControllerBase(LocaleManager localeManager) : Component, ILocaleSelectionMenuController
{
    Glocale? localeUI;
    ILocaleSelectionMenu? localeSelectionMenu;
    ILocaleSelectionMenuButton? localeSelectionMenuLauncher;

    protected abstract ILocaleSelectionMenu? LocaleSelectionMenu { get; }
    protected abstract ILocaleSelectionMenuButton? LocaleSelectionMenuLauncher { get; }

    protected override void OnEnabled() => localeManager.RegisterLocaleHandler(this);

    protected override void OnStarted()
    {
        SetLocaleChoiceMenu(LocaleSelectionMenu ?? throw new InvalidOperationException("Missing language choice menu field"));
        if (LocaleSelectionMenuLauncher is { } launcher)
            SetLocaleChoiceMenuLauncher(launcher);
    }

    protected override void OnDisabled() => localeManager.UnregisterLocaleHandler(this);

    public virtual void SetLocaleChoiceMenu(ILocaleSelectionMenu localeChoiceMenu)
    {
        ArgumentNullException.ThrowIfNull(localeChoiceMenu);
        localeSelectionMenu?.onLocaleSelected -= OnLocaleChoice;
        localeSelectionMenu = localeChoiceMenu;
        localeChoiceMenu.onLocaleSelected += OnLocaleChoice;
        foreach (var locale in localeManager.AvailableLocales)
            if (!localeChoiceMenu.ContainsLocaleSelectionButton(locale.CultureName))
                localeChoiceMenu.AddLocaleSelectionButton(locale.CultureName, locale.DisplayName, locale.FlagMedium);
    }

    public virtual void SetLocaleChoiceMenuLauncher(ILocaleSelectionMenuButton localeChoiceMenuButton)
    {
        ArgumentNullException.ThrowIfNull(localeChoiceMenuButton);
        localeSelectionMenuLauncher?.onLocaleSelected -= OnLocaleChoiceMenuButtonClick;
        localeSelectionMenuLauncher = localeChoiceMenuButton;
        localeChoiceMenuButton.onLocaleSelected += OnLocaleChoiceMenuButtonClick;
        Show(localeChoiceMenuButton, localeUI ?? throw NoLocale("Locale parameter is invalid"));
    }

    public virtual void OnLocaleSet(Glocale locale, Glocale localeUI)
    {
        this.localeUI = localeUI;
        if (localeSelectionMenuLauncher != null)
            Show(localeSelectionMenuLauncher, localeUI);
    }

    protected virtual void OnLocaleChoice(string cultureName) => localeManager.SetLocaleUI(cultureName);

    protected virtual void OnLocaleChoiceMenuButtonClick(string cultureName) => localeSelectionMenu?.SetVisible(!localeSelectionMenu.Visible);

    static void Show(ILocaleSelectionMenuButton launcher, Glocale locale) =>
        (launcher.CultureName, launcher.Flag, launcher.Label) = (locale.CultureName, locale.FlagMedium, locale.DisplayName);

    static ArgumentNullException NoLocale(string text) => new(text);
}

public sealed class LocaleSelectionMenuController(LocaleManager localeManager, LocaleSelectionMenu? myLocaleChoiceMenu, LocaleSelectionMenuButton? myLocaleChoiceMenuLauncher = null)
    : LocaleSelectionMenuControllerBase(localeManager)
{
    protected override ILocaleSelectionMenu? LocaleSelectionMenu => myLocaleChoiceMenu;
    protected override ILocaleSelectionMenuButton? LocaleSelectionMenuLauncher => myLocaleChoiceMenuLauncher;
}
