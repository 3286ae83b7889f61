namespace Quillfen.Engine;

/// <summary>Everything that can be drawn now, and the cameras that show it.</summary>
public sealed class VisualRegister
{
    readonly List<Visual> visuals = [];
    readonly List<Camera> cameras = [];

    public IReadOnlyList<Visual> All => visuals;

    /// <summary>The cameras in the order in which they draw.</summary>
    public IReadOnlyList<Camera> Cameras => cameras;

    public Camera? MainCamera => cameras.Count > 0 ? cameras[0] : null;

    internal void Add(Visual visual) => visuals.Add(visual);
    internal void Remove(Visual visual) => visuals.Remove(visual);

    internal void Add(Camera camera)
    {
        var place = cameras.FindIndex(other => other.Number > camera.Number);
        cameras.Insert(place < 0 ? cameras.Count : place, camera);
    }

    internal void Remove(Camera camera) => cameras.Remove(camera);

    /// <summary>Tells what came into a camera's view since the last frame, and what left it.</summary>
    internal void UpdateVisibility()
    {
    }
}
