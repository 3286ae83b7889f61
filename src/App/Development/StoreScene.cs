/*
 * Lays out the fields and operations of a StoreController in a dialog. The scene only wires them
 * up; reading the fields and opening the store happen in the controller.
 */
using static Quillfen.Engine.Layouts;
using static Quillfen.Tallyvale.Widgets;

namespace Quillfen.Tallyvale;

/// <summary>Tries the links to the stores with any app.</summary>
static class StoreScene
{
    public static SceneDefinition Definition { get; } = new("Store", static _ =>
    {
        // The same instance supplies the fields and button actions and is attached to the dialog,
        // where its start fills the fields.
        var store = new StoreController();
        return Workbench.Screen("Buy and Rate open this system's store with these names; Reset brings back those of this game.",
            Dialog("Store", 11.8f,
                Line("Name", store._AppNameInput),
                Line("iOS", store._IOSBundleIDInput),
                Line("Android", store._GoogleIDInput),
                Line("macOS", store._MacOSXIDInput),
                Line("Windows", store._WinRTIDInput),
                Row(Button("Reset", store.OnResetAppConfig, ButtonColour.Red), Spring(), Button("Buy", store.OnBuy, ButtonColour.Gold), Button("Rate", store.OnRateApp))
            ).Named("Store").Gap(0.08f).With(store));
    });

    /// <summary>
    /// An empty field shows "none". The common control share keeps the five lines aligned.
    /// </summary>
    static SceneObject Line(string name, TextField field) => Labelled(name, Field(field, placeholder: "none"), controlShare: 4);
}
