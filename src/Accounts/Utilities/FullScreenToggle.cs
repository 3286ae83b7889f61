/*
 * Turns full screen on and off at each click of a round button. Build makes the button with its
 * four corner icons and attaches the component to it. OnStarted and Toggle both end in the same
 * Refresh, which sets the corners and the optional hint by the screen's present state.
 */
namespace Quillfen.AccountServices.Utilities;

/// <summary>Switches between the window and the whole screen. Its corners point outwards, and inwards once the screen is full.</summary>
public sealed class FullScreenToggle(Button button, IReadOnlyList<SceneObject> corners) : Component
{
    /// <summary>Shown while there is more screen to be had.</summary>
    public SceneObject? hint;
    public bool hintEnabled;

    public bool IsSupported => World.Application.Platform is Platform.Windows or Platform.Mac or Platform.Linux;

    public static SceneObject Build(float size = 1.24f)
    {
        var button = new Button();
        // Counter-clockwise from the top left, each a quarter turn further than the one before.
        SceneObject[] corners = [Corner(-1, 1, 0), Corner(-1, -1, 90), Corner(1, -1, 180), Corner(1, 1, 270)];
        var thing = RoundButton(button, "corner", size: size).Named("FullScreen");
        thing.FindAnywhere("Icon")!.Hidden().Parent!.Add(corners);
        return thing.With(new FullScreenToggle(button, corners)).Spoken("Quillfen.Spoken.FullScreen");

        SceneObject Corner(int x, int y, float angle)
        {
            // The offset is half the icon's size, so the four icons meet in the middle: at size
            // 1.24 each measures 0.31 and sits 0.155 off centre.
            var corner = Icon("corner", 0.25f * size).Pin(0.5f, 0.5f, 0.125f * size * new Vector2(x, y));
            corner.LocalAngles = new(0, 0, angle);
            return corner;
        }
    }

    protected override void OnStarted()
    {
        button.Clicked.Subscribe(this, _ => Toggle());
        Refresh();
        Owner.Active = IsSupported;
    }

    /// <summary>
    /// Call this after changing hint or hintEnabled on a started component, for the fields
    /// themselves update nothing.
    /// </summary>
    public void RefreshHint() => hint?.Active = hintEnabled && !World.Screen.IsFull;

    void Toggle()
    {
        World.Screen.IsFull = !World.Screen.IsFull;
        Refresh();
    }

    void Refresh()
    {
        // Mirroring on both axes equals a half turn, which points each corner the other way
        // without moving it.
        foreach (var corner in corners)
            corner.LocalScale = World.Screen.IsFull ? new(-1, -1, 1) : Vector3.One;
        RefreshHint();
    }
}
