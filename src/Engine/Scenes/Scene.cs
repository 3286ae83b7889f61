using Autofac;

namespace Quillfen.Engine;

/// <summary>A loaded scene: its root objects and the container scope that built them.</summary>
public sealed class Scene
{
    readonly List<SceneObject> roots = [];
    readonly World world;

    internal Scene(World world, string name, ServiceScope services, Scene? parent = null) =>
        (this.world, Name, Services, Parent) = (world, name, services, parent);

    public string Name { get; }
    public IReadOnlyList<SceneObject> Roots => roots;

    /// <summary>The scene whose services this one sees; it goes before them. Null: it sees only those of the application.</summary>
    public Scene? Parent { get; }

    /// <summary>Further names under which other scenes find this one.</summary>
    public IReadOnlyList<string> ContractNames { get; internal init; } = [];

    public bool IsLoaded { get; internal set; } = true;

    /// <summary>What this scene's objects are built from.</summary>
    public ILifetimeScope Scope => Services.Scope;

    internal ServiceScope Services { get; }

    /// <summary>Brings a tree of objects to life in this scene.</summary>
    public SceneObject Add(SceneObject root)
    {
        Add([root]);
        return root;
    }

    /// <summary>Brings several trees to life together: the first hook finds all of them in their places.</summary>
    internal void Add(IReadOnlyList<SceneObject> several) => SceneObject.EnterScene(several, world, this);

    /// <summary>The object at a path of names that begins at a root, else anywhere below one. Active or not.</summary>
    public SceneObject? Find(string path)
    {
        if (SceneObject.Find(roots, path) is { } found)
            return found;
        foreach (var root in roots)
            if (root.FindAnywhere(path) is { } deeper)
                return deeper;
        return null;
    }

    internal void Keep(SceneObject root) => roots.Add(root);
    internal void Forget(SceneObject root) => roots.Remove(root);

    internal void DestroyAll()
    {
        while (roots.Count > 0)
            roots[0].DestroyNow();
    }
}
