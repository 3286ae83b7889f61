namespace Quillfen.Engine;

/// <summary>What was told to go: it does so at the end of the frame, when no list is being walked.</summary>
sealed class Removals
{
    readonly List<(SceneObject Thing, double Time)> objects = [];
    readonly List<Component> components = [];

    public void Add(SceneObject thing, float delay = 0) => objects.Add((thing, Clock.TimeIn(delay)));

    public void Add(Component component) => components.Add(component);

    public void Run()
    {
        for (var i = 0; i < components.Count; i++)
            components[i].Owner.Remove(components[i]);
        components.Clear();

        // What goes may tell others to go: they leave in this same pass.
        for (var i = 0; i < objects.Count; i++)
            if (objects[i].Time <= Clock.Time)
                objects[i].Thing.DestroyNow();
        objects.RemoveAll(static entry => !entry.Thing.IsAlive);
    }
}
