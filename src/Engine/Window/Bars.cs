using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Quillfen.Engine;

/// <summary>Blackens what lies in the window beside the picture.</summary>
sealed class Bars : IDisposable
{
    readonly SpriteBatch batch;
    readonly Texture2D dot;

    public Bars(GraphicsDevice device)
    {
        batch = new(device);
        dot = new(device, 1, 1);
        dot.SetData([Color.Black]);
    }

    /// <summary>Comes after the picture: what clears that clears the whole window.</summary>
    public void Draw(Rectangle window, Rectangle picture)
    {
        if (picture == window)
            return;
        batch.GraphicsDevice.Viewport = new(window);
        batch.Begin();
        batch.Draw(dot, new Rectangle(0, 0, picture.Left, window.Height), Color.White);
        batch.Draw(dot, new Rectangle(picture.Right, 0, window.Width - picture.Right, window.Height), Color.White);
        batch.Draw(dot, new Rectangle(0, 0, window.Width, picture.Top), Color.White);
        batch.Draw(dot, new Rectangle(0, picture.Bottom, window.Width, window.Height - picture.Bottom), Color.White);
        batch.End();
    }

    public void Dispose()
    {
        dot.Dispose();
        batch.Dispose();
    }
}
