using Quillfen.Tallyvale;

namespace Vexo.Glocalization;

public delegate void LocaleEvent(string cultureName);

/// <summary>Lists languages to choose from.</summary>
public interface ILocaleSelectionMenu : IView
{
    event LocaleEvent? onLocaleSelected;
    string Title { get; set; }
    void AddLocaleSelectionButton(string cultureName, string label, string? flag);
    bool ContainsLocaleSelectionButton(string cultureName);
    void RemoveLocaleSelectionButton(string cultureName);
    void ClearLocaleSelectionButtons();
}

/// <summary>A language with its flag: an entry of the menu, or the button that opens it.</summary>
public interface ILocaleSelectionMenuButton : IView
{
    event LocaleEvent? onLocaleSelected;
    string CultureName { get; set; }
    string? Flag { get; set; }
    string Label { get; set; }
}

public interface ILocaleSelectionMenuController : ILocaleHandler
{
    void SetLocaleChoiceMenu(ILocaleSelectionMenu localeChoiceMenu);
    void SetLocaleChoiceMenuLauncher(ILocaleSelectionMenuButton localeChoiceMenuButton);
}
