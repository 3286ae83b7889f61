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
        foreach (var root in roots)
            if (root.IsActiveInScene)
                root.CreateTree();
        foreach (var root in roots)
            if (root.IsActiveInScene)
                root.EnableTree();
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

    /// <summary>Everything is created before anything is enabled, both from the root down.</summary>
    void EnterTree()
    {
        CreateTree();
        EnableTree();
    }

    // Hooks may add, remove and hide objects while these walk: indices stay right, enumerators would not.
    void CreateTree()
    {
        for (var i = 0; i < components.Count; i++)
            Create(components[i]);
        for (var i = 0; i < children.Count; i++)
            if (children[i].active)
                children[i].CreateTree();
    }

    void EnableTree()
    {
        for (var i = 0; i < components.Count; i++)
            Switch(components[i]);
        for (var i = 0; i < children.Count; i++)
            if (children[i].active)
                children[i].EnableTree();
    }

    void LeaveTree()
    {
        for (var i = 0; i < components.Count; i++)
        {
            Switch(components[i]);
            world!.Routines.StopAll(components[i]);
        }
        for (var i = 0; i < children.Count; i++)
            if (children[i].active)
                children[i].LeaveTree();
    }

    static void Create(Component component)
    {
        if (component.IsCreated || !component.IsAlive)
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
        for (var i = 0; i < children.Count; i++)
            if (children[i].IsAlive)
                children[i].DestroyTree();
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
