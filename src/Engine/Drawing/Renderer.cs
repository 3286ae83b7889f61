using Microsoft.Xna.Framework.Graphics;

namespace Quillfen.Engine;

/// <summary>Draws what the cameras of a world show into the viewport of the device.</summary>
public sealed class Renderer : IDisposable
{
    readonly GraphicsDevice device;
    readonly World world;
    readonly PixelStore pixels;
    readonly QuadBatch batch;
    readonly ScreenPainter painter;
    readonly List<Visual> seen = [];

    public Renderer(GraphicsDevice device, World world)
    {
        this.device = device;
        this.world = world;
        pixels = new(device);
        batch = new(device);
        painter = new(pixels, batch);
        world.Pictures.Pixels = pixels;
        world.Scenes.Unloaded += OnSceneUnloaded;
    }

    /// <summary>Draws one picture of the world. Bars beside the viewport are the window's own.</summary>
    public void Draw()
    {
        pixels.BeginFrame();
        var size = new Vector2(device.Viewport.Width, device.Viewport.Height);
        var cameras = world.Visuals.Cameras;
        if (cameras.Count == 0 || cameras[0].Background == null)
            device.Clear(Microsoft.Xna.Framework.Color.Black);
        for (var i = 0; i < cameras.Count; i++)
            Draw(cameras[i], size);
        world.Screen.DrawOver(painter.PenFor(size));
        batch.Flush();
    }

    public void Dispose()
    {
        world.Scenes.Unloaded -= OnSceneUnloaded;
        world.Pictures.Pixels = null;
        batch.Dispose();
        pixels.Dispose();
    }

    void Draw(Camera camera, Vector2 size)
    {
        if (camera.Background is { } background)
        {
            batch.Flush();
            device.Clear(background.Premultiplied());
        }
        painter.View = View.Of(camera, size);
        world.Visuals.CollectSeen(camera, seen);
        foreach (var visual in seen)
            visual.Draw(painter);
        seen.Clear();
    }

    void OnSceneUnloaded(Scene scene) => pixels.FreeUnseen();
}
