using Quillfen.Tallyvale.Core.UI;

namespace Quillfen.Tallyvale;

/// <summary>The curtain's look, and the empty scene that stands between two others.</summary>
public static class LoadingScreen
{
    const string Background = "screens/loading/loading-background";

    static readonly Colour[] markerColours =
    [
        Colour.FromHex("8462B4"), Colour.FromHex("FF9E1F"), Colour.FromHex("F2402C"), Colour.FromHex("8BA81E"), Colour.FromHex("A39C98"),
        Colour.FromHex("FF6428"), Colour.FromHex("1F95E6"), Colour.FromHex("FF7CBE"), Colour.FromHex("8E5A4C"), Colour.FromHex("56643F"),
    ];

    static readonly string[]
        squareRods = [.. Enumerable.Range(1, 10).Select(static units => $"screens/loading/rod-square-{units}")],
        plainRods = [.. Enumerable.Range(1, 10).Select(static units => $"screens/loading/rod-{units}")],
        powers = ["screens/loading/rod-power-10", "screens/loading/rod-power-100", "screens/loading/rod-power-1000"];

    public static SceneDefinition Scene { get; } = new(SceneNames.Loading, static _ =>
    [
        new("Main Camera", z: -20) { new Camera() },
        new("ScLoading") { new ScLoading() },
    ])
    { StandsAlone = false };

    public static void DefineTemplates(Resources resources)
    {
        resources.DefineTemplate("LoadAnimRod", _ => Curtain(resources.Template("RodSquareLoading")!));
        resources.DefineTemplate("RodSquareLoading", static _ => SquareRod());
    }

    /// <summary>For a scene in which the player has time, so that the curtain drops smoothly when it is needed.</summary>
    public static SceneObject Pictures() => new("CurtainPictures")
    {
        new CurtainPictures(),
        new SceneObject("Pictures", active: false) { squareRods.Append(Background).Select(static picture => new SceneObject(picture) { new Sprite(picture) }) },
    };

    static SceneObject Curtain(Template rod)
    {
        var background = new Sprite(Background) { Alpha = 0 };
        var camera = new Camera { Number = 10, OnlyLayer = LoadAnimRod.Layer };
        var curtain = new SceneObject("LoadAnimRod")
        {
            new LoadAnimRod { m_RodTemplate = rod, m_Background = background, m_Cam = camera },
            new SceneObject("Camera")
            {
                camera,
                new SceneObject("Background", z: 1) { background, new CamOrthoSync { m_ForcedOri = 5 } },
            },
        };
        curtain.SetLayerBelow(LoadAnimRod.Layer);
        return curtain;
    }

    static SceneObject SquareRod()
    {
        Sprite units = new(), tens = new(plainRods[^1]), marker = new();
        var rod = new RodSprite
        {
            m_SquareHead = true,
            m_LRodSprite = squareRods,
            m_LRodSprite2 = plainRods,
            m_LPowSprite = powers,
            m_LColor = markerColours,
            m_RodSpriteRenderer = units,
            m_Rod10SpriteRenderer = tens,
            m_PowSpriteRenderer = marker,
        };
        return new("Rod")
        {
            rod,
            new RodSquareLoading { m_RdSprt = rod },
            new BoxCollider { Centre = new(0.25f, 0, 0) },
            new SceneObject("Units", 0.25f) { units },
            new SceneObject("Tens", -0.7f, active: false) { tens },
            new SceneObject("Power") { marker },
        };
    }
}
