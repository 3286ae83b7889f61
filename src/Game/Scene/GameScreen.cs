using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Core.UI;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>What every game scene shows in front of its stages: the corner buttons and the clouds that cover a change.</summary>
public static class GameScreen
{
    // Distances from the camera. The hand of the hints comes down to 0.5, and the clouds of a change hide even that.
    // The curtain between two scenes hangs at 1, before the cover of this one.
    const float ButtonDepth = 5, CoverDepth = 1.5f, CloudDepth = 0.4f;

    /// <summary>Where stages stand until they are entered: what is not seen needs no pictures.</summary>
    public const float OutOfSight = -100;

    /// <summary>The colour of words on a cloud.</summary>
    public static readonly Colour Ink = Colour.FromHex("5B4B8A");

    // From the back to the front; together they leave no gap.
    static readonly Vector2[] cloudPlaces =
    [
        new(-6.40f, 3.30f), new(0.30f, 3.72f), new(6.76f, 3.22f), new(-8.60f, 0.06f), new(8.58f, -0.20f),
        new(-3.30f, 0.40f), new(3.56f, 0.60f), new(-6.00f, -3.52f), new(6.40f, -3.44f), new(0.20f, -2.92f),
    ];

    public static SceneObject MainCamera(params SceneObject[] parts) => new("Main Camera", z: -20)
    {
        new Camera { Background = Colour.FromHex("CFEAF7") },
        parts,
    };

    /// <summary>Hides the scene while it starts: three friends wait in the foremost cloud.</summary>
    public static SceneObject OpeningCover(TextMesh reason) => new("OpeningCover", z: CoverDepth)
    {
        new CamOrthoSync { m_ForcedOri = 5 },
        CloudLayer(lastCloud: "map/start-cover-cloud-10", shown: true),
        new SceneObject("Reason", y: 2.2f, z: -0.01f, active: false)
        {
            reason,
            new BoxCollider(10, 1.6f),
            new Touchable { m_TouchUp = static () => ButGoToMenu.Inst?.OnTouchUp() },
        },
    };

    /// <summary>Covers every change of the stage.</summary>
    public static SceneObject StageTransition() => new("Transition", z: CloudDepth)
    {
        new Transition(),
        new CamOrthoSync { m_ForcedOri = 5 },
        CloudLayer(lastCloud: "map/transition-cloud-10", shown: false),
    };

    static SceneObject CloudLayer(string lastCloud, bool shown) => new("Clouds")
    {
        new StretchImageOnWideScreens(),
        cloudPlaces.Select((place, i) => new SceneObject($"Cloud{i + 1}", place.X, place.Y, active: shown)
        {
            new Sprite(i < cloudPlaces.Length - 1 ? $"map/transition-cloud-{i + 1}" : lastCloud) { SortingOrder = i },
        }),
    };

    /// <summary>The way back to the map and the way to the menu: one place in the upper right corner, never both at once.</summary>
    public static SceneObject CornerButtons(BkBasket? basket = null) => new("Corner")
    {
        new GUIAnchor { m_ViewportPosition = new(1, 1, ButtonDepth) },
        new CamOrthoSync { m_ForcedOri = 5 },
        CornerButton("ButGoToMap", "ui/ui-to-map", new ButGoToMap { bkBasket = basket }),
        CornerButton("ButGoToMenu", "ui/ui-to-menu", new ButGoToMenu()),
    };

    /// <summary>For parents who report something: which build this is, small in the lower right corner.</summary>
    public static SceneObject Version() => new("Version")
    {
        new GUIAnchor { m_ViewportPosition = new(1, 0, ButtonDepth) },
        new CamOrthoSync { m_ForcedOri = 5 },
        new SceneObject("Text", -0.1f, 0.06f)
        {
            new TextMesh { CharacterSize = 0.16f, Colour = Colour.White.WithAlpha(0.8f), Anchor = new(1, 0) },
            new BuildVersion(),
        },
    };

    /// <summary>A cloud at the upper or the lower edge that asks for a grown-up as long as the game cannot be saved.</summary>
    public static SceneObject UnsavedSign(bool isBelow = false)
    {
        var words = new TextMesh { CharacterSize = 0.32f, Colour = Ink };
        var back = new SceneObject("Back") { new Sprite("ui/cloud") };
        back.LocalScale = new(1.15f, 1, 1);
        var cloud = new SceneObject("Cloud", y: isBelow ? 0.25f : -0.25f, active: false)
        {
            Idle.PoppingUp(),
            back,
            new SceneObject("Words", y: isBelow ? 0.22f : -0.36f, z: -0.01f) { words },
        };
        return new("Unsaved")
        {
            new GUIAnchor { m_ViewportPosition = new(0.5f, isBelow ? 0 : 1, ButtonDepth) },
            new CamOrthoSync { m_ForcedOri = 5 },
            cloud,
            new UnsavedSign(cloud, words),
        };
    }

    static SceneObject CornerButton(string name, string picture, Component button) => new(name, -0.78f, -0.81f)
    {
        // The holder is hidden and pressed; the button's own size makes it pulse, or vanish for eye and finger alike.
        new SceneObject("Button") { new Sprite(picture), new CircleCollider(0.7f), button },
    };
}
