using Quillfen.Tallyvale;
using static Quillfen.Engine.Layouts;

namespace Vexo.Glocalization;

/// <summary>The look of the language menu and of the button that opens it.</summary>
public static class LanguageWidgets
{
    static readonly Template entry = new("Language", static _ => Flagged().High(1.12f));

    /// <summary>A dialog over the whole screen, hidden at first.</summary>
    public static SceneObject Menu(LocaleSelectionMenu menu)
    {
        var (title, modal, beside) = (new LocalizedText("Quillfen.LocaleSelectionMenu.Title"), new Modal(), new Button { TakesFocus = false });
        (menu.localeSelectionButtonTemplate, menu.titleText, menu.container, menu.closeButton) = (entry, title.Label, Grid(3).Gap(0.16f), new());
        modal.Escaped.Subscribe(_ => menu.SetVisible(false));
        return FullScreen(
            Widgets.Shade(beside),
            Widgets.Dialog(title, 11.8f, menu.container, Widgets.CloseButton(menu.closeButton).Spoken("Quillfen.Spoken.Close"))
        ).Named("Languages").With(modal, new ViewOverlay(beside)).Fading(menu);
    }

    /// <summary>Shows the language of the screens and opens the menu. It carries the controller of both.</summary>
    public static SceneObject Launcher(LocaleManager locales, LocaleSelectionMenu menu)
    {
        var launcher = Flagged().Named("Language").Sized(3.4f, 1);
        return launcher.With(new LocaleSelectionMenuController(locales, menu, launcher.Get<LocaleSelectionMenuButton>()));
    }

    static SceneObject Flagged()
    {
        var (button, flag, name) = (new Button(), new Image(null), new Label());
        return Widgets.RowButton(button, Picture(flag).Sized(0.98f, 0.7f), Widgets.Text(name, 0.34f).Grow()).With(new LocaleSelectionMenuButton(button, flag, name));
    }
}
