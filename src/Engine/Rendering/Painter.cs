namespace Quillfen.Engine;

/// <summary>A part of a picture, and where in the picture's space it is to be stretched to.</summary>
readonly record struct Piece(Box Source, Box Target);

/// <summary>Takes the pictures that a visual shows in this frame.</summary>
abstract class Painter
{
    /// <summary>What the groups and masks above leave of the visual that draws now.</summary>
    public Inherited Inherited { get; set; } = Inherited.All;

    /// <summary>
    /// Draws a picture; the place leads from its own space to the plane of the world.
    /// False when its pixels are still on their way.
    /// </summary>
    public abstract bool Draw(Picture picture, in Matrix3x2 place, Colour tint);

    /// <summary>The same piece by piece, with the pixels that the whole would have.</summary>
    public virtual bool Draw(Picture picture, ReadOnlySpan<Piece> pieces, in Matrix3x2 place, Colour tint) => Draw(picture, place, tint);

    /// <summary>Stretches pixels that are always there over an area. No mask cuts them.</summary>
    public virtual void Draw(RenderTexture texture, Box area, in Matrix3x2 place, Colour tint) { }
}
