using Microsoft.Xna.Framework;

namespace Quillfen.Engine;

/// <summary>
/// Where the picture lies in the window. Every screen of a game fits into shapes from 4:3 to 12:5, the widest that
/// monitors "of 21:9" have; a window outside of them keeps plain bars beside the picture.
/// </summary>
static class PictureArea
{
    const float Narrowest = 4 / 3f, Widest = 12 / 5f;

    /// <summary>In pixels from the upper left corner of the window.</summary>
    public static Rectangle In(Rectangle window)
    {
        var width = Math.Clamp((int)MathF.Round(window.Height * Widest), 1, window.Width);
        var height = Math.Clamp((int)MathF.Round(window.Width / Narrowest), 1, window.Height);
        return new((window.Width - width) / 2, (window.Height - height) / 2, width, height);
    }
}
