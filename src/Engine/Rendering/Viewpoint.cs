namespace Quillfen.Engine;

/// <summary>How a camera's part of the world lies in the window: pixels from the upper left corner, y pointing down.</summary>
/// <param name="Scale">Pixels for a world unit while the camera is not zoomed.</param>
readonly record struct Viewpoint(Matrix3x2 ToPixels, float Scale, Vector2 Size)
{
    /// <summary>How much nearer than usual the camera is.</summary>
    public float Zoom => ToPixels.M11 / Scale;

    /// <param name="move">How far the world will have moved past the camera.</param>
    public static Viewpoint Of(Camera camera, Vector2 size, Vector3 move = default)
    {
        var scale = size.Y / (2 * camera.HalfHeight);
        var place = camera.Owner.Position - move;
        return new(new(scale, 0, 0, -scale, size.X / 2 - place.X * scale, size.Y / 2 + place.Y * scale), size.Y / (2 * Camera.UsualHalfHeight), size);
    }

    /// <summary>Whether a part of a picture lies in the window or less than the margin beside it.</summary>
    public bool Shows(Box area, in Matrix3x2 toPixels, Vector2 margin)
    {
        var box = area.Transform(toPixels);
        return box.Touches(new(-margin, Size + margin));
    }
}
