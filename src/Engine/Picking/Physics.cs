namespace Quillfen.Engine;

/// <summary>What lies under a point, how bodies move, and what touches triggers.</summary>
public sealed class Physics
{
    readonly List<Collider> colliders = [], solids = [];
    readonly List<Body> bodies = [];
    readonly TriggerWatch triggers = new();

    public Vector3 Gravity { get; set; } = new(0, -20, 0);

    /// <summary>The collider nearest to the main camera under a screen position, whatever it belongs to.</summary>
    public Collider? HitOnScreen(Vector2 screen, params ReadOnlySpan<string> exceptLayers)
    {
        var point = Camera.Main.ScreenToWorld(screen);
        return Hit(new(point.X, point.Y), exceptLayers);
    }

    /// <summary>The collider nearest to the camera at a world point; at the same depth the one added last.</summary>
    public Collider? Hit(Vector2 point, params ReadOnlySpan<string> exceptLayers)
    {
        Collider? nearest = null;
        foreach (var collider in colliders)
            if (!exceptLayers.Contains(collider.Owner.Layer)
                && Component.Try(collider, "Hit test", point, static (collider, point) => collider.Covers(point))
                && collider.Owner.Inherited.LetsHit(point)
                && (nearest == null || LiesBefore(collider, nearest)))
                nearest = collider;
        return nearest;
    }

    static bool LiesBefore(Collider later, Collider earlier) =>
        later.Depth != earlier.Depth ? later.Depth < earlier.Depth
        : later is not Hitbox || earlier is not Hitbox || later.Owner.Root != earlier.Owner.Root || SceneObject.CompareInTree(later.Owner, earlier.Owner) > 0;

    internal void Add(Collider collider) => colliders.Add(collider);
    internal void Remove(Collider collider) => colliders.Remove(collider);
    internal void Add(Body body) => bodies.Add(body);
    internal void Remove(Body body) => bodies.Remove(body);

    internal void Step(float seconds)
    {
        // PERF: once for all bodies. Each apple that a child leaves lying is one, and there may be a thousand.
        solids.Clear();
        foreach (var collider in colliders)
            if (collider.IsSolid)
                solids.Add(collider);
        foreach (var body in bodies)
            if (!body.IsKinematic)
                Component.Try(body, "Motion", (seconds, solids), static (body, step) => body.Move(step.seconds, step.solids));
        triggers.Step(colliders);
    }
}
