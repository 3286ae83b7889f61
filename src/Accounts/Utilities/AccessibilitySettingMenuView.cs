/*
 * Shows the accessibility manager's state in two switches and a slider, and hands changes back to
 * it at once, without a confirming step. Build resolves the services and lays out the sheet;
 * OnStarted then fills the controls and attaches the handlers. The reader switch depends on the
 * navigation switch: it can be used only while navigation is on, and goes off together with it.
 */
using Quillfen.Accessibility;

namespace Quillfen.AccountServices.Accessibility;

/// <summary>The switches of the screen reader, and how fast it speaks.</summary>
public sealed class AccessibilitySettingMenuView(AccessibilityManager manager, IAnalytics analytics) : View
{
    readonly Toggle accessibilityToggler = new(), accessibilityReaderToggler = new();
    readonly Slider speechRatioSlider = new() { Min = ScreenReader.SlowestRate, Max = ScreenReader.FastestRate, Step = 1 };

    /// <summary>The dialog, hidden. Its object is a root of the scene.</summary>
    public static AccessibilitySettingMenuView Build(IComponentContext scope)
    {
        var view = new AccessibilitySettingMenuView(scope.Resolve<AccessibilityManager>(), scope.Resolve<IAnalytics>());
        Sheet.Around(view,
            Dialog(new LocalizedText("Quillfen.StatusMenu.AccessibilityButton"), 9.4f,
                SwitchRow(view.accessibilityToggler, "access", "Quillfen.AccessibilityMenu.NavigationToggle"),
                SwitchRow(view.accessibilityReaderToggler, "sound", "Quillfen.AccessibilityMenu.ReaderToggle"),
                ListRow(
                    Picture("family/status/speed-slow"),
                    Slider(view.speechRatioSlider).Spoken("Quillfen.AccessibilityMenu.SpeechRate").Grow(),
                    Picture("family/status/speed-fast")
                ).High(1.6f))
        ).Named("AccessibilityMenu");
        return view;

        static SceneObject SwitchRow(Toggle toggle, string icon, string key) =>
            ListRow(Disc(icon, ButtonColour.Plum, 0.92f).Align(0, 0.5f), Text(new LocalizedText(key)).Grow(), Switch(toggle).Spoken(key)).High(1.2f);
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        accessibilityToggler.IsOn = accessibilityReaderToggler.Interactable = manager.IsEnabled;
        accessibilityReaderToggler.IsOn = manager.IsReaderEnabled;
        speechRatioSlider.Value = manager.SpeechRate;
        // The handlers are attached after the controls have their values, so that filling the form
        // is not taken for a choice of the user.
        accessibilityToggler.Changed.Subscribe(this, OnAccessibilityToggled);
        accessibilityReaderToggler.Changed.Subscribe(this, OnReaderToggled);
        // Rounds before the cast, which alone would cut 2.9 down to 2. Halves go to the even
        // neighbour, so 2.5 gives 2 and 3.5 gives 4.
        speechRatioSlider.Changed.Subscribe(this, rate => manager.SpeechRate = (int)MathF.Round(rate));
    }

    void OnAccessibilityToggled(bool enable)
    {
        manager.SetEnable(enable);
        accessibilityReaderToggler.Interactable = enable;
        analytics.LogEvent("Toggle Accessibility Navigation", new() { ["enable"] = enable });
        // Only the control is switched off here; passing that on to the manager is left to
        // OnReaderToggled.
        if (!enable)
            accessibilityReaderToggler.IsOn = false;
    }

    void OnReaderToggled(bool enable)
    {
        analytics.LogEvent("Toggle Accessibility Reader", new() { ["enable"] = enable });
        manager.IsReaderEnabled = enable;
    }
}
