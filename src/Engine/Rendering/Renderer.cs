using Microsoft.Xna.Framework.Graphics;

namespace Quillfen.Engine;

/// <summary>Draws what the cameras of a world show into the viewport of the device.</summary>
public sealed class Renderer : IDisposable
{
    internal const int FramesPerLookAside = 5;

    /// <summary>World units a frame. Faster than this, the camera reaches what lies beside the view in less than a second.</summary>
    const float Swipe = 0.1f;

    readonly GraphicsDevice device;
    readonly World world;
    readonly PixelStore pixels;
    readonly QuadBatch batch;
    readonly ScreenPainter painter;
    readonly PreparingPainter preparing;
    readonly OverlayPainter overlay;
    readonly IDisposable unloading;
    readonly List<Visual> seen = [];
    bool hasShownPicture, isSwiping;
    Vector3 cameraPlace;

    public Renderer(GraphicsDevice device, World world)
    {
        this.device = device;
        this.world = world;
        pixels = new(device);
        batch = new(device);
        painter = new(pixels, batch);
        preparing = new(pixels);
        overlay = new(device, batch, painter);
        world.Pictures.Pixels = pixels;
        unloading = world.Scenes.Unloaded.Subscribe(_ => pixels.FreeUnseenSoon());
    }

    /// <summary>Draws one picture of the world. Bars beside the viewport are the window's own.</summary>
    public void Draw()
    {
        pixels.BeginFrame();
        painter.HasAll = true;
        WatchCamera();
        var size = new Vector2(device.Viewport.Width, device.Viewport.Height);
        var cameras = world.Visuals.Cameras;
        if (cameras.Count == 0 || cameras[0].Background == null)
            device.Clear(Microsoft.Xna.Framework.Color.Black);
        for (var i = 0; i < cameras.Count; i++)
            Draw(cameras[i], size);
        world.Pictures.AreShown = painter.HasAll;
        hasShownPicture |= painter.HasAll;
        if (!painter.HasAll)
            pixels.Hurry(hasShownPicture ? Haste.Missed : Haste.Covered);
        painter.Flush(size);
        overlay.Draw(world.Screen.Overlay, size);
        batch.Flush();
    }

    public void Dispose()
    {
        unloading.Dispose();
        world.Pictures.Pixels = null;
        overlay.Dispose();
        batch.Dispose();
        pixels.Dispose();
    }

    void WatchCamera()
    {
        var place = world.Visuals.MainCamera?.Owner.Position ?? cameraPlace;
        (isSwiping, cameraPlace) = (Vector3.Distance(place, cameraPlace) > Swipe, place);
        if (isSwiping)
            pixels.Hurry(Haste.Missed);
    }

    void Draw(Camera camera, Vector2 size)
    {
        if (camera.Background is { } background)
        {
            painter.Clear();
            device.Clear(background.Premultiplied());
        }
        painter.View = Viewpoint.Of(camera, size);
        world.Visuals.CollectSeen(camera, seen);
        foreach (var visual in seen)
            visual.CallDraw(painter);
        seen.Clear();
        if (Clock.Frame % FramesPerLookAside != 0 && !isSwiping)
            return;
        // A tree that slides into the picture must have its pixels by then.
        world.Visuals.CollectBeside(camera, seen);
        preparing.Prepare(seen, painter.View);
        seen.Clear();
    }
}
