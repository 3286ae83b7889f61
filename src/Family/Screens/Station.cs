namespace Zumlo.Family;

/// <summary>Where a family waits for its train: behind the start, the sign-in and every change of scene.</summary>
public static class Station
{
    const string Vale = "screens/menu/menu-";

    /// <summary>The vale alone, over everything else.</summary>
    public static SceneObject Cover() =>
        FullScreen(Drawing(Vale + "1-sky"), Drawing(Vale + "2-mountains"), Drawing(Vale + "3-vale"), Busy())
            .Named("Cover").With(new Modal { Level = ModalLevel.Cover });

    static SceneObject Drawing(string picture, float x = 0, float y = 0, float scale = 1) =>
        new(Path.GetFileName(picture), x, y, scale: scale) { new Sprite(picture) };
}
