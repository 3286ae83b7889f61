namespace Quillfen.Engine;

/// <summary>How a camera's part of the world lies in the window: pixels from the upper left corner, y pointing down.</summary>
readonly record struct Viewpoint(Matrix3x2 ToPixels, float Scale, Vector2 Size)
{
    public static Viewpoint Of(Camera camera, Vector2 size)
    {
        var scale = size.Y / (2 * camera.HalfHeight);
        var place = camera.Owner.Position;
        return new(new(scale, 0, 0, -scale, size.X / 2 - place.X * scale, size.Y / 2 + place.Y * scale), scale, size);
    }

    /// <summary>Whether a part of a picture lies in the window or less than the margin beside it.</summary>
    public bool Shows(Box area, in Matrix3x2 toPixels, Vector2 margin)
    {
        var box = area.Transform(toPixels);
        return box.Touches(new(-margin, Size + margin));
    }
}
