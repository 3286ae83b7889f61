using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>The wooden window in which the menu shows its pages.</summary>
static class MenuWindow
{
    public const string Art = "screens/gate/";

    /// <summary>Of the window's picture; pages lie before it.</summary>
    public const float Depth = 0.5f;

    public static readonly Colour Ink = Colour.FromHex("6B4150");

    /// <summary>Hidden at first: whoever opens it switches it on.</summary>
    public static SceneObject Build(string name, Func<SceneObject, Touchable> closer, params IEnumerable<SceneObject> parts)
    {
        var window = new SceneObject(name, z: -8, active: false)
        {
            new SceneObject("Shade", z: 1) { new Sprite(Art + "gate-backdrop"), new BoxCollider(24, 10.6f) },
            // Full size from the start: a tap beside the first must not close the window while it grows.
            new SceneObject("Board", y: -0.44f, z: Depth) { new BoxCollider(12.3f, 8.2f) },
            DoubleClickShield.Build(),
        };
        window.Add(new SceneObject("Panel")
        {
            Idle.PoppingUp(),
            new SceneObject("Window", y: -0.44f, z: Depth) { new Sprite(Art + "zone-window") },
            parts,
            new SceneObject("Close", 5.88f, 3.52f, -0.3f) { new Sprite("ui/ui-close"), new CircleCollider(0.65f), closer(window) },
        });
        return window;
    }
}
