namespace Quillfen.Engine;

// How an object and its components come to life and go.
public sealed partial class SceneObject
{
    internal static void EnterScene(IReadOnlyList<SceneObject> roots, World home, Scene target)
    {
        foreach (var root in roots)
        {
            root.scene = target;
            target.Keep(root);
            root.SetWorld(home);
        }
        home.Hooks.TreeChanged();
        var due = home.Hooks.Due;
        var first = due.Count;
        foreach (var root in roots)
            if (root.IsActiveInScene)
                root.Collect(due, includeInactive: false);
        Enter(due, first);
    }

    void EnterWorld(World home)
    {
        SetWorld(home);
        home.Hooks.TreeChanged();
        if (IsActiveInScene)
            EnterTree();
    }

    void SetWorld(World home)
    {
        world = home;
        foreach (var child in children)
            child.SetWorld(home);
    }

    // Hooks may add, move, hide and destroy objects. So a walk lists its components first, and asks each at its turn what is left to do.
    void EnterTree()
    {
        var due = world!.Hooks.Due;
        var first = due.Count;
        Collect(due, includeInactive: false);
        Enter(due, first);
    }

    /// <summary>Everything is created before anything is enabled, both from the root down.</summary>
    static void Enter(List<Component> due, int first)
    {
        for (var i = first; i < due.Count; i++)
            if (due[i].Owner.IsActiveInScene)
                Create(due[i]);
        for (var i = first; i < due.Count; i++)
            due[i].Owner.Switch(due[i]);
        due.RemoveRange(first, due.Count - first);
    }

    void LeaveTree()
    {
        var due = world!.Hooks.Due;
        var first = due.Count;
        Collect(due, includeInactive: false);
        for (var i = first; i < due.Count; i++)
        {
            var isHidden = !due[i].Owner.IsActiveInScene;
            due[i].Owner.Switch(due[i]);
            if (isHidden)
                world.Routines.StopAll(due[i]);
        }
        due.RemoveRange(first, due.Count - first);
    }

    static void Create(Component component)
    {
        if (component.IsCreated || !component.IsAlive || !component.Owner.IsAlive)
            return;
        component.IsCreated = true;
        component.Call(Hook.Created);
    }

    internal void OnComponentSwitched(Component component)
    {
        if (world == null)
            return;
        world.Hooks.TreeChanged();
        Switch(component);
    }

    /// <summary>Brings a component's running state in line with its own switch and its object's.</summary>
    void Switch(Component component)
    {
        var runs = component is { Enabled: true, IsAlive: true, IsCreated: true } && IsAlive && IsActiveInScene;
        if (component.IsRunning == runs)
            return;
        component.IsRunning = runs;
        if (runs)
        {
            component.Call(Hook.Entered);
            component.Call(Hook.Enabled);
        }
        else
        {
            component.Call(Hook.Disabled);
            component.Call(Hook.Left);
        }
    }

    /// <summary>Removes the object with everything below it at the end of the frame.</summary>
    public void Destroy() => World.Removals.Add(this);

    /// <summary>The same after some seconds of game time.</summary>
    public void Destroy(float delay) => World.Removals.Add(this, delay);

    /// <summary>Removes all that lies below it before this call returns.</summary>
    public void DestroyChildren()
    {
        foreach (var child in children.ToArray())
            child.DestroyNow();
    }

    /// <summary>Removes the object with everything below it before this call returns.</summary>
    public void DestroyNow()
    {
        if (!IsAlive)
            return;
        DestroyTree();
        if (Parent != null)
            Parent.children.Remove(this);
        else
            scene?.Forget(this);
        world?.Hooks.TreeChanged();
    }

    void DestroyTree()
    {
        IsAlive = false;
        for (var i = 0; i < components.Count; i++)
            DestroyComponent(components[i]);
        foreach (var child in children.ToArray())
            if (child.IsAlive && child.Parent == this) // a hook may have taken it elsewhere
                child.DestroyTree();
    }

    internal void Remove(Component component)
    {
        if (!component.IsAlive)
            return;
        DestroyComponent(component);
        components.Remove(component);
        world?.Hooks.TreeChanged();
    }

    void DestroyComponent(Component component)
    {
        if (!component.IsAlive)
            return;
        component.IsAlive = false;
        Switch(component);
        world?.Routines.StopAll(component);
        component.EndLife();
        if (component.IsCreated)
            component.Call(Hook.Destroyed);
    }
}
