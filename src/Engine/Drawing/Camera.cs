namespace Quillfen.Engine;

/// <summary>
/// Shows a part of the world, looking along +z without perspective. The first camera that runs is the main one.
/// </summary>
public sealed class Camera : Component
{
    /// <summary>Of a camera that is not zoomed.</summary>
    public const float UsualHalfHeight = 5;

    /// <summary>Half of the height that the picture shows, in world units.</summary>
    public float HalfHeight { get; set; } = UsualHalfHeight;

    public float HalfWidth => HalfHeight * World.Screen.Shape;

    /// <summary>Cameras of a higher number draw later, on top. They draw only what lies on their own layer.</summary>
    public int Number { get; init; }

    /// <summary>The only layer that this camera draws; null: all that no other camera claims.</summary>
    public string? OnlyLayer { get; init; }

    /// <summary>For a camera that looks where the main one does and draws windows over it: modal layers must lie over those too.</summary>
    public bool DrawsModals { get; init; }

    /// <summary>Painted over the whole picture before anything else; null leaves what is there.</summary>
    public Colour? Background { get; set; }

    // While a scene comes to life, its camera is there before it runs.
    public static Camera Main => World.Current.Visuals.MainCamera ?? World.Current.Scenes.FindAll<Camera>().MinBy(static camera => camera.OnlyLayer != null)
        ?? throw new InvalidOperationException("No camera runs in any scene.");

    public Box View => Box.Around(new(Owner.Position.X, Owner.Position.Y), new(2 * HalfWidth, 2 * HalfHeight));

    /// <summary>The world point that a screen position shows, at the depth of the camera.</summary>
    public Vector3 ScreenToWorld(Vector2 screen) => ViewportToWorld(ScreenToViewport(screen));

    public Vector2 WorldToScreen(Vector3 world)
    {
        var viewport = WorldToViewport(world);
        return new(viewport.X * World.Screen.Width, viewport.Y * World.Screen.Height);
    }

    /// <summary>Viewport positions run from (0, 0) at the lower left to (1, 1) at the upper right.</summary>
    public Vector2 ScreenToViewport(Vector2 screen) => new(screen.X / World.Screen.Width, screen.Y / World.Screen.Height);

    public Vector3 ViewportToWorld(Vector2 viewport)
    {
        var place = Owner.Position;
        return new(place.X + (viewport.X * 2 - 1) * HalfWidth, place.Y + (viewport.Y * 2 - 1) * HalfHeight, place.Z);
    }

    public Vector2 WorldToViewport(Vector3 world)
    {
        var place = Owner.Position;
        return new(((world.X - place.X) / HalfWidth + 1) / 2, ((world.Y - place.Y) / HalfHeight + 1) / 2);
    }

    private protected override void OnEntered() => World.Visuals.Add(this);
    private protected override void OnLeft() => World.Visuals.Remove(this);
}
