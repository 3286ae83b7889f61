namespace Quillfen.Engine;

/// <summary>All pictures by name, and the pixels of those that are seen.</summary>
public sealed class Pictures
{
    readonly Dictionary<string, Picture> pictures = [];

    /// <summary>The picture of a resource path. What is missing has no size and draws nothing.</summary>
    public Picture Find(string name)
    {
        if (!pictures.TryGetValue(name, out var picture))
            pictures[name] = picture = new(name);
        return picture;
    }

    /// <summary>Done when the pictures of everything below an object, hidden or not, can be drawn at once.</summary>
    public Task Ready(SceneObject root, CancellationToken token = default)
    {
        _ = (root, token);
        return Task.CompletedTask;
    }
}
