namespace Quillfen.Tallyvale;

/// <summary>Small scenes to look at one thing while it is made: <c>./play --scene NAME</c> opens one.</summary>
static class DevelopmentScenes
{
    public static readonly SceneDefinition[] All =
    [
        new("Pictures", _ =>
        [
            new SceneObject("Camera", z: -20) { new Camera() },
            new SceneObject("Sky", z: 9) { new Sprite("forest/forest-1-sky") },
            new SceneObject("Hills", z: 8) { new Sprite("forest/forest-2-hills") },
            new SceneObject("Trees", z: 7) { new Sprite("forest/forest-3-trees") },
            new SceneObject("Ground", z: 6) { new Sprite("forest/forest-4-ground") },
            new SceneObject("Nubo 3", x: -3, y: -2) { new Sprite("nubos/nubo-3") },
            new SceneObject("Nubo 5", y: -2) { new Sprite("nubos/nubo-5") },
            new SceneObject("Nubo 8", x: 3, y: -2) { new Sprite("nubos/nubo-8") },
        ]),
        new("Window", _ => [new SceneObject("Camera", z: -20) { new Camera { Background = Colour.FromHex("00FF00") }, new WindowDiary() }]),
        SpeechScene.Definition,
    ];
}
