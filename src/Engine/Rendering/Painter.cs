namespace Quillfen.Engine;

/// <summary>Takes the pictures that a visual shows in this frame.</summary>
abstract class Painter
{
    /// <summary>
    /// Draws a picture; the place leads from its own space to the plane of the world.
    /// False when its pixels are still on their way.
    /// </summary>
    public abstract bool Draw(Picture picture, in Matrix3x2 place, Colour tint);
}
