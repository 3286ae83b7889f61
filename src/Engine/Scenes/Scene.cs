using Autofac;

namespace Quillfen.Engine;

/// <summary>A loaded scene: its root objects and the container scope that built them.</summary>
public sealed class Scene
{
    readonly List<SceneObject> roots = [];
    readonly World world;

    internal Scene(World world, string name, ServiceScope services) => (this.world, Name, Services) = (world, name, services);

    public string Name { get; }
    public IReadOnlyList<SceneObject> Roots => roots;
    public bool IsLoaded { get; internal set; } = true;

    /// <summary>What this scene's objects are built from.</summary>
    public ILifetimeScope Scope => Services.Scope;

    internal ServiceScope Services { get; }

    /// <summary>Brings a tree of objects to life in this scene.</summary>
    public SceneObject Add(SceneObject root)
    {
        root.EnterScene(world, this);
        return root;
    }

    internal void Keep(SceneObject root) => roots.Add(root);
    internal void Forget(SceneObject root) => roots.Remove(root);

    internal void DestroyAll()
    {
        while (roots.Count > 0)
            roots[0].DestroyNow();
    }
}
