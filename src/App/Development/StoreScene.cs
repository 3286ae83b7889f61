namespace Quillfen.Tallyvale;

/// <summary>Tries the links to the stores with any app.</summary>
static class StoreScene
{
    public static SceneDefinition Definition { get; } = new("Store", static _ =>
    {
        var store = new StoreController();
        return
        [
            new SceneObject("Main Camera", z: -20) { new Camera { Background = Colour.FromHex("FFF3D4") } },
            new SceneObject("Store") { store },
            Row(3, "Name", store._AppNameInput),
            Row(2, "iOS", store._IOSBundleIDInput),
            Row(1, "Android", store._GoogleIDInput),
            Row(0, "macOS", store._MacOSXIDInput),
            Row(-1, "Windows", store._WinRTIDInput),
            Widgets.Button("Reset", store.OnResetAppConfig, ButtonColour.Red).At(-4, -3),
            Widgets.Button("Buy", store.OnBuy, ButtonColour.Gold).At(0, -3),
            Widgets.Button("Rate", store.OnRateApp).At(4, -3),
        ];
    });

    static SceneObject Row(float y, string name, TextField field) => new(name, y: y)
    {
        Widgets.Label(name).At(-5.5f, 0),
        Widgets.Field(field, width: 8.5f, placeholder: "none").At(1.3f, 0),
    };
}
