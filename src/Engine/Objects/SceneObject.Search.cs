namespace Quillfen.Engine;

// Finding objects and components below or above this one.
public sealed partial class SceneObject
{
    /// <summary>The object at a path of names below this one, active or not.</summary>
    public SceneObject? Find(string path) => Find(children, path);

    /// <summary>As <see cref="Find(string)"/>, for an object that the builder must have put there.</summary>
    public SceneObject Child(string path) => Find(path) ?? throw new InvalidOperationException($"{this} has no child \"{path}\".");

    internal static SceneObject? Find(List<SceneObject> things, string path)
    {
        SceneObject? at = null;
        foreach (var name in path.Split('/'))
        {
            at = things.Find(thing => thing.Name == name);
            if (at == null)
                return null;
            things = at.children;
        }
        return at;
    }

    /// <summary>The first object of this name at any depth below this one, or at a path that begins there. Active or not.</summary>
    public SceneObject? FindAnywhere(string path)
    {
        if (Find(path) is { } own)
            return own;
        foreach (var child in children)
            if (child.FindAnywhere(path) is { } found)
                return found;
        return null;
    }

    /// <summary>The first component of this class or interface on this object itself.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T found)
                return found;
        return null;
    }

    /// <summary>The first component of this class or interface on this object or below it, in tree order.</summary>
    public T? GetBelow<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !IsActiveInScene)
            return null;
        if (Get<T>() is { } own)
            return own;
        foreach (var child in children)
            if ((includeInactive || child.active) && child.GetBelow<T>(includeInactive) is { } found)
                return found;
        return null;
    }

    /// <summary>All components of this class or interface on this object and below it, in tree order.</summary>
    public List<T> GetAllBelow<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        if (includeInactive || IsActiveInScene)
            Collect(found, includeInactive);
        return found;
    }

    /// <summary>The component of this class or interface on this object or its nearest ancestor that has one.</summary>
    public T? GetAbove<T>() where T : class
    {
        for (var at = this; at != null; at = at.Parent)
            if (at.Get<T>() is { } found)
                return found;
        return null;
    }

    internal void Collect<T>(List<T> found, bool includeInactive) where T : class
    {
        foreach (var component in components)
            if (component is T match)
                found.Add(match);
        foreach (var child in children)
            if (includeInactive || child.active)
                child.Collect(found, includeInactive);
    }
}
