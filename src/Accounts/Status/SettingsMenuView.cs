using Quillfen.AccountServices.Analytics;
using Quillfen.AccountServices.AppVersion.VersionDisplayer;
using Quillfen.AccountServices.Diagnostics;
using Quillfen.AccountServices.Utilities;

namespace Quillfen.AccountServices;

public interface ISettingsMenuView : IView;

/// <summary>The language of these screens, the full screen and the way to the screen reader.</summary>
public sealed class SettingsMenuView : View, ISettingsMenuView
{
    public SceneObject Build(IComponentContext scope, View accessibilityMenu)
    {
        var (locales, languages, version) = (scope.Resolve<LocaleManager>(), new LocaleSelectionMenu(), new Label());
        var launcher = LanguageWidgets.Launcher(locales, languages).Sized(4.3f, 1.2f);
        var accessibility = new Button(() =>
        {
            SetVisible(false);
            accessibilityMenu.SetVisible(true);
        });
        return new("Settings")
        {
            Sheet.Around(this, Dialog(new LocalizedText("Quillfen.StatusMenu.SettingsButton"), 7,
                Row(launcher, FullScreenToggle.Build()).With(new LocaleSelectionMenuActivator(locales, launcher)).Margin(new(0, 0.15f, 0, 0)),
                Entry(accessibility, new LocalizedText("Quillfen.StatusMenu.AccessibilityButton"), "access", ButtonColour.Plum).OnlyWithReader(scope),
                Report(scope),
                Note(version).With(new AppVersionDisplayer(version)))),
            LanguageWidgets.Menu(languages),
            new LocaleSelectionAnalyticsListener(scope.Resolve<IAnalytics>(), languages),
        };
    }

    /// <summary>Only where there is somebody to send it to.</summary>
    static SceneObject Report(IComponentContext scope)
    {
        if (scope.ResolveOptional<DiagnosticsReporterViewController>() is not { } reporter)
            return Stack().Hidden();
        var command = new DiagnosticsReporterMonoCommand(reporter, scope.Resolve<TeacherModeViewController>()) { accessControl = true };
        return Entry(new(command.Send), new LocalizedText(DiagnosticsReporterViewController.TitleKey), "mail", ButtonColour.Gold).With(command);
    }
}
