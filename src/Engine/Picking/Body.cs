namespace Quillfen.Engine;

/// <summary>Lets an object fall and fly. Its shapes, triggers apart, stop at solid ones; bodies pass each other.</summary>
public sealed class Body : Component
{
    /// <summary>Share of the push against a surface that slows the way along it.</summary>
    const float Friction = 0.5f;

    readonly List<Collider> shapes = [];

    public Vector3 Velocity { get; set; }
    public bool UsesGravity { get; set; } = true;

    /// <summary>A kinematic body is moved by code alone, but still meets triggers.</summary>
    public bool IsKinematic { get; set; }

    private protected override void OnEntered() => World.Physics.Add(this);
    private protected override void OnLeft() => World.Physics.Remove(this);

    internal void Move(float seconds, List<Collider> solids)
    {
        var gained = UsesGravity ? World.Physics.Gravity * seconds : default;
        var way = (Velocity + gained / 2) * seconds;
        Velocity += gained;
        shapes.Clear();
        Owner.Collect(shapes, includeInactive: false);
        shapes.RemoveAll(static shape => shape.IsTrigger || !shape.IsRunning);

        // What stops at one surface slides along it, and may meet a second one: a corner.
        for (var tries = 0; tries < 3 && way != default; tries++)
        {
            var (share, surface) = FirstContact(new(way.X, way.Y), solids);
            Owner.Position += way * share;
            if (surface == default)
                return;
            way = Along(way * (1 - share), surface);
            Stop(surface);
        }
    }

    (float Share, Vector3 Surface) FirstContact(Vector2 way, List<Collider> solids)
    {
        var (share, surface) = (1f, default(Vector2));
        foreach (var shape in shapes)
        {
            var bounds = shape.Bounds;
            var reach = bounds.Join(new(bounds.Min + way, bounds.Max + way));
            foreach (var solid in solids)
                if (solid.Bounds.Touches(reach) && !shapes.Contains(solid))
                    Outlines.Meet(shape.Outline, solid.Outline, way, ref share, ref surface);
        }
        return (share, new(surface, 0));
    }

    void Stop(Vector3 surface)
    {
        var push = -Vector3.Dot(Velocity, surface);
        if (push <= 0)
            return;
        var along = Along(Velocity, surface);
        Velocity = along * Math.Max(0, 1 - Friction * push / Math.Max(along.Length(), 1e-6f));
    }

    static Vector3 Along(Vector3 way, Vector3 surface) => way - surface * Vector3.Dot(way, surface);
}
