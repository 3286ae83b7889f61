using Microsoft.Xna.Framework.Graphics;

namespace Quillfen.Engine;

/// <summary>Draws what the cameras of a world show into the viewport of the device.</summary>
public sealed class Renderer(GraphicsDevice device, World world) : IDisposable
{
    /// <summary>Draws one picture of the world. Bars beside the viewport are the window's own.</summary>
    public void Draw()
    {
        _ = world;
        device.Clear(Microsoft.Xna.Framework.Color.Black);
    }

    public void Dispose() { }
}
