namespace Quillfen.Engine;

/// <summary>Calls the hooks of all running components: by order number, then in tree order.</summary>
sealed class HookSchedule(SceneManager scenes)
{
    readonly List<(int Order, int Place, Component Component)> running = [];
    bool treeChanged = true, hasNew = true;

    /// <summary>The components that are about to enter or leave. A walk inside a walk adds its own at the end, and takes them off again.</summary>
    public List<Component> Due { get; } = [];

    /// <summary>Rises whenever objects came, went, moved in the tree or were switched.</summary>
    public int TreeChanges { get; private set; }

    public void TreeChanged()
    {
        treeChanged = hasNew = true;
        TreeChanges++;
    }

    /// <summary>Starts what has not started yet, also what these starts bring to life.</summary>
    public void StartNew()
    {
        while (hasNew)
        {
            hasNew = false;
            Refresh();
            foreach (var (_, _, component) in running)
            {
                if (!component.IsRunning || component.IsStarted)
                    continue;
                component.IsStarted = true;
                component.Call(Hook.Started);
            }
        }
    }

    /// <summary>What comes to life during a pass has its first turn in the next one.</summary>
    public void Call(Hook hook)
    {
        for (var i = 0; i < running.Count; i++)
        {
            var component = running[i].Component;
            if ((component.Hooks.Overridden & hook) != 0 && component is { IsRunning: true, IsStarted: true })
                component.Call(hook);
        }
    }

    /// <summary>For rare notices such as pause and quit, which reach every running component.</summary>
    public void ForEach(Action<Component> call)
    {
        Refresh();
        foreach (var (_, _, component) in running.ToArray())
            if (component.IsRunning)
                call(component);
    }

    void Refresh()
    {
        if (!treeChanged)
            return;
        treeChanged = false;
        running.Clear();
        foreach (var scene in scenes.InOrder)
            foreach (var root in scene.Roots)
                Collect(root);
        running.Sort(static (a, b) => a.Order != b.Order ? a.Order.CompareTo(b.Order) : a.Place.CompareTo(b.Place));
    }

    void Collect(SceneObject thing)
    {
        if (!thing.Active)
            return;
        foreach (var component in thing.Components)
            if (component.IsRunning)
                running.Add((component.Hooks.Order, running.Count, component));
        foreach (var child in thing.Children)
            Collect(child);
    }
}
