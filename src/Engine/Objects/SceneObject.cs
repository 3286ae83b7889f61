using System.Collections;

namespace Quillfen.Engine;

/// <summary>
/// A thing in a scene: a name, a place, children and the components that make it live.
/// A tree of objects is built whole; no hook runs before it enters a scene.
/// </summary>
public sealed partial class SceneObject : IEnumerable
{
    readonly List<Component> components = [];
    readonly List<SceneObject> children = [];
    World? world;
    Scene? scene;
    bool active;

    public SceneObject(string name, float x = 0, float y = 0, float z = 0, bool active = true, float scale = 1)
    {
        Name = name;
        localPosition = new(x, y, z);
        localScale = new(scale, scale, 1);
        this.active = active;
    }

    public string Name { get; set; }

    /// <summary>Layer of this object alone; rays and cameras can leave layers out.</summary>
    public string Layer { get; set; } = Layers.Default;

    public SceneObject? Parent { get; private set; }
    public IReadOnlyList<SceneObject> Children => children;
    public IReadOnlyList<Component> Components => components;

    /// <summary>False once the object was destroyed: ask this of every reference that is kept.</summary>
    public bool IsAlive { get; private set; } = true;

    /// <summary>The names from the root down, parted by slashes.</summary>
    public string Path => Parent == null ? Name : $"{Parent.Path}/{Name}";

    public World World => world ?? throw new InvalidOperationException($"{Path} is in no scene yet. Add it to a scene or to an object of one first.");

    /// <summary>The scene that this object's root lies in.</summary>
    public Scene Scene => Root.scene ?? throw new InvalidOperationException($"{Path} is in no scene yet.");

    public SceneObject Root => Parent?.Root ?? this;

    /// <summary>This object's own switch. A hidden object gets no frames and its routines end.</summary>
    public bool Active
    {
        get => active;
        set
        {
            if (active == value)
                return;
            active = value;
            // Below a hidden object nothing wakes. But it may still run there, while the hooks above are told that they are disabled.
            if (world == null || value && !IsActiveInScene)
                return;
            world.Hooks.TreeChanged();
            if (value)
                EnterTree();
            else
                LeaveTree();
        }
    }

    /// <summary>Whether this object and everything above it is active.</summary>
    public bool IsActiveInScene => active && (Parent?.IsActiveInScene ?? true);

    public void Add(Component component)
    {
        component.Owner = this;
        components.Add(component);
        if (world == null)
            return;
        world.Hooks.TreeChanged();
        if (!IsActiveInScene)
            return;
        Create(component);
        Switch(component);
    }

    public void Add(SceneObject child) => child.SetParent(this, Keep.LocalPlace);

    /// <summary>Several children at once, as a table or a loop makes them.</summary>
    public void Add(IEnumerable<SceneObject> several)
    {
        foreach (var child in several)
            Add(child);
    }

    /// <summary>Hangs this object below another one, or makes it a root of its scene. What was destroyed stays gone.</summary>
    public void SetParent(SceneObject? parent, Keep keep = Keep.WorldPlace)
    {
        if (!IsAlive)
            return;
        if (parent != null && IsSelfOrAbove(parent))
            throw new ArgumentException($"{Path} cannot hang below {parent.Path}, which lies below it.", nameof(parent));
        if (parent is { IsAlive: false })
            throw new ArgumentException($"{Path} cannot hang below {parent.Path}, which was destroyed.", nameof(parent));
        var (position, rotation, scale) = (Position, Rotation, Scale);
        var ownScene = Root.scene;
        var wasActive = world != null && IsActiveInScene;
        var home = world;

        if (Parent != null)
            Parent.children.Remove(this);
        else
            scene?.Forget(this);
        scene = null;
        Parent = parent;
        if (parent != null)
            parent.children.Add(this);
        else if (home != null)
            (scene = ownScene ?? home.Scenes.Active).Keep(this);

        PlaceChanged();
        if (keep == Keep.WorldPlace)
            (Position, Rotation, Scale) = (position, rotation, scale);
        else if (keep == Keep.Nothing)
            (LocalPosition, LocalAngles, LocalScale) = (default, default, Vector3.One);

        if (home == null && parent?.world != null)
            EnterWorld(parent.world);
        else if (home != null)
        {
            home.Hooks.TreeChanged();
            var isActive = IsActiveInScene;
            if (isActive && !wasActive)
                EnterTree();
            else if (wasActive && !isActive)
                LeaveTree();
        }
    }

    /// <summary>Makes this object the last of its siblings, or the one at the given place.</summary>
    public void MoveAmongSiblings(int index = int.MaxValue)
    {
        if (Parent == null || !IsAlive)
            return;
        Parent.children.Remove(this);
        Parent.children.Insert(Math.Min(index, Parent.children.Count), this);
        world?.Hooks.TreeChanged();
    }

    /// <summary>Takes this root out of its scene, so that it stays when scenes are loaded.</summary>
    public void OutliveScenes()
    {
        if (Parent != null)
            throw new InvalidOperationException($"{Path} is no root; only roots outlive their scene.");
        if (!IsAlive)
            return;
        var home = World.Scenes;
        scene?.Forget(this);
        (scene = home.Lasting).Keep(this);
        World.Hooks.TreeChanged();
    }

    /// <summary>Puts this object and everything below it on a layer.</summary>
    public void SetLayerBelow(string layer)
    {
        Layer = layer;
        foreach (var child in children)
            child.SetLayerBelow(layer);
    }

    /// <summary>Switches what is drawn in this subtree, apart from activation.</summary>
    public void SetDrawn(bool drawn) => SwitchAll<Visual>(drawn);

    /// <summary>Switches what can be hit in this subtree, apart from activation.</summary>
    public void SetHittable(bool hittable) => SwitchAll<Collider>(hittable);

    void SwitchAll<T>(bool on) where T : Component
    {
        foreach (var component in GetAllBelow<T>(includeInactive: true))
            component.Enabled = on;
    }

    IEnumerator IEnumerable.GetEnumerator() => children.GetEnumerator();

    public override string ToString() => Path;

    bool IsSelfOrAbove(SceneObject other)
    {
        for (var at = other; at != null; at = at.Parent)
            if (at == this)
                return true;
        return false;
    }
}

/// <summary>What an object keeps when it changes its parent.</summary>
public enum Keep { WorldPlace, LocalPlace, Nothing }

/// <summary>Names of the layers that the engine itself knows.</summary>
public static class Layers
{
    public const string Default = "Default";
    public const string IgnoreRaycast = "Ignore Raycast";
}
