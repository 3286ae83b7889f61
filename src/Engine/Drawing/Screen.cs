namespace Quillfen.Engine;

/// <summary>How a device is held. A desktop's window never turns.</summary>
public enum ScreenOrientation { Portrait = 1, PortraitUpsideDown = 2, LandscapeLeft = 3, LandscapeRight = 4, AutoRotation = 5 }

/// <summary>
/// The picture in the window, in pixels. Positions count from its lower left corner upwards.
/// Outside the shapes from 4:3 to 12:5 the window has bars beside the picture; they do not count.
/// </summary>
public sealed class Screen
{
    readonly HashSet<ScreenOrientation> rotations = [ScreenOrientation.LandscapeLeft, ScreenOrientation.LandscapeRight];

    public int Width { get; private set; } = 1280;
    public int Height { get; private set; } = 720;
    public float Shape => Height == 0 ? 0 : (float)Width / Height;

    /// <summary>Whether the window is to fill the whole monitor. It follows after this frame.</summary>
    public bool IsFull { get; set; }

    /// <summary>Whether a device must stay lit although nobody touches it. A desktop does so as long as the window is open.</summary>
    public bool NeverSleeps { get; set; }

    /// <summary>Drawn over the finished picture.</summary>
    public Overlay Overlay { get; } = new();

    /// <summary>Pixels to an inch; on a desktop the usual guess.</summary>
    public float Dpi { get; set; } = 96;

    /// <summary>Pixels that a device's notches and corners take away.</summary>
    public Insets Hidden { get; set; }

    public Box SafeArea => Hidden.Inside(new(default, new(Width, Height)));
    public ScreenOrientation Orientation { get; set; } = ScreenOrientation.LandscapeLeft;

    /// <summary>The ways in which the picture follows the device while it rotates by itself.</summary>
    public IReadOnlySet<ScreenOrientation> AllowedRotations => rotations;

    public void Resize(int width, int height) => (Width, Height) = (width, height);

    public void AllowRotation(ScreenOrientation orientation, bool allowed) => _ = allowed ? rotations.Add(orientation) : rotations.Remove(orientation);
}
