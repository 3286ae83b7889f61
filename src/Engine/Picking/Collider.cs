namespace Quillfen.Engine;

/// <summary>A shape that can be hit by a ray or by bodies.</summary>
public abstract class Collider : Component
{
    /// <summary>Centre of the shape in the object's own space.</summary>
    public Vector2 Centre { get; set; }

    /// <summary>A trigger tells what touches it and stops nothing.</summary>
    public bool IsTrigger { get; set; }

    /// <summary>Extent in the object's own space.</summary>
    public abstract Box LocalBounds { get; }

    public Box Bounds => LocalBounds.Transform(Owner.Matrix);

    /// <summary>Whether the shape covers this point of the object's own space.</summary>
    public abstract bool Covers(Vector2 local);

    public bool CoversWorld(Vector2 point)
    {
        var local = Owner.ToLocal(new(point, Owner.Position.Z));
        return Covers(new(local.X, local.Y));
    }

    private protected override void OnEntered() => World.Physics.Add(this);
    private protected override void OnLeft() => World.Physics.Remove(this);
}

public sealed class BoxCollider(float width = 1, float height = 1) : Collider
{
    public Vector2 Size { get; set; } = new(width, height);
    public override Box LocalBounds => Box.Around(Centre, Size);
    public override bool Covers(Vector2 local) => LocalBounds.Contains(local);
}

public sealed class CircleCollider(float radius = 0.5f) : Collider
{
    public float Radius { get; set; } = radius;
    public override Box LocalBounds => Box.Around(Centre, new(2 * Radius));
    public override bool Covers(Vector2 local) => Vector2.DistanceSquared(local, Centre) <= Radius * Radius;
}
