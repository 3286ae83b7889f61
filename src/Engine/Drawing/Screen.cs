namespace Quillfen.Engine;

/// <summary>
/// The picture in the window, in pixels. Positions count from its lower left corner upwards.
/// Outside the shapes from 4:3 to 21:9 the window has bars beside the picture; they do not count.
/// </summary>
public sealed class Screen
{
    public int Width { get; private set; } = 1280;
    public int Height { get; private set; } = 720;
    public float Shape => Height == 0 ? 0 : (float)Width / Height;

    /// <summary>Whether the window is to fill the whole monitor. It follows after this frame.</summary>
    public bool IsFull { get; set; }

    /// <summary>Drawn over the finished picture.</summary>
    public Overlay Overlay { get; } = new();

    public void Resize(int width, int height) => (Width, Height) = (width, height);
}
