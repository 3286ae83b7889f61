namespace Quillfen.Engine;

/// <summary>Lets an object fall and fly. Its own shapes, triggers apart, stop at solid ones; bodies pass each other.</summary>
public sealed class Body : Component
{
    public Vector3 Velocity { get; set; }
    public bool UsesGravity { get; set; } = true;

    /// <summary>A kinematic body is moved by code alone, but still meets triggers.</summary>
    public bool IsKinematic { get; set; }

    private protected override void OnEntered() => World.Physics.Add(this);
    private protected override void OnLeft() => World.Physics.Remove(this);
}
