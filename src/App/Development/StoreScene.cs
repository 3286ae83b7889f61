using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>Tries the links to the stores with any app.</summary>
static class StoreScene
{
    static readonly Colour ink = Colour.FromHex("3A2340");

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
            Button(-4, "Reset", store.OnResetAppConfig),
            Button(0, "Buy", store.OnBuy),
            Button(4, "Rate", store.OnRateApp),
        ];
    });

    static SceneObject Row(float y, string name, TextField field) => new(name, y: y)
    {
        new SceneObject("Label", x: -4) { Words(name) },
        new SceneObject("Field", x: 2) { Words(), new BoxCollider(9, 0.9f), field },
    };

    static SceneObject Button(float x, string name, Action press) => new(name, x, -3)
    {
        Words(name), new BoxCollider(3, 1), new Touchable { m_ClickedUp = press },
    };

    static TextMesh Words(string text = "") => new(text) { CharacterSize = 0.5f, Colour = ink };
}
