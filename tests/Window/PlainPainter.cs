using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;
using Color = Microsoft.Xna.Framework.Color;
using Matrix = Microsoft.Xna.Framework.Matrix;

namespace Quillfen.Tallyvale.Tests;

/// <summary>Draws without any short cut: each tile whole, from an ordinary texture of its own, one after the other.</summary>
sealed class PlainPainter(GraphicsDevice device, World world) : Painter
{
    Viewpoint view;

    public void DrawWorld()
    {
        device.Clear(Color.Black);
        foreach (var camera in world.Visuals.Cameras)
        {
            if (camera.Background is { } background)
                device.Clear(background.Premultiplied());
            view = Viewpoint.Of(camera, new(device.Viewport.Width, device.Viewport.Height));
            List<Visual> seen = [];
            world.Visuals.CollectSeen(camera, seen);
            seen.ForEach(visual => visual.Draw(this));
        }
    }

    public override bool Draw(Picture picture, in Matrix3x2 place, Colour tint)
    {
        if (picture.IsEmpty || tint.A <= 0)
            return true;
        var toPixels = place * view.ToPixels;
        foreach (var tile in world.Pictures.Pixels!.Choose(picture, view, toPixels, out _).Tiles)
            if (view.Shows(tile.Area, toPixels, default))
                Draw(tile, toPixels, tint);
        return true;
    }

    void Draw(Tile tile, Matrix3x2 toPixels, Colour tint)
    {
        using var block = Rasterizer.Draw(tile);
        if (block == null)
            return;
        using var redFirst = block.Sheet.Copy(SKColorType.Rgba8888);
        using var texture = new Texture2D(device, redFirst.Width, redFirst.Height);
        texture.SetData(redFirst.Bytes);

        var area = tile.Raster.ToPicture(block.Area);
        var place = Matrix3x2.CreateScale(area.Width / block.Area.Width, -area.Height / block.Area.Height) * Matrix3x2.CreateTranslation(area.Min.X, area.Max.Y) * toPixels;
        using var batch = new SpriteBatch(device);
        batch.Begin(rasterizerState: RasterizerState.CullNone, transformMatrix: (Matrix)new Matrix4x4(place));
        batch.Draw(texture, Vector2.Zero, new(block.Corner.X + 1, block.Corner.Y + 1, block.Area.Width, block.Area.Height), tint.Premultiplied());
        batch.End();
    }
}
