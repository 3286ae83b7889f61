namespace Quillfen.Engine;

/// <summary>Everything that can be drawn now, and the cameras that show it.</summary>
public sealed class VisualRegister(World world)
{
    readonly List<Visual> visuals = [];
    readonly List<Camera> cameras = [];
    readonly List<Visual> changed = [];
    int countedTree = -1;

    /// <summary>The cameras in the order in which they draw.</summary>
    public IReadOnlyList<Camera> Cameras => cameras;

    /// <summary>The first one that shows the world, not a layer of its own: a cover's camera stays while scenes change.</summary>
    public Camera? MainCamera => cameras.Find(static camera => camera.OnlyLayer == null);

    internal void Add(Visual visual) => visuals.Add(visual);

    internal void Remove(Visual visual)
    {
        visuals.Remove(visual);
        if (visual.IsInView)
            changed.Add(visual);
    }

    internal void Add(Camera camera)
    {
        var place = cameras.FindIndex(other => other.Number > camera.Number);
        cameras.Insert(place < 0 ? cameras.Count : place, camera);
    }

    internal void Remove(Camera camera) => cameras.Remove(camera);

    /// <summary>Tells what came into a camera's view since the last frame, and what left it.</summary>
    internal void UpdateVisibility()
    {
        for (var i = 0; i < visuals.Count; i++)
            if (visuals[i].IsInView != IsSeen(visuals[i]))
                changed.Add(visuals[i]);

        // The hooks may hide things, which then follow in this same list.
        for (var i = 0; i < changed.Count; i++)
            if (changed[i].IsInView != (changed[i].IsRunning && IsSeen(changed[i]))) // one that went may be back already
                Turn(changed[i]);
        changed.Clear();
    }

    /// <summary>What a camera shows, in the order of drawing: from far to near, then by sorting order, then as the trees of objects have it.</summary>
    internal void CollectSeen(Camera camera, List<Visual> seen)
    {
        if (countedTree != world.Hooks.TreeChanges)
            CountTree();
        var view = camera.View;
        foreach (var visual in visuals)
            if (Draws(camera, visual) && visual.ShowsIn(view))
            {
                visual.Depth = visual.Owner.Matrix.M43;
                seen.Add(visual);
            }
        seen.Sort(static (a, b) =>
            a.Depth != b.Depth ? b.Depth.CompareTo(a.Depth)
            : a.SortingOrder != b.SortingOrder ? a.SortingOrder.CompareTo(b.SortingOrder)
            : a.TreePlace.CompareTo(b.TreePlace));
    }

    /// <summary>What a camera would show if it moved a little.</summary>
    internal void CollectBeside(Camera camera, List<Visual> beside)
    {
        var (view, margin) = (camera.View, new Vector2(camera.HalfHeight, camera.HalfHeight / 2));
        var wider = new Box(view.Min - margin, view.Max + margin);
        foreach (var visual in visuals)
            if (!visual.IsInView && Draws(camera, visual) && visual.LiesIn(wider))
                beside.Add(visual);
    }

    bool IsSeen(Visual visual)
    {
        foreach (var camera in cameras)
            if (Draws(camera, visual) && visual.ShowsIn(camera.View))
                return true;
        return false;
    }

    bool Draws(Camera camera, Visual visual)
    {
        Camera? forModals = null;
        foreach (var other in cameras)
            if (other.OnlyLayer == visual.Owner.Layer)
                return camera.OnlyLayer == other.OnlyLayer;
            else if (other.DrawsModals)
                forModals = other;
        return forModals != null && ModalStack.Holds(visual.Owner) ? camera == forModals : camera.OnlyLayer == null;
    }

    static void Turn(Visual visual)
    {
        // An object with a sprite and a text is in view while one of them is.
        var wasInView = IsInView(visual.Owner);
        visual.IsInView = !visual.IsInView;
        if (IsInView(visual.Owner) == wasInView)
            return;
        var components = visual.Owner.Components;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is { IsAlive: true, IsCreated: true })
                components[i].Call(wasInView ? Hook.BecameInvisible : Hook.BecameVisible);
    }

    static bool IsInView(SceneObject thing)
    {
        foreach (var component in thing.Components)
            if (component is Visual { IsInView: true })
                return true;
        return false;
    }

    void CountTree()
    {
        countedTree = world.Hooks.TreeChanges;
        var count = 0;
        foreach (var scene in world.Scenes.InOrder)
            foreach (var root in scene.Roots)
                Count(root, ref count);
    }

    static void Count(SceneObject thing, ref int count)
    {
        if (!thing.Active)
            return;
        foreach (var component in thing.Components)
            if (component is Visual visual)
                visual.TreePlace = count++;
        foreach (var child in thing.Children)
            Count(child, ref count);
    }
}
