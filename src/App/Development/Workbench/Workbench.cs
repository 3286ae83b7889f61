using static Quillfen.Engine.Layouts;
using static Quillfen.Tallyvale.Widgets;

namespace Quillfen.Tallyvale;

/// <summary>What the developers' scenes share.</summary>
static class Workbench
{
    /// <summary>Width of a chest's picture at scale 1.</summary>
    const float ChestPicture = 3.167f;

    /// <summary>A camera, and a screen with a line at its foot that says how it is used.</summary>
    public static SceneObject[] Screen(string usage, params SceneObject[] content) =>
    [
        new("Main Camera", z: -20) { new Camera { Background = Paper } },
        Explained(usage, content),
    ];

    /// <summary>The screen alone, for a scene that has a camera of its own.</summary>
    public static SceneObject Explained(string usage, params SceneObject[] content) =>
        FullScreen(Column(Stack(content).Grow(), Note(usage).Named("Usage")).Pad(0.25f));

    /// <summary>The lid of a chest to write on. What lies on it has the lid's width as its unit.</summary>
    public static SceneObject Chest(float side, params SceneObject[] onLid) =>
        Stack(Picture("basket/machine-chest-closed", side / ChestPicture), new("Lid", scale: side) { onLid }).Sized(side, side).Align(0.5f, 0.5f);

    /// <summary>From now on a template that was saved in the editor takes the place of the game's own.</summary>
    public static void UseSavedTemplates(World world) => world.Resources.DraftFolder = NbrDrawLetter.SavedResources;

    /// <summary>Hands on each whole number that is entered; other text is ignored.</summary>
    public static void OnNumber(this TextField field, Component listener, Action<int> take) => field.Submitted.Subscribe(listener, text =>
    {
        if (int.TryParse(text, System.Globalization.CultureInfo.InvariantCulture, out var number))
            take(number);
    });
}
