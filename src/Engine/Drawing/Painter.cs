namespace Quillfen.Engine;

/// <summary>Takes the pictures that a visual shows in this frame.</summary>
abstract class Painter
{
    /// <summary>The matrix leads from the picture's own space to the world's: usually that of the object.</summary>
    public abstract void Draw(Picture picture, in Matrix4x4 matrix, Colour tint);
}
